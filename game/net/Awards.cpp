/*
 * Turns the "awards" member of an answer into resources; Read is ReadOptional plus the report.
 */
#include "game/net/Awards.h"

#include "game/base/KnownRecords.h"
#include "game/base/Report.h"

std::vector<Resource> Awards::Read(const Json::Object& answer) {
  auto awards = ReadOptional(answer);
  if (awards) return *awards;
  Report::Error("Resource: DeserializeAwardsFromJsonObj: Awards list is null");
  return {};
}

std::optional<std::vector<Resource>> Awards::ReadOptional(const Json::Object& answer) {
  const Json* list = answer.Find("awards");
  // An absent member, a null and any other value that isn't an array all mean that there is no
  // list.
  if (!list || !list->As<Json::Array>()) return {};
  return KnownRecords<Resource>(answer, "awards");
}
