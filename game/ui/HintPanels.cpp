/*
 * Opens hints beside a button and steers those with several pages. A hint is made from a template,
 * tied to its opener by Init, filled, and then placed by StandAbove, which gives it a new parent
 * and pushes it sideways onto the screen. In a paged hint the arrows and dots only ask the swipe
 * view to scroll; the view reports its current item to SetCurrentPage, the one place that changes
 * pageIndex.
 */
#include "game/ui/HintPanels.h"

#include "engine/draw/Screen.h"
#include "game/assets/ResourcesManager.h"
#include "game/ui/WindowPlace.h"

static void KeepOnScreen(SceneObject& panel, SceneObject& place) {
  constexpr float edge = 12;
  auto& frame = RectTransform::Of(panel);
  Rect screen = RectTransform::Of(place).LocalRect(), own = frame.BoundsIn(place.transform);
  // Stays 0 if the panel fits. On a screen from -400 to 400, a panel from 220 to 420 gives 400 -
  // 12 - 420 = -32 and moves left by 32. The left edge is seen to last, so it wins when a panel is
  // too wide for both.
  float aside = std::max(std::min(0.f, screen.Max().x - edge - own.Max().x), screen.x + edge - own.x);
  frame.SetAnchoredPosition(frame.AnchoredPosition() + Vector2(aside, 0));
  auto* tail = panel.Child("Tail");  // goes on pointing at the opener
  if (!tail) return;
  auto& pointer = RectTransform::Of(*tail);
  // The tail lies within the panel, so the way back is counted in the panel's own scale: at 0.5,
  // an aside of -32 moves the tail by 64.
  pointer.SetAnchoredPosition(pointer.AnchoredPosition() - Vector2(aside / panel.transform.LocalScale().x, 0));
}

void StandAbove(TooltipPanel& panel, const SceneObject& opener) {
  auto& place = WindowPlace::Above(opener);
  // The new parent comes first, since KeepOnScreen measures the panel within it.
  panel.Object().SetParent(&place);
  KeepOnScreen(panel.Object(), place);
  Screen::OnResized().On(&panel, &TooltipPanel::Close);
}

HintPanel* HintPanel::CreateHint(Button& hintButton, const std::string& text, const char* templatePath, Callback<> action) {
  auto* panel = ResourcesManager::Instance()->InstantiateTemplate<HintPanel>(templatePath, &hintButton.Object());
  if (!panel) return nullptr;
  panel->Init({&hintButton});
  panel->openButton = &hintButton;
  panel->HintText->SetText(text);
  // Without an action the button is hidden, so the empty callback below can't be reached by a tap.
  panel->button->Object().SetActive(bool(action));
  panel->button->OnClick.On(panel, [panel, action] {
    panel->Close();
    action();
  });
  StandAbove(*panel, hintButton.Object());
  return panel;
}

void HintPanel::OnUpdate() {
  // A hint doesn't outlive its opener.
  if (openButton) TooltipPanel::OnUpdate();
  else Close();
}

void PagedHintTooltipPage::Init(int index) {
  dotButton->OnClick.SetListener(this, [this, index] { OnClickDot.Raise(index); });
}

void PagedHintTooltipPage::SetAsCurrent(bool isCurrent) {
  dotOn->SetActive(isCurrent);
  dotOff->SetActive(!isCurrent);
}

void PagedHintTooltip::OnCreate() {
  TooltipPanel::OnCreate();
  prevPageButton->OnClick.On(this, &PagedHintTooltip::OnClickPrev);
  nextPageButton->OnClick.On(this, &PagedHintTooltip::OnClickNext);
}

void PagedHintTooltip::OnEnable() {
  // Taken anew at each OnEnable and ended in OnDisable, so pages turned while the hint is off
  // aren't followed.
  turning = swipeRect->CurrentItemChangeObservable().On(this, &PagedHintTooltip::SetCurrentPage);
  SetCurrentPage(0);
}

void PagedHintTooltip::OnDisable() {
  turning.End();
  TooltipPanel::OnDisable();
}

void PagedHintTooltip::Init(const std::vector<Button*>& openButtons) {
  TooltipPanel::Init(openButtons);
  for (int i = 0; i < int(pages.size()); ++i) {
    pages[i]->Init(i);
    pages[i]->OnClickDot.On(this, &PagedHintTooltip::ScrollToPage);
  }
}

void PagedHintTooltip::OnClickPrev() {
  if (pageIndex > 0) ScrollToPage(pageIndex - 1);
}

void PagedHintTooltip::OnClickNext() {
  if (pageIndex + 1 < int(pages.size())) ScrollToPage(pageIndex + 1);
}

// The view tells which page it has turned to.
void PagedHintTooltip::ScrollToPage(int index) {
  if (index != pageIndex) swipeRect->SmoothScrollTo(index);
}

void PagedHintTooltip::SetCurrentPage(int index) {
  pageIndex = index;
  for (int i = 0; i < int(pages.size()); ++i) pages[i]->SetAsCurrent(i == index);
  // Of three pages, index 0 hides the previous arrow and index 2 the next one, as 2 + 1 < 3 is
  // false.
  prevPageButton->Object().SetActive(index > 0);
  nextPageButton->Object().SetActive(index + 1 < int(pages.size()));
}
