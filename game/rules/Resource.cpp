/*
 * Turns database records and the server's JSON into resources, kinds and random awards, and merges
 * and prints them. The JSON readers share Member, ReadInt and ReadType, which throw a DataError
 * and don't fall back on a default. The type is read first, since it decides whether an id is
 * needed and under which name. Reading through ReadOwnJson adds At, which passes the error's text
 * on to the path of the value.
 */
#include "game/rules/Resource.h"

#include <charconv>

#include "game/rules/records/DbResource.h"

namespace {

const Json& Member(const Json& json, std::string_view name) {
  auto* object = json.As<Json::Object>();
  if (!object) throw DataError("", "expected an object");
  if (const Json* member = object->Find(name)) return *member;
  throw DataError(std::string(name), "is missing");
}

// The server writes some numbers as texts, and some whole ones with a fraction.
int ReadInt(const Json& json, std::string_view name) {
  // A text has to be a number to its last character: "12" gives 12, but "12x" isn't accepted as
  // one.
  const Json& member = Member(json, name);
  if (auto* text = member.As<std::string>()) {
    int number = 0;
    auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), number);
    if (error == std::errc() && end == text->data() + text->size()) return number;
  }
  double number = 0;
  if (member.Get(number)) {
    // 12.6 becomes 13, and by default a half goes to the even neighbour, 2.5 to 2. The range is
    // checked while this is still a double, because the cast would be undefined outside it; NaN
    // fails the check too.
    number = std::nearbyint(number);
    if (number >= INT32_MIN && number <= INT32_MAX) return int(number);
  }
  throw DataError(std::string(name), "expected a whole number that fits");
}

// Takes a number written as text if it lies within AwardType. Other texts, numbers out of range
// among them, are looked up as names.
AwardType ReadType(const Json& json) {
  auto* name = Member(json, "type").As<std::string>();
  if (!name) throw DataError("type", "expected a name");
  int value = 0;
  auto [end, error] = std::from_chars(name->data(), name->data() + name->size(), value);
  bool isNumber = error == std::errc() && end == name->data() + name->size();
  if (isNumber && value >= 0 && value <= int(AwardType::unknown)) return AwardType(value);
  return ValueNamed<AwardType>(*name, Path{nullptr, "type"});
}

// Other types get no id, whatever the record holds: kinds compare their ids too, so money with an
// id would no longer equal plain money.
std::optional<int> IdOf(const DbResource& record) {
  switch (record.type) {
    case AwardType::item: return record.itemId;
    case AwardType::chest:
    case AwardType::skin: return record.id;
    default: return {};
  }
}

}  // namespace

Resource Resource::Create(const DbResource& record) { return {ResourceType(record.type, IdOf(record)), record.count}; }

std::vector<Resource> Resource::CreateAll(const std::vector<DbResource>& records) {
  std::vector<Resource> resources;
  for (auto& record : records) resources.push_back(Create(record));
  return resources;
}

Resource Resource::DeserializeFromJson(const Json& json) {
  AwardType type = ReadType(json);
  int count = ReadInt(json, "count");
  if (type == AwardType::item) return ItemResource(ReadInt(json, "itemId"), count);
  if (type == AwardType::chest || type == AwardType::skin) return {ResourceType(type, ReadInt(json, "id")), count};
  return {type, count};
}

std::vector<Resource> Resource::DeserializeFromJsonArray(const Json& json) {
  std::vector<Resource> resources;
  ReadJson(json, resources);
  return resources;
}

// Refuse must not return, since no value follows it.
template <class T>
static T At(const Path& path, T (*read)(const Json&), const Json& json) {
  try {
    return read(json);
  } catch (DataError& error) {
    path.Refuse(error.what());
  }
}

void ReadOwnJson(const Json& json, Resource& resource, const Path& path) { resource = At(path, Resource::DeserializeFromJson, json); }
void ReadOwnJson(const Json& json, ResourceRate& rate, const Path& path) { rate = At(path, ResourceRate::FromJsonObject, json); }

// Item 7 twice, money 50 and item 7 three times become money 50 and item 7 five times.
std::vector<Resource> Resource::MergeResources(const std::vector<Resource>& resources) {
  std::vector<Resource> merged;
  for (auto& resource : resources) {
    auto sum = std::find_if(merged.begin(), merged.end(), [&](auto& one) { return one.Kind() == resource.Kind(); });
    // Added in 64 bits and capped, as an int sum could overflow.
    if (sum == merged.end()) merged.push_back(resource);
    else sum->count = int(std::min<int64_t>(int64_t(sum->count) + resource.count, INT32_MAX));
  }
  // A stable partition keeps the order of first appearance on both sides. An `item` without an id
  // isn't IsItem and stays among the first.
  std::stable_partition(merged.begin(), merged.end(), [](auto& resource) { return !resource.IsItem(); });
  return merged;
}

// Two of item 40 give "{ Type: item, ItemId: 40, Count: 2}". Without an id, the middle part is
// left out.
std::string Resource::ToString() const {
  std::string_view name = type == AwardType::item ? "ItemId" : type == AwardType::chest ? "ChestId" : "SkinId";
  std::string idText = id ? fmt::format(", {}: {}", name, *id) : "";
  return fmt::format("{{ Type: {}{}, Count: {}}}", NameOf(type), idText, count);
}

std::string MinMaxRate::ToString() const { return min == max ? std::to_string(min) : fmt::format("{}-{}", min, max); }

ResourceRate ResourceRate::FromJsonObject(const Json& json) {
  const Json& count = Member(json, "count");
  return {ResourceTypeFactory::FromJson(json), {ReadInt(count, "from"), ReadInt(count, "to")}};
}

ResourceType ResourceTypeFactory::FromJson(const Json& json) {
  AwardType type = ReadType(json);
  return type == AwardType::item ? ItemResourceType(ReadInt(json, "itemId")) : ResourceType(type);
}
