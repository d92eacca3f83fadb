/*
 * Ties the button in the HUD to the orders: it appears once the building is finished, tells of
 * orders that start or can be completed, and carries a progress sign while there is something to
 * look at. OnStart takes the manager from the current controller and leaves the rest to
 * subscriptions. Without a controller it returns at once and manager stays null, which
 * HaveProgress allows for.
 */
#include "game/features/rndquests/SeaOrderBoardProgressButton.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/features/rndquests/SeaOrderBoardWindow.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

bool SeaOrderBoardProgressButton::HaveProgress() const { return manager && manager->IsAnyQuestProgressUnviewed(); }

bool SeaOrderBoardProgressButton::IsWindowInQueueOrOpen() const {
  return Windows().IsWindowInQueueOrOpen(SeaOrderBoardWindow::TEMPLATE_PATH);
}

void SeaOrderBoardProgressButton::OnStart() {
  auto board = SeaOrderBoardController::Current();
  if (!board) return;
  manager = &board->OrdersManager();
  UpdateState();
  SetupButton(*btn);
  btn->OnClick.On(this, [] { SeaOrderBoardWindow::Create(); });
  Player::Events().OnBuildingFinished.On(this, [this](auto&&...) { ShowIfBuilt(); });
  ShowIfBuilt();

  // The button is inactive until the building is finished, so orders that start before that make
  // no message.
  auto tell = [this](const char* news) {
    if (Object().IsActive()) MakeMessage(news);
  };
  manager->OnQuestStarted.On(this, [tell](auto&) { tell("#HUD_ORDER"); });
  manager->OnCanRemoveChanged.On(this, [tell](auto& quest) {
    if (quest->CanComplete()) tell("#HUD_ORDER_READY");
  });
  manager->OnQuestProgressViewed.On(this, [this] { SetProgressActive(false); });
  // A free place waits until the player looks at the board. A bubble would say so at each start.
  auto markFreePlace = [this] {
    if (!manager->FreeSlotIndexes().empty() && !IsWindowInQueueOrOpen()) SetProgressActive(true);
  };
  // Run once by hand, since places that were free before the subscription below raise no event for
  // it.
  markFreePlace();
  manager->OnFreeSlot.On(this, [markFreePlace](int) { markFreePlace(); });
  Windows().OnWindowOpened.On(this, [this](BaseWindow* window) {
    if (dynamic_cast<SeaOrderBoardWindow*>(window)) SetProgressActive(false);
  });
}

void SeaOrderBoardProgressButton::ShowIfBuilt() {
  auto* board = dynamic_cast<BuildingEntity*>(Player::City().GetEntityBuildingByType(BuildingType::SeaOrderBoard));
  Object().SetActive(board && board->IsBuildingFinished());
}
