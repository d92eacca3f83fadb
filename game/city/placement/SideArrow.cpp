/*
 * Places arrows around an entity in hand and, on one with a smart connection, swaps them for four
 * plus or minus buttons while a row is laid or selected. SideArrow listens to ContinuousPlacing
 * and ContinuousSelecting and creates or removes the helper. The helper decides from their state
 * which sides are open and which sign each shows. A click goes back to one of the two as a step,
 * and their events then bring the buttons up to date.
 */
#include "game/city/placement/SideArrow.h"

#include "engine/input/EventSystem.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityChildrenMeshesRenderer.h"
#include "game/city/views/TemplateMeshRenderer.h"

namespace {

ContinuousPlacing& Row() { return *MapController::Instance()->ContinuousPlacing; }
ContinuousSelecting& Selection() { return *MapController::Instance()->ContinuousSelecting; }

// Together with DirectionOf this gives each side its step: LeftTop is x and -1, RightBottom x and
// 1, RightTop y and -1, LeftBottom y and 1.
AxisToMove AxisOf(EntitySide side) {
  return side == EntitySide::RightTop || side == EntitySide::LeftBottom ? AxisToMove::y : AxisToMove::x;
}
int DirectionOf(EntitySide side) { return side == EntitySide::RightBottom || side == EntitySide::LeftBottom ? 1 : -1; }

Vector2 Pixels(Vector2 cells) { return Vector2(MapUtils::MakePixelsFromFloatIsometric(cells)); }
// From the point of an entity to the middle of its ground.
Vector2 MiddleOf(Vector2i size) { return {float(size.x % 2) / 2, float(size.y % 2) / 2}; }

// How the piece beside this one joins it.
std::string JoinedTo(EntitySide side, bool isFence) {
  if (AxisOf(side) == AxisToMove::x) return "_nw_se";
  return isFence ? "_ne_sw" : "_sw_ne";
}

// Where plus was stands minus now, and the other way round. The second tap of a double tap would undo the first.
bool IsSecondTap(bool isPlus) {
  // Both values are shared by all buttons, because the second tap may land on a button of another
  // entity once the helper has moved.
  static double last = -1;
  static bool wasPlus = false;
  bool isSoon = FrameTime::Unscaled() - std::exchange(last, FrameTime::Unscaled()) < EventSystem::slowestDoubleTap;
  // The exchange stands before the && so that the sign is remembered on every call. Plus and then
  // minus in quick succession counts as a second tap; plus and plus doesn't, so quick taps can
  // still extend a selection.
  return std::exchange(wasPlus, isPlus) != isPlus && isSoon;
}

}  // namespace

void ContinuousSideElement::Init(Entity& around, EntitySide which) {
  constexpr Color green{0.55f, 1, 0.5f, 0.5f};
  entity = &around;
  side = which;
  bool isPlacing = around.IsometricData->Action == MoveEntityAction::ContinuousPlacingCore;
  // Only a row being laid shows a preview; for a selection previewRenderer stays null.
  if (!isPlacing) return;
  bool isFence = around.Data->mapData.smartConnectionId == EntityMapData::SmartConnectionType::Fence;
  auto& model = around.Data->viewData.model;
  if (isFence) {
    auto fence = std::make_unique<EntityChildrenMeshesRenderer>(around, *preview, nullptr);
    fence->UpdateView({.model = model, .smartConectionDir = JoinedTo(side, true)}, true);
    previewRenderer = std::move(fence);
  } else {
    auto road = std::make_unique<RoadsMeshRenderer>(around, *preview, nullptr);
    road->UpdateView("", model, true, JoinedTo(side, false));
    previewRenderer = std::move(road);
  }
  previewRenderer->SetSorting(SortingLayers::UFO, 0);
  previewRenderer->SetColor(green);
  // The button sits at the middle of the neighbouring ground, while the preview is drawn from an
  // entity's point, so the half cell of an odd size is taken off again.
  preview->transform.SetLocalPosition(-Pixels(MiddleOf(around.IsometricData->Size())));
}

void ContinuousSideElement::Click() {
  if (!entity || !Object().IsActive()) return;
  Vector2i way = ContinuousSelecting::StepTo(side, entity->IsometricData->Size());
  // Laying a row skips the check for a double tap, which guards selections only.
  if (entity->IsometricData->Action == MoveEntityAction::ContinuousPlacingCore) return Row().ProcessClick(way);
  // Show switches exactly one of plus and minus on, so the state of plus tells which sign was
  // tapped.
  if (!IsSecondTap(plus->IsActive())) Selection().ProcessClick(way);
}

void ContinuousSideElement::Show(bool isVisible, bool isPlus) {
  Object().SetActive(isVisible);
  plus->SetActive(isPlus);
  minus->SetActive(!isPlus);
  preview->SetActive(isPlus);
}

void ContinuousSideHelper::Init(Entity& around) {
  entity = &around;
  // The position in the list becomes the side, and SetPosition reads it back, so this has to come
  // first.
  for (size_t i = 0; i < sides.size(); ++i) sides[i]->Init(around, EntitySide(i));
  SetPosition();
  // A selection gets its first update from OnSelectionChange or OnDragEnd instead. All three
  // events can be subscribed in both cases, since each handler that sets the buttons returns early
  // in the wrong mode.
  if (IsPlacing()) OnPlacingChange();
  Row().OnAxisChange.On(this, &ContinuousSideHelper::OnPlacingChange);
  Selection().OnDragEnd.On(this, &ContinuousSideHelper::UpdateForSelection);
  Selection().OnSelectionChange.On(this, [this](const Ref<Entity>& last, int) { OnSelectionChange(last); });
}

