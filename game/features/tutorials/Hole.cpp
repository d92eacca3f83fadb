/*
 * Darkens the screen around an opening and points at what lies in it. Each way of aiming builds a
 * function that computes the current View and gives it to Aim, which shows it at once;
 * OnLateUpdate then asks again each frame and redraws when the answer or the canvas size has
 * changed. Show lays four covers around the opening, draws the round frame and places the pointer.
 * Taps on the pointer run the stored action, while taps on the dark may skip the tutorial. Init
 * comes first, and Reuse before a new aim.
 */
#include "game/features/tutorials/Hole.h"

#include <glm/trigonometric.hpp>

#include "engine/input/EventSystem.h"
#include "engine/ui/Shape.h"
#include "engine/ui/Toggle.h"
#include "game/base/DebugController.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/city/views/IMovingView.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/rules/records/DbEntity.h"
#include "game/ui/UIController.h"

namespace {

UIController& UI() { return *UIController::Instance(); }
CameraBehaviour& TheCamera() { return *MapController::Instance()->CameraBehaviour; }

Rect Around(Vector2 center, Vector2 size) { return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y}; }

// Turns counterclockwise for positive degrees: (0, 50) turned by 90 becomes (-50, 0).
Vector2 Turned(Vector2 vector, float degrees) {
  float angle = glm::radians(degrees), s = std::sin(angle), c = std::cos(angle);
  return {vector.x * c - vector.y * s, vector.x * s + vector.y * c};
}

// How large its window is drawn. That it shakes changes nothing.
Vector2 ScaleOnCanvas(const RectTransform& element) {
  // The lengths of the matrix's first two columns are the scales along x and y, whatever the
  // rotation. Taking the parent's matrix leaves out the element's own scale, which the shaking may
  // change.
  auto& around = element.Parent()->Place().ToWorld();
  return {glm::length(Vector2(around[0])), glm::length(Vector2(around[1]))};
}

Vector2 SizeOnCanvas(const RectTransform& element) { return element.Size() * ScaleOnCanvas(element); }

Rect OnCanvas(const Rect& map) { return Rect::Between(UI().MakeCanvasFromMap(map.Min()), UI().MakeCanvasFromMap(map.Max())); }
Rect OnMap(const Rect& canvas) { return Rect::Between(UI().MakeMapFromCanvas(canvas.Min()), UI().MakeMapFromCanvas(canvas.Max())); }

Rect Both(const Rect& one, const Rect& other) { return Rect::Between(glm::min(one.Min(), other.Min()), glm::max(one.Max(), other.Max())); }

Rect BrightOver(const RectTransform& element) {
  // The opening is twice as large as the element, so half of it is the element itself.
  Rect opening = Hole::OpeningOver(element);
  return Around(opening.Center(), opening.Size() / 2.f);
}

// The city's picture of an entity, as wide as the ground that it stands on.
Rect PictureOf(EntityBehaviour& entity, const EntityHighlighter& border) {
  Rect picture = OnCanvas(entity.EntityView->Renderer().CullingBounds());
  if (border.IsValid()) {
    picture.x = border.ScreenRect().x;
    picture.width = border.ScreenRect().width;
    return picture;
  }
  float middle = UI().MakeCanvasFromMap(Vector2(entity.Place().Position())).x;
  // Makes the picture symmetric about the entity's position, keeping its left edge. With x = 100,
  // width 80 and the middle at 150 the width becomes 100, so that it reaches from 100 to 200. A
  // middle outside the picture would give a useless width and is ignored.
  if (picture.x < middle && middle < picture.Max().x) picture.width = 2 * (middle - picture.x);
  return picture;
}

}  // namespace

