/*
 * Keeps the buttons, name, price and warnings over a held entity in step with the place it's held
 * at. Init subscribes to the entity's isometric data, and its changes of position and direction go
 * through the virtual SetOkButton, where the subclasses add their warehouse button or price to the
 * same update. Clicks mostly just start, apply or cancel an action there, and the event that ends
 * the action closes the tooltip. While a whole row is selected or built, the events of
 * ContinuousSelecting or ContinuousPlacing also drive the texts and the closing.
 */
#include "game/city/placement/MapActionTooltip.h"

#include "engine/input/EventSystem.h"
#include "engine/ui/RoundTarget.h"
#include "game/assets/AudioController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/entities/states/DisasteringState.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/SideArrow.h"
#include "game/city/tooltips/DecorBonusTooltips.h"
#include "game/city/tooltips/TooltipBase.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

Map& TheMap() { return *MapController::Instance()->Map; }
ContinuousPlacing& Row() { return *MapController::Instance()->ContinuousPlacing; }
ContinuousSelecting& Selection() { return *MapController::Instance()->ContinuousSelecting; }

// A single piece gets no number: 1 becomes 0, which ShowName leaves out, while 4 stays and reads "
// (4)".
int IfSeveral(int count) { return count > 1 ? count : 0; }

// Nobody sets down what he can't see. False if he does see it.
bool LeadBackTo(const EntityIsometricData& place) {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  Vector2 middle = place.GetBounds().Center();
  // Only the middle counts, so an entity cut by the edge of the view still passes as seen.
  // Otherwise the camera sets off and the callers drop the press.
  if (camera.View().Contains(middle)) return false;
  camera.ConstSpeedScrollCameraTo(middle);
  return true;
}

// The key of what speaks against this place.
std::string WhyNotHere(const Entity& entity) {
  // Without a radius the grid isn't searched at all. A zone id of 2 gives #TOO_CLOSE_2, and no id
  // gives #TOO_CLOSE_1.
  bool isTooClose = entity.Data->mapData.forbiddenZoneRadius && !TheMap().Grid.CheckForbiddenZoneEntities(entity).empty();
  return isTooClose ? fmt::format("#TOO_CLOSE_{}", entity.Data->mapData.forbiddenZoneId.value_or(1)) : "#CANT_BE_PLACED_HERE";
}

}  // namespace

void MapActionTooltip::Init(::Entity& held) {
  ActionTooltip::Init(held);
  sideArrow = SideArrow::Create(held);
  auto& place = Place();
  place.OnPositionChanged.On(this, [this](bool canBePlaced) { SetOkButton(canBePlaced); });
  place.OnDirectionChanged.On(this, [this](Direction, bool canBePlaced) { SetOkButton(canBePlaced); });
  place.OnMoveActionFinish.On(
      this, [this](bool applied, MoveEntityAction action, const Ref<EntityBehaviour>&) { OnMoveActionFinish(applied, action); });
  // New land can make the place valid while the entity stands still, so no event of its own would
  // tell.
  ExpansionsManager::Current()->OnExpansionUnlocked.On(this, [this](int) { SetOkButton(Place().CanBePlaced()); });
  // The events report only changes, so the first state is set by hand. For a subclass this already
  // runs its override, before the rest of its own Init.
  SetOkButton(place.CanBePlaced());
  UpdatePosition();
}

void MapActionTooltip::ShowName(int ofRow) {
  count = ofRow;
  std::string text = Localization::GetEntityName(entity->Data->id);
  if (count > 0) text += fmt::format(" ({})", count);
  if (std::string note = NoteOfPlace(); !note.empty()) text += " • " + note;
  nameField->SetText(text);
}

// What the house would bring here.
std::string MapActionTooltip::NoteOfPlace() const {
  // The missing road comes first and hides the bonus, so the name carries one note at most.
  if (noRoad) return Localization::Loc("#NO_ROAD_HERE");
  auto* house = dynamic_cast<SimpleEntity*>(entity.Get());
  int bonus = house && house->Data->buildingData->populationIncrease ? house->GetCurrentSimpleEntityBonus() : 0;
  return bonus > 0 ? DecorBonusTooltip::TextOf(bonus) : "";
}

