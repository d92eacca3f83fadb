/*
 * Finds the picture or the touch outline for a model's stage, side and joining suffix, and hands
 * it to the base renderer. UpdateView and SetDirection load only when something has changed. A
 * picture falls back to its south-east side, while a mere collider is read from a stored outline
 * or, failing that, from the template of the picture.
 */
#include "game/city/views/EntityChildrenMeshesRenderer.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/views/BuildingTemplateHelper.h"

void EntityChildrenMeshesRenderer::UpdateView(const Picture& wanted, bool visible, bool waitsForAnim) {
  Direction side = wanted.ignoreDirection ? Direction::none : Entity.Direction();
  // The first call always loads, even if the wanted picture equals the empty default. A failed one
  // is tried again.
  if (std::exchange(isKnown, true) && picture == wanted && direction == side && !hasFailed) return;
  picture = wanted;
  direction = side;
  colliderOnly = wanted.colliderOnly;
  waitForAnim |= waitsForAnim;  // the picture before goes when it ends
  Load(visible);
}

void EntityChildrenMeshesRenderer::SetDirection(Direction to) {
  PlacementRenderer.UpdateSize();
  // A picture that ignores direction was stored with none, and turning must not replace it.
  if (picture.ignoreDirection || to == direction) return;
  direction = to;
  Load(true);
}

std::string EntityChildrenMeshesRenderer::NameFor(Direction side) const {
  std::optional<int> step;
  if (picture.step) step = picture.step->CurrentBuildStep;
  return picture.model + ResMapping::GetBuildingStepDirection(picture.model, step, side);
}

void EntityChildrenMeshesRenderer::Load(bool isVisible) {
  std::string name = NameFor(direction) + picture.smartConectionDir;
  std::string outline = name + "_path";
  // The outline alone spares loading the whole picture; without such an asset the template below
  // has to supply it.
  if (colliderOnly && ResourcesManager::Instance()->IsAssetExist(outline)) return LoadCollider(outline, isVisible);
  auto show = [this, isVisible](SceneObject* made) {
    if (made) Show(*made);
    else if (colliderOnly) MakeCollider(nullptr);
    else LoadSouthEast(isVisible);
  };
  Fetch(name + "_pref", isVisible, {this, show});
}

// Whatever faces some way, or joins its neighbours, has at least a picture of this side.
void EntityChildrenMeshesRenderer::LoadSouthEast(bool isVisible) {
  // The joining suffix is left out here, so only model, stage and side make up the name.
  std::string name = NameFor(Direction::se) + "_pref";
  auto show = [this, name](SceneObject* made) {
    if (made) Show(*made);
    else LoadingFailed(name);
  };
  Fetch(name, isVisible, {this, show});
}

void EntityChildrenMeshesRenderer::Show(SceneObject& made) {
  if (colliderOnly) {
    auto* helper = made.Find<BuildingTemplateHelper>();
    MakeCollider(helper ? helper->PCArray() : nullptr);
    // The template only lends its outline, so it goes after MakeCollider has read it.
    return made.Destroy();
  }
  LiftFence(made);
  Take(made);
}

void EntityChildrenMeshesRenderer::LoadCollider(const std::string& name, bool isVisible) {
  auto onLoaded = [this, request = NextRequest()](const Asset<Json>& stored) {
    // A newer request may have been made while this one was loading; its late answer must not
    // replace the newer result.
    if (!IsLatest(request)) return;
    PCArray outline;
    if (stored) ReadJson(*stored, outline);
    MakeCollider(stored ? &outline : nullptr);
  };
  ResourcesManager::Instance()->Entities.LoadAssetAsync<Json>(name, Callback<Asset<Json>>(this, onLoaded), false,
                                                              isVisible ? Priority::High : Priority::Normal);
}

void EntityChildrenMeshesRenderer::MakeCollider(const PCArray* outline) {
  SceneObject& made = Parent().AddChild("collider");
  auto& collider = made.Add<PolygonCollider>();
  // With null the collider has no paths but is handed over all the same.
  if (outline) outline->SetPaths(collider);
  Take(&made, nullptr, &collider);
}
