/*
 * An ordinary shop purchase: the price is copied from the shop data, or left empty without any,
 * and Buy sends the request.
 */
#include "game/city/placement/EntityPlaceShopOffer.h"

#include "game/config/EntityData.h"
#include "game/net/Call.h"

EntityPlaceShopOffer::EntityPlaceShopOffer(const ::EntityData& entityData)
    : entityData(entityData), price(entityData.shopData ? entityData.shopData->price : std::vector<Resource>()) {}

void EntityPlaceShopOffer::Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) {
  Send<BuyEntityRequest>(entity, std::move(callback));
}
