/*
 * Builds the two strings a quest task shows: what to do, and where or how to do it. Both functions
 * choose a localization key by the exercise type and fill it through the helpers in the anonymous
 * namespace, which read the entity, recipe, event and item tables. The description is built at
 * once, while the hint comes back as a closure that looks its text up when it is called. What
 * itemId refers to depends on the type: an entity, a production, an event, a quest or an item, and
 * for some types zero means that any will do.
 */
#include "game/features/quests/exercises/ExerciseTexts.h"

#include "engine/input/Input.h"
#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/HintTextFactory.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/features/quests/QuestUtils.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/rules/records/DbEvents.h"

namespace {

using enum ExerciseType;

DataBaseController& Tables() { return DataBaseController::Instance(); }
std::string NameTag(int entityId) { return Localization::GetEntityNameTag(entityId); }

Json Accusative(const std::string& tag) { return Localization::InflectionClass{tag, "acc", "singular"}; }
Json AccusativeOf(int entityId) { return Accusative(NameTag(entityId)); }

// A task without a value passes a null Json, which keeps "no count" apart from a count of zero.
Json CountOf(const ExerciseDescription& exercise) { return exercise.value ? Json(*exercise.value) : Json(); }

// The object may be a localization tag or a text already localized. With madeIn at 0 the
// "building" value is left out altogether.
std::string CountAndObject(const char* key, const ExerciseDescription& exercise, const std::string& object, int madeIn = 0) {
  Json::Object values;
  if (madeIn) values["building"] = NameTag(madeIn);  // others may make the same, and don't count
  values["count"] = CountOf(exercise);
  values["object"] = object;
  return Localization::LocEx(key, values);
}

// The building that this one is upgraded from. Zero covers both an entity that is no building and
// a building that starts its own line, so a caller can test the result as a condition.
int OlderBuilding(int entityId) {
  auto& building = Tables().GetNonNullEntityData(entityId).buildingData;
  return building && building->upgradesFrom ? *building->upgradesFrom : 0;
}

// A production id holds two ids, that of the building and that of the item made there, and this
// takes it apart and looks both up. The members are references into the tables, so a Recipe is
// meant for local use. The building must stay declared before the production, because the second
// is initialised through the first.
struct Recipe {
  const EntityData& building;
  const Production& production;