void Hole::Init() {
  EntityShowBorder.emplace();
  PlaceForEntityShow.emplace();
  for (auto& side : sides) {
    side->Object().GetOrAdd<PointerSignals>().OnClick.On(this, [this, side](const PointerEvent& tap) {
      // Aim makes the covers interactable only if a tap beside may pass, so this test decides
      // whether the dark reacts.
      if (side->IsOn() && side->IsInteractable()) OnTapBeside(tap);
    });
    if (DebugController::Instance().ShowHoleColor) side->Object().Add<Shape>().SetColor(Color::White.WithAlpha(0.5f));
  }
  back->OnClick.On(this, [this] {
    if (tapsLit && IsLit(Input::PointerPosition())) OnArrowClick();
    else OnClickOutside();
  });
  for (auto& pointer : pointers) pointer->OnClick.On(this, &Hole::OnArrowClick);
  holeType = ::HoleType::NoVisual;
  SetHoleType(::HoleType::Arrow);
  Object().SetActive(false);
}

void Hole::SetHoleType(::HoleType to) {
  holeType = to;
  Arrow->Object().SetActive(to == ::HoleType::Arrow);
  Hand->Object().SetActive(to == ::HoleType::Hand);
  HandLongClick->Object().SetActive(to == ::HoleType::HandLongClick);
}

// What is shown stays on the screen until the next aim. The old action must go, because SetTo
// stores a new one only for a button or toggle that is interactable; otherwise a tap would still
// work the previous element.
void Hole::Reuse() {
  find = nullptr;
  tapsLit = false;
  EnableArrowClickability(nullptr);
}

void Hole::Deactivate() {
  find = nullptr;
  shown.reset();
  onArrowClick = nullptr;
  tapsLit = false;
  // OnDestroy comes here too, when the map may be gone already or Init may never have run. Hence
  // the checks on the map and on the two optional helpers.
  if (MapController::Instance()) TheCamera().SetAttachmentObject(nullptr);
  if (blinking) blinking->EntityView->StopBlinking();
  blinking = nullptr;
  if (EntityShowBorder) EntityShowBorder->RemoveHighlight();
  if (PlaceForEntityShow) PlaceForEntityShow->Deactivate();
  tutorialButtonShake.ResetButton();
  Object().SetActive(false);
}

void Hole::EnableArrowClickability(std::function<void()> action) {
  onArrowClick = std::move(action);
  // Without an action the pointers take no touch, so they don't block what lies under them.
  for (auto& pointer : pointers) pointer->Object().Find<Graphic>()->SetRaycastTarget(bool(onArrowClick));
}

void Hole::OnArrowClick() {
  // Runs a copy, since the click may lead to Reuse or Deactivate, which replace onArrowClick.
  // Overwriting a function while it runs would destroy what it has captured.
  if (auto click = onArrowClick) click();
  else OnClickOutside();
}

bool Hole::IsLit(Vector2 screenPoint) const {
  return shown && shown->lit && shown->lit->Contains(RectTransform::Of(Object()).FromScreen(screenPoint));
}

// Who is moving the map or tapping something when the city goes dark hasn't seen yet what there is to skip.
void Hole::OnTapBeside(const PointerEvent& tap) {
  constexpr double seen = 1.5;
  bool isDrag = glm::distance(tap.position, tap.pressPosition) > EventSystem::DragThreshold();
  // A tap on what is lit counts at once. The waiting time below applies just to taps that would
  // skip, and a drag does neither.
  if (!isDrag && tapsLit && IsLit(tap.position)) return OnArrowClick();
  if (!isDrag && FrameTime::Now() > openSince + seen) OnClickOutside();
}

void Hole::OnClickOutside() { TutorialController::Instance()->EndCurrentTutorial(true); }

void Hole::SkipByAnyClick(bool enable, bool butOnLit) {
  // Switching off leaves tapsLit as it is. Aim calls this with false after SetTo has set the flag,
  // and clearing it here would undo that choice.
  if (enable) tapsLit = butOnLit;
  back->SetEnabled(enable);
  back->Object().Find<Graphic>()->SetRaycastTarget(enable);
}

// ---- Where it is open

