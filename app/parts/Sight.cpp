/*
 * Answers questions about the running game in JSON, and finds the objects and entities that a
 * command names. Show looks its word up in the table of kinds and calls the function beside it,
 * which reads the live controllers and scenes; nothing is kept here between calls. What rests on
 * the player's profile goes through Profile, which throws until the game has loaded. Status,
 * windows, texts, objects and the lesson can be asked for before that.
 */
#include "app/parts/Sight.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/base/MainController.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/Quest.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/start/ErrorScreen.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"
#include "game/ui/BaseWindow.h"

namespace {

// On a visit, that of the friend.
EntityController& CityOnShow() {
  // Controller, map and registry may each be missing, and then the player's own city stands in.
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  return map && map->Registry() ? *map->Registry() : Player::City();
}

// An object that is on itself but lies below one that is off doesn't count.
std::vector<SceneObject*> ActiveObjects() {
  std::vector<SceneObject*> all;
  for (Scene* scene : Scene::All()) {
    for (SceneObject* object : scene->AllObjects()) {
      if (object->IsActiveInTree()) all.push_back(object);
    }
  }
  return all;
}

// Also serves as a guard: Entities, Quests and FindEntity call it only for the throw and drop the
// result.
ProfileController& Profile() {
  auto profile = ProfileController::Instance();
  if (!profile || !Sight::IsLoaded()) throw std::runtime_error("the game has not loaded");
  return *profile;
}

Json Status(Words&) {
  Json::Object status;
  Json::Array scenes;
  for (Scene* scene : Scene::All()) {
    if (!scene->name.empty()) scenes.emplace_back(scene->name);
  }
  status["loaded"] = Sight::IsLoaded();
  // The key is there only once such a screen has come up, so a script can test for its presence.
  if (std::string screen = Sight::EndScreen(); !screen.empty()) status["screen"] = screen;
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  if (map && map->CurrentLocation) status["location"] = map->IsFriend ? "friend" : map->CurrentLocation->id;
  status["scenes"] = std::move(scenes);
  status["frame"] = FrameTime::Count();
  // The division cuts and doesn't round: a count of 2,999,999 gives 2.
  status["clock"] = Clock::Now().time_since_epoch().count() / 1'000'000;
  return status;
}

Json Windows(Words&) {
  Json::Array names;
  for (auto* window : World::FindAll<BaseWindow>()) {
    if (window->IsOpeningOrOpened()) names.emplace_back(window->Name());
  }
  return names;
}

// Everything that the player has, and when the next energy comes.
Json Balances(Words&) {
  auto& profile = Profile();
  Json::Object balances, items, secondsToNext;
  for (auto& [name, type] : NamesOf(AwardType())) {
    // A currency that the manager doesn't handle is left out, not shown as 0.
    if (profile.currencyManager->Handles(type)) balances[name] = profile.currencyManager->GetCurrencyCount(type);
  }
  balances["level"] = profile.level->Value();
  balances["experience"] = profile.level->Experience();
  for (auto* item : profile.inventory->Items()) items[std::to_string(item->data->id)] = item->count;
  balances["items"] = std::move(items);
  for (auto* energy : {profile.energy.get(), profile.expeditionEnergy.get()}) {
    if (energy->EnergyIsRecovering().Value()) {
      // Rounded up, so that waiting this many seconds is enough: 0.2 seconds left reads 1, where
      // rounding down would say 0 too early. An energy that isn't recovering has no entry.
      secondsToNext[NameOf(energy->EnergyType())] = std::chrono::ceil<std::chrono::seconds>(energy->Timer()->TimeLeft()).count();
    }
  }
  balances["secondsToNext"] = std::move(secondsToNext);
  return balances;
}

// The recipes that lie on a workshop's benches, done or not.
Json Benches(const ProductionQueueState& queue) {
  Json::Array recipes;
  for (int i = 0; i < queue.SlotsCount(); ++i) recipes.emplace_back(queue.GetSlotState(i)->productionId);
  return recipes;
}

Json Entities(Words&) {
  Profile();
  Json::Array all;
  for (Entity* entity : CityOnShow().Entities.Values()) {
    Json::Object one;
    one["sceneId"] = entity->SceneId;
    one["entityId"] = entity->Data->id;
    one["location"] = entity->Location;
    // A stored entity has no place on the map to tell, so it carries either "stored" or a
    // position, never both.
    if (entity->Stored()) {
      one["stored"] = true;
    } else {
      one["x"] = entity->IsometricData->Position().x;
      one["y"] = entity->IsometricData->Position().y;
    }
    if (entity->State()) one["state"] = entity->State()->ToString();
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    if (building && !building->IsBuildingFinished()) one["step"] = building->CurrentBuildStepFormat();
    // The cast gives null for entities of other kinds, and those simply lack the key. The same
    // holds for "step" above.
    auto* workshop = dynamic_cast<CraftEntity*>(entity);
    if (workshop && workshop->Queue()) one["benches"] = Benches(*workshop->Queue());
    all.emplace_back(std::move(one));
  }
  return all;
}

// All that are in the journal and running, with how far each task has come.
Json Quests(Words&) {
  Profile();
  Json::Array quests;
  for (auto& listed : GlobalQuestManager::Current()->Quests()) {
    auto* quest = GlobalQuestManager::Current()->GetQuestFromManager(listed.id);
    // The journal may list a quest for which the manager has no running one; it is skipped.
    if (!quest) continue;
    Json::Array tasks;
    for (auto& task : quest->Exercises()) {
      Json::Object one;
      one["type"] = std::string(NameOf(task->Description().type));
      one["itemId"] = task->Description().itemId;
      one["count"] = task->GetStrictCount();
      one["target"] = task->Description().Target();
      // These flags are written only when they hold, so a missing key means no. A task that can be
      // skipped but names no cost gets 0.
      if (task->IsFinished()) one["finished"] = true;
      if (task->CanRemove()) one["ready"] = true;
      if (task->CanSkip()) one["skipCost"] = task->SkipCost().value_or(0);
      tasks.emplace_back(std::move(one));
    }
    Json::Object one;
    one["id"] = listed.id;
    one["tasks"] = std::move(tasks);
    quests.emplace_back(std::move(one));
  }
  return quests;
}

// Gives the words just as the labels hold them, repeats included. Sight::Texts compares without
// the gaps in numbers, so both spellings of a number may turn up in a script.
Json Texts(Words&) {
  Json::Array texts;
  for (SceneObject* object : ActiveObjects()) {
    auto* label = object->Find<Label>();
    if (label && label->IsOn() && !label->GetText().empty()) texts.emplace_back(label->GetText());
  }
  return texts;
}

// Goes down through inactive children too and marks them, though Trees starts only from active
// objects. "active" tells of the object's own switch, not of its parents'. Empty lists are left
// out.
Json::Object Tree(const SceneObject& object) {
  Json::Object tree;
  tree["name"] = object.name;
  if (!object.IsActive()) tree["active"] = false;
  Json::Array components, children;
  for (auto* component : object.FindAll<Component>()) components.emplace_back(component->Kind().name);
  for (auto& child : object.Children()) children.emplace_back(Tree(*child));
  if (!components.empty()) tree["components"] = std::move(components);
  if (!children.empty()) tree["children"] = std::move(children);
  return tree;
}

Json Trees(Words& words) {
  Json::Array trees;
  // The end of a path can fit several objects, and each gives a tree of its own.
  for (SceneObject* object : Sight::Objects(words.Take("PATH"))) trees.emplace_back(Tree(*object));
  return trees;
}

// What the running one wants to be tapped, if it points at anything.
Json Lesson(Words&) {
  Json::Object lesson;
  auto tutorials = TutorialController::Instance();
  // With no lesson running the answer is an empty object, not an error.
  if (!tutorials || !tutorials->IsActive()) return lesson;
  lesson["step"] = tutorials->CurrentStep() ? tutorials->CurrentStep()->ToString() : "";
  // If several holes are on, the last one found sets the point.
  for (auto* hole : World::FindAll<Hole>()) {
    if (!hole->IsOn()) continue;
    Vector2 target = RectTransform::Of(hole->Object()).ToScreen(hole->Pointed());
    lesson["x"] = int(target.x);
    lesson["y"] = int(target.y);
  }
  return lesson;
}

// A new kind needs only a function of this shape and a row here.
constexpr std::pair<std::string_view, Json (*)(Words&)> kinds[] = {
    {"status", Status}, {"windows", Windows}, {"balances", Balances}, {"entities", Entities},
    {"quests", Quests}, {"texts", Texts},     {"objects", Trees},     {"lesson", Lesson},
};

// A script writes 12450 for what reads 12 450.
std::string WithoutGroups(std::string text) {
  constexpr std::string_view gap = "\u00a0";
  // The search goes on from where it erased, so gaps in a row all go. The gap takes more than one
  // byte, hence its size and not 1.
  for (size_t at = text.find(gap); at != std::string::npos; at = text.find(gap, at)) text.erase(at, gap.size());
  return text;
}

}  // namespace

