#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/city/tooltips/AnimatedTooltip.h"

class BuildingEntity;
class BusinessEntity;
class Entity;
class EntityBehaviour;
class Production;
class ProductionEntity;

// Stands over a building that could start right now. A tap pays for it and starts it.
class FeedingTooltip : public AnimatedTooltip {
 public:
  void Init(BuildingEntity& over, std::function<void()> starts);
  void OnClick();
  void OnLateUpdate() override { Place(); }

  Image& Icon() const { return *image; }
  void SetCount(int to) { count->SetText(std::to_string(to)); }
  BuildingEntity* Building() const { return building.Get(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("count", count);
  }

 protected:
  void OnClose() override;

 private:
  void Place();

  Ref<Image> image;
  Ref<Label> count;
  Ref<BuildingEntity> building;
  std::function<void()> start;
};

// After the player has started one, all others like it can be started with one tap each.
class FeedingTooltipController : public Living {
 public:
  FeedingTooltipController();  // the map and the windows are there

  void SetProductionsList(const std::vector<ProductionEntity*>& factories, const Production& production);
  void SetBusinessList(const std::vector<BusinessEntity*>& businesses, const BusinessEntity& first);
  FeedingTooltip* GetTooltip(const Entity* entity) const;
  bool RemoveTooltip(const Entity& entity);  // whether it had one
  bool ContainsEntity(const Component* mapObject) const;
  void ClearAll();

 private:
  FeedingTooltip& Add(const char* path, BuildingEntity& over, std::function<void()> start);

  std::vector<Ref<FeedingTooltip>> list;
};