  explicit Recipe(int productionId)
      : building(Tables().GetNonNullEntityData(Production::GetBuildingIdFromProductionId(productionId))),
        production(building.buildingData->productions.at(Production::GetItemIdFromProductionId(productionId))) {}
  // Farms have keys of their own, so callers hand over both and the building decides.
  const char* OnFarm(const char* farm, const char* other) const { return building.buildingData->isFarm ? farm : other; }
};

// An item missing from the tables gives an empty text. The source of the item outranks the type of
// the exercise: a StudyStudent task whose item has the source Ask gets "#EXERCISE_COLLECT_ITEMS",
// since the later checks overwrite the key chosen first.
std::string ItemText(const ExerciseDescription& exercise) {
  auto* item = Tables().GetItemData(exercise.itemId);
  if (!item) return "";
  const char* key = exercise.type == StudyStudent ? "#EXERCISE_STUDY_STUDENT" : "#EXERCISE_COLLECT_ITEMS_X";
  if (item->source == ItemSource::Ask) key = "#EXERCISE_COLLECT_ITEMS";
  if (item->source == ItemSource::Ticket) key = "#EXERCISE_FIND_TICKETS_X";
  return CountAndObject(key, exercise, Localization::GetItem(exercise.itemId));
}

// When the wanted building is an upgrade, the hint names the building it grows from, as that is
// the one to be upgraded. If B upgrades from A, the hint for B speaks of A and uses the upgrade
// key; the hint for A, which has nothing older, speaks of A itself.
std::string BuildingHint(int entityId, const char* button) {
  int older = OlderBuilding(entityId);
  Json::Object values;
  values["building"] = AccusativeOf(older ? older : entityId);
  values["button"] = button;
  return Localization::LocEx(older ? "#EXERCISE_BUILDING_UPGRADE_COMMON_HINT" : "#EXERCISE_BUILDING_COMMON_HINT", values);
}

// Takes the id of the building that results from the upgrade, and names the one before it.
std::string UpgradeHint(int entityId) {
  Json::Object values;
  values["building"] = AccusativeOf(OlderBuilding(entityId));
  values["button"] = "#SHOW";
  return Localization::LocEx("#EXERCISE_BUILDING_UPGRADE_COMMON_HINT", values);
}

std::string ProductionHint(int productionId) {
  Recipe recipe(productionId);
  Json::Object values;
  values["building"] = AccusativeOf(recipe.building.id);
  // The production carries a tag of its own, so it is inflected directly and not through an entity
  // id.
  values["item"] = Accusative(recipe.production.locKey);
  return Localization::LocEx(recipe.OnFarm("#EXERCISE_MAKE_PRODUCTION_FARM_HINT", "#EXERCISE_MAKE_PRODUCTION_HINT"), values);
}

// An unknown event yields an empty text. GetActionHintText still returns a closure for it, so a
// caller can get an empty hint as well as a null one.
std::string PartyHint(int eventId) {
  auto* party = Tables().GetEventDataById(eventId);
  return party ? Localization::LocEx("#EXERCISE_PARTY_COMMON_HINT", AccusativeOf(party->buildingId)) : "";
}

// Hints that need nothing but the type. GetActionHintText asks here first, so a type listed here
// never reaches its switch; a new hint that depends on itemId belongs there instead. Null means
// that there is no plain hint.
const char* PlainHint(ExerciseType type) {
  switch (type) {
    case CollectGoods:
    case EarnGoods: return "#EXERCISE_EARN_GOODS_HINT_MOBILE_SHORT";
    case CollectMoney:
    case EarnMoney: return "#EXERCISE_EARN_MONEY_HINT";
    case HaveExpansion: return "#EXERCISE_HAVE_EXPANSION_HINT";
    case VisitFriends: return "#EXERCISE_VISIT_FRIENDS_HINT";
    case RotateEntity: return "#EXERCISE_ROTATE_ENTITY_HINT";
    case MoveEntity: return "#EXERCISE_MOVE_ENTITY_HINT";
    case ClearJunk: return "#EXERCISE_CLEAR_JUNK_HINT_MOBILE";
    case CollectFromHouse: return "#EXERCISE_COLLECT_FROM_HOUSE_HINT";
    case FullScreen: return "#EXERCISE_FULL_SCREEN_HINT";
    // Asked again on each call, so the wording can follow the input device even for a closure made
    // earlier.
    case SwitchZoom: return Input::Hover() ? "#EXERCISE_SWITCH_ZOOM_HINT_WHEEL" : "#EXERCISE_SWITCH_ZOOM_HINT";
    case MakePopulation: return "#EXERCISE_MAKE_POPULATION_HINT";
    case FireExtinguish: return "#EXERCISE_FIRE_EXTINGUISH_HINT_MOBILE";
    case SwitchMusic: return "#EXERCISE_SWITCH_MUSIC_HINT";
    case CollectWending: return "#EXERCISE_COLLECT_WENDING_HINT";
    case MakeOrder: return "#DAILY_ACTIVITIES_DO_ORDERS_HINT";
    case FinishContract: return "#DAILY_ACTIVITIES_COMPLETE_CONTRACTS_HINT";
    case RemoveSpecificObstacle: return "#HINT_DESTROY_EXPEDITION_OBSTACKLE_MOBILE";
    case OpenExpeditionZone: return "#HINT_UNLOCK_EXPEDITION_ZONE_MOBILE";
    default: return nullptr;
  }
}

}  // namespace

