/*
 * Fills the player's profile from the server's answer, holds it in memory and sends the player's
 * changes back. ReadIdentity has to run before GreetNewPlayer, which looks at the flag and the
 * city name read there. Systems register themselves in two lists: AwaitStates waits for the first,
 * and StartSystems then starts the second. Setters store the new value before they raise an event,
 * so that listeners find it in place. Resources of mixed types come in through AddResource, which
 * passes each to the manager that keeps it.
 */
#include "game/profile/ProfileController.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Trimmed.h"
#include "game/assets/CachedSprite.h"
#include "game/assets/Consts.h"
#include "game/base/CrashReportHelper.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/base/Report.h"
#include "game/config/Localization.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/HtmlText.h"
#include "game/profile/IAlbum.h"
#include "game/profile/IWardrobe.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileLoad.h"
#include "game/profile/ProfileRequests.h"
#include "game/profile/SessionTime.h"
#include "game/profile/Systems.h"
#include "platform/Device.h"

namespace {

constexpr size_t MAX_LAST_WH_ENTITY_IDS_COUNT = 10;
const std::string AVATARS_PATH = "Sprite/Avatars/";

OptionalPref<int> animations("animations");
OptionalPref<std::vector<int>> warehouseOrder("LAST_LAST_WH_ENTITY_IDS");

// A group that the enum doesn't name keeps its number: 4 gives "RegularRndQuestsOn", 5 gives "5".
std::string NameOfGroup(int number) {
  for (auto& group : NamesOf(TestGroup())) {
    if (int(group.value) == number) return std::string(group.name);
  }
  return std::to_string(number);
}

// Compares addresses, so a system that registers twice is still awaited or started once, in the
// place of its first registration.
template <class System>
void AddOnce(std::vector<Ref<System>>& list, System& system) {
  if (std::find(list.begin(), list.end(), &system) == list.end()) list.push_back(&system);
}

// The stream's values are ignored, only its end counts. The ear lives in the coroutine's frame, so
// the flag is still there when the stream ends during a later frame.
Routine AwaitEnd(Stream<Unit> stream) {
  struct Ear : Living {
    bool hasEnded = false;
  } ear;
  stream.On(
      &ear, [] {}, [&ear] { ear.hasEnded = true; });
  Routine end = Until([&ear] { return ear.hasEnded; });
  co_await std::move(end);
}

}  // namespace

void ProfileLoad::Keep(std::shared_ptr<void> manager) { player.Keep(std::move(manager)); }

ProfileController::ProfileController() = default;
ProfileController::~ProfileController() {
  EndLife();
  while (!featureManagers.empty()) featureManagers.pop_back();  // the latest first, while those that it may lean on still stand
}

void ProfileController::Register(ISetDataObservable& system) { AddOnce(awaitedSystems, system); }
void ProfileController::Register(IStart& system) { AddOnce(startedSystems, system); }

Routine ProfileController::AwaitStates() {
  // By index, with the size read anew each time: a system may register while this waits, which
  // could move the vector's elements. Such a latecomer is awaited too.
  for (size_t i = 0; i < awaitedSystems.size(); ++i) {
    Routine state = AwaitEnd(awaitedSystems[i]->SetDataObservable());
    co_await std::move(state);
  }
}

void ProfileController::StartSystems() {
  for (auto& system : startedSystems) system->StartExecuting();
}

void ProfileController::OnUpdate() {
  if (timerManager) timerManager->Update();
}

void ProfileController::ReadIdentity(const Json::Object& profile) {
  // Decided by the device's memory on the first start only; a stored choice is left alone.
  if (!animations.HasValue()) animations.Set(Device::MemoryMegabytes() >= Consts::MinimumRamFirstFrameAnim);
  isNewPlayer = Member<bool>(profile, "new_player");
  player = NeededMember<PlayerInfoData>(profile, "player");
  testGroups = NeededMember<std::vector<int>>(profile, "testGroups");
  for (int group : testGroups) CrashReportHelper::Instance().AddMarker("testgroup-" + NameOfGroup(group));
  playerId = player.playerId;
  // Names travel HTML-encoded and are kept decoded; SetName and RenameCity encode them again on
  // the way out.
  cityName = HtmlText::Decode(player.cityName);
  name = HtmlText::Decode(player.name);
  greeting = TextIn(profile, "greetingMessage");
  avatarName = player.avatarName;
  avatarUrl = player.thumbUrl;
  isWinter = player.isWinter;
  devAccount = Member<bool>(profile, "admin");
  paymentGroupId = player.bankSegment;
  if (player.creationTime) {
    creationTime = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*player.creationTime);
  }
  // An outside account's face can't be shown without its address. The replacement goes through
  // SetAvatarName, so the server hears of it already during the load.
  if (avatarName.empty() || (avatarName == "facebook" && avatarUrl.empty())) SetRandomAvatar();
}

void ProfileController::GreetNewPlayer() {
  if (!isNewPlayer || !cityName.empty()) return;  // who comes back before the first tutorial is over keeps the name
  RenameCity(Localization::Loc("#MOBILE_CITY_NAME_" + std::to_string(Chance::Between(1, 20))));
  SetGreeting(Localization::Loc("#WELCOME_FRIEND_MESSAGE"));
}

