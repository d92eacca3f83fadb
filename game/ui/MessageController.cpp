/*
 * Makes floating messages, keeps them in their place and ends them. Each one starts in Make, which
 * puts it on the layer for the map or for the canvas, closes the earlier ones and gives it a spot;
 * Follow then works out its position again on each late update. PictureMessage writes a gain or
 * loss in the colours of its award, rises, fades and ends by its own clock. The controller's list
 * of messages is what stacking and closing work on, and its entries may go null when a message is
 * destroyed.
 */
#include "game/ui/MessageController.h"

#include "engine/animate/Tween.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/ui/HudBase.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

// Messages made less than this apart count as one event and are stacked.
constexpr Duration together = std::chrono::milliseconds(50);

// Whatever the corner, all of it stays on the screen.
Vector2 KeepOnScreen(Vector2 place, const RectTransform& message) {
  // Places count from the middle of the canvas. On a canvas 1000 wide a message of 200 may go 400
  // to either side. One larger than the canvas gets no room and is centred; without the max the
  // limits of the clamp would be crossed.
  Vector2 room =
      glm::max((UIController::Instance()->UI().Size() - message.Size() * message.Object().transform.LocalScale().y) * 0.5f, Vector2(0));
  return glm::clamp(place, -room, room);
}

Vector2 KeepInSight(Vector2 place, Vector2 words) {
  constexpr float flight = 60;  // so far they go up
  // The frame includes the space above the words, so the place found still suits them once they
  // have risen.
  Rect frame = Rect::Between(-words / 2.f, words / 2.f + Vector2(0, flight));
  auto* hud = UIController::Instance()->Hud();
  return hud ? hud->PlaceForSign(place, frame, 0) : place;  // beside a house at the edge, not over the next one
}

std::string TextOf(const Resource& resource, bool add) {
  char sign = add ? '+' : '-';
  std::string amount = fmt::format("{}{} ", sign, resource.count);
  // A skin or a single item is written as the amount and its name, with "+1 " before a single
  // item.
  if (resource.type == AwardType::skin || (resource.IsItem() && resource.count == 1))
    return amount + Localization::GetResourceLoc(resource.Kind(), 1);
  // The inner brackets matter: sign + " " would add a char to a pointer.
  if (resource.IsItem()) return sign + (" " + Localization::LocItem(resource));  // "- Nail × 2"
  if (resource.type == AwardType::experience) return Localization::LocSigned("#BONUS_EXPERIENCE", resource.count, sign);
  return Localization::LocSigned("#" + resource.Kind().ToString() + "_VALUE", resource.count, sign);
}

}  // namespace

void MessageBase::OnCreate() {
  // Make compares these moments to find messages that came together, so overrides must call this
  // method.
  appearanceTime = Clock::Now();
  Object().transform.SetLocalScale(WindowPlace::ScaleOfPanels());
}

void MessageBase::PlayClose() {
  if (auto* animator = Object().Find<AnimationStates>()) animator->SetTrigger("Close");
}

void MessageBase::SetSpot(Spot to) {
  spot = to;
  // Placed at once, because MoveUnderOthers reads the new position right after setting it.
  Follow();
}

void MessageBase::Follow() {
  Vector2 rise(0, Rise()), below(0, spot.below);
  if (!spot.isOnMap) return Object().transform.SetPosition(KeepOnScreen(spot.place + rise - below, RectTransform::Of(Object())));
  Vector2 first = UIController::Instance()->MakeCanvasFromMap(spot.place) + rise;
  Vector2 words = Vector2(Width(), label->PreferredHeight()) * Object().transform.LocalScale().y;
  // On the map, below is taken off last, so that moving the message into sight can't swallow its
  // distance from the row above.
  Object().transform.SetPosition(KeepInSight(first, words) - below);
}

float MessageBase::Width() const {
  float inOneLine = label->PreferredWidth();
  // Words of 500 in a frame of 300 count as 300 when they wrap and as 500 when they don't.
  return label->Style().wraps ? std::min(inOneLine, label->Frame().Size().x) : inOneLine;
}

SimpleMessage& SimpleMessage::Create(const Transform& over, const std::string& text, Color color) {
  auto& message = MessageController::Instance()->DoMessage<SimpleMessage>(Vector2(over.Position()));
  message.SetText(text, color);
  return message;
}

void SimpleMessage::SetText(const std::string& text, Color color, std::optional<int> size) {
  TextStyle style = label->Style();
  style.color = color;
  if (size) style.size = float(*size);
  label->SetStyle(std::move(style));
  label->SetText(text);
}

void SimpleMessage::AddOutline(int distance, Color color) {
  TextStyle style = label->Style();
  // Replaces all shadows the label had, not only an earlier outline.
  style.shadows = {{.offset = {0, 0}, .color = color, .outline = float(distance)}};
  label->SetStyle(std::move(style));
}

void SimpleMessage::OnCreate() {
  MessageBase::OnCreate();
  SetWrapping(false);
}

void SimpleMessage::SetWrapping(bool to) {
  TextStyle style = label->Style();
  style.wraps = to;
  label->SetStyle(std::move(style));
}