// The words left in the command go on to the chosen function; of these only Trees takes one.
Json Sight::Show(const std::string& what, Words& words) {
  for (auto& [name, show] : kinds) {
    if (name == what) return show(words);
  }
  throw std::invalid_argument("\"" + what + "\" can't be shown");
}

// False also while there is no main controller yet.
bool Sight::IsLoaded() {
  auto main = MainController::Instance();
  return main && main->IsGameLoaded() && !main->LoaderManager().IsLoading();
}

// If more than one is there, the first in this order is named.
std::string Sight::EndScreen() {
  if (!World::FindAll<ErrorScreen>().empty()) return "ErrorScreen";
  if (!World::FindAll<TechWorkScreen>().empty()) return "TechWorkScreen";
  return World::FindAll<WindowForceUpdate>().empty() ? "" : "WindowForceUpdate";
}

bool Sight::IsOpen(std::string_view window) {
  for (auto* one : World::FindAll<BaseWindow>()) {
    // Only a window that has finished opening counts, while the list from Windows also names those
    // still on their way.
    if (one->Name() == window && one->State() == WindowState::Opened) return true;
  }
  return false;
}

std::vector<SceneObject*> Sight::Objects(std::string_view pathOrEnd) {
  std::vector<SceneObject*> found;
  // The slash on both sides makes the match begin at a whole name: "Face" finds "Buy/Face" but not
  // "Buy/Surface". A full path fits as well.
  std::string end = "/" + std::string(pathOrEnd);
  for (SceneObject* object : ActiveObjects()) {
    if (("/" + object->PathInScene()).ends_with(end)) found.push_back(object);
  }
  return found;
}

std::vector<SceneObject*> Sight::Texts(std::string_view text) {
  std::vector<SceneObject*> exact, partly;
  for (SceneObject* object : ActiveObjects()) {
    auto* label = object->Find<Label>();
    if (!label || !label->IsOn()) continue;
    std::string shown = WithoutGroups(label->GetText());
    if (shown == text) exact.push_back(object);
    else if (shown.find(text) != std::string::npos) partly.push_back(object);
  }
  // Exact matches come first, so a caller that takes the front one gets "Buy" before "Buy all".
  exact.insert(exact.end(), partly.begin(), partly.end());
  return exact;
}

Entity* Sight::FindEntity(int sceneId) {
  // Throws before loading is done, ahead of any look into the city.
  Profile();
  return CityOnShow().Entities.TryGetEntityBySceneId(sceneId);
}