void MapActionTooltip::SetOkButton(bool canBePlaced) {
  okButton->SetInteractable(canBePlaced);
  headerText->SetText(canBePlaced ? "" : Localization::Loc(WhyNotHere(*entity)));
  // A missing road doesn't forbid the place; it only adds a sign, and only where nothing else
  // speaks against it.
  bool lacksRoad = canBePlaced && entity->Data->mapData.needRoad && !TheMap().Grid.HaveRoad(*entity);
  // The sign is made or destroyed only when the answer changes, so dragging across many cells
  // without a road keeps the same one.
  if (lacksRoad != bool(noRoad)) {
    if (noRoad) noRoad->Object().Destroy();
    noRoad = lacksRoad ? TooltipBase::Make(*entity->EntityBehaviour, TooltipType::disabled) : nullptr;
  }
  // Comes after the sign is settled, because the note reads noRoad. The stored count keeps the
  // number behind the name while the entity moves.
  ShowName(count);
}

Rect MapActionTooltip::Area() const {
  std::vector<Vector2> corners;
  for (auto* part : Object().FindAllInChildren<Graphic>(false)) {
    auto* label = dynamic_cast<Label*>(part);
    // An empty label, such as the header over a valid place, would stretch the area over something
    // nobody sees.
    bool isSeen = label ? !label->GetText().empty() : !part->Object().Find<RoundTarget>();  // which reaches further than its button
    if (isSeen) std::ranges::copy(part->Frame().WorldCorners(), std::back_inserter(corners));
  }
  return BoundsOf(corners);
}

void MapActionTooltip::OnMoveActionFinish(bool, MoveEntityAction) { Close(); }

void MapActionTooltip::OnClickRotate() {
  if (!Opened()) return;
  EventSystem::IgnoreSecondTap();  // it would turn it back
  Place().SwapDirection();
  AudioController::Instance()->PlaySound(AudioClipType::BuildingRotate);
}

void MapActionTooltip::HideSideArrows() {
  if (sideArrow) sideArrow->Object().SetActive(false);
}

void MapActionTooltip::OnClose() {
  // Arrow and sign were made for the entity and are held apart from this tooltip, so closing has
  // to remove them itself.
  if (sideArrow) sideArrow->Object().Destroy();
  if (noRoad) noRoad->Object().Destroy();
  ActionTooltip::OnClose();
}

// Below its entity, or above it down where the HUD has its buttons, unless a lesson has its words up there. It stays in reach when the
// entity doesn't.
void MapActionTooltip::UpdatePosition() {
  float scale = WindowPlace::ScaleOfPanels();
  Vector2 edge = scale * Vector2(400, 235);  // four buttons in a row, beside the HUD's columns
  if (!entity) return;
  auto& ui = *UIController::Instance();
  // How far the tooltip may go from the middle of the canvas: at 1920 by 1080 and scale 1 that's
  // 560 sideways and 305 up or down. The floor of 0 keeps the limits of the clamp below from
  // crossing on a small canvas.
  Vector2 reach = glm::max(ui.UI().LocalRect().Size() / 2.f - edge, Vector2(0));
  Rect ground = Place().GetBounds();
  float room = Place().CanUseContiniousPlacing() ? ground.height : 0;  // for the buttons around it
  Vector2 at = ui.MakeCanvasFromMap({ground.Center().x, ground.Min().y - room}) - Vector2(0, 80 * scale);
  // With a reach of 305, a spot at -350 sends the tooltip above the roof. During a lesson it stays
  // below and is clamped to -305.
  if (at.y < -reach.y && !ITutorials::Current().IsActive()) {
    at = ui.MakeCanvasFromMap({ground.Center().x, Roof() + room}) + Vector2(0, (noRoad ? 240 : 150) * scale);  // and the sign on it
  }
  Object().transform.SetPosition(glm::clamp(at, -reach, reach));
}

