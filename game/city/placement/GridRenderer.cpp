#include "game/city/placement/GridRenderer.h"

#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/ui/Utils.h"

void GridRenderer::OnCreate() {
  meshRenderer = Object().Find<MeshRenderer>();
  meshRenderer->SetSorting(SortingLayer::Background, 5);
}

void GridRenderer::Activate(Entity* shown) {
  if (activated) return;
  entity = shown;
  UpdateMesh();
  Watching* until = &activated.emplace();
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.OnZoomChanged.On(until, [this](float) { UpdateMesh(); });
  camera.OnPositionChanged.On(until, [this] { UpdateMesh(); });
  if (!entity) return;
  auto& place = *entity->IsometricData;
  place.OnPositionChanged.On(until, [this](bool) { UpdateMesh(); });
  place.OnDirectionChanged.On(until, [this](Direction, bool) { UpdateMesh(); });
  place.OnMoveActionFinish.On(until, [this](bool, MoveEntityAction finished, const Ref<EntityBehaviour>&) {
    if (finished != MoveEntityAction::ContinuousPlacingCore) Deactivate();
  });
}

void GridRenderer::Deactivate() {
  if (MainController::Instance()->InputManager->InputMode() == InputMode::Building) return;
  activated.reset();
  meshRenderer->SetMesh(nullptr);
}

void GridRenderer::UpdateMesh() {
  auto& camera = MapController::Instance()->CameraBehaviour->Camera();
  if (!entity) return meshRenderer->SetMesh(Utils::MakeFullScreenMesh(camera));
  auto mesh = std::make_shared<Mesh>();
  Rect view = camera.View();
  for (Vector2 corner : {view.Min(), Vector2(view.Min().x, view.Max().y), Vector2(view.Max().x, view.Min().y), view.Max()}) {
    mesh->vertices.push_back(Vector3(corner, 0));
  }
  Vector2i cell = entity->IsometricData->Position(), size = entity->IsometricData->Size(), half = size / 2;
  Vector2i far{half.x + size.x % 2, half.y + size.y % 2};
  for (Vector2i corner : {Vector2i(-half.x, -half.y), Vector2i(-half.x, far.y), Vector2i(far.x, -half.y), far}) {
    mesh->vertices.push_back(MapUtils::MakePixelsFromIsometric(cell + corner));
  }
  mesh->triangles = {1, 4, 3, 3, 4, 6, 3, 6, 2, 6, 7, 2, 2, 7, 0, 7, 5, 0, 0, 5, 1, 5, 4, 1};
  meshRenderer->SetMesh(std::move(mesh));
}
