/*
 * Strips null members from objects at any depth, but keeps nulls that are items of a list, as
 * dropping them would shift the others. HasNulls searches first, so a shared record without any
 * comes back as the same pointer, uncopied.
 */
#include "engine/base/Nulls.h"

#include <algorithm>

namespace {

bool HasNulls(const Json& json);

bool HasNulls(const Json::Object& object) {
  return std::ranges::any_of(object, [](auto& member) { return member.value.IsNull() || HasNulls(member.value); });
}

bool HasNulls(const Json& json) {
  if (auto* object = json.As<Json::Object>()) return HasNulls(*object);
  auto* array = json.As<Json::Array>();
  return array && std::ranges::any_of(*array, [](auto& item) { return HasNulls(item); });
}

Json::Object Cleaned(const Json::Object& object) {
  Json::Object kept;
  for (auto& [name, value] : object) {
    if (!value.IsNull()) kept[name] = WithoutNulls(value);
  }
  return kept;
}

}  // namespace

std::shared_ptr<const Json::Object> WithoutNulls(std::shared_ptr<const Json::Object> record) {
  if (!HasNulls(*record)) return record;
  return std::make_shared<const Json::Object>(Cleaned(*record));
}

Json WithoutNulls(Json json) {
  if (!HasNulls(json)) return json;
  if (auto* object = json.As<Json::Object>()) return Cleaned(*object);
  // HasNulls is true only for objects and arrays, so what is left here is an array and the pointer
  // isn't null.
  for (auto& item : *json.As<Json::Array>()) item = WithoutNulls(std::move(item));
  return json;
}