std::array<Rect, 4> Hole::SidesOf(Vector2 canvas, const Rect& opening) {
  // An opening that reaches over the edge of the canvas would give a cover a negative length; it
  // becomes 0 instead.
  auto length = [](float wanted) { return std::clamp(wanted, 0.f, 5000.f); };
  Vector2 half = canvas / 2.f, low = opening.Min(), high = opening.Max();
  // On a canvas of 1000 x 600 with an opening from (-100, -50) to (100, 50), left and right are
  // 400 and below and above are 250. The side covers are as high as the opening, and the other two
  // span the whole width, so nothing overlaps.
  float left = length(low.x + half.x), right = length(half.x - high.x), below = length(low.y + half.y), above = length(half.y - high.y);
  return {Rect{-half.x, low.y, left, opening.height}, Rect{half.x - right, low.y, right, opening.height},
          Rect{-half.x, -half.y, canvas.x, below}, Rect{-half.x, half.y - above, canvas.x, above}};
}

Rect Hole::OpeningOver(const RectTransform& element) {
  Rect own = element.LocalRect();
  auto* canvas = Canvas::Of(element);
  // An element on a canvas in the world has map coordinates, so its corners are converted one by
  // one. Otherwise its place can be used directly and only the size needs scaling. Both ways
  // double the size.
  if (!canvas || !canvas->IsInWorld()) return Around(element.Place().ToWorld(own.Center()), SizeOnCanvas(element) * 2.f);
  Vector2 low = UI().MakeCanvasFromMap(element.Place().ToWorld(own.Min())),
          high = UI().MakeCanvasFromMap(element.Place().ToWorld(own.Max()));
  return Around((low + high) / 2.f, (high - low) * 2.f);
}

void Hole::Aim(std::function<std::optional<View>()> finds, float side, bool canPass) {
  find = std::move(finds);
  angle = side;
  // Has to be read before the object is activated: only an overlay that was hidden gets the
  // closing animation and a new openSince. Going from one target to the next doesn't restart the
  // time that OnTapBeside waits for.
  bool isNew = !Object().IsActive();
  Object().SetActive(true);
  Object().SetAsLastSibling();
  for (auto& cover : sides) cover->SetInteractable(canPass);
  SkipByAnyClick(false);
  if (auto view = find()) Show(*view);
  closing.Kill();
  if (!isNew) return;
  openSince = FrameTime::Now();
  constexpr float far = 420;
  DrawFrame(far);
  // The frame starts 420 units wider on each side and closes in within 0.3 seconds. The covers
  // have their final places from the start, so touches are already limited to the opening.
  closing = Tween::Value<float>(far, 0, 0.3f, [this](float spread) { DrawFrame(spread); }).SetEase(Ease::OutCubic).BindTo(this);
}

void Hole::OnLateUpdate() {
  // A target that has vanished yields no view, and then the last one stays in place until somebody
  // aims anew or deactivates the overlay.
  auto view = find ? find() : std::nullopt;
  bool isOtherScreen = canvasSize != RectTransform::Of(Object()).Size();
  if (view && (view != shown || isOtherScreen)) Show(*view);
}

void Hole::Show(const View& to) {
  shown = to;
  canvasSize = RectTransform::Of(Object()).Size();
  auto covers = SidesOf(canvasSize, to.opening);
  for (size_t i = 0; i < covers.size(); ++i) {
    auto& cover = RectTransform::Of(sides[i]->Object());
    cover.SetSizeDelta(covers[i].Size());
    cover.SetAnchoredPosition(covers[i].Center());
  }
  // While the dark is closing in, the tween draws the frame from the newest view; drawing it here
  // would make it jump to its end.
  if (!closing.IsActive()) DrawFrame(0);
  SetPointer(to);
}