void ProfileController::ReadWarehouseOrder() {
  if (warehouseOrder.HasValue()) lastWarehouseEntityIds = warehouseOrder.Get();
}

// Compares plain numbers, because the server's list may hold groups that the enum doesn't name.
bool ProfileController::IsInTestGroup(TestGroup group) const {
  return std::find(testGroups.begin(), testGroups.end(), int(group)) != testGroups.end();
}

void ProfileController::SetName(const std::string& typed) {
  std::string newName(Trimmed(typed));
  // Compared after trimming, so " Ann " for "Ann" sends nothing.
  if (newName == name || newName.empty()) return;
  name = newName;
  Send<SetUserNameRequest>(HtmlText::Encode(name));
}

void ProfileController::SetAvatarName(const std::string& newName) {
  if (newName == avatarName) return;
  avatarName = newName;
  // Dropped before the event, or a listener that asks Avatar() would get the old picture.
  avatar = nullptr;
  Send<SetUserAvatarRequest>(avatarName);
  OnAvatarChanged.Raise();
}

void ProfileController::SetAvatarUrl(const std::string& url) {
  if (url == avatarUrl) return;
  avatarUrl = url;
  avatar = nullptr;
  OnAvatarChanged.Raise();
}

// Made at the first request and kept until the name or the address changes. Only the "facebook"
// avatar is loaded from an address, cached under the player's id; the others are the game's own
// sprites.
const std::shared_ptr<LoadableSprite>& ProfileController::Avatar() {
  if (avatar) return avatar;
  if (avatarName == "facebook") {
    avatar = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, std::to_string(playerId.value_or(0)), avatarUrl, avatarName,
                                            AVATARS_PATH + "default");
  } else {
    avatar = std::make_shared<AssetSprite>(AVATARS_PATH + avatarName);
  }
  return avatar;
}

// Two digits, as in the sprites' names: 3 gives "profile_avatar_03".
void ProfileController::SetRandomAvatar() { SetAvatarName(fmt::format("profile_avatar_{:02}", Chance::Between(1, 6))); }

void ProfileController::SetGreeting(const std::string& newGreeting) {
  if (newGreeting == greeting) return;
  greeting = newGreeting;
  NetworkController::Instance()->Request().SetGreetingMessage(greeting);
}

void ProfileController::RenameCity(const std::string& typed) {
  std::string newName(Trimmed(typed));
  // Unlike SetName, this lets an unchanged name through: it is sent again and the event is raised.
  if (newName.empty()) return;
  cityName = newName;
  DEBUG_ONLY(Logger::Log(LogType::Profile, "the city is called " + newName));
  NetworkController::Instance()->Request().SetCityName(HtmlText::Encode(newName));
  OnCityRenamed.Raise(newName);
}

// Only "def" has a winter folder: "def/Winter/" in winter, "def/" otherwise.
std::string ProfileController::GetSeason(const std::string& location) const {
  return location + (isWinter && location == "def" ? "/Winter/" : "/");
}

void ProfileController::AddResource(const Resource& resource) {
  // Currencies go first, so the types below are those that the currency manager doesn't handle.
  if (currencyManager->Handles(resource.type)) return currencyManager->AddValue(resource);
  if (resource.type == AwardType::experience) return level->AddExperience(resource.count);
  if (resource.type == AwardType::item) return inventory->AddItem(resource);
  // Without a wardrobe or an album, their resources fall through to the error report and aren't
  // added.
  if (resource.type == AwardType::skin && IWardrobe::current)
    return IWardrobe::current->AddNewSkin(resource.id.value_or(0), resource.count);
  if (resource.type == AwardType::collection_score && IAlbum::current) {
    // With an id it is a single sticker, without one it is points for the collection.
    return resource.id ? IAlbum::current->AddSticker(*resource.id) : IAlbum::current->AddCollectionScore(resource.count);
  }
  Report::Error(fmt::format("Unknown resource type: {}", NameOf(resource.type)));
}

void ProfileController::AddResources(const std::vector<Resource>& resources) {
  for (auto& resource : resources) AddResource(resource);
}

void ProfileController::AddLastWarehouseEntityId(int entityId) {
  // Taken out first, so that an entity stored again moves to the end instead of standing there
  // twice. An eleventh one pushes out the oldest.
  std::erase(lastWarehouseEntityIds, entityId);
  lastWarehouseEntityIds.push_back(entityId);
  if (lastWarehouseEntityIds.size() > MAX_LAST_WH_ENTITY_IDS_COUNT) lastWarehouseEntityIds.erase(lastWarehouseEntityIds.begin());
  warehouseOrder.Set(lastWarehouseEntityIds);
}

std::optional<int> ProfileController::GetLastWarehouseEntityIdOrder(int entityId) const {
  auto found = std::find(lastWarehouseEntityIds.begin(), lastWarehouseEntityIds.end(), entityId);
  if (found == lastWarehouseEntityIds.end()) return {};
  // Counted from the end: in {7, 9, 4}, 4 gives 1 and 7 gives 3.
  return int(lastWarehouseEntityIds.end() - found);
}
