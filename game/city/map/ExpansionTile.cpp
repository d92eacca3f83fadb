#include "game/city/map/ExpansionTile.h"

#include "engine/draw/MeshRenderer.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/Background.h"

void ExpansionTile::ShowClean(const std::string& locationId) {
  std::string path = Background::SeasonFolder(locationId) + "Expansions/Materials/" + expColor + "_clean";
  Object().Find<MeshRenderer>()->SetSharedMaterial(ResourcesManager::Instance()->TryLoadAsset<Material>(path, true));
}
