#include "game/ui/MessageController.h"

#include "engine/animate/Tween.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/IconsManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/ui/UIController.h"

namespace {

constexpr Duration together = std::chrono::milliseconds(50);

// Whatever the corner, all of it stays on the screen.
Vector2 KeepOnScreen(Vector2 place, const RectTransform& message) {
  auto& ui = *UIController::Instance();
  Vector2 room = glm::max((ui.UI().Size() - message.Size()) * 0.5f, Vector2(0));
  return glm::clamp(place, -room, room);
}

}  // namespace

void PictureMessage::OnCreate() {
  appearanceTime = Clock::Now();
  Tween::Fade(Object().GetOrAdd<CanvasGroup>(), 0, Duration).SetEase(Ease::InCubic);
}

void PictureMessage::SetInfo(const std::string& text, const Resource& resource, const AwardColor* color) {
  label->SetText(text);
  if (color) {
    label->SetColor(color->colorText);
    label->SetShadowColor(color->colorOutLine);
  }
  IconsManager::SetResourceToIcon(image.Get(), resource);
}

void PictureMessage::SetPlace(Vector2 to, bool onMap) {
  place = to;
  isOnMap = onMap;
  OnUpdate();
}

float PictureMessage::Height() const { return Object().Find<RectTransform>()->Size().y; }

void PictureMessage::OnUpdate() {
  currentLifeTime += FrameTime::Delta();
  if (currentLifeTime > Duration) return Object().Destroy();
  Vector2 from = isOnMap ? UIController::Instance()->MakeCanvasFromMap(place) : place;
  Vector2 to = from + Vector2(0, UpSpeed * currentLifeTime + offset);
  Object().transform.SetPosition(isOnMap ? to : KeepOnScreen(to, *Object().Find<RectTransform>()));
}

const AwardColor* MessageController::GetColorByType(AwardType type) const {
  auto found = std::ranges::find(awardColors, type, &AwardColor::awardType);
  return found == awardColors.end() ? nullptr : &*found;
}

void MessageController::ShowGain(const Resource& resource, Vector2 place, bool isOnMap) {
  std::string text = fmt::format("+{}", resource.count);
  if (resource.Kind().IsItemOrSkin()) text += " " + Localization::GetResourceLoc(resource.Kind(), resource.count);
  Show(text, resource, place, isOnMap);
}

void MessageController::ShowSpent(const Resource& resource, std::optional<Vector2> mapPixels) {
  std::string text = fmt::format("- {}", resource.count);
  if (resource.Kind().IsItemOrSkin()) text += " " + Localization::GetResourceLoc(resource.Kind(), resource.count);
  Vector2 finger = UIController::Instance()->MakeRectTransformFromMousePosition(Input::PointerPosition());
  Show(text, resource, mapPixels.value_or(finger), mapPixels.has_value());
}

void MessageController::Show(const std::string& text, const Resource& resource, Vector2 place, bool isOnMap) {
  auto& layer = UIController::Instance()->LoadingScreen();
  auto* message = ResourcesManager::Instance()->InstantiateTemplate<PictureMessage>(TEMPLATE_PATH, &layer.Object());
  message->SetInfo(text, resource, GetColorByType(resource.type));
  std::erase_if(currentMessages, [](auto& one) { return !one; });
  if (!isOnMap) {
    for (auto& other : currentMessages) {
      if (message->AppearanceTime() - other->AppearanceTime() < together) message->MoveDown(message->Height());
    }
  }
  message->SetPlace(place, isOnMap);
  currentMessages.push_back(message);
}
