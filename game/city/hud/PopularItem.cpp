/*
 * Fills a tile with the thumbnail of an entity, and its name if the template has a label.
 */
#include "game/city/hud/PopularItem.h"

#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/ui/IconsManager.h"

void PopularItem::Init(const EntityData& entity) {
  IconsManager::SetEntityThumbToImage(image.Get(), entity.id);
  if (name) name->SetText(Localization::GetEntityName(entity.id));
}
