/*
 * Shows awards of the wheel that its own prize panel does not show, and can lead the player to the
 * wheel afterwards. The data decides whether the award is a ticket and hands that to the window,
 * which then picks its look and what its button does.
 */
#include "game/features/rewards/FortuneWheelRewardWindow.h"

#include "game/city/map/MapController.h"
#include "game/city/placement/Guide.h"
#include "game/config/Localization.h"
#include "game/rules/Ids.h"
#include "game/ui/WindowManager.h"

// Nothing leads to the wheel from a friend's city.
static bool IsAtHome() { return !MapController::Instance()->Map->IsFriend; }

FortuneWheelRewardData::FortuneWheelRewardData(Awards awards, bool needTutorial, std::string header, std::string desc,
                                               std::function<void(const Awards&)> callback)
    : RewardWindowData(PATH_TEMPLATE, std::move(awards)), NeedTutorial(needTutorial && IsTicket()) {
  Header = std::move(header);
  Desc = std::move(desc);
  Callback = std::move(callback);
  OkTextGetter = [isTicket = IsTicket()] { return Localization::Loc(isTicket && IsAtHome() ? "#MOVE_TO" : "#HURRAY_BUTTON"); };
}

bool FortuneWheelRewardData::IsTicket() const { return Resources.size() == 1 && Resources[0].IsItemWithId(ItemID::COUPON_ID); }

void FortuneWheelRewardData::Init(BaseWindow& window) const {
  // The flags are set before the base Init runs, because LoadTemplates depends on isTicket.
  if (auto* own = dynamic_cast<FortuneWheelRewardWindow*>(&window)) {
    own->isTicket = IsTicket();
    own->needTutorial = NeedTutorial;
  }
  RewardWindowData::Init(window);
}

void FortuneWheelRewardWindow::LoadTemplates() {
  // One ticket is shown as the coupon picture alone. Two tickets still count as a ticket award,
  // but go through the usual list so that their number can be seen.
  bool isSingle = isTicket && data.Resources[0].count == 1;
  couponImage->SetActive(isSingle);
  yourAwardText->SetActive(!isSingle);
  if (!isSingle) RewardWindow::LoadTemplates();
}

void FortuneWheelRewardWindow::OkButton() {
  auto& windows = Windows();
  if (needTutorial && IsAtHome()) {
    // The listener hangs on the window manager, since this window is closing, and it waits for the
    // last open window to close before it looks up the way.
    windows.LastWindowClosedObservable().First().On(&windows, [] {
      if (auto way = Guide::Way({HelpTopic::Building, EntityID::FORTUNE_WHEEL})) way();
    });
  }
  Close();
}
