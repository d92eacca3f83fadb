/*
 * Follows the player through a visit to a contact's city and decides which buildings there can be
 * helped. FriendProfileController's events drive it: departure picks the contact, the city's JSON
 * fills the help counters, arrival starts the search for a helpable building, and leaving drops
 * the contact. These steps share the visited contact, and without one help is refused. Taps, the
 * search and the camera's starting place rely on the same check, whose counters go up as soon as a
 * help is given.
 */
#include "game/features/social/FriendVisits.h"

#include <numeric>

#include "engine/base/Chance.h"
#include "engine/base/EndAll.h"
#include "engine/base/JsonMembers.h"
#include "engine/input/EventSystem.h"
#include "game/assets/AudioController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/FriendEntityInputHandler.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ChinaStopList.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/SocialController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

namespace {

constexpr const char* BOT_GREETINGS[] = {"#WELCOME_FRIEND_MESSAGE_BOT_1", "#WELCOME_FRIEND_MESSAGE_BOT_2", "#WELCOME_FRIEND_MESSAGE_BOT_3"};

struct Helps {
  int available = 0, used = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("available", available);
    f("used", used);
  }
};

// Over the building, and inside the screen.
void Say(const std::string& text, const BuildingEntity& building) {
  auto& ui = *UIController::Instance();
  Vector2 place = ui.MakeCanvasFromMap(Vector2(building.EntityBehaviour->Place().Position()));
  // Half the canvas less 330 is how far the text may move from the middle: a width of 1000 gives
  // 170, so x stays between -170 and 170. At 660 or less the result is 0 and the text is centred.
  // A negative value would put the bounds of clamp in the wrong order, which is undefined.
  float room = std::max(0.f, ui.UI().LocalRect().width / 2 - 330);
  place.x = std::clamp(place.x, -room, room);
  MessageController::Instance()->DoCanvasMessage(place).SetText(text, Color::White);
}

bool IsHelpable(BuildingType type) {
  return type == BuildingType::Business || type == BuildingType::Factory || type == BuildingType::Simple;
}
// Loot to collect or a running timer. The signs and the watch on the helpable building use this
// test alone, without the limits.
bool HasSomethingToDo(const Entity& entity) { return entity.HasState(EntityStateType::Loot) || entity.HasState(EntityStateType::Timer); }

}  // namespace

FriendVisits::FriendVisits() {
  // Neither hook captures this object. Both ask Current() at each call and answer false when there
  // is none.
  FriendProfileController::CanHelpFriendBuilding = [](const Entity& entity) {
    return Current() && Current()->CanHelpFriendBuilding(entity);
  };
  FriendEntityInputHandler::OnInteract = [](Entity& entity) { return Current() && Current()->Interact(entity); };
  auto journey = FriendProfileController::Instance();
  if (!journey) return;
  journey->OnLoadingStarted.On(this, &FriendVisits::OnDeparture);
  journey->OnCityTold.On(this, [this](const Answer& city) { ReadCity(*city); });
  journey->OnFriendProfileLoaded.On(this, [this](int) { OnArrived(); });
  journey->OnLeaving.On(this, &FriendVisits::OnLeaving);
  journey->OnLastHelpThanked.On(this, &FriendVisits::TryStartNextFriendTutorial);
}

void FriendVisits::LoadFriendCity(Friend& contact) { FriendProfileController::Instance()->LoadFriendCity(contact.PlayerId); }

// Developers may travel to people who are no contacts.
void FriendVisits::OnDeparture() {
  watch.End();
  EndAll(changes);
  greeting.clear();
  auto& journey = *FriendProfileController::Instance();
  visited = SocialController::Current()->Keep(*journey.Friend());
  // Without a contact these fields are overwritten with empty values, so nothing of an earlier one
  // remains.
  journey.CityName = visited ? visited->CityName : "";
  journey.FriendName = visited ? visited->PersonalName : "";
  journey.Level = visited ? visited->Level : 0;
  journey.MaxPopulation = visited ? visited->MaxPopulation : 0;
  journey.Avatar = visited ? visited->Avatar : nullptr;
  // Raised last, when the name, level and avatar can already be read.
  OnLoadingStarted.Raise();
}

void FriendVisits::OnLeaving() {
  watch.End();
  EndAll(changes);
  visited = nullptr;
}

