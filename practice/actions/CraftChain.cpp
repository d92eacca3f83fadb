/*
 * Places the buildings of a running promotion and takes them away when it is over. PlaceEntities
 * joins the promotion's record with the scene numbers from the call and notes those numbers in the
 * promotion's vars as "placedEntities". That note keeps the buildings from being placed twice, and
 * RemoveEntities reads it to know what to remove.
 */
#include "practice/actions/Actions.h"

namespace practice {

// The buildings that a promotion brings along, in "entities" of its record. They stand where nobody can build, and go with it.

namespace {

struct BroughtEntity {
  struct Cell {
    int x = 0, y = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("x", x, Required);
      f("y", y, Required);
    }
  };

  int id = 0;
  std::string location, direction;
  Cell position;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("loc", location, Required);
    f("pos", position, Required);
    f("dir", direction, Required);
  }
};

struct PlaceEntities {
  int promotionId = 0;
  std::vector<int> sceneIds;

  template <class Fields>
  void Describe(Fields& f) {
    f("promotion_id", promotionId, Required);
    f("scene_ids", sceneIds, Required);
  }

  void Do(Books& books) {
    if (!IsAnyActive(books, {promotionId})) throw Refusal("that promotion doesn't run");
    auto& vars = books.player.promotions.all[promotionId].vars;
    if (vars.Find("placedEntities")) throw Refusal("its buildings stand already");
    auto brought = Member<std::vector<BroughtEntity>>(books.tables.Promotions().at(promotionId), "entities");
    // Numbers and buildings are matched by their position in the lists, so three buildings need
    // exactly three numbers.
    if (brought.empty() || brought.size() != sceneIds.size()) throw Refusal("it brings other buildings", Refusal::wrongData);
    for (size_t i = 0; i < brought.size(); ++i) {
      auto& entity = brought[i];
      books.Place({.sceneId = sceneIds[i],
                   .entityId = entity.id,
                   .x = entity.position.x,
                   .y = entity.position.y,
                   .dir = entity.direction,
                   .location = entity.location});
    }
    // Written once the whole list has been placed, since from here on a second call is refused.
    vars["placedEntities"] = WriteJson(sceneIds);
  }
};

void RemoveEntities(Books& books, int promotionId) {
  auto& vars = books.player.promotions.all.at(promotionId).vars;
  for (int sceneId : Member<std::vector<int>>(vars, "placedEntities")) books.Remove(sceneId);
  // Without the note, PlaceEntities can place them again if the promotion runs once more.
  vars.Remove("placedEntities");
}

}  // namespace

static const Joins craftChain({
    .methods = [](Methods& methods) { methods.Add<PlaceEntities>("Promotion\\PlaceEntities"); },
    .promotionOver = &RemoveEntities,
});

}  // namespace practice
