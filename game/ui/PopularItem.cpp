/*
 * Shows an entity by its thumbnail, looked up by id.
 */
#include "game/ui/PopularItem.h"

#include "game/assets/IconsManager.h"
#include "game/entities/EntityData.h"

void PopularItem::Init(const EntityData& entity) { IconsManager::SetEntityThumbToImage(image.Get(), entity.id); }