void FriendVisits::ReadCity(const Json::Object& city) {
  if (!visited) return;
  greeting = TextIn(city, "greetingMessage");
  if (visited->IsBot()) greeting = Localization::Loc(BOT_GREETINGS[Chance::Between(0, int(std::size(BOT_GREETINGS)) - 1)]);
  // Has to follow the choice of a bot's text, so that the filter gets whichever greeting will be
  // shown.
  if (Localization::IsChinaDevice) greeting = DataBaseController::Instance().chinaStopList->GetClearString(greeting);

  // The counts of the previous city go first, since a city without an "assistance" section would
  // otherwise keep them.
  clickedByPlayer.clear();
  clickedByPlayers.clear();
  entitiesCanUse.clear();
  totalDay = totalDayAvailable = 0;
  if (auto* assistance = ObjectIn(city, "assistance")) ReadAssistance(*assistance);
}

void FriendVisits::ReadAssistance(const Json::Object& assistance) {
  // Read before the buildings, whose entries are judged by limits.scene below. Without this
  // section the limits stay as they were.
  if (ObjectIn(assistance, "limit")) limits = Member<Limits>(assistance, "limit");
  const Json* helped = assistance.Find("player");
  // An absent list, or a value that is no array, leaves the set empty.
  if (helped && helped->As<Json::Array>()) {
    auto ids = NeededMember<std::vector<int>>(assistance, "player");
    clickedByPlayer = {ids.begin(), ids.end()};
  }
  auto* byFriends = ObjectIn(assistance, "friend");
  for (auto& [id, json] : byFriends ? *byFriends : Json::Object()) {
    Helps helps;
    ReadJson(json, helps);
    int sceneId = std::atoi(id.c_str());
    totalDay = helps.available + helps.used;  // that of the last one stands: the server has the last word
    clickedByPlayers[sceneId] = helps.available;
    // The limit itself is already too much: with 3 available and 2 used, 5 is below 400 and the
    // building may take more, but at 400 it is closed.
    entitiesCanUse[sceneId] = totalDay < limits.scene;
    totalDayAvailable += helps.available;
  }
}

void FriendVisits::OnArrived() {
  if (!visited) return;
  changes.push_back(visited->OnAwoke.On(this, &FriendVisits::LookAround));
  changes.push_back(visited->OnStatusChanged.On(this, [this](FriendStatus before, FriendStatus status) {
    // Only a step into or out of friendship calls for a new search. A change from Other to
    // RequestedFrom, for instance, does nothing here.
    if (before == FriendStatus::Friend || status == FriendStatus::Friend) LookAround();
    if (status == FriendStatus::Friend) OnOneShotTutorial.Raise("HELP_IN_FRIEND_TOWN");
  }));
  // Comes before the event, so that its listeners get the right answer from FriendCanAcceptHelp.
  FindAnyHelpableEntity();
  OnFriendProfileLoaded.Raise(visited.get());
  using enum FriendStatus;
  auto status = visited->Status();
  if (status == FriendStatus::Friend) OnOneShotTutorial.Raise("HELP_IN_FRIEND_TOWN");
  bool canBecomeFriend = status == Recommended || status == Other || status == RequestedFrom;  // or there is no button to point at
  if (canBecomeFriend) OnOneShotTutorial.Raise("VIEW_RECOMMENDED_FRIEND_TOWN");
}

// Only the id is kept, and the contact is looked up afresh at each call.
Friend* FriendVisits::NextFriend() const { return nextFriend ? SocialController::Current()->GetFriendById(*nextFriend) : nullptr; }

// People before bots, and those who have just helped the player before others.
void FriendVisits::SelectNextFriend() {
  nextFriend.reset();
  auto friends = SocialController::Current()->WithStatus(FriendStatus::Friend);
  std::ranges::stable_sort(friends, [](auto* first, auto* second) { return Friend::ComesBefore(*first, *second); });
  // A bot is noted but the search goes on, while a person ends it. With a bot first and a person
  // second, the person is chosen; if nobody passes the test, nextFriend stays empty.
  for (auto* contact : friends) {
    bool isWorthIt = contact->IsActive() && contact->HelpEnergyLeft > 0 && contact != visited.get() &&
                     !friendsWithoutBuildingsToHelp.contains(contact->PlayerId);
    if (!isWorthIt) continue;
    nextFriend = contact->PlayerId;
    if (!contact->IsBot()) return;
  }
}

