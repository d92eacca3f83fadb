#pragma once
#include "engine/ui/Label.h"

// The button of the HUD that opens the journal: how many quests there are, and whether one of them can be handed over or is new to the
// player.
class QuestButtonHUD : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("count", CountField, Required);
    f("countBadge", countBadge, Required);
    f("news", QuestProgressIndicator, Required);
    f("done", doneMark, Required);
  }

 private:
  void Refresh();
  bool CanHandOver();
  void Tell(int id, const char* news);  // in a bubble beside the button

  Ref<Label> CountField;
  Ref<SceneObject> countBadge, QuestProgressIndicator, doneMark;
  std::vector<Subscription> changes;  // of the quests that run
};
