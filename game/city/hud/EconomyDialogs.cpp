/*
 * Answers the economy's requests with windows and messages: confirming a price, buying what is
 * missing, locking the interface, and showing what has been spent. Questions return a
 * RequestResult at once, and a callback in the window fills it in when the player decides. Which
 * window opens depends on the kind and number of the resources. LockInput keeps its state in two
 * variables of the file, which the back key handler shares, while ShowSpent looks for the best
 * place on the screen in a fixed order.
 */
#include "game/city/hud/EconomyDialogs.h"

#include "engine/animate/Tween.h"
#include "engine/scene/Template.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/LevelUpWindow.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/TooltipBase.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/profile/BuyConfirmationWindow.h"
#include "game/profile/Energy.h"
#include "game/profile/EnergyWindow.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/Player.h"
#include "game/ui/BackKey.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

// The interface while it is locked, which a session may end with. The back key would open a question that nobody can answer yet.
Ref<CanvasGroup> locked;
// Uses up the back key for as long as the interface is locked.
const BackKey waiting([] { return bool(locked); });
// The disc that belongs to the present lock, or null. LockInput alone creates and destroys it.
Ref<SceneObject> waitSign;

template <class Window>
void Open(typename Window::Data data) {
  Windows().Open<Window>(std::move(data));
}

// That of expeditions has a window of its own.
void OpenWindowOf(Energy& energy, EnergyWindowData data) {
  bool isExpedition = energy.EnergyType() == AwardType::expedition_energy;
  const char* path = isExpedition ? EnergyWindow::EXPEDITION_TEMPLATE_PATH : EnergyWindow::TEMPLATE_PATH;
  Windows().OpenWindowOnTop(path, std::move(data));
}

// That is being set down, in map pixels: the next one in hand may have its buttons under the pointer, and brings the camera along.
Vector2 OverPiece(const EntityBehaviour& held) {
  // The middle of the upper edge of the ground that the piece covers: bounds from 0,0 to 40,20
  // give 20,20.
  Rect ground = held.Entity->IsometricData->GetBounds();
  return {ground.Center().x, ground.Max().y};
}

// Over the bar that will hang there. Where the button has been, there may be a face now.
std::optional<Vector2> OverSign(int sceneId) {
  constexpr float bar = 20, line = 56;  // in map pixels, and on the canvas
  auto* site = dynamic_cast<BuildingEntity*>(Player::City().Entities.TryGetEntityBySceneId(sceneId));
  // There is no place if the id is unknown, isn't a building, has no view or no tooltip, or its
  // step costs nothing. The caller then goes on without one.
  auto* sign = site && site->EntityBehaviour ? TooltipController::GetTooltip(*site->EntityBehaviour) : nullptr;
  if (!sign || site->BuildStep().price.empty()) return {};
  // The first shift is made on the map and the second after the change to the canvas, because the
  // two lengths are in different units. With a price of three resources and a scale of 1, the
  // message stands 3 * 56 = 168 above the converted point.
  Vector2 top = Vector2(sign->Object().transform.Position()) + Vector2(0, bar);
  return UIController::Instance()->MakeCanvasFromMap(top) +
         Vector2(0, line * WindowPlace::ScaleOfPanels() * float(site->BuildStep().price.size()));
}

}  // namespace

RequestResult<PayResult> EconomyDialogs::ConfirmPayment(const Resource& price, const PayData& data) {
  // The callback keeps a copy of answer and reports through it, as the player may decide long
  // after this method has returned.
  RequestResult<PayResult> answer;
  Open<BuyConfirmationWindow>({price, [answer](PayResult result) { answer.OnResult(result); }, data});
  return answer;
}

// Brimbucks only come from the bank, energy has its own window, and all else can be bought piece by piece.
RequestResult<CanPayResult> EconomyDialogs::BuyMissing(const std::vector<Resource>& needed, std::function<bool()> isWanted) {
  RequestResult<CanPayResult> answer;
  // An empty list isn't alone either and goes to the last branch. Both tests below ask this first,
  // so needed[0] is never read from an empty list.
  bool isAlone = needed.size() == 1;
  if (isAlone && needed[0].type == AwardType::cash) {
    Open<NotEnoughCashWindow>({needed[0].count,
                               [answer](NotEnoughCashResult result) {
                                 answer.OnResult(result == NotEnoughCashResult::Enough ? CanPayResult::EnoughResources
                                                                                       : CanPayResult::NotEnough);
                               },
                               isWanted});
  } else if (isAlone && EnergyHelper::IsEnergyResource(needed[0])) {
    auto& energy = EnergyHelper::GetEnergy(needed[0]);
    // The resource is copied, since the caller's list may be gone by the time the callback runs.
    // The callback looks at the energy itself: with 30 needed, a value of 30 is enough and 29 is
    // not.
    OpenWindowOf(energy, {&energy, needed[0].count, [answer, need = needed[0]] {
                            bool isThere = EnergyHelper::GetEnergy(need).Value() >= need.count;
                            answer.OnResult(isThere ? CanPayResult::EnoughResources : CanPayResult::NotEnough);
                          }});
  } else {
    Open<MultipleNotEnoughWindow>({needed,
                                   [answer](NotEnoughResult result) {
                                     using enum CanPayResult;
                                     // StartTutor is kept apart from a plain refusal, so that the
                                     // caller can tell the two. Whatever else the window reports
                                     // counts as NotEnough.
                                     answer.OnResult(result == NotEnoughResult::Enough       ? EnoughResources
                                                     : result == NotEnoughResult::StartTutor ? NotEnoughStartTutor
                                                                                             : NotEnough);
                                   },
                                   isWanted});
  }
  return answer;
}

