/*
 * Finds the maker registered for the type named in a promotion's record and gives it the whole
 * source.
 */
#include "game/features/promotions/PromotionFactory.h"

#include "engine/base/DescribeJson.h"

namespace {

auto& Makers() {
  // Being local, the map is built on first use, so a static Kind in another file can register
  // before this file's own statics exist.
  static std::map<PromotionType, PromotionPtr (*)(const PromotionSource&)> makers;
  return makers;
}

}  // namespace

// A second maker for the same type is ignored, as emplace keeps the first.
PromotionFactory::Kind::Kind(PromotionType type, PromotionPtr (*make)(const PromotionSource&)) { Makers().emplace(type, make); }

PromotionPtr PromotionFactory::CreatePromotion(const PromotionSource& source) {
  std::string name;
  int id = 0;
  Path root;
  JsonReader record(source.record, root);
  record("id", id, Required);
  record("type", name, Required);
  auto type = TryValueNamed<PromotionType>(name);
  // An unknown name and a known type without a maker both end up at end(), and so in the same
  // exception.
  auto maker = type ? Makers().find(*type) : Makers().end();
  if (maker == Makers().end()) throw std::runtime_error(fmt::format("promotion type not implemented id = {} type = {}", id, name));
  return maker->second(source);
}
