/*
 * Keeps the player's skins in one list, where an entry holds how many copies he has and which
 * buildings wear them. The calls dress or undress a building, clear the mark of a new skin, and
 * buy a skin from an offer. GiveSkin makes the entry with the first copy and only raises its count
 * after that.
 */
#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct Skin {
  int id = 0, count = 0;
  std::vector<int> used;  // the buildings that wear one, by scene id
  bool isNew = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("count", count);
    f("used", used);
    f("isNew", isNew);
  }
};

struct Wardrobe {
  static constexpr const char* section = "skins";
  std::vector<Skin> skins;

  static std::vector<Skin>& Of(const Books& books) { return books.player.sections.Of<Wardrobe>().skins; }

  // A plain list.
  friend void ReadOwnJson(const Json& json, Wardrobe& wardrobe, const Path& path) { ReadJson(json, wardrobe.skins, path); }
  operator Json() const { return WriteJson(skins); }
};

Skin& Owned(Books& books, int id) {
  auto& skins = Wardrobe::Of(books);
  auto skin = std::ranges::find(skins, id, &Skin::id);
  if (skin == skins.end()) throw Refusal("the player has no such skin");
  return *skin;
}

struct ChangeForSceneObject {
  int sceneId = 0;
  std::optional<int> skinId;  // none takes it off

  template <class Fields>
  void Describe(Fields& f) {
    f("scene_id", sceneId, Required);
    f("skin_id", skinId);
  }

  void Do(Books& books) {
    auto& building = books.Entity(sceneId);
    // A building wears one skin at most, so the old one comes off first. This also frees its copy
    // before the check below: a player with a single copy can put it on the same building again,
    // as `used` has gone from 1 to 0.
    for (auto& skin : Wardrobe::Of(books)) std::erase(skin.used, sceneId);
    if (!skinId) return;
    auto& skin = Owned(books, *skinId);
    if (books.tables.Skin(*skinId).entityId != building.entityId) throw Refusal("it doesn't fit this building");
    // Each copy dresses one building: with a count of 2 and two buildings in `used`, a third is
    // refused.
    if (int(skin.used.size()) >= skin.count) throw Refusal("all copies are worn");
    skin.used.push_back(sceneId);
  }
};

struct RemoveFlagNew {
  int skinId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("skin_id", skinId, Required);
  }

  void Do(Books& books) { Owned(books, skinId).isNew = false; }
};

struct BuySkin {
  int skinId = 0, promotionId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("skin_id", skinId, Required);
    f("promotion_id", promotionId, Required);
  }

  void Do(Books& books) {
    for (auto& price : TakeOffer(books, promotionId, "skin", skinId).price) books.Pay(price);
    books.Give(SkinResource(skinId, 1));
  }
};

}  // namespace

void GiveSkin(Books& books, const DbSkin& skin, int count) {
  auto& skins = Wardrobe::Of(books);
  if (auto known = std::ranges::find(skins, skin.id, &Skin::id); known != skins.end()) {
    known->count += count;
    return;
  }
  skins.push_back({skin.id, count, {}, true});
  // Only the first copy of a skin gets here. Another skin for the same building finds the entity
  // in the list already and adds nothing.
  auto& unlocks = books.player.unlocks;
  if (std::ranges::find(unlocks, skin.entityId) == unlocks.end()) unlocks.push_back(skin.entityId);
}

static const Joins skins({.methods = [](Methods& methods) {
  methods.Add<ChangeForSceneObject>("Skins\\ChangeForSceneObject");
  methods.Add<RemoveFlagNew>("Skins\\RemoveFlagNew");
  methods.Add<BuySkin>("Skins\\BuySkin");
}});

}  // namespace practice
