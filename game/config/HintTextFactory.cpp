/*
 * Builds the sentences that tell a player how to get a resource or an item. GetCollectResourceHint
 * passes items on to GetCollectItemsHint, which chooses a text by the item's source. For crafted,
 * earned and dropped items GetProductionHint collects the workshops and buildings from the tables,
 * and GenerateBuildingsList puts their names into one list. Names are requested in the grammatical
 * case that the sentence around them needs.
 */
#include "game/config/HintTextFactory.h"

#include "game/config/CraftDB.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"

namespace {

// Entity ids of the two schools; GenerateStudyStudentHint looks up their names by them.
constexpr int college = 80, university = 258;

DataBaseController& Tables() { return DataBaseController::Instance(); }

// Hands over the tag together with the wanted form, while InCase fetches the finished string at
// once.
Json Inflected(const std::string& tag, const char* form) { return Localization::InflectionClass{tag, form, "singular"}; }
std::string InCase(const std::string& tag, const char* form) { return Localization::Loc(tag, form); }

std::string With(const char* key, const char* name, Json value) {
  Json::Object values;
  values[name] = std::move(value);
  return Localization::LocEx(key, values);
}

std::vector<BuildingProduction> MakersOf(int itemId) {
  auto* byItem = Tables().BuildingsByItemId();
  // A missing index and an item without an entry both give an empty list, so callers needn't tell
  // them apart.
  return byItem && byItem->contains(itemId) ? byItem->at(itemId) : std::vector<BuildingProduction>();
}

// Workshops that make it, and buildings that yield it.
std::vector<BuildingProduction> SourcesOf(int itemId) {
  std::vector<BuildingProduction> sources;
  if (auto* recipes = Tables().craftDB->GetCraftByItemId(itemId)) {
    // Only the building is filled in for a recipe. Several recipes of one workshop give several
    // entries, which GenerateBuildingsList joins if they are neighbours.
    for (auto* recipe : *recipes) sources.push_back({recipe->entityId});
  }
  std::ranges::copy(MakersOf(itemId), std::back_inserter(sources));
  return sources;
}

const std::string& OwnNameOf(const BuildingProduction& source) {
  // Static because a reference to it is returned and must outlive the call.
  static const std::string none;
  return source.production ? source.production->locKey : none;
}

}  // namespace

std::string HintTextFactory::GetCollectResourceHint(const Resource& resource) {
  if (resource.IsItem()) return GetCollectItemsHint(*resource.id);
  if (resource.type == AwardType::money) return Localization::Loc("#EXERCISE_EARN_MONEY_HINT");
  auto* makers = resource.type == AwardType::material ? Tables().BuildingsIdsByAwardType() : nullptr;
  // The empty iterator only gives the expression its type when there is no table. It is never
  // compared, as the next line tests makers first.
  auto found = makers ? makers->find(AwardType::material) : decltype(makers->end()){};
  if (!makers || found == makers->end()) return "";
  std::string list;
  for (int id : found->second) {
    std::string name = Localization::GetEntityName(id);
    if (list.find(name) == list.npos) list += (list.empty() ? "" : Localization::GetComma()) + name;
  }
  return With("#EXERCISE_EARN_GOODS_HINT", "building", list);
}

std::string HintTextFactory::GetCollectItemsHint(int itemId) {
  auto* item = Tables().GetItemData(itemId);
  // An unknown item gives no hint, just like a source that the switch doesn't list.
  if (!item) return "";
  std::string tag = Localization::GetItem(itemId);
  switch (item->source) {
    case ItemSource::Craft:
    case ItemSource::PromotionCraft:
    case ItemSource::Earn:
    case ItemSource::Drop: return GetProductionHint(itemId);
    case ItemSource::Colledge: return GenerateStudyStudentHint(itemId, college);
    case ItemSource::University: return GenerateStudyStudentHint(itemId, university);
    case ItemSource::Ticket: return With("#EXERCISE_FIND_TICKETS_X_HINT", "item", tag) + " " + GenerateBuildingsList(SourcesOf(itemId));
    case ItemSource::BingoShopOffer: return With("#MOBILE_GET_FROM_BINGOSHOP_GENERIC", "name", tag);
    case ItemSource::Orderboard: return Localization::LocEx("#MOBILE_GET_FROM_ORDERS_TOOLTIP", InCase(tag, "acc"));
    case ItemSource::SeaOrderBoard: return Localization::LocEx("#SEA_TRAVELS_ITEM_FROM_HINT", Localization::Loc(tag));
    case ItemSource::FriendDrop: return Localization::LocEx("#EXERCISE_COLLECT_ITEMS_FRIEND", Inflected(tag, "acc"));
    case ItemSource::ExpeditionDrop: return Localization::Loc("#VR_DESERT_EXPEDITION_HINT_ITEM_DROP");
    default: return "";
  }
}

