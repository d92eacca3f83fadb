#pragma once
#include <map>
#include <optional>

#include "game/rules/Resource.h"
#include "game/rules/records/DbStickerbook.h"
#include "game/rules/records/DbStickers.h"

struct StickerData {
  int Id = 0;
  DbStickers::DbStickerType Type{};
  DbStickers::DbStickerTriggerType Trigger{};
  std::optional<int> EntityId, QuestId, CollectionId;
  std::vector<Resource> Awards;  // for pasting it
};

// All stickers, and what brings them.
class StickersDB {
 public:
  explicit StickersDB(const DbStickers& db);

  bool ContainsSticker(int stickerId) const { return stickers.contains(stickerId); }
  const StickerData* TryGetSticker(int stickerId) const;
  const StickerData* TryGetStickerForQuest(int questId) const;
  const StickerData* TryGetStickerForCollection(int collectionId) const;
  void Validate() const;  // tells the developers if two show the same

 private:
  using Trigger = DbStickers::DbStickerTriggerType;
  const StickerData* First(Trigger trigger, std::optional<int> StickerData::*id, int wanted) const;
  void CheckUnique(DbStickers::DbStickerType type, std::optional<int> StickerData::*id, const char* name) const;

  std::map<int, StickerData> stickers;
  std::vector<int> order;  // of the file
};

struct StickerbookStage {
  int Id = 0, TargetScore = 0;
  std::vector<Resource> Awards;
};

struct StickerbookCollectionElement {
  std::optional<int> StickerId;
  bool ComingSoon = false;
};

enum class StickerbookCategoryType { Unknown, MapObjects, SuperEvents };
constexpr auto NamesOf(StickerbookCategoryType) {
  using enum StickerbookCategoryType;
  return Names<StickerbookCategoryType>({{"Unknown", Unknown}, {"MapObjects", MapObjects}, {"SuperEvents", SuperEvents}});
}

// A page of the book.
struct StickerbookCollection {
  int Id = 0;
  StickerbookCategoryType Category{};
  std::vector<StickerbookCollectionElement> Elements;
  std::vector<Resource> Awards;
  std::vector<int> StickerIds;  // of its elements
  bool CanBeFinished = false;   // nothing in it is still to come
};

// The stages of points, and the pages in the order of the book.
class StickerbookData {
 public:
  explicit StickerbookData(const DbStickerbook& db);

  const StickerbookStage* TryGetStage(int stageId) const;
  const StickerbookCollection* TryGetCollection(int collectionId) const;
  std::vector<const StickerbookCollection*> GetCollections(StickerbookCategoryType category) const;
  int IndexOf(int collectionId) const;  // in Collections, or -1
  void Validate() const;                // tells the developers if a slot has neither a sticker nor a promise

  int LastStageId = 0;                                 // of the last one in the file, which never pays
  std::vector<StickerbookCollection> Collections;      // by category
  std::vector<StickerbookCategoryType> CategoryTypes;  // as the file has them
  std::vector<int> StickerIds;

 private:
  std::map<int, StickerbookStage> stages;
};
