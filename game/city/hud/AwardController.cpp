/*
 * Pays out awards, either at once or as Award objects that fly to the HUD. The static entry points
 * ask Current for a controller that has a map and a HUD to show them on; without one nothing
 * flies, and what still has to count is given right away. Otherwise Add puts an Award into flying,
 * which is filled with parts first and released afterwards. Some wait before that: awards of a
 * preparing building are held by scene id until its state changes or it is destroyed, and awards
 * that windows would hide are queued until the last window closes. LandAll ends every wait and
 * flight on leaving.
 */
#include "game/city/hud/AwardController.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LocationBuildingData.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityResource.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// What a building pays starts at the building. If it stands elsewhere and a window shows it, it comes out of that.
Award::Start OutOfBuilding(Vector2 place) {
  auto* preview = Windows().FindOpenWindow(LocationBuildingData::TEMPLATE_PATH);
  // The preview has to be the current window, or else the award starts on the map. The place is in
  // canvas units when a window goes with it and in map pixels when none does, so the two must
  // change together.
  if (preview && preview == Windows().CurrentWindow()) return {Vector2(preview->Place().Position()), preview};
  return {place};
}

void AddAtOnce(const std::vector<Resource>& awards) { ProfileController::Instance()->AddResources(awards); }

}  // namespace

AwardController::AwardController() {
  Windows().OnLastWindowClosed.On(this, &AwardController::DropNext);
  NetworkController::Instance()->OnLeaving.On(this, &AwardController::LandAll);
}

// Null means that awards can't be shown now. The HUD is checked as well as the map, because the
// parts need a counter to fly to.
AwardController* AwardController::Current() {
  auto map = MapController::Instance();
  auto ui = UIController::Instance();
  bool isAnythingToSee = ui && ui->Hud() && !ui->Object().IsDestroyed();
  return map && isAnythingToSee ? map->AwardController.get() : nullptr;
}

Vector2 AwardController::MiddleOfTheView() { return MapController::Instance()->CameraBehaviour->LocalPosition(); }

// Finished awards are dropped here, on the next addition, and not when they land. Each award is
// its own heap object, so the returned reference survives growth of the vector, but not a later
// Add once the award is over.
Award& AwardController::Add(Award::Start start) {
  std::erase_if(flying, [](auto& award) { return award->IsOver(); });
  return *flying.emplace_back(std::make_shared<Award>(std::move(start)));
}

void AwardController::GiveAwards(const Awards& awards, Vector2 mapPixels) {
  if (auto* current = Current()) current->Drop(awards, mapPixels);
  else AddAtOnce(awards);
}

void AwardController::GiveAwards(const Awards& awards, Callback<> onLanded) {
  if (auto* current = Current()) return current->Drop(awards, MiddleOfTheView(), std::move(onLanded));
  AddAtOnce(awards);
  // With nothing to watch, the awards have landed as soon as they are booked, so whoever waits for
  // the landing goes on at once.
  onLanded();
}

void AwardController::GiveSingleAward(const Resource& award, std::optional<Vector2> mapPixels) {
  auto* current = Current();
  if (!current) return AddAtOnce({award});
  Award& single = current->Add({mapPixels.value_or(MiddleOfTheView())});
  single.AddSingle(award);
  single.Release();
}

// Nothing is booked on any path here, since these awards have been counted before. The callback is
// the whole purpose: without one nothing flies, and without a HUD it runs immediately.
void AwardController::GiveFakeAwards(const Awards& awards, Callback<> onFirstPartReleased) {
  auto* current = Current();
  if (!onFirstPartReleased) return;
  if (!current) return onFirstPartReleased();
  Award& fake = current->Add({MiddleOfTheView()});
  fake.Add(awards);
  fake.FakeRelease(std::move(onFirstPartReleased));
}

// Window mode opens a reward window, hand mode gives the player what can be placed here and drops
// the rest, and drop mode drops everything. If nothing can be shown, the awards are booked and
// onManualDrop is not called.
void AwardController::GiveAwards(const Awards& awards, ShowAwardType show, std::function<void(Award&)> onManualDrop) {
  auto* current = Current();
  if (!current) return AddAtOnce(awards);
  if (show == ShowAwardType::window) {
    auto open = [window = RewardWindow::ForPromotion(awards)] { Windows().OpenWindowOnTop(window); };
    return EntityActionManager::OverWindowOrWhenHandIsFree(Callback<>::OfValues(open));
  }
  bool isHand = show == ShowAwardType::hand;
  Awards dropped;
  std::vector<int> inHand;
  for (auto& award : awards) {
    if (isHand && CanBePlacedHere(award)) {
      // What goes into the hand is booked here and kept out of dropped, or it would count a second
      // time on landing. The id is repeated once per piece: three of item 7 become 7, 7, 7, to be
      // placed one by one.
      ProfileController::Instance()->AddResource(award);
      inHand.insert(inHand.end(), size_t(award.count), *award.id);
    } else {
      dropped.push_back(award);
    }
  }
  if (!inHand.empty()) {
    auto* places = MapController::Instance()->Map->EntityPlaceManager.get();
    EntityActionManager::IntoFreeHand({places, [places, inHand] { places->PlaceEntityFromItemOneByOne(inHand); }});
  }
  if (isHand || !onManualDrop) return current->Drop(dropped, MiddleOfTheView());
  // This award is filled but not released; that is up to the callback. Until then IsOver stays
  // false, so Add keeps it in flying.
  Award& manual = current->Add({MiddleOfTheView()});
  manual.Add(dropped);
  onManualDrop(manual);
}

