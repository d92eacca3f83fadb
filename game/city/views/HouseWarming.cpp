/*
 * Stages the finishing of a home in pieces which the caller puts in order, since none of them
 * starts the next. The wait for the last step loads the pictures ahead; a Shell then lays walls
 * and roof over the home's place and lets the roof drop, while smoke and newcomers are added
 * separately. What is added hangs below the renderer's parent and takes the home's sorting as it
 * is at that moment. The Shell removes its pieces when it is destroyed, walkers and sign remove
 * themselves.
 */
#include "game/city/views/HouseWarming.h"

#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/BuildingTemplateHelper.h"
#include "game/ui/GreatMoment.h"

namespace {

// The roof first hangs, then falls, so closing takes 0.35 seconds in all.
constexpr float fallSeconds = 0.2f, hangSeconds = 0.15f;
constexpr float walkSeconds = 1.2f, signSeconds = 2;

// "cottage_roof_se_pref"
std::string PathOf(const Entity& home, const char* part) {
  return fmt::format("{}{}{}_pref", home.Data->viewData.model, part, DirectionExt::To_Str(home.Direction()));
}

std::string SmokeOf(const Entity& home) {
  return fmt::format("{}_smoke{}", home.Data->viewData.model, DirectionExt::To_Str(home.Direction()));
}

// Only the roof is asked for. Walls may still be absent, which is why Shell's bool tests both
// pieces.
bool HasShell(const Entity& home) { return ResourcesManager::Instance()->IsAssetExist(PathOf(home, "_roof")); }

// Gives null if there is no such template. The piece's own collider is switched off, so that it
// takes no touches in place of the home.
SceneObject* Add(const EntityRenderer& home, const char* part, int above) {
  auto tree = ResourcesManager::Instance()->TryLoadTemplate(PathOf(home.Entity, part));
  if (!tree) return nullptr;
  SceneObject& made = tree->CloneInto(&home.Parent());
  auto& helper = *made.Find<BuildingTemplateHelper>();
  helper.MeshRenderer->SetSorting(home.SortingLayerName(), home.SortingOrder() + above);
  if (helper.PolygonCollider2D) helper.PolygonCollider2D->SetEnabled(false);
  return &made;
}

// From the far end of the front to the door in its middle, in map pixels around the cell on which the home stands.
struct Way {
  Vector2 from, to;
  bool isMirrored;
};
// Cells are counted from the corner of the home, then shifted by its whole-number half. A home of
// 4 by 3 facing sw has its front at y = 3: walker 0 goes from (-0.2, 2.95) to (2, 2.5), which less
// (2, 1) is (-2.2, 1.95) to (0, 1.5). Each further walker starts 0.55 cells farther out. For the
// other side x and y change places.
Way ToTheDoor(const Entity& home, int walker) {
  bool isLeft = home.Direction() == Direction::sw;  // the front looks to the lower left
  Vector2 size = home.IsometricData->Size().ToVector2();
  float front = isLeft ? size.y : size.x, along = isLeft ? size.x : size.y;
  Vector2 far(-0.2f - 0.55f * float(walker), front - 0.05f), door(along * 0.5f, front - 0.5f);
  if (!isLeft) std::swap(far.x, far.y), std::swap(door.x, door.y);
  Vector2 corner(float(int(size.x) / 2), float(int(size.y) / 2));
  auto pixels = [&](Vector2 cell) { return Vector2(MapUtils::MakePixelsFromFloatIsometric(cell - corner)); };
  return {pixels(far), pixels(door), isLeft};
}

void Walk(const EntityRenderer& home, int index, const char* who, const char* thing) {
  constexpr int frames = 8;
  constexpr float stepsPerSecond = 14;
  auto [from, to, isMirrored] = ToTheDoor(home.Entity, index);
  SceneObject& walker = home.Parent().AddChild("newcomer");
  walker.transform.SetLocalPosition(from);
  auto& body = walker.Add<SpriteRenderer>();
  body.SetFlip(isMirrored);
  body.SetSorting(home.SortingLayerName(), home.SortingOrder() + 1);
  SceneObject& held = walker.AddChild("held");
  // The flip is set on the body's renderer alone, so the side on which the thing is held has to be
  // chosen here as well.
  held.transform.SetLocalPosition(Vector2(isMirrored ? 7 : -7, 20));
  held.transform.SetLocalScale(0.6f);
  auto& picture = held.Add<SpriteRenderer>();
  picture.SetSprite(ResourcesManager::Instance()->TryLoadAsset<Sprite>(std::string("Sprite/Map/Moving/") + thing, true));
  picture.SetSorting(home.SortingLayerName(), home.SortingOrder() + 2);
  std::vector<SpriteHandle> steps;
  for (int i = 0; i < frames; ++i)
    steps.push_back(ResourcesManager::Instance()->TryLoadAsset<Sprite>(fmt::format("Units/{}_south_{:02}", who, i), true));
  body.SetSprite(steps[0]);
  float seconds = walkSeconds + 0.2f * float(index);
  // The frame follows from the time walked: a quarter of 1.2 seconds at 14 steps a second is 4.2,
  // so frame 4, and after frame 7 it begins again. Walker and body are held by reference, hence
  // the tween is bound to the body.
  auto go = [=, &walker, &body](float part) {
    walker.transform.SetLocalPosition(from + (to - from) * part);
    body.SetSprite(steps[size_t(part * seconds * stepsPerSecond) % steps.size()]);
  };
  Tween::Value<float>(0, 1, seconds, go).BindTo(&body).OnComplete([&walker] { walker.Destroy(); });
}

}  // namespace

