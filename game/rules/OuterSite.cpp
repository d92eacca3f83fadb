/*
 * Keeps one set of download settings for the whole process, which Init replaces and FindItem and
 * ItemByName search by name.
 */
#include "game/rules/OuterSite.h"

#include "engine/base/DescribeJson.h"

ConfigsData::ConfigItem* ConfigsData::FindItem(std::string_view name) {
  auto item = std::find_if(items.begin(), items.end(), [&](auto& item) { return item.name == name; });
  return item == items.end() ? nullptr : &*item;
}

ConfigsData::ConfigItem& ConfigsData::ItemByName(std::string_view name) {
  if (auto* item = FindItem(name)) return *item;
  throw std::invalid_argument(fmt::format("ConfigItem: ItemByName: {} not exist", name));
}

OuterSite& OuterSite::Instance() {
  static OuterSite instance;
  return instance;
}

// Reads into a fresh object, so that the old settings stay if reading throws and none of their
// fields linger if it succeeds. Pointers got earlier from FindItem don't hold after this.
void OuterSite::Init(const Json& json) {
  OuterSite settings;
  ReadJson(json, settings);
  Instance() = std::move(settings);
}
