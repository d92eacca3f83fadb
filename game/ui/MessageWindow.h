#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"

enum class MessageButtons { OK, YES_NO };

struct MessageWindowData {
  std::string LabelText;
  MessageButtons Buttons = MessageButtons::OK;
  Callback<bool> OnResult{};  // once, when the window has closed
  std::string HeaderText{};
  std::string OkYesButtonText{}, NoButtonText{};  // the template's own, if empty
  bool CloseButton = false;
  std::string LabelKey{};  // instead of the text; an open question then follows the language
  bool PrefersNo = false;  // shows "No" as what one came for
};

// A text with one button, or a question with two.
//
//   MessageWindow::MakeMessage(text, MessageWindow::Buttons::YES_NO, {this, [](bool yes) { ... }});
class MessageWindow : public AnsweringWindow<MessageWindowData, false> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MessageWindow";
  static constexpr const char* TEMPLATE_PATH_PUSH_NOTIFICATIONS = "Prefabs/UI/Windows/PushNotificationsWindow";
  static constexpr const char* BILLING_INITIALIZE_FAILED_PATH_TEMPLATE = "Prefabs/UI/Windows/PurchaseError/PurchaseError";
  static constexpr const char* RATE_APP_PATH_TEMPLATE = "Prefabs/UI/Windows/RateUsWindow";
  using Buttons = MessageButtons;

  static void MakeMessage(const std::string& text, Buttons buttons, Callback<bool> callback);
  static void MakeOkMessage(const std::string& text, Callback<> callback = {});

  void Init(Data given) override;
  void OnOkClick();
  void OnCancelClick();
  void TryClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("label", label);
    f("okPanel", okPanel);
    f("yesNoPanel", yesNoPanel);
    f("stayPanel", stayPanel);
    f("okText", okText);
    f("yesText", yesText);
    f("noText", noText);
    f("header", header);
    f("headerText", headerText);
    f("closeButton", closeButton);
  }

 private:
  Ref<Label> label, okText, yesText, noText, headerText;
  Ref<RectTransform> okPanel, yesNoPanel, stayPanel, header, closeButton;
};
