/*
 * Passes news of the game from those who cause it to those who listen, without either knowing the
 * other. A sender calls a method such as CraftStart, which raises the matching event with its
 * arguments unchanged. The hub itself checks nothing and remembers nothing of what it passes on,
 * so the right moment, the order and the meaning of the ids are up to the sender. A new event
 * needs both halves: the member and the method that raises it.
 */
#pragma once
#include "engine/base/Streams.h"

// Names are enough here, as the events only hand references on. A listener that looks inside a
// building or a state has to include its header itself.
class BuildingEntity;
class Entity;
class EntityState;
// Declared without an underlying type, so it is int. The full definition must agree, or the two
// declarations clash.
enum class TrackCode;

// What happens in the game, for all who want to know of it. The hub lives as long as the profile.
//
//   events->OnBuildingFinished.On(this, &BuildExercise::OnBuildingFinished);  // void OnBuildingFinished(Ref<BuildingEntity>)
//   events->BuildingFinished(house);
class EventManager : public Living {
 public:
  Event<TrackCode> OnTutorStepEnd;
  Event<Ref<Entity>, bool> OnInteract;  // isBuildingMode
  Event<int> OnCollectFromBuilding;     // entityId: the id of its configuration, here and below
  // CollectFromHouse does not raise OnCollectFromBuilding by itself. The sender makes both calls,
  // this one first.
  Event<int> OnCollectFromHouse;        // just before OnCollectFromBuilding
  Event<int> OnFindTicketStarts;        // itemId
  Event<Ref<BuildingEntity>> OnBuildingFinished;
  // A listener that asks the building for its step still finds the finished one. Raised any later,
  // the id and the building would no longer match.
  Event<Ref<BuildingEntity>, int> OnBuildingStepFinished;  // buildStepId, before the building moves on
  Event<Ref<BuildingEntity>, int> OnBuildingStepStarted;   // buildStepId
  Event<Ref<BuildingEntity>, int> OnStartBuildNextStep;    // prevStepId
  Event<Ref<Entity>, Ref<EntityState>> OnEntityStateChanged;
  // Both arguments are plain ints, so the compiler won't notice if they are swapped: the entity
  // comes first, the production second.
  Event<int, int> OnProductionStart;  // entityId, productionId
  Event<int, int> OnProductionEnd;    // entityId, productionId
  Event<int> OnLootEvent;             // eventId
  Event<int> OnFillShop;              // entityId
  Event<int> OnStartEvent;            // eventId
  Event<int> OnCraftStart;            // craftId
  Event<int> OnCraftEnd;              // craftId
  Event<int> OnHelpFriend;            // entityId
  Event<bool> OnFullscreenChanged;    // show
  Event<> OnSocialWindowFirstOpen;
  Event<int> OnExpeditionZoneOpened;                 // zoneId
  Event<int> OnExpeditionObstaclePathAwailable;      // editorId
  Event<int> OnExpeditionCharaterAnimationFinished;  // animationModelId

  // Draws on the same event, so a single call of BuildingFinished reaches the subscribers of both.
  Stream<Ref<BuildingEntity>> BuildingFinishedObservable() { return StreamOf(this, &EventManager::OnBuildingFinished); }

  void TutorStepEnd(TrackCode trackCode) { OnTutorStepEnd.Raise(trackCode); }
  void Interact(Ref<Entity> entity, bool isBuildingMode) { OnInteract.Raise(entity, isBuildingMode); }
  void CollectFromBuilding(int entityId) { OnCollectFromBuilding.Raise(entityId); }
  void CollectFromHouse(int entityId) { OnCollectFromHouse.Raise(entityId); }
  void FindTicketStarts(int itemId) { OnFindTicketStarts.Raise(itemId); }
  void BuildingFinished(Ref<BuildingEntity> building) { OnBuildingFinished.Raise(building); }
  void BuildingStepFinished(Ref<BuildingEntity> building, int buildStepId) { OnBuildingStepFinished.Raise(building, buildStepId); }
  void BuildingStepStarted(Ref<BuildingEntity> building, int buildStepId) { OnBuildingStepStarted.Raise(building, buildStepId); }
  void StartBuildNextStep(Ref<BuildingEntity> building, int prevStepId) { OnStartBuildNextStep.Raise(building, prevStepId); }
  void EntityStateChanged(Ref<Entity> entity, Ref<EntityState> state) { OnEntityStateChanged.Raise(entity, state); }
  void ProductionStart(int entityId, int productionId) { OnProductionStart.Raise(entityId, productionId); }
  void ProductionEnd(int entityId, int productionId) { OnProductionEnd.Raise(entityId, productionId); }
  void LootEvent(int eventId) { OnLootEvent.Raise(eventId); }
  void FillShop(int entityId) { OnFillShop.Raise(entityId); }
  void StartEvent(int eventId) { OnStartEvent.Raise(eventId); }
  void CraftStart(int craftId) { OnCraftStart.Raise(craftId); }
  void CraftEnd(int craftId) { OnCraftEnd.Raise(craftId); }
  void HelpFriend(int entityId) { OnHelpFriend.Raise(entityId); }
  void FullscreenChanged(bool show) { OnFullscreenChanged.Raise(show); }
  // Raises the event at every call. Whether it really is the first opening is for the caller to
  // know.
  void SocialWindowFirstOpen() { OnSocialWindowFirstOpen.Raise(); }
  void ExpeditionZoneOpened(int zoneId) { OnExpeditionZoneOpened.Raise(zoneId); }
  void ExpeditionObstaclePathAwailable(int editorId) { OnExpeditionObstaclePathAwailable.Raise(editorId); }
  void ExpeditionCharaterAnimationFinished(int modelId) { OnExpeditionCharaterAnimationFinished.Raise(modelId); }
};