// The dark has a round hole: it is the wide border of an invisible shape.
void Hole::DrawFrame(float spread) {
  if (!shown) return;
  constexpr float darkBorder = 4600, air = 12;
  // Air is added to the lit area but not to a bare opening. A lit width of 100 becomes 124, and
  // with no spread the edge is then 134 wide, the glow 160 and the dark 9324.
  Rect bright = shown->lit ? Around(shown->lit->Center(), shown->lit->Size() + 2 * air) : shown->opening;
  struct Layer {
    Shape& shape;
    float border;
  };
  for (auto& [shape, border] : {Layer{*dark, darkBorder}, Layer{*glow, 18}, Layer{*edge, 5}}) {
    auto& frame = RectTransform::Of(shape.Object());
    frame.SetSizeDelta(bright.Size() + 2 * (border + spread));
    frame.SetAnchoredPosition(bright.Center());
  }
}

// ---- Where it points

void Hole::SetPointer(const View& at) {
  if (holeType == ::HoleType::NoVisual) return;
  if (holeType == ::HoleType::Arrow) return SetAsArrow(at.target, at.targetSize);
  HoleView->Place().SetPosition(at.target);
  HoleView->Place().SetLocalAngle(angle);
}

void Hole::SetAsArrow(Vector2 target, Vector2 size) {
  float turn = glm::radians(angle);
  // The lower bound avoids a division by zero when the arrow is exactly upright or level.
  Vector2 way = glm::max(glm::abs(Vector2(std::sin(turn), std::cos(turn))), Vector2(0.001f));
  // For a size of 200 x 80, angle 0 gives 80 / 4 = 20 above the target, and angle 90 gives 200 / 4
  // = 50, which the turn below carries to its left.
  float reach = std::min(size.x / way.x, size.y / way.y) / 4;  // to the edge of what is half as large as its opening: no word is hidden
  HoleView->Place().SetPosition(target + Vector2(0, reach));
  HoleView->Place().SetLocalAngle(0);
  RotateAroundMirrorIfArrowOutOfScreen(target);
}

void Hole::RotateAroundMirrorIfArrowOutOfScreen(Vector2 point) {
  // Moves the holder around the point and adds the same degrees to its own angle, so the arrow
  // keeps facing the point. This is why callers set the angle to 0 first.
  auto turn = [&](float degrees) {
    Transform& holder = HoleView->Place();
    holder.SetPosition(point + Turned(Vector2(holder.Position()) - point, degrees));
    holder.SetLocalAngle(holder.LocalAngles().z + degrees);
  };
  turn(angle);
  Rect arrow = Arrow->BoundsIn(Object().transform);
  // On a canvas 1000 wide, an arrow 100 wide may reach to 500 + 40 = 540 from the middle. Beyond
  // that it turns to the opposite side, which is not tested again.
  Vector2 allowed = RectTransform::Of(Object()).Size() / 2.f + allowedOffScreenArrowPart * Arrow->Size();
  bool isOut = glm::any(glm::lessThan(arrow.Min(), -allowed)) || glm::any(glm::greaterThan(arrow.Max(), allowed));
  if (isOut) turn(180);
}

void Hole::SetArrowHolderPos(const RectTransform& holder, Vector2 pivot) {
  // Without this the next OnLateUpdate could move the pointer back to the old target.
  find = nullptr;
  // The present angle is kept and then applied again by the turn around the new place. A pivot of
  // (0, 0) is the holder's lower left corner, (0.5, 1) the middle of its upper edge.
  angle = HoleView->Place().LocalAngles().z;
  Vector2 place = holder.Place().ToWorld(holder.LocalRect().Min() + holder.Size() * pivot);
  HoleView->Place().SetPosition(place);
  HoleView->Place().SetLocalAngle(0);
  RotateAroundMirrorIfArrowOutOfScreen(place);
}

// ---- What it is aimed at

