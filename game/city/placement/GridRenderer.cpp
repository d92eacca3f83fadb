/*
 * Builds a mesh over the camera's view and gives its renderer the cell coordinates of each vertex.
 * Activate draws it once and then subscribes UpdateMesh to the camera and, if there is an entity,
 * to its place, so zooming, scrolling, moving or turning rebuilds everything. The subscriptions
 * hang on one optional object, which also serves as the flag for being active.
 */
#include "game/city/placement/GridRenderer.h"

#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityHighlighter.h"
#include "game/ui/Utils.h"

namespace {

CameraBehaviour& TheCamera() { return *MapController::Instance()->CameraBehaviour; }

// All that the camera sees, without the diamond of a footprint.
Mesh MakeMeshAround(const Entity& entity) {
  Mesh mesh;
  Rect view = TheCamera().View();
  for (Vector2 corner : {view.Min(), Vector2(view.Min().x, view.Max().y), Vector2(view.Max().x, view.Min().y), view.Max()}) {
    mesh.vertices.push_back(Vector3(corner, 0));
  }
  Vector2 place(MapUtils::MakePixelsFromIsometric(entity.IsometricData->Position()));
  for (Vector2 corner : EntityHighlighter::CalcPos(entity.IsometricData->Size())) mesh.vertices.push_back(Vector3(place + corner, 0));
  // Eight triangles, two per side, form a ring around the hole. The indices rely on the order of
  // the corners: 4 faces the edge of greatest y, 5 that of least x, 6 that of greatest x, 7 that
  // of least y. Another order from CalcPos would twist the ring.
  mesh.triangles = {1, 4, 3, 3, 4, 6, 3, 6, 2, 6, 7, 2, 2, 7, 0, 7, 5, 0, 0, 5, 1, 5, 4, 1};
  return mesh;
}

}  // namespace

void GridRenderer::OnCreate() {
  meshRenderer = Object().Find<MeshRenderer>();
  meshRenderer->SetSorting(SortingLayer::Background, 5);
}

void GridRenderer::Activate(Entity* shown) {
  // A second call changes nothing, not even the entity, until Deactivate has gone through.
  if (activated) return;
  entity = shown;
  UpdateMesh();
  Watching* until = &activated.emplace();
  auto& camera = TheCamera();
  camera.OnZoomChanged.On(until, [this](float) { UpdateMesh(); });
  camera.OnPositionChanged.On(until, [this] { UpdateMesh(); });
  if (!entity) return;
  auto& place = *entity->IsometricData;
  place.OnPositionChanged.On(until, [this](bool) { UpdateMesh(); });
  place.OnDirectionChanged.On(until, [this](Direction, bool) { UpdateMesh(); });
  // A row goes on after each piece, so finishing one with ContinuousPlacingCore keeps the grid.
  place.OnMoveActionFinish.On(until, [this](bool, MoveEntityAction finished, const Ref<EntityBehaviour>&) {
    if (finished != MoveEntityAction::ContinuousPlacingCore) Deactivate();
  });
}

void GridRenderer::Deactivate() {
  if (MainController::Instance()->InputManager->InputMode() == InputMode::Building) return;
  activated.reset();
  meshRenderer->SetMesh(nullptr);
}

// The material draws its lines where the texture's coordinates are whole: between cells.
void GridRenderer::UpdateMesh() {
  auto mesh = std::make_shared<Mesh>(entity ? MakeMeshAround(*entity) : *Utils::MakeFullScreenMesh(TheCamera().Camera()));
  mesh->texture.clear();
  // Corners of the view mostly lie inside a cell, so the coordinates keep their fractions;
  // rounding would shift the lines.
  for (auto& vertex : mesh->vertices) mesh->texture.push_back(MapUtils::MakeFloatIsometricFromPixels(Vector2(vertex)));
  meshRenderer->SetMesh(std::move(mesh));
}
