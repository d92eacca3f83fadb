#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

SkinBook& Owned(Books& books, int id) {
  auto skin = std::ranges::find(books.player.skins, id, &SkinBook::id);
  if (skin == books.player.skins.end()) throw Refusal("the player has no such skin");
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
    for (auto& skin : books.player.skins) std::erase(skin.used, sceneId);
    if (!skinId) return;
    auto& skin = Owned(books, *skinId);
    if (books.tables.Skin(*skinId).entityId != building.entityId) throw Refusal("it doesn't fit this building");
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

static const Joins skins({.methods = [](Methods& methods) {
  methods.Add<ChangeForSceneObject>("Skins\\ChangeForSceneObject");
  methods.Add<RemoveFlagNew>("Skins\\RemoveFlagNew");
  methods.Add<BuySkin>("Skins\\BuySkin");
}});

}  // namespace practice
