#pragma once
#include "game/city/entities/Entity.h"
#include "game/features/locations/ExpeditionCharacter.h"

// Steps on the ground, from the explorer to what he may clear. They go when he sets out.
class DottedWay : public Component {
 public:
  void Lead(const ExpeditionCharacter& from, const Entity& to);
  void OnUpdate() override;

 private:
  Routine Draw(std::vector<Vector2> places);
  void AddStep(Vector2 place);

  Ref<const ExpeditionCharacter> explorer;
  Ref<const Entity> target;
  Vector2i start;  // where he stands
};