// The callbacks are empty because the loads only have to be under way before Shell and Smoke ask
// for the same names. `moment` lives as long as the routine, so it covers the whole wait.
Routine HouseWarming::AwaitLastStep(Ref<BuildingEntity> site) {
  GreatMoment moment;
  if (HasShell(*site)) {
    for (auto* part : {"_walls", "_roof"})
      ResourcesManager::Instance()->Entities.LoadAssetAsync<SceneObject>(PathOf(*site, part), Callback<Asset<SceneObject>>(), true);
  }
  std::string smoke = SmokeOf(*site);
  auto& resources = *ResourcesManager::Instance();
  if (resources.IsAssetExist(smoke + "_tex")) resources.LoadAssetAsync<Texture>(smoke + "_tex", Callback<Asset<Texture>>(), true);
  double end = FrameTime::Unscaled() + GreatMoment::PATIENCE;
  // Tested anew each frame, as the site may vanish meanwhile. Unscaled time limits the wait even
  // if the game's own time is slowed.
  auto isUnderway = [&] { return site && site->HasState(EntityStateType::Preparing) && !site->IsBuildingFinished(); };
  while (isUnderway() && FrameTime::Unscaled() < end) co_await NextFrame();
}

HouseWarming::Shell::Shell(const EntityRenderer& home) {
  if (!HasShell(home.Entity)) return;
  walls = Add(home, "_walls", 0);
  roof = Add(home, "_roof", 1);
}

HouseWarming::Shell::~Shell() {
  if (walls) walls->Destroy();
  if (roof) roof->Destroy();
}

// Call it only on a Shell that is true, and keep that alive until the tween ends. The target is
// read after the lift: a roof 100 high at y = 20 is raised to 80 and falls back to 20.
Tween HouseWarming::Shell::Close() const {
  float height = roof->Find<BuildingTemplateHelper>()->MeshRenderer->Bounds().Size().y;
  roof->transform.SetLocalPosition(Vector2(roof->transform.LocalPosition()) + Vector2(0, height * 0.6f));
  return Tween::MoveY(*roof, roof->transform.LocalPosition().y - height * 0.6f, fallSeconds).SetEase(Ease::InQuad).SetDelay(hangSeconds);
}

// StateAnimations::Start clears this layer unless it returns early, so smoke begun before such a
// call is lost.
void HouseWarming::Smoke(EntityRenderer& home) {
  home.MakeAnim({.model = SmokeOf(home.Entity), .layer = AnimationLayer::Building_FireFolk, .simpleModel = true});
}

void HouseWarming::MoveIn(const EntityRenderer& home) {
  auto people = home.Entity.Data->buildingData->populationIncrease;
  if (!people) return;
  constexpr std::pair<const char*, const char*> newcomers[] = {{"girl_001", "box"}, {"boy_002", "plant"}, {"character_14", "lamp"}};
  for (int i = 0; i < 3; ++i) Walk(home, i, newcomers[i].first, newcomers[i].second);
  auto* sign = ResourcesManager::Instance()->InstantiateTemplate<NewcomersSign>(NewcomersSign::TEMPLATE_PATH, &home.Parent());
  if (sign) sign->Show(*people, {70, 150});
}

void NewcomersSign::Show(int people, Vector2 place) {
  count->SetText("+" + std::to_string(people));
  Object().transform.SetLocalPosition(place);
  // The template's scale has to be read before it is set to zero, for the sign grows back to it.
  // It is gone after 0.3 + 2 + 0.15 = 2.45 seconds.
  float size = Object().transform.LocalScale().x;
  Object().transform.SetLocalScale(0);
  AudioController::TryPlaySound(AudioClipType::LootPopularity);
  Tween::Sequence()
      .Append(Tween::Scale(Object(), size, 0.3f).SetEase(Ease::OutBack))
      .AppendInterval(signSeconds)
      .Append(Tween::Scale(Object(), 0, 0.15f))
      .BindTo(this)
      .OnComplete([this] { Object().Destroy(); });
}