PictureMessage& PictureMessage::CreateResourseMsg(const Resource& resource, bool add, std::optional<Vector2> onCanvas) {
  Vector2 place = onCanvas ? *onCanvas : UIController::Instance()->MakeRectTransformFromMousePosition(Input::PointerPosition());
  auto& message = MessageController::Instance()->DoCanvasPictureMessage(place);
  message.SetAmount(resource, add);
  return message;
}

void PictureMessage::SetAmount(const Resource& resource, bool add) { SetInfo(TextOf(resource, add), resource); }

void PictureMessage::OnCreate() {
  MessageBase::OnCreate();
  // InCubic keeps the amount readable for long: from full alpha, 0.875 is left at half time, and
  // it drops below 0.3 only after almost nine tenths.
  Tween::Fade(Object().GetOrAdd<CanvasGroup>(), 0, Duration).SetEase(Ease::InCubic);
}

void PictureMessage::SetInfo(const std::string& text, const Resource& resource) {
  label->SetText(text);
  // A type without a row in awardColors keeps the colours of its label.
  if (auto* colors = MessageController::Instance()->GetColorByType(resource.type)) {
    TextStyle style = label->Style();
    style.color = colors->colorText;
    for (auto& shadow : style.shadows) shadow.color = shadow.outline > 0 ? colors->colorOutLine : colors->colorShadow;
    label->SetStyle(std::move(style));
  }
  IconsManager::SetResourceToIcon(img.Get(), resource);
  if (!resource.IsItem()) Duration = 5;  // the fade keeps its own length
}

void PictureMessage::OnUpdate() {
  // The same time drives Rise: at a speed of 50 the message is 150 up after 3 seconds.
  currentLifeTime += float(FrameTime::Delta());
  if (currentLifeTime > Duration) Object().Destroy();
}

const AwardColor* MessageController::GetColorByType(AwardType type) const {
  auto found = std::ranges::find(awardColors, type, &AwardColor::awardType);
  return found == awardColors.end() ? nullptr : &*found;
}

// Where no row is left it stays where it is.
void MessageController::MoveUnderOthers(PictureMessage& amount, float rowHeight, float lowest) {
  constexpr float legible = 0.3f;
  auto above = [&](auto& other) { return Vector2(other->Object().transform.Position() - amount.Object().transform.Position()); };
  auto isCovered = [&](auto& other) {
    if (!other || other == &amount || !dynamic_cast<PictureMessage*>(other.Get())) return false;
    // A message exactly one row away doesn't cover this one; the 1 leaves room for rounding.
    bool isHere = glm::all(glm::lessThan(glm::abs(above(other)), Vector2(rowHeight - 1)));
    return isHere && other->Object().template Find<CanvasGroup>()->Alpha() > legible;
  };
  auto wanted = amount.GetSpot(), spot = wanted;
  while (spot.below <= lowest) {
    auto covered = std::ranges::find_if(currentMessages, isCovered);
    if (covered == currentMessages.end()) return;
    // Goes just under the one found: with rows of 40 and the other 10 higher, it moves 30 down and
    // the gap is 40. Each pass adds more than 1 to below, so the loop ends at lowest even if the
    // position can't change any more.
    spot.below += rowHeight - above(*covered).y;
    amount.SetSpot(spot);
  }
  amount.SetSpot(wanted);
}

void MessageController::PlayCloseAllMessages() {
  for (auto& message : currentMessages) {
    if (message) message->PlayClose();
  }
}

void MessageController::EndMessagesOverWindows() {
  for (auto& message : currentMessages) {
    if (message && !message->GetSpot().isOnMap) message->Object().Destroy();
  }
}

SimpleMessage& MessageController::DoCanvasMessage(Vector2 onCanvas) {
  auto& message = DoCanvasOneLineMessage(UIController::Instance()->MakeMapFromCanvas(onCanvas));
  // Only now, since OnCreate has just turned wrapping off.
  message.SetWrapping(true);
  return message;
}

// What belongs to the map lies under the windows, all else over them.
MessageBase& MessageController::Make(std::string_view name, MessageBase::Spot spot) {
  auto& ui = *UIController::Instance();
  auto& layer = (spot.isOnMap ? ui.OverMap() : ui.LoadingScreen()).Object();
  std::string path = std::string(Prefabs_Messages) + std::string(name);
  auto* message = ResourcesManager::Instance()->InstantiateTemplate<MessageBase>(path, &layer);
  if (!message) throw std::invalid_argument(path + " is no message");

  // The loop below uses each entry without a check, so destroyed messages must go first. The new
  // one is added at the end and so isn't closed with the others.
  std::erase_if(currentMessages, [](auto& one) { return !one; });
  PlayCloseAllMessages();
  for (auto& other : currentMessages) {
    if (other->GetSpot().isOnMap != spot.isOnMap || message->AppearanceTime() - other->AppearanceTime() >= together) continue;
    // The place asked for gives way to that of the message it came with. The list runs from the
    // oldest, so the last match counts: after heights of 30 and 30 a third message stands 60
    // below.
    spot = other->GetSpot();
    spot.below += other->Height();
  }
  message->SetSpot(spot);
  currentMessages.push_back(message);
  return *message;
}
