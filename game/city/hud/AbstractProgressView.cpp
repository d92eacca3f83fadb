/*
 * Lights the sign and, unless a tutorial is active, shows a bubble whose callback acts as a tap on
 * the button.
 */
#include "game/city/hud/AbstractProgressView.h"

#include "game/ui/ITutorials.h"

void AbstractProgressView::SetupButton(Button& to) {
  button = &to;
  to.OnClick.On(this, [this] { SetProgressActive(false); });
}

void AbstractProgressView::MakeMessage(const std::string& locTag) {
  if (IsWindowInQueueOrOpen()) return;
  SetProgressActive(true);
  if (ITutorials::Current().IsActive()) return;
  TooltipMessage::Data message{.Key = locTag};
  if (button)
    message.Callback = [button = button] {
      // The button may be gone by the time the bubble calls back.
      if (button) button->OnClick.Raise();
    };
  messageController->Show(std::move(message));
}
