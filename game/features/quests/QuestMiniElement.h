#pragma once
#include "engine/ui/Image.h"
#include "game/ui/BaseTimer.h"

struct QuestDescription;

// A quest in the list of the journal.
class QuestMiniElement : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/QuestsWindow/QuestMiniElement";

  void Init(int questId, bool isViewed, bool isSelected);
  void Select();
  void OnClose();

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", Icon, Required);
    f("selected", SelectedBg, Required);
    f("unselected", UnselectedBg, Required);
    f("unselectedFailed", UnselectedFailBg, Required);
    f("unselectedCitizens", UnselectedRegularRndBg, Required);
    f("unviewed", UnViewedImage, Required);
    f("ready", readyTick, Required);
    f("timerChip", timerChip, Required);
    f("timer", Timer, Required);
    f("failed", FailTimer, Required);
    f("building", Building, Required);
  }

 private:
  void Subscribe();
  void ShowMarks(const QuestDescription& quest);
  void ShowCooldown(int entityId);
  void SetSelected(bool to);
  void SetViewed(bool to);
  void ShowNews();  // a tick if it can be handed over, or else a mark if it is new

  int id = 0;
  bool selected = false, viewed = false;
  std::optional<int> cooledEntity;  // for whose building the player waits
  std::vector<Subscription> subscriptions;
  Ref<Image> Icon;
  Ref<SceneObject> SelectedBg, UnselectedBg, UnselectedFailBg, UnselectedRegularRndBg;
  Ref<SceneObject> UnViewedImage, readyTick, timerChip, FailTimer, Building;
  Ref<TimerBehaviour> Timer;
};
