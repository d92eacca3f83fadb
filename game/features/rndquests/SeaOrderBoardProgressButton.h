#pragma once
#include "game/city/hud/AbstractProgressView.h"

class RandomQuestManager;

// The button of the HUD that leads to the captain's board, as soon as the board stands.
class SeaOrderBoardProgressButton : public AbstractProgressView {
 public:
  bool HaveProgress() const override;
  bool IsWindowInQueueOrOpen() const override;
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    AbstractProgressView::Describe(f);
    f("button", btn, Required);
  }

 private:
  void ShowIfBuilt();

  Ref<Button> btn;
  Ref<RandomQuestManager> manager;
};
