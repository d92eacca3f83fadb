/*
 * Moves one flying award picture and fills the award entries shown in lists. An AwardElement is
 * set up by Init or as a copy of something already shown, then StartRelease runs Fly, which waits,
 * hops and flies. Fly only changes height and way; Follow turns these, with the start and the
 * destination, into a position and scale. PartAwardElement stands apart and shows a resource with
 * its icon, amount and colours.
 */
#include "game/city/hud/AwardElement.h"

#include "engine/base/Chance.h"
#include "engine/scene/Template.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

namespace {

constexpr float hopHeight = 116, riseSeconds = 0.198f, fallSeconds = 0.429f;
constexpr float flightSeconds = 0.45f;

// Buildings are drawn larger than coins.
bool HasOwnSize(const Resource& resource) { return resource.type == AwardType::skin || EntityResource::From(resource); }

}  // namespace

void AwardElement::Init(const Resource& resource, Vector2 from, bool fromMap) {
  place = from;
  isOnMap = fromMap;
  // The place and isOnMap are set before this, as the callback reads isOnMap when it decides on
  // the icon's own size.
  IconsManager::SetResourceToIcon(icon.Get(), resource, [this, resource] {
    if (isOnMap && HasOwnSize(resource)) icon->SetNativeSize();
  });
  Follow();
}

AwardElement& AwardElement::MakeCopyOf(const SceneObject& shown, SceneObject& layer) {
  auto& copy = shown.CloneInto(&layer);
  auto& element = copy.Add<AwardElement>();
  element.place = Vector2(shown.transform.Position());
  // A copy flies for 0.81 to 0.99 seconds, other elements for 0.315 to 0.585.
  element.isSlow = true;
  element.Follow();
  return element;
}

void AwardElement::StartRelease(std::function<Vector2()> to, Callback<> onStartFly, Callback<> onEndFly) {
  // Must be set before the flight, because Follow calls it as soon as way is above 0.
  destination = std::move(to);
  Start(Fly(std::move(onStartFly), std::move(onEndFly)));
}

// The order is fixed: wait, onStartFly, rise, bouncing fall, flight, onEndFly. Height is back at 0
// before way leaves 0, so the hop and the flight never mix.
Routine AwardElement::Fly(Callback<> onStartFly, Callback<> onEndFly) {
  co_await Seconds(WaitSeconds);
  onStartFly();
  std::function<void(float)> hop = [this](float to) { height = to; };
  Tween rise = Tween::Value(0.f, hopHeight, riseSeconds, hop).BindTo(this);
  co_await rise;
  Tween fall = Tween::Value(hopHeight, 0.f, fallSeconds, hop).SetEase(Ease::OutBounce).BindTo(this);
  co_await fall;
  std::function<void(float)> move = [this](float to) { way = to; };
  float seconds = flightSeconds * (isSlow ? Chance::Between(1.8f, 2.2f) : Chance::Between(0.7f, 1.3f));
  // The quadratic ease starts slowly: halfway through the time, way is only 0.25.
  Tween flight = Tween::Value(0.f, 1.f, seconds, move).SetEase(Ease::InQuad).BindTo(this);
  co_await flight;
  onEndFly();
}

// Converted anew on each call, so a start on the map keeps up when the map is moved.
Vector2 AwardElement::Origin() const { return isOnMap ? UIController::Instance()->MakeCanvasFromMap(place) : place; }

float AwardElement::ScaleOnMap() const {
  if (!isOnMap) return 1;
  // Undoes zoom and canvas scaling: a zoom of 2 and a factor of 1.5 give a third.
  return 1 / (MapController::Instance()->CameraBehaviour->GetCurrentZoom() * UIController::Instance()->Canvas().ScaleFactor());
}

// Start and end may both move while it flies: the map under the player's finger, the counter with the window.
void AwardElement::Follow() {
  float scale = ScaleOnMap();
  Vector2 from = Origin() + Vector2(0, height * scale);
  // Before the flight the target is the start itself, so destination may still be empty then.
  Vector2 to = way > 0 ? destination() : from;
  // The cosine bends the path: at way 0.5, x is halfway but y has covered only about 29 percent,
  // and at 1 both arrive.
  float drop = std::cos(way * float(M_PI) / 2);
  Object().transform.SetPosition(Vector2(std::lerp(from.x, to.x, way), to.y + (from.y - to.y) * drop));
  // Off the map the scale is left alone, so a copy keeps the size it was shown with.
  if (isOnMap) Object().transform.SetLocalScale(std::lerp(scale, 1.f, way));
}

PartAwardElement& PartAwardElement::Create(RewardTemplateType type, const Resource& award, SceneObject& list) {
  constexpr const char* paths[] = {"Prefabs/UI/Windows/AwardWindow/PromotionAwardElement", "Prefabs/UI/Windows/Res/HorizontalPartAward",
                                   "Prefabs/UI/Windows/LevelUpWindows/PartAwardElement"};
  // The paths are picked by the enum's number, so their order must match RewardTemplateType, and a
  // new type needs a path here.
  std::string path = paths[size_t(type)];
  auto* element = ResourcesManager::Instance()->InstantiateTemplate<PartAwardElement>(path, &list);
  if (!element) throw std::invalid_argument(path + " shows no award");
  element->Init(award);
  return *element;
}

void PartAwardElement::Init(const Resource& award) {
  IconsManager::SetResourceToIcon(img.Get(), award);
  count->SetText("+" + ChangingCounter::Format(award.count));
  // The name is optional: a template without a child called Name shows just icon and amount.
  if (auto* name = Object().Child("Name")) name->Find<Label>()->SetText(Localization::GetResourceLoc(award.Kind(), award.count));
  // Items and skins have no colour of their own and keep the template's, as does a type for which
  // no colours are found.
  auto* colors = award.Kind().IsItemOrSkin() ? nullptr : MessageController::Instance()->GetColorByType(award.type);
  if (!colors) return;
  count->SetColor(colors->colorText);
  count->SetShadowColor(colors->colorOutLine);
}
