/*
 * Declares the bingo window for use with a running shop promotion, and the tooltip that lists the
 * rewards. The window supplies the tooltip through an override, the panel copies its sample row
 * for each award, and the row element fills in icon and amount.
 */
#pragma once
#include "game/features/bingo/BingoPanels.h"
#include "game/features/bingo/BingoShopPromotion.h"
#include "game/features/bingo/BingoWindow.h"

// The bingo in the look of the shop beside it. Once, as soon as two quests are there, it shows by itself what a card brings.
class BingoShopBingoWindow : public BingoWindow {
 public:
  static std::string PathOf(const BingoShopPromotion& promotion, const std::string& window);

  void Init(std::shared_ptr<BingoTable> table) override;

  template <class Fields>
  void Describe(Fields& f) {
    BingoWindow::Describe(f);
    f("rewards", rewardTooltipTemplate, Required);
  }

 private:
  // Returns true only on the call that starts the display. That call also clears the shop's flag,
  // so later calls return false.
  bool CheckBingoWindowFirstOpen();
  TooltipPanel* CreateRewardsTooltip(SceneObject& parent) override;
  Routine PresentRewards();

  std::string rewardTooltipTemplate;
  // Live only while the window still waits for its chance to show the rewards.
  Subscription statusChanges, newQuests;
};

class BingoShopBingoAwardElement : public Component {
 public:
  void Init(const ResourceRate& award);

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("count", count, Required);
  }

 private:
  Ref<Image> icon;
  Ref<Label> count;
};

class BingoShopBingoRewardHelpPanel : public TooltipPanel {
 public:
  void Init(const std::vector<Button*>& openButtons) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("layout", layout, Required);
    f("sample", sample, Required);
  }

 private:
  Ref<SceneObject> layout;
  // Serves as the pattern for the rows, which are cloned from it into the layout and then switched
  // on.
  Ref<BingoShopBingoAwardElement> sample;
};
