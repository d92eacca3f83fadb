/*
 * Turns the sticker and stickerbook tables into lookups, once, in the constructors. Where an id
 * stands twice, the first record is kept and the later one reported and dropped. Validate runs
 * last and only reports, so doubtful data still loads. The lookups return pointers into these
 * objects, or null for an unknown id, and the pointers must not outlive them.
 */
#include "game/features/stickerbook/Stickers.h"

#include <algorithm>

#include "game/base/Report.h"

namespace {

// The tables write -1 for no id, which becomes an empty optional; 7 stays 7.
std::optional<int> IdOf(int id) { return id == -1 ? std::nullopt : std::optional(id); }

// Elements keeps every slot, while StickerIds has only the slots with an id. Ids 4, -1 and 6, the
// middle one coming soon, give three Elements, StickerIds {4, 6} and CanBeFinished false. A
// collection without elements can't be finished either.
StickerbookCollection CollectionOf(const DbStickerbook::DbCollection& record) {
  StickerbookCollection collection{.Id = record.id,
                                   .Category = StickerbookCategoryType(int(record.category)),
                                   .Awards = Resource::CreateAll(record.awards),
                                   .CanBeFinished = !record.elements.empty()};
  for (auto& element : record.elements) {
    collection.Elements.push_back({IdOf(element.stickerId), element.isComingSoon});
    if (auto id = IdOf(element.stickerId)) collection.StickerIds.push_back(*id);
    collection.CanBeFinished &= !element.isComingSoon;
  }
  return collection;
}

// The first one counts.
void TellOfTwin(const char* what, int id) { Report::Error(fmt::format("the {} {} stands in its table twice", what, id)); }

}  // namespace

StickersDB::StickersDB(const DbStickers& db) {
  for (auto& record : db.stickers) {
    StickerData sticker{record.id,
                        record.type,
                        record.trigger,
                        IdOf(record.entityId),
                        IdOf(record.questId),
                        IdOf(record.collectionId),
                        Resource::CreateAll(record.awards)};
    // An id enters order only if the map took it, so the calls of stickers.at over order always
    // find their sticker.
    if (stickers.emplace(record.id, std::move(sticker)).second) order.push_back(record.id);
    else TellOfTwin("sticker", record.id);
  }
  Validate();
}

const StickerData* StickersDB::TryGetSticker(int stickerId) const {
  auto found = stickers.find(stickerId);
  return found == stickers.end() ? nullptr : &found->second;
}

// Walks the file's order and not the map's, so of several matches the earliest record wins, not
// the smallest id. The member pointer chooses which id is compared; an empty one never equals
// wanted.
const StickerData* StickersDB::First(Trigger trigger, std::optional<int> StickerData::*id, int wanted) const {
  for (int stickerId : order) {
    auto& sticker = stickers.at(stickerId);
    if (sticker.Trigger == trigger && sticker.*id == wanted) return &sticker;
  }
  return nullptr;
}

const StickerData* StickersDB::TryGetStickerForQuest(int questId) const {
  return First(Trigger::CompleteQuest, &StickerData::QuestId, questId);
}

const StickerData* StickersDB::TryGetStickerForCollection(int collectionId) const {
  return First(Trigger::CompleteCollection, &StickerData::CollectionId, collectionId);
}

void StickersDB::Validate() const {
  CheckUnique(DbStickers::DbStickerType::Entity, &StickerData::EntityId, "entityId");
  CheckUnique(DbStickers::DbStickerType::Collection, &StickerData::CollectionId, "collectionId");
}

// Groups the stickers of one type by the chosen id. If 3 and 8 both have entity 5, the group reads
// "3,8" and its comma gives it away; a lone "3" passes. Stickers that lack the id share the empty
// key, so two of those are reported as well.
void StickersDB::CheckUnique(DbStickers::DbStickerType type, std::optional<int> StickerData::*id, const char* name) const {
  std::map<std::optional<int>, std::string> groups;
  for (int stickerId : order) {
    auto& sticker = stickers.at(stickerId);
    if (sticker.Type != type) continue;
    auto [group, isNew] = groups.try_emplace(sticker.*id, std::to_string(stickerId));
    if (!isNew) group->second += "," + std::to_string(stickerId);
  }
  for (auto& [shown, ids] : groups) {
    if (ids.find(',') != ids.npos) Report::Error(fmt::format("Stickers [{}] have same {}", ids, name));
  }
}

StickerbookData::StickerbookData(const DbStickerbook& db) {
  for (auto& record : db.stages) {
    StickerbookStage stage{record.id, record.targetScore, Resource::CreateAll(record.awards)};
    // This follows the file: stages 1, 3, 2 leave 2 here, not the greatest id. A repeated record
    // doesn't change it.
    if (stages.emplace(record.id, std::move(stage)).second) LastStageId = record.id;
    else TellOfTwin("stage", record.id);
  }
  for (auto& record : db.collections) {
    if (TryGetCollection(record.id)) {
      TellOfTwin("collection", record.id);
      continue;
    }
    auto& added = Collections.emplace_back(CollectionOf(record));
    // Categories are noted before the sort below, which keeps them in the order of their first
    // appearance in the file.
    if (!std::ranges::count(CategoryTypes, added.Category)) CategoryTypes.push_back(added.Category);
  }
  // Sorts by the enum's values, so MapObjects comes before SuperEvents. Being stable, it keeps the
  // file's order within a category. StickerIds is gathered afterwards and so follows the finished
  // book.
  std::ranges::stable_sort(Collections, {}, &StickerbookCollection::Category);
  for (auto& collection : Collections) StickerIds.insert(StickerIds.end(), collection.StickerIds.begin(), collection.StickerIds.end());
  Validate();
}

const StickerbookStage* StickerbookData::TryGetStage(int stageId) const {
  auto found = stages.find(stageId);
  return found == stages.end() ? nullptr : &found->second;
}

int StickerbookData::IndexOf(int collectionId) const {
  auto found = std::ranges::find(Collections, collectionId, &StickerbookCollection::Id);
  return found == Collections.end() ? -1 : int(found - Collections.begin());
}

const StickerbookCollection* StickerbookData::TryGetCollection(int collectionId) const {
  int index = IndexOf(collectionId);
  return index < 0 ? nullptr : &Collections[size_t(index)];
}

// The result keeps the book's order and is empty for a category without collections. Its pointers
// lead into Collections, so changing that vector can invalidate them.
std::vector<const StickerbookCollection*> StickerbookData::GetCollections(StickerbookCategoryType category) const {
  std::vector<const StickerbookCollection*> found;
  for (auto& collection : Collections) {
    if (collection.Category == category) found.push_back(&collection);
  }
  return found;
}

void StickerbookData::Validate() const {
  for (auto& collection : Collections) {
    // A slot without a sticker is allowed if it is marked as coming soon.
    auto isEmpty = [](auto& element) { return !element.StickerId && !element.ComingSoon; };
    if (std::ranges::any_of(collection.Elements, isEmpty)) {
      Report::Error(fmt::format("No stickerId for element in collection {}", collection.Id));
    }
  }
}
