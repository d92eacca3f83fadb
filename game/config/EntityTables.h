/*
 * Keeps the configuration of entities in three separate tables, each with its own map from id to
 * EntityData. DbInitialized fills a map from the loaded records, and the getters read from it;
 * until then the maps are empty.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/EntityData.h"
#include "game/config/RecordMap.h"
#include "game/rules/records/DbEntity.h"

class DecorDB : public ConfigDbHandler<DecorDbEntities> {
 public:
  const RecordMap<int, EntityData>& DecorData() const { return decorData; }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, EntityData> decorData;
};

class BuildingsDB : public ConfigDbHandler<BuildingsDbEntities> {
 public:
  const RecordMap<int, EntityData>& BuildingsData() const { return buildingsData; }
  // Looks among the buildings of this table only; map objects are kept apart, behind
  // GetMapObjectData.
  const EntityData* GetBuildingData(int entityId) const { return buildingsData.Find(entityId); }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, EntityData> buildingsData;
};

// The buildings that belong to the scenery of a location.
class MapObjectsDB : public ConfigDbHandler<MapObjectsDbEntities> {
 public:
  const RecordMap<int, EntityData>& MapObjectsData() const { return mapObjectsData; }
  const EntityData* GetMapObjectData(int id) const { return mapObjectsData.Find(id); }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, EntityData> mapObjectsData;
};
