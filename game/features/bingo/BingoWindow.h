#pragma once
#include "engine/base/Callback.h"
#include "game/features/bingo/BingoCard.h"
#include "game/features/bingo/BingoController.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"
#include "game/ui/TooltipPanel.h"

class BingoQuestObject;

// The card with its quests, the choice of a new one, or the reward of a full one.
class BingoWindow : public DataWindow<std::shared_ptr<BingoTable>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/BingoWindow";

  static void CreateAndShow(const std::shared_ptr<BingoTable>& table);
  static std::string CurrentTemplatePath();  // the shop beside the bingo has a window of its own

  using DataWindow::Init;
  void Init(std::shared_ptr<BingoTable> table) override;
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) override;

  void OnChooseTable();
  void OnShowRewards();
  void OnShowHelp();
  void OnTakeReward();
  // One that covers the quests keeps them unread.
  void CreateTooltip(const std::function<TooltipPanel*()>& create, bool blocksQuestsView, bool worldPositionStays);

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("table", TableObject, Required);
    f("active", ActiveContainer, Required);
    f("choice", ChooseTables, Required);
    f("reward", GetRewardObject, Required);
    f("quests", QuestsLayout, Required);
    f("middlePositions", MiddlePositions);
    f("tooltips", BingoHelpContainer, Required);
    f("helpButton", HelpButton, Required);
    f("rewardButton", RewardButton, Required);
    f("awardIcons", awardIcons);
    f("awardCounts", awardCounts);
    f("help", helpPanelTemplate, Required);
    f("spinner", waitingSpinner, Required);
  }

 protected:
  virtual TooltipPanel* CreateRewardsTooltip(SceneObject& parent);

 private:
  void UpdateView(bool initTable);
  void ShowAwards();
  void InitReadyToReward();
  void TryBeginToPlay();
  void OnMainStatusChanged(MainBingoStatus status);
  void OnQuestStarted(const BingoController::QuestPtr& quest);
  void OnQuestFinished(BingoController::Slot* slot, int number, const BingoController::QuestPtr& quest);
  BingoQuestObject* TileOf(int slotId) const;
  void PointAtQuest(IWindowStep& step);
  BingoQuestObject* TileWith(Button& (BingoQuestObject::*button)() const) const;  // the first one that shows it
  void TryViewQuests();

  Ref<BingoTableObject> TableObject;
  Ref<SceneObject> ActiveContainer, GetRewardObject, QuestsLayout, BingoHelpContainer;
  Ref<ChooseBingoTables> ChooseTables;
  std::vector<Ref<SceneObject>> MiddlePositions;  // where a ball pauses on its way, by its tile
  Ref<Button> HelpButton, RewardButton;
  std::vector<Ref<Image>> awardIcons;
  std::vector<Ref<Label>> awardCounts;
  std::string helpPanelTemplate;
  Ref<WaitingSpinner> waitingSpinner;

  bool isChoosingComplete = false, readyToRewardInited = false;
  std::vector<Ref<TooltipPanel>> blockingTooltips;
};