void MovingTooltip::Init(::Entity& moved) {
  MapActionTooltip::Init(moved);
  auto allowStoring = [this, &moved] {
    if (warehouseButton) warehouseButton->SetInteractable(moved.CanMoveToWarehouse());
  };
  allowStoring();
  // Whether it can be stored may change with its state while the tooltip is open, so the button is
  // set again each time.
  moved.OnEntityStateChanged.On(this, [allowStoring](const Ref<EntityState>&) { allowStoring(); });
  auto& selection = Selection();
  selection.OnInit.On(this, [this] { SetSelecting(true); });
  selection.OnSelectionChange.On(this, [this](const Ref<::Entity>& last, int count) {
    // Doubles as the mark that a row is being selected: while it's set, cancel, storing and the
    // position all refer to the row.
    lastSelectedEntity = last;
    ShowName(IfSeveral(count));
  });
  selection.OnSelectionEnd.On(this, [this](ContinuousSelecting::Result result) {
    if (result == ContinuousSelecting::Result::BackToMoving) SetSelecting(false);
    if (result == ContinuousSelecting::Result::Applied) Close();
  });
}

// What remains are the two ways to end it.
void MovingTooltip::SetSelecting(bool on) {
  okButton->Object().SetActive(!on);
  if (warehouseMultiButton) warehouseMultiButton->Object().SetActive(!on);
  if (on) return;
  lastSelectedEntity = nullptr;
  ShowName();
}

void MovingTooltip::UpdatePosition() {
  if (!lastSelectedEntity) return MapActionTooltip::UpdatePosition();
  // Lends the last selected piece to the base class for this one call, so that Place() measures it
  // and the tooltip follows the row. The moved entity must be put back, since the other methods
  // work on it.
  auto root = std::exchange(entity, lastSelectedEntity);
  MapActionTooltip::UpdatePosition();
  entity = root;
}

void MovingTooltip::SetOkButton(bool canBePlaced) {
  MapActionTooltip::SetOkButton(canBePlaced);
  if (warehouseMultiButton) {
    warehouseMultiButton->SetInteractable(canBePlaced && Selection().CanBegin(*entity) && entity->CanMoveToWarehouse());
  }
}

void MovingTooltip::OnSet() {
  // If the entity is out of view, this press only scrolls to it, and it takes another to set it
  // down.
  if (Place().Action == MoveEntityAction::Moving && !LeadBackTo(Place())) Place().ApplyAction();
}

void MovingTooltip::OnClickCancel() {
  // While selecting, this goes back to the plain move and leaves the tooltip open.
  if (lastSelectedEntity) return Selection().BackToMoving();
  Place().CancelAction();
  Close();  // also if it has long been set down
}

void MovingTooltip::OnClickToWarehouse() {
  if (!Opened()) return;
  // With a row selected, the button applies the action of the last piece instead of storing the
  // moved entity alone.
  if (lastSelectedEntity) return lastSelectedEntity->IsometricData->ApplyAction();
  // The check has already shown its message by now, so what's left is to cancel the move and
  // close.
  if (IsInDisaster()) {
    Place().CancelAction();
    return Close();
  }
  AudioController::Instance()->PlaySound(AudioClipType::BuildingToWarehouse);
  TheMap().EntityPlaceManager->PutEntityToWarehouse(*entity, true, true);
}

void MovingTooltip::OnClickToWarehouseMulti() {
  if (!IsInDisaster()) Place().StartSelecting();
}

bool MovingTooltip::IsInDisaster() const {
  auto* burning = dynamic_cast<DisasteringState*>(entity->State());
  if (!burning) return false;
  // A state without a disaster gets the text for burning, as does any type but flood.
  bool isFlood = burning->Disaster() && burning->Disaster()->Type() == DisasterType::flood;
  MessageWindow::MakeOkMessage(Localization::Loc(isFlood ? "#STORE_ERROR_BUILDING_FLOODEDING" : "#STORE_ERROR_BUILDING_BURNEDING"));
  return true;
}