void FriendVisits::TryStartNextFriendTutorial() {
  if (!visited || visited->CanBeHelped()) return;  // the thanks came late, and the player has gone on by himself
  // Must come first, because NextFriend only looks up the id stored here.
  SelectNextFriend();
  auto* next = NextFriend();
  if (!next) OnOneShotTutorial.Raise("HELPER_GOES_HOME");
  else if (next->IsRecentActive()) OnOneShotTutorial.Raise("HELPER_GOES_TO_NEXT_HELPFUL_FRIEND");
  else OnOneShotTutorial.Raise("HELPER_GOES_TO_NEXT_NONHELPFUL_FRIEND");
}

bool FriendVisits::CanHelpFriendBuilding(const Entity& entity) const {
  if (!visited || !visited->CanBeHelped()) return false;
  // Both sums are for the whole city and stop at the limit: with 2000 for dayAvailable, help is
  // possible at 1999 and refused at 2000.
  if (totalDay >= limits.day || totalDayAvailable >= limits.dayAvailable) return false;
  auto& building = entity.Data->buildingData;
  if (!building || !IsHelpable(building->type) || !HasSomethingToDo(entity)) return false;
  auto mayTakeMore = entitiesCanUse.find(entity.SceneId);
  // A building without an entry is one the server has not reported, and it counts as open. Only an
  // entry that says false refuses.
  if (mayTakeMore != entitiesCanUse.end() && !mayTakeMore->second) return false;
  auto waiting = clickedByPlayers.find(entity.SceneId);
  // With sceneAvailable at 5, a building where 4 helps wait can take one more, and one with 5
  // can't.
  return !HelpedBuilding(entity.SceneId) && (waiting == clickedByPlayers.end() || waiting->second < limits.sceneAvailable);
}

bool FriendVisits::TryToHelp(BuildingEntity& building) {
  if (!CanHelpFriendBuilding(building)) return false;
  // The counters are raised here without waiting for the server, so the next check already knows
  // of this help. A building that has no entry yet starts from 0 and gets 1.
  clickedByPlayer.insert(building.SceneId);
  ++clickedByPlayers[building.SceneId];
  ++totalDay;
  ++totalDayAvailable;
  // Decremented first and then compared: 1 becomes 0 and makes this the last help, 2 becomes 1 and
  // doesn't.
  bool isLast = --visited->HelpEnergyLeft == 0;
  building.Help(visited->PlayerId, visited->IsBot(), isLast);
  AudioController::TryPlaySound(AudioClipType::BuildingTap);
  OnHelpEnergyUsed.Raise(&building);
  // The last help can change the answer for the other buildings too, so the search and the signs
  // are renewed.
  if (isLast) LookAround();
  return true;
}

void FriendVisits::BeginDay() {
  // Cleared before looking around, because the search may put the present contact straight back.
  friendsWithoutBuildingsToHelp.clear();
  LookAround();
}

void FriendVisits::LookAround() {
  if (!visited) return;
  // The search has to run before the event, whose value is read from helpableEntity.
  FindAnyHelpableEntity();
  RenewSigns();
  OnFriendCanAcceptHelpChanged.Raise(FriendCanAcceptHelp());
}

// Over the roofs that can be helped now, or can't any more.
void FriendVisits::RenewSigns() {
  for (auto& entity : MapController::Instance()->Map->Entities()) {
    if (entity && entity->EntityBehaviour && HasSomethingToDo(*entity))
      TooltipController::Instance()->UpdateTooltip(*entity->EntityBehaviour);
  }
}

void FriendVisits::FindAnyHelpableEntity() {
  // The subscription belongs to the building found last time, so it ends before another is chosen.
  // One building is enough: the search stops at the first that passes and watches only that one,
  // until OnStateChanged finds nothing left to do there.
  watch.End();
  helpableEntity = nullptr;
  auto* city = FriendProfileController::Instance()->EntityController.get();
  if (!visited || !city) return;
  for (Entity* entity : city->EntitiesIn(MapController::Instance()->Map->CurrentLocation->id)) {
    if (entity->Stored() || !CanHelpFriendBuilding(*entity)) continue;
    helpableEntity = entity;
    friendsWithoutBuildingsToHelp.erase(visited->PlayerId);
    watch = entity->OnEntityStateChanged.On(this, [this](const Ref<EntityState>&) { OnStateChanged(); });
    return;
  }
  // Noted only while the contact can still be helped. Otherwise the search fails because of the
  // contact and says nothing about the buildings.
  if (visited->CanBeHelped()) friendsWithoutBuildingsToHelp.insert(visited->PlayerId);
}

