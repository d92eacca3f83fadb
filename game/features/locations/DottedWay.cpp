/*
 * Draws a trail of step pictures from the explorer to an entity. Lead gets the way as cells from
 * his path finder, SoftLine makes a rounded line of pixels from it, StepsAlong picks places on
 * that line, and Draw adds them one after another. OnUpdate destroys the whole trail when either
 * end is gone or the explorer is no longer at the place that Lead has stored.
 */
#include "game/features/locations/DottedWay.h"

#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"
#include "game/rules/records/DbLocations.h"

namespace {

// Through the middle of the cells, with the corners cut.
std::vector<Vector2> SoftLine(const std::vector<Vector2i>& cells) {
  std::vector<Vector2> line;
  for (Vector2i cell : cells) line.emplace_back(MapUtils::MakePixelsFromIsometric(cell));
  for (int pass = 0; pass < 12; ++pass) {
    auto before = line;
    // A point is averaged with its neighbours by weights 1, 2, 1, taken from the copy so that
    // points already moved in this pass don't count. The ends stay. A corner (10, 0) between (0,
    // 0) and (10, 10) becomes (7.5, 2.5) in the first pass.
    for (size_t i = 1; i + 1 < line.size(); ++i) line[i] = (before[i - 1] + before[i] * 2.f + before[i + 1]) / 4.f;
  }
  return line;
}

// All at the same distance. Neither he nor the thing stands on one.
std::vector<Vector2> StepsAlong(const std::vector<Vector2>& line) {
  constexpr float stepLength = 36, beforeHim = 56, beforeIt = 50;
  std::vector<Vector2> steps;
  float next = beforeHim;
  for (size_t i = 1; i < line.size(); ++i) {
    float piece = glm::distance(line[i - 1], line[i]);
    for (; next <= piece; next += stepLength) steps.push_back(glm::mix(line[i - 1], line[i], next / piece));
    // What is left of the distance carries over to the next piece. If the first piece is 40 long,
    // it gets no step and the first one comes 16 into the second piece.
    next -= piece;
  }
  while (!steps.empty() && glm::distance(steps.back(), line.back()) < beforeIt) steps.pop_back();
  return steps;
}

}  // namespace

void DottedWay::Lead(const ExpeditionCharacter& from, const Entity& to) {
  explorer = &from;
  target = &to;
  start = from.GetPosition();
  Start(Draw(StepsAlong(SoftLine(from.PathFinder().WayTo(to, start)))));
}

Routine DottedWay::Draw(std::vector<Vector2> places) {
  for (Vector2 place : places) {
    AddStep(place);
    co_await Seconds(0.08);
  }
}

void DottedWay::AddStep(Vector2 place) {
  constexpr int onTheGround = -32767;
  SceneObject& step = Object().AddChild("Step");
  step.transform.SetPosition(place);
  auto& picture = step.Add<SpriteRenderer>();
  picture.SetSprite(SpriteHandle("Sprite/Map/step"));
  Vector2i cell = MapUtils::MakeIsometricFromPixels(place);
  picture.SetSorting(MapSortingData::GetOrder(cell, MapController::Instance()->Map->CurrentLocation->id), onTheGround);
  picture.SetColor(Color::White.WithAlpha(0));
  Tween::Fade(picture, 0.9f, 0.3f);
}

void DottedWay::OnUpdate() {
  // Lead has to run before the first update, since both ends are empty until then and the object
  // would go at once.
  if (!explorer || !target || explorer->GetPosition() != start) Object().Destroy();
}
