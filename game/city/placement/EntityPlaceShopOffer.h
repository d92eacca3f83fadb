#pragma once
#include "game/city/entities/BuildingRequests.h"

struct EntityData;

enum class EntityPlaceShopOfferType { Default, BingoShop };

// What the player is buying, and how the server hears of it.
class IEntityPlaceShopOffer {
 public:
  virtual ~IEntityPlaceShopOffer() = default;

  virtual EntityPlaceShopOfferType Type() const = 0;
  virtual const ::EntityData& EntityData() const = 0;
  virtual const std::vector<Resource>& Price() const = 0;
  virtual bool IsLimited() const = 0;  // this purchase is the last one that it allows
  virtual void Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) = 0;
};

// At the price of the shop.
class EntityPlaceShopOffer : public IEntityPlaceShopOffer {
 public:
  explicit EntityPlaceShopOffer(const ::EntityData& entityData);

  EntityPlaceShopOfferType Type() const override { return EntityPlaceShopOfferType::Default; }
  const ::EntityData& EntityData() const override { return entityData; }
  const std::vector<Resource>& Price() const override { return price; }
  bool IsLimited() const override { return false; }
  void Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) override;

 private:
  const ::EntityData& entityData;
  std::vector<Resource> price;
};
