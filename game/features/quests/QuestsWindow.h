#pragma once
#include "engine/ui/ScrollView.h"
#include "game/features/quests/QuestMiniElement.h"
#include "game/features/quests/QuestPanels.h"
#include "game/ui/BaseWindow.h"

// The journal of the player's quests.
class QuestsWindow : public DataWindow<int> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/QuestsWindow/QuestsWindow";
  static constexpr int MAX_VISIBLE_MINI_ELEMENTS = 4;

  static void OpenWindow(std::optional<int> questId = {});  // what is new to the player, or this quest
  static void ShowAnyActiveQuestOrParentRecursive(const std::vector<int>& questIds, bool closeCurrent);
  static int GetAnyActiveQuestOrParentRecursive(const std::vector<int>& questIds);  // -1 if there is none

  void Init() override;
  void Init(int questId) override;
  void ShowQuest(int questId);
  void SetTutorial(IWindowStep& step, int questId, TutorialStepInfo info) override;  // to the first task of that quest
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("list", miniList, Required);
    f("panels", panels, Required);
    f("questPanel", questPanel, Required);
    f("cooldownPanel", cooldownPanel, Required);
    f("errorPanel", errorPanel, Required);
  }

 private:
  void BuildContents();
  void UpdateMiniLayoutAndQuest();
  std::optional<int> UpdateMiniLayout();  // gives the chosen quest
  void ShowMiniList(bool isShown);
  void Show(std::optional<int> questId);
  void ShowPanel(const Component* panel);
  void OnNewQuest(int questId);
  void OnCurrentQuestChanged();
  Routine FollowRemoval();

  std::optional<int> shown;
  std::optional<int> askedFor;  // also if it has nothing to do with the expedition on show
  std::vector<Ref<QuestMiniElement>> questMiniElements;
  Ref<LocalizationComponent> title;
  Ref<ScrollView> miniList;
  Ref<QuestPanel> questPanel;
  Ref<QuestCooldownPanel> cooldownPanel;
  Ref<RectTransform> panels, errorPanel;
};