// The middle of as many hearts as one can see at a time. Who can't be helped shows his houses, as far as they are built.
std::optional<Vector2> FriendVisits::WhereHelpIsWanted(const std::string& location, Vector2 reach) const {
  auto* city = FriendProfileController::Instance()->EntityController.get();
  std::vector<Vector2> hearts, houses;
  for (Entity* entity : city ? city->EntitiesIn(location) : std::vector<Entity*>()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    // Unfinished and stored buildings count neither as hearts nor as houses.
    if (!building || building->Stored() || !IsHelpable(building->Data->buildingData->type) || !building->IsBuildingFinished()) continue;
    (CanHelpFriendBuilding(*building) ? hearts : houses).push_back(building->IsometricData->GetBounds().Center());
  }
  auto& places = hearts.empty() ? houses : hearts;
  std::vector<Vector2> most;
  // Each place is tried as the middle, and the largest group within reach wins, the first one if
  // sizes are equal. With x at 0, 10 and 100 and a reach of 20, the group is 0 and 10, and the
  // result is their mean, 5.
  for (Vector2 middle : places) {
    auto seen = places;
    std::erase_if(seen, [=](Vector2 place) { return std::abs(place.x - middle.x) > reach.x || std::abs(place.y - middle.y) > reach.y; });
    if (seen.size() > most.size()) most = std::move(seen);
  }
  if (most.empty()) return {};
  return std::accumulate(most.begin(), most.end(), Vector2(0)) / float(most.size());
}

void FriendVisits::OnStateChanged() {
  // A change from timer to loot keeps the building, as there is still something to do.
  if (helpableEntity && HasSomethingToDo(*helpableEntity)) return;
  FindAnyHelpableEntity();
  OnFriendCanAcceptHelpChanged.Raise(FriendCanAcceptHelp());
}

// A tap in the friend's city helps, or says why it can't. False if there is nothing to say.
bool FriendVisits::Interact(Entity& entity) {
  Player::Events().Interact(&entity, false);
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  if (!visited || !building || building->Data->buildingData->type == BuildingType::SpecialEvent) return false;
  // A null key means that nothing stands in the way; otherwise the reason is shown over the
  // building.
  if (const char* key = WhyNot(*building)) Say(Localization::Loc(key), *building);
  else TryToHelp(*building);
  EventSystem::IgnoreSecondTap();  // it would be told that the house has been helped
  return true;
}

// Needs a visited contact, which Interact has checked. The order matters: reasons that concern the
// contact come before those of the building, and the general check comes last, since it also fails
// for several of the earlier reasons and could not tell them apart.
const char* FriendVisits::WhyNot(const BuildingEntity& building) const {
  if (visited->Status() != FriendStatus::Friend) return "#MOBILE_HELP_ONLY_FOR_FRIENDS";
  if (!visited->IsActive()) return "#FRIEND_BUILDING_ASLEEP";
  if (!visited->CanBeHelped()) return "#FRIEND_BUILDING_HELP_LIMIT";
  if (!building.IsBuildingFinished()) return "#FRIEND_BUILDING_INCOMPLETE";
  if (HelpedBuilding(building.SceneId)) return "#FRIEND_BUILDING_HELP_ALREADY";
  return CanHelpFriendBuilding(building) ? nullptr : "#FRIEND_BUILDING_INACTIVE";
}

static const StepOf<LocationLoad> begin("where a visit begins", [](LocationLoad& load) {
  if (!load.isFriend || !FriendVisits::Current()) return;
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // On a view 1000 wide this reaches 350 to the left and right of the middle building.
  constexpr float withinTheHud = 0.35f;  // of what is seen, to each side
  auto place =
      FriendVisits::Current()->WhereHelpIsWanted(load.location.id, Vector2(camera.View().width, camera.View().height) * withinTheHud);
  // If there is neither a heart nor a house, the camera stays where it is.
  if (place) camera.ScrollCameraTo(*place, 0);
});