std::string HintTextFactory::GetMakersHint(int itemId) {
  // Asks MakersOf and not SourcesOf, which leaves out workshops that only have a recipe for the
  // item.
  auto makers = MakersOf(itemId);
  return makers.empty() ? "" : Localization::Loc("#MOBILE_STORE_MONEY_BUILDING") + " " + GenerateBuildingsList(makers);
}

std::string HintTextFactory::GetProductionHint(int itemId) {
  Json item = Inflected(Localization::GetItem(itemId), "acc");
  auto sources = SourcesOf(itemId);
  if (sources.empty()) return Localization::LocEx("#MOBILE_ITEM_NOT_AVAILABLE_YET", item);
  // A single source with a product name of its own is enough to change the opening of the whole
  // sentence.
  bool hasNames = std::ranges::any_of(sources, [](auto& source) { return !OwnNameOf(source).empty(); });
  std::string head = Localization::LocEx(hasNames ? "#EXERCISE_COLLECT_ITEMS_X_CLEAR_HINT" : "#EXERCISE_COLLECT_ITEMS_X_HINT", item);
  std::string list = GenerateBuildingsList(sources);
  Language language = Localization::CurrentLanguage().Value();
  // The opening may end in the preposition "с", whose form depends on the word after it. That is
  // why the list has to be complete before the two are joined.
  if (language == Language::Russian && head.ends_with("с")) head += GetRussianSo(list);
  return head + " " + list + (language == Language::French ? "" : Localization::GetDot());
}

// Several products of one building follow its name once, in one pair of brackets.
std::string HintTextFactory::GenerateBuildingsList(const std::vector<BuildingProduction>& productions) {
  std::string list;
  // Only neighbouring entries are joined: buildings 7, 7, 9 give two parts, but 7, 9, 7 would give
  // three and name 7 twice.
  for (auto source = productions.begin(); source != productions.end();) {
    int id = source->entityId;
    std::string products;
    // Moves the outer loop's iterator, which is why that loop has no step of its own. The first
    // entry always matches its own id, so each round advances.
    for (; source != productions.end() && source->entityId == id; ++source) {
      if (const std::string& name = OwnNameOf(*source); !name.empty())
        products += (products.empty() ? "" : Localization::GetComma()) + InCase(name, "gen");
    }
    std::string part = InCase(Localization::GetEntityNameTag(id), "gen");
    if (!products.empty()) {
      // Entities without building data, such as decor, take the ordinary text.
      auto& building = Tables().GetNonNullEntityData(id).buildingData;
      const char* key =
          building && building->isFarm ? "#EXERCISE_COLLECT_ITEMS_X_PRODUCTION_FARM_HINT" : "#EXERCISE_COLLECT_ITEMS_X_PRODUCTION_HINT";
      Json::Object values;
      values["building"] = std::move(part);
      values["item"] = std::move(products);
      part = Localization::LocEx(key, values);
    }
    // The comma needs text on both sides, so an empty name leaves no gap: "A", "" and "B" become
    // "A, B".
    if (!list.empty() && !part.empty()) list += Localization::GetComma();
    list += part;
  }
  return list;
}

// "с" grows into "со" before words that begin with certain pairs of consonants.
std::string HintTextFactory::GetRussianSo(const std::string& text) {
  auto begins = [&](std::initializer_list<const char*> letters, size_t at) {
    // Compares two bytes, the length of one Cyrillic letter in UTF-8. Offset 0 is therefore the
    // first letter and offset 2 the second.
    return std::ranges::any_of(letters, [&](const char* letter) { return text.compare(at, 2, letter) == 0; });
  };
  // This letter is enough alone, whatever follows it.
  if (begins({"Щ"}, 0)) return "о";
  // The size is tested first because offset 2 must lie within the text. "Школы" has "к" in second
  // place and gives "о", so "с" becomes "со"; "Сада" has "а" there and gives nothing.
  bool isPair = text.size() >= 4 && begins({"С", "З", "Ж", "Ш"}, 0) && !begins({"а", "о", "у", "и", "я", "э"}, 2);
  return isPair ? "о" : "";
}

std::string HintTextFactory::GenerateStudyStudentHint(int itemId, int schoolId) {
  Json::Object values;
  // Both the school and the item are asked for in the accusative.
  values["building"] = Inflected(Localization::GetEntityNameTag(schoolId), "acc");
  values["item"] = Inflected(Localization::GetItem(itemId), "acc");
  return Localization::LocEx("#EXERCISE_STUDY_STUDENT_HINT", values);
}
