#pragma once
#include <map>

#include "engine/base/Json.h"
#include "game/city/entities/GhostEntity.h"

// The ghosts of a promotion. A few at a time come out on its maps, others with each stage. The player photographs them until they go home.
class ExpeditionGhostsManager : public Living {
 public:
  struct ExpeditionPromotionStage {
    int Id = 0;
    int Quest = 0;                                      // whose start begins it
    int RespawnCooldown = 0;                            // seconds until a ghost that was called comes out
    int MaxCount = 0;                                   // so many are out or on their way
    std::map<std::string, std::vector<int>> EditorIds;  // the ghosts of each map

    template <class Fields>
    void Describe(Fields& f) {
      f("id", Id, Required);
      f("quest", Quest, Required);
      f("respawnCooldown", RespawnCooldown, Required);
      f("maxCount", MaxCount, Required);
      f("editorIds", EditorIds);
    }
  };

  Event<int> StageChanged;

  ExpeditionGhostsManager(const Json::Object& parameters, std::vector<std::string> travelLocations);
  void Init();  // the quests are there

  int Stage() const { return stages[current].Id; }
  std::vector<GhostEntity*> Ghosts() const;
  int ActiveCount() const;
  int NonRespawnableGhostCount(const std::string& location) const;  // before anybody has been there

  static void OnShoot(GhostEntity& ghost);  // also when the promotion has ended meanwhile

 private:
  bool IsMine(const Entity& entity) const { return std::ranges::count(travelLocations, entity.Location); }
  void OnQuestStarted(int questId);
  void OnLocationLoaded(const std::string& locationId, bool isFriend);
  void OnEntityStateChanged(const Ref<Entity>& entity, const Ref<EntityState>& state);
  void OnInteract(const Ref<Entity>& entity, bool isBuildingMode);
  void TryStartNewGhosts(bool onInit);
  GhostEntity* TryStartNewGhost(bool onInit);
  bool IsOfStage(const GhostEntity& ghost) const;
  void SetWasSeen();

  std::vector<ExpeditionPromotionStage> stages;
  size_t current = 0;
  std::map<std::string, int> ghostsCount;
  std::vector<std::string> travelLocations;
  bool initLoad = true;  // nobody has been there since the game has started
};