void Hole::SetTo(SceneObject& element, const Pointing& pointing) {
  tapsLit = pointing.tapsBelow;
  auto* button = element.Find<Button>();
  auto* toggle = button ? nullptr : element.Find<Toggle>();
  if (button && button->IsInteractable()) {
    EnableArrowClickability([button = Ref(button)] {
      if (button) button->Click();
    });
    if (pointing.shakes) tutorialButtonShake.Set(*button);
  }
  if (toggle && toggle->IsInteractable()) {
    EnableArrowClickability([toggle = Ref(toggle)] {
      if (toggle) toggle->SetToggledOn(!toggle->IsToggledOn());
    });
  }
  // The function outlives this call, so it holds references that it can test instead of plain
  // pointers. hasArea tells an area that was never given from one that has since gone; the latter
  // ends the search instead of falling back to the element.
  auto look = [frame = Ref(&RectTransform::Of(element)), hasArea = pointing.userAvailableArea != nullptr,
               area = Ref(pointing.userAvailableArea), below = Ref(pointing.below), panel = Ref(pointing.panel),
               alternative = Ref(pointing.alternative), tapsBelow = pointing.tapsBelow,
               isBeside = std::abs(pointing.side) == 90]() -> std::optional<View> {
    if (!frame || (hasArea && !area)) return {};
    Rect opening = OpeningOver(*frame);
    if (area) {
      Rect seen = Around(area->Place().ToWorld(area->LocalRect().Center()), SizeOnCanvas(*area));
      // Over the lower edge of what is more than the element: its words stay free, and the tip is on its button, however large that is drawn.
      float fingertip = std::max(40.f, 30 * ScaleOnCanvas(*area).y);
      // With the area's lower edge at -200 and a scale of 1, the target lies no higher than -160;
      // at a scale of 2 the fingertip is 60 and the limit -140. A pointer from exactly 90 degrees
      // left or right keeps the middle.
      Vector2 target = opening.Center();
      if (area.Get() != frame.Get() && !isBeside) target.y = std::min(target.y, seen.y + fingertip);
      return View{seen, target, opening.Size(), seen};
    }
    Rect lit = BrightOver(*frame);
    if (auto* caption = frame->Object().Child("Caption"); caption && caption->IsActive())
      lit = Both(lit, BrightOver(RectTransform::Of(*caption)));
    if (panel) lit = Both(lit, BrightOver(*panel));
    if (below) lit = Both(lit, OnCanvas(below->EntityView->Renderer().CullingBounds()));
    // The opening shrinks to the element, and the covers catch taps on the rest of what is lit.
    // OnTapBeside then finds tapsLit set and runs the element's click.
    if (tapsBelow) return View{BrightOver(*frame), opening.Center(), opening.Size(), lit};  // no gap in which the map would take the tap
    if (!alternative) return View{opening, opening.Center(), opening.Size(), lit};
    return View{Both(opening, OpeningOver(*alternative)), opening.Center(), opening.Size(), Both(lit, BrightOver(*alternative))};
  };
  Aim(look, pointing.side, pointing.canPass);
}

