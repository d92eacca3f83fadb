#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/profile/AwardsToCome.h"
#include "game/ui/BaseWindow.h"

struct EntityData;

struct LevelUpWindowData {
  int OldLevel = 0, NewLevel = 0;
  std::shared_ptr<AwardsToCome> Awards;
};

// Celebrates a new level and shows what can be built from now on. The awards of the levels left behind arrive when it closes.
class LevelUpWindow : public DataWindow<LevelUpWindowData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/LevelUpWindows/LevelUpWindow";
  static constexpr const char* PATH_TEMPLATE_REWARD = "Prefabs/UI/Windows/LevelUpWindows/RewardElement";
  static constexpr const char* PATH_TEMPLATE_BUILDING = "Prefabs/UI/Windows/LevelUpWindows/NewBuilding";

  static std::vector<Resource> AwardsBetween(int oldLevel, int newLevel);

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("levelText", LevlText, Required);
    f("layout", Layout, Required);
    f("newBuildings", newBuildingLayout, Required);
  }

 private:
  void LoadEntities(const Data& data);
  static std::vector<const EntityData*> GetAvailableEntities(int level);

  Data data;
  Ref<Label> LevlText;
  Ref<RectTransform> Layout;
  Ref<ScrollView> newBuildingLayout;  // adds to the height of the window when it is shown
};