std::string GetDescriptionText(const ExerciseDescription& exercise) {
  // A key set on the task itself wins over anything derived from its type.
  if (!exercise.locKey.empty()) return Localization::Loc(exercise.locKey);
  int id = exercise.itemId;
  // Hands over the bare count as the argument, for keys that need no named values.
  auto counted = [&](const std::string& key) { return Localization::LocEx(key, CountOf(exercise)); };
  switch (exercise.type) {
    case HaveBuilding:
    case HaveColliseum:
    case HavePyramid:
    // The building of these types comes from EntityId() and not from itemId, and the hint below
    // must use the same id to speak of the same building.
    case HaveSpas: return CountAndObject("#EXERCISE_HAVE_BUILDING", exercise, NameTag(exercise.EntityId()));
    case BuildBuilding:
    case BuildBuildingProduction:
    case BuildDecoration: return CountAndObject("#EXERCISE_BUILD_BUILDING", exercise, NameTag(id));
    case HaveEntity:
    case HaveDecoration: return CountAndObject("#EXERCISE_HAVE_ENTITY", exercise, NameTag(id));
    case CollectGoods: return counted("#EXERCISE_COLLECT_GOODS");
    case EarnGoods: return counted("#EXERCISE_EARN_GOODS");
    case CollectMoney: return counted("#EXERCISE_COLLECT_MONEY");
    case EarnMoney: return counted("#EXERCISE_EARN_MONEY");
    case MakeProduction: {
      Recipe recipe(id);
      // Passes the building too, as only what is made there counts. StartProduction below leaves
      // it out, so its text gets no "building" value.
      return CountAndObject(recipe.OnFarm("#EXERCISE_MAKE_PRODUCTION_FARM", "#EXERCISE_MAKE_PRODUCTION"), exercise,
                            recipe.production.locKey, recipe.building.id);
    }
    case StartProduction: {
      Recipe recipe(id);
      return CountAndObject(recipe.OnFarm("#EXERCISE_START_PRODUCTION_FARM", "#EXERCISE_START_PRODUCTION"), exercise,
                            recipe.production.locKey);
    }
    // Zero stands for any shop, and a general tag takes the place of the name.
    case FillShop: return Localization::LocEx("#EXERCISE_FILL_SHOP", id ? NameTag(id) : "#EXERCISE_FILL_SHOP_BASE");
    // The id is that of the result, while the text names the building that is to be upgraded.
    case UpgradeBuilding: return Localization::LocEx("#EXERCISE_UPGRADE_BUILDING", NameTag(OlderBuilding(id)));
    case CollectFromBuilding:
      return CountAndObject("#EXERCISE_COLLECT_FROM_BUILDING", exercise, id ? NameTag(id) : "#EXERCISE_COLLECT_FROM_BUILDING_BASE");
    case HaveExpansion: return counted("#EXERCISE_HAVE_EXPANSION");
    case VisitFriends: return counted("#EXERCISE_VISIT_FRIENDS");
    case RotateEntity: return Localization::Loc("#EXERCISE_ROTATE_ENTITY");
    case MoveEntity: return Localization::Loc("#EXERCISE_MOVE_ENTITY");
    case ClearJunk:
      // This tag is put together from the id without a look into the tables: 12 gives "#DECOR_12".
      if (id) return CountAndObject("#EXERCISE_CLEAR_JUNK_CONCRETE", exercise, "#DECOR_" + std::to_string(id));
      return counted("#EXERCISE_CLEAR_JUNK");
    case CollectFromHouse: return counted("#EXERCISE_COLLECT_FROM_HOUSE");
    // The event id is part of the key: 7 gives "#EXERCISE_HAVE_PARTY_7". A new event therefore
    // needs its own text for each of the two party types that are used with it.
    case HaveParty: return counted("#EXERCISE_HAVE_PARTY_" + std::to_string(id));
    case LaunchParty: return counted("#EXERCISE_LAUNCH_PARTY_" + std::to_string(id));
    case FullScreen: return Localization::Loc("#EXERCISE_FULL_SCREEN");
    case SwitchZoom: return Localization::Loc("#EXERCISE_SWITCH_ZOOM");
    case MakePopulation: return counted("#EXERCISE_MAKE_POPULATION");
    // With a certain building the text gets only its name; the count is passed only when any
    // building will do.
    case HelpFriends: return id ? Localization::LocEx("#EXERCISE_HELP_FRIENDS", NameTag(id)) : counted("#EXERCISE_HELP_FRIENDS_ANY");
    case CompleteQuest:
    case CompleteQuestInLocation: return Localization::LocEx("#EXERCISE_COMPLETE_QUEST", QuestUtils::GetNameTag(id));
    case CompleteOrder: return Localization::Loc("#EXERCISE_COMPLETE_ANY_ORDER");
    case FireExtinguish: return Localization::Loc("#EXERCISE_FIRE_EXTINGUISH");
    case CollectItems:
    case FindItems:
    case OlympicCollectItems:
    case CollectSpecialist:
    case FindTickets:
    case StudyStudent: return ItemText(exercise);
    case SwitchMusic: return Localization::Loc("#EXERCISE_SWITCH_MUSIC");
    case CollectWending: return Localization::Loc("#EXERCISE_COLLECT_WENDING");
    case AddFriend: {
      Json::Object values;
      // Without a value the "count" entry is absent here, and not null as CountOf would make it.
      if (exercise.value) values["count"] = *exercise.value;
      return Localization::LocEx("#EXERCISE_ADD_FRIEND", values);
    }
    case MakeOrder: return counted("#DAILY_ACTIVITIES_DO_ORDERS");
    case FinishContract: return counted("#DAILY_ACTIVITIES_COMPLETE_CONTRACTS");
    case RemoveSpecificObstacle: return Localization::Loc("#EXERCISE_DESTROY_EXPEDITION_OBSTACKLE_MOBILE");
    case OpenExpeditionZone: return Localization::Loc("#EXERCISE_UNLOCK_EXPEDITION_ZONE_MOBILE");
    case ExpeditionLocationOpened: return Localization::Loc("#MOBILE_EXPLORER_GO_TO_NEXT_ISLAND");
    default: break;
  }
  // Reached by types that have no case above and no locKey of their own. HaveBuildingStep is one:
  // it has a hint below, but its description has to come from locKey. The name of the type is
  // returned so that the caller gets some text.
  Report::Error("ExerciseDescription: GetDescriptionText: no description for " + MemberNameOf(exercise.type));
  return MemberNameOf(exercise.type);
}

