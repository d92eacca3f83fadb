#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/city/map/ExpansionIds.h"

class IExpansionsManager;

// The ground of one piece of land: wild, or mown since it belongs to the player.
class ExpansionTile : public Component {
 public:
  int Id() const { return id; }

  void Dress(const IExpansionsManager& owner);  // ropes keep the wild from open land, and show where no more can be bought

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("expColor", expColor);
    f("mixId", mixId);
  }

 private:
  void ChangeState(bool isClean);
  void SetBorders(const std::vector<ExpansionBorder>& sides);  // a rope on each of these, and on no other
  std::string Folder() const;

  int id = 0;
  std::string expColor, mixId;  // a mixed one has ropes of its own
  std::vector<Ref<SceneObject>> borders;
};
