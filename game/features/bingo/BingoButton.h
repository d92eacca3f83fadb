#pragma once
#include "game/features/bingo/BingoController.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipMessage.h"

class BaseWindow;

// The button of the HUD for the bingo. It shows what the event wants of the player.
class BingoButton : public Component {
 public:
  static constexpr const char *BINGO_TOOLTIP = "#BINGO_TOOLTIP", *NEW_CARDS = "#HUD_BINGO_CARDS", *NEW_QUEST = "#HUD_BINGO_QUEST",
                              *PROGRESS_TOOLTIP = "#HUD_BINGO_READY";

  static BingoButton* Create(SceneObject& parent);
  bool IsBingoShop() const { return isBingoShop; }  // its look, fixed when it was made

  void OnClick();
  void OnMainStatusChanged(MainBingoStatus status);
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
  void Refresh(MainBingoStatus status);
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
