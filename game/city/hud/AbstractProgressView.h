#pragma once
#include "game/ui/TooltipMessage.h"

// The sign on a button of the HUD that something behind it has moved on, and the bubble that says so.
class AbstractProgressView : public Component {
 public:
  virtual bool HaveProgress() const = 0;
  virtual bool IsWindowInQueueOrOpen() const = 0;
  virtual void Init() { UpdateState(); }
  virtual void UpdateState() { SetProgressActive(HaveProgress()); }

  void SetupButton(Button& to);  // its tap opens the window
  void SetProgressActive(bool to) { progressIndicator->SetActive(to); }
  void ClearMessageTooltips() { messageController->ClearActive(true); }
  void MakeMessage(const std::string& locTag);

  template <class Fields>
  void Describe(Fields& f) {
    f("progressIndicator", progressIndicator, Required);
    f("messages", messageController, Required);
  }

 private:
  Ref<SceneObject> progressIndicator;
  Ref<TooltipMessageController> messageController;
  Ref<Button> button;
};