// The closures copy the type and the ids and keep no hold on the exercise, so they may outlive it.
// The button is kept as a bare pointer, so it must point to text that lives at least as long as
// the closure, such as a literal.
std::function<std::string()> GetActionHintText(const ExerciseRecord& exercise, const char* button) {
  // Only the type is captured and PlainHint is asked again at the call, which keeps both the key
  // and the language current.
  if (PlainHint(exercise->type)) return [type = exercise->type] { return Localization::Loc(PlainHint(type)); };
  int id = exercise->itemId;
  // Makes a hint with one argument. FillShop with id 5 gets the name of entity 5 in the
  // accusative; with id 0 it gets the general tag given as ofAny. Without ofAny the id is used as
  // it is, so such cases count on a real one.
  auto about = [id](const char* key, const char* ofAny = nullptr) {
    return [=] { return Localization::LocEx(key, id || !ofAny ? AccusativeOf(id) : Json(ofAny)); };
  };
  switch (exercise->type) {
    case HaveBuilding:
    case HaveColliseum:
    case HavePyramid:
    case HaveSpas: return [id = exercise->EntityId(), button] { return BuildingHint(id, button); };
    case BuildBuilding:
    case BuildBuildingProduction:
    case BuildDecoration: return about("#EXERCISE_BUILD_BUILDING_HINT");
    case HaveEntity:
    case HaveDecoration: return about("#EXERCISE_BUILD_BUILDING_HINT_MOBILE");
    case HaveBuildingStep:
      // Unlike BuildingHint, this names the building itself even if it is an upgrade, and the
      // button is fixed.
      return [id] {
        Json::Object values;
        values["building"] = AccusativeOf(id);
        values["button"] = "#SHOW";
        return Localization::LocEx("#EXERCISE_BUILDING_COMMON_HINT", values);
      };
    case UpgradeBuilding: return [id] { return UpgradeHint(id); };
    case MakeProduction:
    case StartProduction: return [id] { return ProductionHint(id); };
    case FillShop: return about("#EXERCISE_FILL_SHOP_HINT", "#EXERCISE_FILL_SHOP_BASE");
    case CollectFromBuilding:
      // For any building the advice is the one for earning money.
      if (!id) return [] { return Localization::Loc("#EXERCISE_EARN_MONEY_HINT_MOBILE"); };
      // This key takes the plain name tag, not the accusative that most of its neighbours use.
      return [id] { return Localization::LocEx("#EXERCISE_COLLECT_FROM_BUILDING_HINT", NameTag(id)); };
    case HaveParty:
    case LaunchParty: return [id] { return PartyHint(id); };
    case HelpFriends:
      if (!id) return [] { return Localization::Loc("#EXERCISE_HELP_FRIENDS_ANY_HINT"); };
      return about("#EXERCISE_HELP_FRIENDS_HINT");
    case CollectItems:
    case FindItems:
    case OlympicCollectItems:
    case CollectSpecialist:
    case FindTickets:
    case StudyStudent: {
      auto* item = Tables().GetItemData(id);
      // Decided when the hint is asked for, not when it is shown: an unknown item, or one that is
      // asked from friends, has no hint at all.
      if (!item || item->source == ItemSource::Ask) return nullptr;
      return [id] { return HintTextFactory::GetCollectItemsHint(id); };
    }
    default: return nullptr;
  }
}
