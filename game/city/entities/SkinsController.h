#pragma once
#include "engine/base/Json.h"
#include "game/profile/IWardrobe.h"
#include "game/profile/OfPlayer.h"

class BuildingEntity;
class Entity;
class EntityController;
struct DbSkin;

// The other looks that the player owns. Each copy dresses one building of its kind; a new one offers itself over all of them.
class SkinsController : public OfPlayer<SkinsController>, public IWardrobe {
 public:
  // As they travel.
  struct SkinItemData {
    int skinId = 0, count = 0;
    std::vector<int> sceneIds;  // who wears one
    bool isNew = false;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", skinId, Required);
      f("count", count);
      f("used", sceneIds);
      f("isNew", isNew);
    }
  };

  explicit SkinsController(const Json* skins);
  static std::vector<SkinItemData> ApplySkinsToEntities(const Json* skins, EntityController& city);

  Event<int> OnNewSkin;  // and for which kind of entity

  void AddNewSkin(int skinId, int count) override;
  Living::Handle GetHandle() const override { return Living::GetHandle(); }
  int GetAvailableSkinsCount(int skinId) const;  // copies that nobody wears
  std::vector<const DbSkin*> GetAvailableSkins() const;
  std::vector<const DbSkin*> GetAvailableSkinsByEntityId(int entityId) const;
  bool HaveSkins(int entityId) const;
  bool HaveNewSkins(int entityId) const;  // which the player hasn't seen yet
  bool CanReskin(const Entity& entity) const;

  void SetSkin(Entity& entity, const DbSkin& skin);
  void RemoveSkin(Entity& entity);
  void SetSkinViewed(const Entity& entity);  // the player has seen what there is for this kind

 private:
  static const DbSkin* Find(int skinId);  // null is reported
  void Offer(BuildingEntity& building, bool isOffered);
  void OfferNewSkins(BuildingEntity& building);
  void OfferNewSkins(int entityId);

  std::vector<SkinItemData> owned;
};
