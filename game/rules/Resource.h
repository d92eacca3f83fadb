#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "game/rules/AwardType.h"

struct DbResource;

// A kind of resource: what icons, counters and maps of amounts go by. A kind without an id is a plain one, so that `item` as such
// never equals item 7.
struct ResourceType {
  AwardType type = AwardType::unknown;
  std::optional<int> id;  // of the item, the chest or the skin

  ResourceType() = default;
  ResourceType(AwardType type, std::optional<int> id = {}) : type(type), id(id) {}

  bool IsItem() const { return type == AwardType::item && id; }
  bool IsItemOrSkin() const { return type == AwardType::item || type == AwardType::skin; }
  std::string ToString() const { return std::string(NameOf(type)); }

  bool operator==(const ResourceType&) const = default;
  auto operator<=>(const ResourceType&) const = default;
};

inline ResourceType ItemResourceType(int itemId) { return {AwardType::item, itemId}; }
inline ResourceType ChestResourceType(int id) { return {AwardType::chest, id}; }
inline ResourceType SkinResourceType(int id) { return {AwardType::skin, id}; }

template <>
struct std::hash<ResourceType> {
  size_t operator()(const ResourceType& kind) const { return kind.id ? size_t(*kind.id) ^ (size_t(kind.type) * 397) : size_t(kind.type); }
};

// An amount of one kind: every price, award, drop, requirement and need in the game.
//
//   Resource coins(AwardType::money, 50);
//   Resource chips = ItemResource(10179, 3);
struct Resource {
  AwardType type = AwardType::unknown;
  std::optional<int> id;  // of the item, the chest or the skin
  int count = 0;

  Resource() = default;
  Resource(ResourceType kind, int count) : type(kind.type), id(kind.id), count(count) {}
  Resource(AwardType type, int count) : type(type), count(count) {}

  static Resource Create(const DbResource& record);
  static std::vector<Resource> CreateAll(const std::vector<DbResource>& records);

  // {"type": "item", "count": 2, "itemId": 40}; chests and skins have an "id". Throws if something is missing.
  static Resource DeserializeFromJson(const Json& json);
  static std::vector<Resource> DeserializeFromJsonArray(const Json& json);

  // One value for each kind, those of items last, both in the order in which the kinds first appear.
  static std::vector<Resource> MergeResources(const std::vector<Resource>& resources);

  ResourceType Kind() const { return {type, id}; }
  bool IsItem() const { return type == AwardType::item && id; }
  bool IsItemWithId(int itemId) const { return IsItem() && id == itemId; }
  std::string ToString() const;

  bool operator==(const Resource&) const = default;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
    f("count", count);
    f(type == AwardType::item ? "itemId" : "id", id);
  }
};

inline Resource ItemResource(int itemId, int count) { return {ItemResourceType(itemId), count}; }
inline Resource ChestResource(int id, int count) { return {ChestResourceType(id), count}; }
inline Resource SkinResource(int id, int count) { return {SkinResourceType(id), count}; }

void ReadOwnJson(const Json& json, Resource& resource, const Path& path);

// How many of something there may be.
struct MinMaxRate {
  int min = 0;
  int max = 0;

  std::string ToString() const;  // "5", or "2-7"
  bool operator==(const MinMaxRate&) const = default;
};

// A random award: a kind and between how many and how many of it.
struct ResourceRate {
  ResourceType resourceType;
  MinMaxRate rate;

  // {"type": "money", "count": {"from": 2, "to": 7}}, with an "itemId" for items
  static ResourceRate FromJsonObject(const Json& json);
};

void ReadOwnJson(const Json& json, ResourceRate& rate, const Path& path);

struct ResourceTypeFactory {
  static ResourceType FromJson(const Json& json);  // {"type": "item", "itemId": 40}
};
