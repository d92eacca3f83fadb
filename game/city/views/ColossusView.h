#pragma once
#include "game/city/views/EntityView.h"

// The mother of the little monster sleeps under a hill. With each step that is built she is more awake.
class ColossusView : public EntityView {
 public:
  using EntityView::EntityView;
  void UpdateSortingOrder() override { SetSorting(SortingLayers::delimiter_b, 30000); }  // above the highway
  bool StartAnimation(EntityState*, const StateAnimations::Loaded& = {}) override { return false; }

 protected:
  std::string Model() const override { return "monster_mother"; }
  void MakeBuilding(bool visible) override;
};