void AwardController::ClaimAward(int id, std::optional<int> promotionId, bool stop, ShowAwardType show, Callback<> callback,
                                 std::function<void(Award&)> onManualDrop) {
  auto* action = DataBaseController::Instance().GetActionData(id);
  // The energy the action promises is announced while the request is under way. The answer handler
  // shares ownership, so the object outlives this function. An unknown action announces nothing.
  auto energy = std::make_shared<EnergyToCome>(action ? action->awards : Awards());
  auto onAnswer = NetworkRequest::OnAwards::OfValues([=](const Awards& awards) {
    // The announced energy ends before the real awards are given, because their parts carry an
    // EnergyToCome of their own. The callback then runs after the awards are handed out, not after
    // they land.
    energy->Land();
    GiveAwards(awards, show, onManualDrop);
    callback();
  });
  NetworkController::Instance()->Request().GetAward(id, promotionId, stop, std::move(onAnswer));
}

// Neither a friend's city nor an expedition takes what the player builds.
bool AwardController::CanBePlacedHere(const Resource& award) {
  // Needs a map: the instance is used unchecked, so callers outside this class must make sure that
  // one is loaded.
  auto& map = *MapController::Instance()->Map;
  if (map.IsFriend || !map.CurrentLocation || map.CurrentLocation->isExpedition) return false;
  auto entity = EntityResource::From(award);
  return award.IsItem() && entity && entity->IsAllowedInLocation(map.CurrentLocation->id);
}

Award::Start AwardController::OutOf(BaseWindow& window, std::optional<Vector2> onCanvas, Award::Destination destination) {
  return {onCanvas.value_or(Vector2(window.Place().Position())), &window, std::move(destination)};
}

void AwardController::GiveAwards(const Awards& awards, BaseWindow& window, std::optional<Vector2> onCanvas,
                                 Award::Destination destination) {
  auto* current = Current();
  if (!current) return AddAtOnce(awards);
  Award& award = current->Add(OutOf(window, onCanvas, std::move(destination)));
  award.Add(awards);
  award.Release();
}

// GiveAwards without a window checks Current again, so this also covers the case where nothing can
// be shown.
void AwardController::GiveInReach(const Awards& awards) {
  auto* current = Current();
  if (auto* window = current ? Windows().CurrentWindow() : nullptr) GiveAwards(awards, *window);
  else GiveAwards(awards);
}

void AwardController::GiveSingleAwards(const Awards& awards, BaseWindow& window, std::optional<Vector2> onCanvas,
                                       Award::Destination destination, Award::Picture picture) {
  auto* current = Current();
  if (!current) return AddAtOnce(awards);
  auto start = OutOf(window, onCanvas, std::move(destination));
  start.picture = std::move(picture);
  Award& award = current->Add(std::move(start));
  // Each resource stays one whole part here, where Add would split it into several.
  for (auto& resource : awards) award.AddSingle(resource);
  award.Release();
}

// Looks the building up in the friend's city or the player's own. If the city, the building or its
// view is missing, there is no place to start from and the awards are booked at once. A building
// that is still preparing keeps its awards until later.
void AwardController::GiveBuildingAwards(const Awards& awards, int sceneId, bool friendly) {
  auto* current = Current();
  auto visit = friendly ? FriendProfileController::Instance() : nullptr;
  auto* city = friendly ? (visit ? visit->EntityController.get() : nullptr) : ProfileController::Instance()->entityController.get();
  Entity* entity = current && city ? city->Entities.TryGetEntityBySceneId(sceneId) : nullptr;
  if (!entity || !entity->EntityBehaviour) return AddAtOnce(awards);
  if (entity->HasState(EntityStateType::Preparing)) return current->AwaitEntity(*entity, awards);
  Award& award = current->Add(OutOfBuilding(Vector2(entity->EntityBehaviour->Place().Position())));
  award.Add(awards);
  award.Release();
}