void PlaceTooltip::Init(::Entity& placed) {
  OpenSound = AudioClipType::None;
  MapActionTooltip::Init(placed);
  int stored = Player::City().CountEntitiesAtWarehouse(placed.Data->id);
  auto* cost = TheMap().EntityPlaceManager->CurrentPrice();
  ShowName(placed.Stored() ? IfSeveral(stored) : 0);
  // What comes from the warehouse costs nothing here, and no current price means the same: both
  // give an empty list, which hides the tag.
  SetPrice(placed.Stored() || !cost ? std::vector<Resource>() : *cost);
  // From the warehouse a row needs at least two stored pieces; with one, the button just sets it
  // down.
  SetPlace(Place().CanUseContiniousPlacing() && (Place().Action != MoveEntityAction::MovingFromWarehouse || stored > 1));
  // Undoes the lock that OnClickApply puts on both buttons, though the OK button only returns if
  // the place is valid.
  Place().OnRowStays.On(this, [this] {
    SetOkButton(Place().CanBePlaced());
    cancelButton->SetInteractable(true);
  });
  Row().OnStart.On(this, &PlaceTooltip::UpdateTexts);
  Row().OnChange.On(this, &PlaceTooltip::UpdateTexts);
  Row().OnEnd.On(this, [this] { Close(); });
}

void PlaceTooltip::SetPlace(bool startsRow) {
  if (placeFace) placeFace->SetActive(startsRow);
  if (applyFace) applyFace->SetActive(!startsRow);
}

// While a row is being built, nothing can be pressed.
void PlaceTooltip::OnClickApply() {
  if (!Opened()) return;
  // Read before ApplyAction, which can change the action. A row is applied wherever the camera
  // looks; only a single piece has to be in view.
  bool isRow = Place().Action == MoveEntityAction::ContinuousPlacingCore;
  if (!isRow && LeadBackTo(Place())) return;
  SetPlace(false);
  EventSystem::IgnoreSecondTap();  // it would end a row with its first piece
  Place().ApplyAction();
  // The entity is checked again because applying may have ended the placing and let go of it.
  if (!isRow || !entity || !Place().AllowWindows) return;
  okButton->SetInteractable(false);
  cancelButton->SetInteractable(false);
}

void PlaceTooltip::OnClickCancel() {
  // Doesn't close by itself, unlike the cancel of MovingTooltip; that's left to
  // OnMoveActionFinish.
  if (Opened()) Place().CancelAction();
}

void PlaceTooltip::SetOkButton(bool canBePlaced) {
  MapActionTooltip::SetOkButton(canBePlaced);
  // The words stand where the price does.
  if (price) price->Object().SetActive(canBePlaced && hasPrice);
}

// One kind of money fits on the tag; whatever costs more asks in its own window.
void PlaceTooltip::SetPrice(const std::vector<Resource>& cost) {
  // One entry of 100 is shown; an empty list, one entry of 0 or two entries hide the tag.
  hasPrice = cost.size() == 1 && cost.front().count > 0;
  if (hasPrice) price->SetPrice(cost.front());
  price->Object().SetActive(hasPrice && okButton->Interactable());
}

void PlaceTooltip::UpdateTexts() {
  SetPrice(Row().Price());
  // Stored pieces show how many are left, even a last one, while bought ones show how many are
  // built, from two on.
  ShowName(entity->Stored() ? Row().WarehouseCountLeft() : IfSeveral(Row().CountBuild()));
}

// The first of a row stays in hand until the row has ended.
void PlaceTooltip::OnMoveActionFinish(bool applied, MoveEntityAction action) {
  // A cancelled row closes the tooltip like any other ending. After an applied one it stays until
  // the OnEnd of the row closes it.
  if (!applied || action != MoveEntityAction::ContinuousPlacingCore) Close();
}
