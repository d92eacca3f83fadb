#pragma once
#include "game/features/bingo/BingoController.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipMessage.h"

class BaseWindow;

// The button of the HUD for the bingo. It shows what the event wants of the player.
class BingoButton : public Component {
 public:
  static constexpr const char *BINGO_TOOLTIP = "#BINGO_TOOLTIP", *NEW_TOOLTIP = "#NEW_TOOLTIP", *PROGRESS_TOOLTIP = "#PROGRESS_TOOLTIP";

  static BingoButton* Create(SceneObject& parent);
  bool IsBingoShop() const { return isBingoShop; }  // its look, fixed when it was made

  void OnClick();
  Button& Clickable() const { return *button; }

  template <class Fields>
  void Describe(Fields& f) {
    f("messages", tooltipMessageController, Required);
    f("timer", timer, Required);
    f("progress", progressIndicator, Required);
    f("button", button, Required);
    f("spinner", spinner, Required);
  }

 private:
  void Init(bool isShop);
  void OnMainStatusChanged(MainBingoStatus status);
  void OnWindowClosed(const BaseWindow& window);
  void ShowTooltipMessage(const char* key);
  void UpdateProgressIndicator();

  Ref<TooltipMessageController> tooltipMessageController;
  Ref<TimerBehaviour> timer;
  Ref<SceneObject> progressIndicator, spinner;
  Ref<Button> button;
  bool isBingoShop = false;
};

// Its place in the HUD, which stays empty as long as there is no bingo.
class BingoButtonPlace : public Component {
 public:
  void OnStart() override;

 private:
  void Refresh();

  Ref<BingoButton> button;
};