void EconomyDialogs::OpenEnergyWindow(Energy& energy, int needed) { OpenWindowOf(energy, {&energy, needed}); }

void EconomyDialogs::TellNoAd(Callback<> onDismissed) {
  MessageWindow::MakeOkMessage(Localization::Loc("#MOBILE_ENERGY_WINDOW_AD_FAIL"), std::move(onDismissed));
}

void EconomyDialogs::GiveFullScreen(const Resource& award) { AwardController::GiveFullScreen({award, true}); }

void EconomyDialogs::LockInput(bool isLocked) {
  constexpr float patience = 1;  // an answer is usually there before anybody wonders
  auto& ui = *UIController::Instance();
  auto& group = ui.UI().Object().GetOrAdd<CanvasGroup>();
  // Three things are switched together and must stay in step: taps on the interface, the back key
  // by way of locked, and input to the map. Locks aren't counted here, so one call with false
  // clears locked however many calls with true came before.
  group.SetBlocksRaycasts(!isLocked);
  locked = isLocked ? &group : nullptr;
  MainController::Instance()->InputManager->SetBlockInput(isLocked);
  // The old sign goes on every call, so locking twice doesn't leave two discs, and unlocking
  // removes the one on show.
  if (waitSign) waitSign->Destroy();
  if (!isLocked) return;
  waitSign = &Templates::Instantiate("Parts/WaitDisc", &ui.LoadingScreen().Object());
  // Hidden for the first second. If the answer comes sooner, the unlocking destroys the sign
  // before it has been seen.
  waitSign->SetActive(false);
  Tween::Wait(patience).OnComplete(waitSign.Get(), [](SceneObject* sign) { sign->SetActive(true); });
}

void EconomyDialogs::QueueLevelUp(int oldLevel, int newLevel) {
  // The awards are worked out now and shared with the window, which may come much later: it waits
  // for the hand to be free and then for its turn in the queue.
  auto awards = std::make_shared<AwardsToCome>(LevelUpWindow::AwardsBetween(oldLevel, newLevel));
  EntityActionManager::WhenHandIsFree(Callback<>::OfValues([=] { Windows().Enqueue<LevelUpWindow>({oldLevel, newLevel, awards}); }));
}

std::function<void()> EconomyDialogs::TrackBuyItem(int itemId, int cash) {
  auto& consumers = *ConsumersManager::Current();
  // An empty function instead of null, so the caller can call the result without asking.
  if (!consumers.IsWaitingForItem(itemId)) return [] {};
  // The needs are noted before the purchase, because the bought item may change them. The returned
  // function is to be called once the purchase has gone through.
  return [cash, needs = consumers.GetNeededItems(itemId)] { SpendAnalytics::TrackBuyItem(cash, needs); };
}

// Whoever is led to a house can't tap it while he holds what he was about to pay for.
std::function<void()> EconomyDialogs::WayTo(const Resource& wanted) {
  // The way for a currency goes first, and that for a resource is tried only if there is none.
  // Null tells the caller that nobody can lead the player there, so it has to be checked before
  // the call.
  auto way = Guide::Way({.topic = HelpTopic::Currency, .resource = wanted});
  if (!way) way = Guide::Way({.topic = HelpTopic::Resource, .resource = wanted});
  if (!way) return nullptr;
  return [way] {
    auto maps = MapController::Instance();
    // This has to come before way(), and the map is looked up at the tap, since it may have
    // changed since the way was found.
    if (maps && maps->EntityActionManager) maps->EntityActionManager->CancelCurrentAction();
    way();
  };
}

void EconomyDialogs::GiveAwards(const std::vector<Resource>& awards) { AwardController::GiveAwards(awards); }

void EconomyDialogs::ShowSpent(const Resource& resource, std::optional<int> sceneId) {
  // The order matters: a window that can show the loss itself, then the piece in hand, then the
  // sign of the building, and at last a message without a place of its own.
  auto* window = dynamic_cast<IShowsSpent*>(Windows().CurrentWindow());
  if (window && window->ShowSpent(resource)) return;
  auto maps = MapController::Instance();
  auto* held = maps && maps->EntityActionManager ? maps->EntityActionManager->SelectedEntity.Get() : nullptr;
  if (held) return MessageController::Instance()->DoMessage<PictureMessage>(OverPiece(*held)).SetAmount(resource, false);
  std::optional<Vector2> place;
  // A sign on the map is of use only if no window lies over it.
  if (sceneId && !Windows().CurrentWindow()) place = OverSign(*sceneId);
  PictureMessage::CreateResourseMsg(resource, false, place);
}

void EconomyDialogs::ShowSpentEnergy(const Energy& energy, int sceneId, int count) {
  Entity* entity = Player::City().Entities.TryGetEntityBySceneId(sceneId);
  // Without a view on the map there is nowhere to put the message, and it is left out.
  if (!entity || !entity->EntityBehaviour) return;
  auto& message = MessageController::Instance()->DoMessage<PictureMessage>(Vector2(entity->EntityBehaviour->Place().Position()));
  // The resource with a count of 1 only names the kind of energy; the amount spent is in the text.
  message.SetInfo(Localization::LocSigned("#ENERGY_VALUE", count, '-'), Resource(energy.EnergyType(), 1));
}