void AwardController::AwaitEntity(Entity& entity, const Awards& awards) {
  // Only the first award of a building subscribes; later ones just join the list. Two payouts for
  // one scene id thus give two entries but a single release.
  auto [place, isNew] = entitiesAwards.try_emplace(entity.SceneId);
  auto& waiting = place->second;
  waiting.awards.push_back(awards);
  if (!isNew) return;
  waiting.entity = &entity;
  // The place is stored now, because the release may be set off by the building's destruction.
  waiting.place = Vector2(entity.EntityBehaviour->Place().Position());
  auto release = [this, sceneId = entity.SceneId] { ReleaseEntityAwards(sceneId); };
  waiting.stateChange = entity.OnEntityStateChanged.On(this, [release](const Ref<EntityState>&) { release(); });
  waiting.destruction = entity.OnDestroyEventView.On(this, [release](const Ref<Entity>&) { release(); });
}

void AwardController::ReleaseEntityAwards(int sceneId) {
  // Taking the entry out of the map first makes the release happen once: if both the state change
  // and the destruction fire, the second finds nothing. The node keeps the data alive during the
  // loop.
  auto node = entitiesAwards.extract(sceneId);
  if (!node) return;
  node.mapped().stateChange.End();
  node.mapped().destruction.End();
  for (auto& awards : node.mapped().awards) {
    Award& award = Add(OutOfBuilding(node.mapped().place));
    // The parts must be in before the routine starts, since it works out its turn from
    // SecondsToStart.
    award.Add(awards);
    routines.Start(ReleaseInTurn(&award));
  }
}

// The server has booked it all, but quests count what they see.
void AwardController::LandAll() {
  // Loops over a copy, because finishing a timer can change the state and so remove the entry from
  // entitiesAwards. Buildings come before the flying awards, so that what they release is landed
  // by the second loop.
  for (auto& [sceneId, waiting] : std::map(entitiesAwards)) {
    if (auto* preparing = waiting.entity ? dynamic_cast<TimerState*>(waiting.entity->State()) : nullptr) preparing->FinishTimer();
  }
  // Another copy: a landing may lead to new awards, and Add changes the vector.
  for (auto& award : std::vector(flying)) award->CompleteRelease();
}

// Amounts that appear together stand in one column. So a building waits until those of the one before have appeared, and each has
// its own over its roof.
Routine AwardController::ReleaseInTurn(Ref<Award> award) {
  // If it is 10 now, nextTurn is 12 and the award needs 1.5 seconds, it starts at 12 and moves
  // nextTurn to 13.5. The turn is reserved before the wait, so the next award queues behind it.
  double now = FrameTime::Now(), start = std::max(now, nextTurn);
  nextTurn = start + award->SecondsToStart();
  if (start > now) co_await Seconds(start - now);
  // The award may be gone after the wait, for example landed early and then cleared out by Add.
  if (award) award->Release();
}

void AwardController::Drop(const Awards& awards, Vector2 mapPixels, Callback<> onLanded) {
  Award& award = Add({.place = mapPixels, .onLanded = std::move(onLanded)});
  award.Add(awards);
  award.Release();
}

// True means the award is queued and DropNext will release it; false leaves the release to the
// caller. Queued windows count as well as open ones, and an award is never queued twice.
bool AwardController::AddWaitingAward(Award& award) {
  auto* current = Current();
  if (!current || !Windows().IsAnyWindowInQueueOrOpen()) return false;
  if (std::ranges::find(current->waitingAwards, &award) == current->waitingAwards.end()) current->waitingAwards.push_back(&award);
  return true;
}

// One after the other. A window that opens meanwhile finds them all landed: it may sell what is still on its way.
void AwardController::DropNext() {
  if (waitingAwards.empty()) return;
  Ref<Award> award = waitingAwards.front();
  waitingAwards.pop_front();
  // With no window open, the award flies and calls DropNext again once its last part has started.
  // With one open, it is completed at once and the recursion empties the queue, one award per
  // call.
  if (!Windows().IsAnyWindowOpen()) return award->Release({this, &AwardController::DropNext});
  award->CompleteRelease();
  DropNext();
}

// Falls back to the canvas origin if there is no HUD or no counter for this kind.
Vector2 AwardController::GetDestination(const ResourceType& kind) {
  auto ui = UIController::Instance();
  auto* hud = ui ? ui->Hud() : nullptr;
  auto* target = hud ? hud->FlightTarget(kind) : nullptr;
  return target ? Vector2(target->Object().transform.ToWorld(target->LocalRect().Center())) : Vector2(0);
}

void AwardController::GiveFullScreen(FullScreenAward award) {
  if (auto* current = Current()) return current->fullScreenAwards.AddAward(std::move(award));
  // Without a city to show it over, the award is still given and OnComplete still runs, so a
  // caller waiting for it isn't left hanging.
  award.Give(true, {});
  if (award.OnComplete) award.OnComplete(false);
}

bool AwardController::IsShowing() { return Current() && Current()->fullScreenAwards.IsShowing(); }

void AwardController::ShowStickers(const std::vector<int>& stickers) {
  for (int id : stickers) GiveFullScreen({id});
}