void Hole::SetTo(EntityBehaviour& entity, float side, bool canPass) {
  // The border comes first because PictureOf takes its width from it when it is valid.
  EntityShowBorder->SetHighlightIfNeeded(*entity.Entity);
  if (dynamic_cast<IMovingView*>(entity.EntityView.get())) return Attach(entity);
  blinking = &entity;
  entity.EntityView->MakeBlinking(EntityHighlighter::BRIGHTNESS);
  auto& data = *entity.Entity->Data;
  bool isShootable = data.decorData && data.decorData->type == DecorType::Shootable;
  auto* handler = entity.InputHandler();
  EnableArrowClickability([handler = Ref(handler)] {
    if (!handler) return;
    handler->OnClick();
    if (auto* selectable = dynamic_cast<ISelectable*>(handler.Get())) MainController::Instance()->InputManager->SelectObject(selectable);
  });
  // Where it stands on the map, so that the opening follows when the camera moves.
  Rect own = entity.EntityView->Renderer().CullingBounds();
  // The picture is stored in map coordinates and converted back for each view, which is what lets
  // it follow the camera.
  auto look = [entity = Ref(&entity), own, picture = OnMap(PictureOf(entity, *EntityShowBorder)), isShootable,
               this]() -> std::optional<View> {
    if (!entity || !entity->Entity) return {};
    float limit = RectTransform::Of(Object()).Size().y / 2 - MARGIN_VALUE / UI().Canvas().ScaleFactor();
    Rect shown = OnCanvas(picture);
    // With a canvas 800 high and a scale factor of 2, the limit is 400 - 5 = 395. A picture from
    // -450 to 500 is cut to -395 to 395. The inner max keeps the height from turning negative if
    // the entity is wholly below the screen.
    float low = std::max(shown.y, -limit), high = std::min(std::max(shown.Max().y, low), limit);
    Rect clipped{shown.x, low, shown.width, high - low}, opening{shown.x, low, shown.width, clipped.height * 1.5f};
    Vector2 target = clipped.Center();
    if (holeType != ::HoleType::Arrow)
      target = UI().MakeCanvasFromMap(Vector2(MapUtils::MakePixelsFromIsometric(entity->Entity->IsometricData->Position())));
    else if (isShootable)
      target =
          UI().MakeCanvasFromMap({entity->EntityView->Collider()->Bounds().Center().x, entity->EntityView->Collider()->Bounds().Max().y});
    Rect lit = OnCanvas(own);
    return View{opening, target, clipped.Size(), Rect{lit.x, opening.y, lit.width, opening.height}};
  };
  constexpr float besideItsSign = -60;
  // The offset is fixed when aiming, so the hole type must be chosen before. An arrow with side 0
  // gets -60 and stands at the upper right.
  Aim(look, holeType == ::HoleType::Arrow ? side + besideItsSign : side, canPass);
}

void Hole::Attach(EntityBehaviour& entity) {
  auto* handler = entity.InputHandler();
  EnableArrowClickability([handler = Ref(handler)] {
    if (handler) handler->OnClick();
  });
  // The cast can't fail, as SetTo comes here only after testing it. The camera stays attached to
  // the entity until Deactivate lets it go.
  TheCamera().SetAttachmentObject(&dynamic_cast<IMovingView*>(entity.EntityView.get())->MovingTransform());
  auto look = [entity = Ref(&entity)]() -> std::optional<View> {
    auto* moving = entity ? dynamic_cast<IMovingView*>(entity->EntityView.get()) : nullptr;
    if (!moving) return {};
    Vector2 place = UI().MakeCanvasFromMap(moving->PixelPosition());
    // Without a target size the arrow's reach is 0, so it is placed right at the moving entity.
    // Without a lit area the whole opening is bright.
    return View{Around(place, moving->BoundsSize()), place};
  };
  Aim(look, 0, true);
}

void Hole::SetToCells(Vector2i corner, Vector2i size, bool canPass) {
  auto point = [&](int x, int y) { return Vector2(MapUtils::MakePixelsFromIsometric(corner + Vector2i(x, y))); };
  // On the map a rectangle of cells is a diamond. Its left, lower, right and upper corners are the
  // cell corners (0, h), (w, h), (w, 0) and (0, 0), and the opening is the box around them.
  Rect land = Rect::Between({point(0, size.y).x, point(size.x, size.y).y}, {point(size.x, 0).x, point(0, 0).y});
  auto look = [land]() -> std::optional<View> {
    Rect opening = OnCanvas(land);
    return View{opening, opening.Center(), opening.Size()};
  };
  Aim(look, 0, canPass);
}

void Hole::SetHoleTo(Vector2 place, Vector2 size, float turn, bool canPass) {
  // The view is constant, so it is shown again only when the canvas changes its size.
  Aim([view = View{Around(place, size), place, size}] { return std::optional(view); }, turn, canPass);
}