bool ContinuousSideHelper::IsPlacing() const { return entity && entity->IsometricData->Action == MoveEntityAction::ContinuousPlacingCore; }

// Where a row grows, on the cells beside the piece; where one is selected, on its edges, unless they are too close for four buttons.
void ContinuousSideHelper::SetPosition() {
  Vector2i size = entity->IsometricData->Size();
  bool isBeside = IsPlacing() || size == Vector2i(1, 1);
  for (auto& side : sides) {
    Vector2 step = ContinuousSelecting::StepTo(side->Side(), size).ToVector2() * (isBeside ? 1.f : 0.5f);
    side->Object().transform.SetLocalPosition(Pixels(step + MiddleOf(size)));
  }
}

// During a drag only the ways along it are open; afterwards the row may turn.
void ContinuousSideHelper::OnPlacingChange() {
  if (!IsPlacing()) return;
  auto way = Row().GetMoveAxis();
  for (auto& side : sides) {
    AxisToMove axis = AxisOf(side->Side());
    // With a row last extended along x in direction 1, the LeftTop button turns into a minus and
    // the other three stay plus. A row of the core alone has nothing to take back.
    bool leadsBack = !Row().IsCoreOnly() && axis == way.last && DirectionOf(side->Side()) != way.direction;
    bool isOpen = way.current == AxisToMove::none || way.current == axis;
    // The way back stays open even when CanPlace says no, so that a row that can't grow can still
    // be shortened.
    side->Show(isOpen && (leadsBack || Row().CanPlace()), !leadsBack);
  }
}

void ContinuousSideHelper::OnSelectionChange(const Ref<Entity>& last) {
  if (!last || !last->EntityBehaviour) return;
  entity = last;
  // The helper moves along to the piece selected last. Its place within the parent is kept, but
  // the buttons are set anew, as that piece may have another size.
  Object().SetParent(&last->EntityBehaviour->Object(), SceneObject::Keep::PlaceInParent);
  SetPosition();
  UpdateForSelection();
}

void ContinuousSideHelper::UpdateForSelection() {
  if (!entity || IsPlacing()) return;
  auto& selection = Selection();
  for (auto& side : sides) {
    AxisToMove axis = AxisOf(side->Side());
    bool isOpen = selection.DragAxis() == AxisToMove::none || selection.DragAxis() == axis;
    // A side across the drag gets no neighbour, and with it no button.
    Entity* beside = isOpen ? selection.GetNeighborEntity(*entity, axis, DirectionOf(side->Side())) : nullptr;
    bool canJoin = beside && selection.IsCorrectEntity(*beside);
    bool isSelected = canJoin && selection.IsSelected(*beside);
    // A selected neighbour shows a minus, but only if it can be deselected; one that isn't
    // selected shows a plus.
    side->Show(canJoin && (!isSelected || selection.CanBeDeselected(*beside)), !isSelected);
  }
}

SideArrow* SideArrow::Create(Entity& entity) {
  // The arrows hang on the entity's object in the scene, so without one there is nothing to
  // create.
  if (!entity.EntityBehaviour) return nullptr;
  auto* arrow = ResourcesManager::Instance()->InstantiateTemplate<SideArrow>(TEMPLATE, &entity.EntityBehaviour->Object());
  if (arrow) arrow->Init(entity);
  return arrow;
}

void SideArrow::Init(Entity& around) {
  entity = &around;
  SetPosition();
  around.IsometricData->OnDirectionChanged.On(this, [this](Direction, bool) { SetPosition(); });
  // Entities without a smart connection can't form rows and keep the plain arrows.
  if (!around.Data->mapData.smartConnectionId) return;
  Row().OnStart.On(this, &SideArrow::ShowHelper);
  Row().OnEnd.On(this, &SideArrow::RemoveHelper);
  Selection().OnInit.On(this, &SideArrow::ShowHelper);
  Selection().OnSelectionEnd.On(this, [this](ContinuousSelecting::Result) {
    RemoveHelper();
    SetPosition();
    // ShowHelper switched the arrows off, so they are brought back once the buttons are gone.
    Object().SetActive(true);
  });
}

void SideArrow::SetPosition() {
  Vector2i size = entity->IsometricData->Size();
  // The arrows stand 0.4 cells outside the edge. For 2 by 1 cells half is (1.4, 0.9) and middle
  // (0, 0.5), which puts LT at (-1.4, 0.5) and RT at (0, -0.4).
  Vector2 half = size.ToVector2() / 2.f + Vector2(0.4f), middle = MiddleOf(size);
  auto put = [](PlusMinusArrow& arrow, Vector2 cells) { arrow.Object().transform.SetLocalPosition(Pixels(cells)); };
  put(*LT, middle - Vector2(half.x, 0));
  put(*RT, middle - Vector2(0, half.y));
  put(*RB, middle + Vector2(half.x, 0));
  put(*LB, middle + Vector2(0, half.y));
}

void SideArrow::ShowHelper() {
  // A second start while the buttons are there changes nothing.
  if (helper || !entity->EntityBehaviour) return;
  // The parent is the entity's object, not this one: as a child the helper would vanish when the
  // arrows are switched off below. For the same reason OnDestroy has to remove it explicitly.
  helper = ResourcesManager::Instance()->InstantiateTemplate<ContinuousSideHelper>(ContinuousSideHelper::TEMPLATE,
                                                                                   &entity->EntityBehaviour->Object());
  helper->Init(*entity);
  Object().SetActive(false);
}

void SideArrow::RemoveHelper() {
  if (helper) helper->Object().Destroy();
  helper = nullptr;
}
