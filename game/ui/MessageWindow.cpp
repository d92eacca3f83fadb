/*
 * Opens a window with a message and either an OK button or a choice of yes and no, and turns
 * clicks into a true or false answer. Init fills the parts that the window has and hides those not
 * needed. Closing it without a choice counts as no.
 */
#include "game/ui/MessageWindow.h"

#include "game/config/LocalizationComponent.h"
#include "game/ui/WindowManager.h"

namespace {

void Show(const Ref<RectTransform>& part, bool isShown) {
  if (part) part->Object().SetActive(isShown);
}

void Write(const Ref<Label>& label, const std::string& text) {
  // Empty text leaves the label's own words in place.
  if (label && !text.empty()) label->SetText(text);
}

// Without one the words reach up to where it would be.
void MakeRoomForHeader(RectTransform& window, RectTransform& words) {
  constexpr Vector2 height(0, 84);
  window.SetSizeDelta(window.SizeDelta() + height);
  words.SetSizeDelta(words.SizeDelta() - height);
  // Moving down by half of what was cut takes the whole 84 from the top, given a pivot in the
  // middle.
  words.SetAnchoredPosition(words.AnchoredPosition() - height / 2.f);
}

}  // namespace

void MessageWindow::MakeMessage(const std::string& text, Buttons buttons, Callback<bool> callback) {
  Windows().Open<MessageWindow>({text, buttons, std::move(callback)});
}

void MessageWindow::MakeOkMessage(const std::string& text, Callback<> callback) {
  // The answer is ignored, so a false one calls back too.
  MakeMessage(text, Buttons::OK, Callback<bool>::OfValues([callback](bool) { callback(); }));
}

void MessageWindow::Init(Data given) {
  AnsweringWindow::Init(std::move(given));
  bool asks = data.Buttons == Buttons::YES_NO;
  if (label) label->SetText(data.LabelText);
  // Comes after the plain text, so a key wins over it.
  if (label && !data.LabelKey.empty()) label->Object().GetOrAdd<LocalizationComponent>().SetAsLangKey(data.LabelKey);
  // Exactly one of the three panels is shown.
  Show(okPanel, !asks);
  Show(yesNoPanel, asks && !data.PrefersNo);
  Show(stayPanel, asks && data.PrefersNo);
  Write(asks ? yesText : okText, data.OkYesButtonText);
  if (asks) Write(noText, data.NoButtonText);
  Show(header, !data.HeaderText.empty());
  Write(headerText, data.HeaderText);
  if (label && !data.HeaderText.empty()) MakeRoomForHeader(RectTransform::Of(Object()), RectTransform::Of(label->Object()));
  if (data.CloseButton) Show(closeButton, true);
}

void MessageWindow::OnOkClick() { Answer(true); }
void MessageWindow::OnCancelClick() { Answer(false); }

void MessageWindow::TryClose() {
  if (CanClose()) Answer(false);
}
