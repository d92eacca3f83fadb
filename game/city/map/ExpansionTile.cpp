/*
 * Paints a piece of ground as clean or wild and puts ropes along its sides. Dress works out both
 * from the owner's land, and can be called again when this piece or a neighbour is unlocked,
 * because the old ropes are destroyed first.
 */
#include "game/city/map/ExpansionTile.h"

#include "engine/draw/MeshRenderer.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/ExpansionsManager.h"

void ExpansionTile::Dress(const IExpansionsManager& owner) {
  bool isClean = owner.IsExpansionUnlocked(id);
  std::vector<ExpansionBorder> ropes;
  for (auto [name, side] : NamesOf(ExpansionBorder())) {
    Vector2i beyond = ExpansionIds::CellBeyond(id, side);
    const std::string& location = ExpansionIds::GetLocation(id);
    bool endsHere = isClean && !ExpansionIds::GetExistingExpansionIdByPosition(beyond, location);
    // Where open land meets wild land only the wild piece has the rope, so a shared side doesn't
    // get two.
    if (endsHere || (!isClean && owner.IsOpen(beyond, location))) ropes.push_back(side);
  }
  ChangeState(isClean);
  SetBorders(ropes);
}

std::string ExpansionTile::Folder() const { return Background::SeasonFolder(ExpansionIds::GetLocation(id)) + "Expansions/"; }

void ExpansionTile::ChangeState(bool isClean) {
  std::string path = Folder() + "Materials/" + expColor + (isClean ? "_Clean" : "_Wild");
  Object().Find<MeshRenderer>()->SetSharedMaterial(ResourcesManager::Instance()->TryLoadAsset<Material>(path, true));
}

void ExpansionTile::SetBorders(const std::vector<ExpansionBorder>& sides) {
  for (auto& border : std::exchange(borders, {})) border->Destroy();
  // A mix id wins over the colour, and a mixed piece without one takes the Primary ropes.
  std::string kind = !mixId.empty() ? "Mixed/" + mixId : expColor == "Mixed" ? "Primary" : expColor;
  for (auto side : sides) {
    auto piece = ResourcesManager::Instance()->TryLoadTemplate(Folder() + "Border/" + kind + "/" + std::string(NameOf(side)));
    if (piece) borders.push_back(&piece->CloneInto(&Object()));
  }
}
