/*
 * Describes the cut scenes: DbScenes lists them, and a scene joins its dialogs, each a list of
 * phrases, with an optional exercise, tutorial and conditions, and with awards. The exercise is
 * the record the quests use, held by value, which is why DbQuests.h has to be included and a
 * forward declaration would not do.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbQuests.h"
#include "game/rules/records/DbResource.h"

struct DbPhrase {
  std::string personage;
  std::string side;
  std::string locKey;

  template <class Fields>
  void Describe(Fields& f) {
    f("personage", personage);
    f("side", side);
    f("locKey", locKey);
  }
};

struct DbDialog {
  std::vector<DbPhrase> phrases;

  template <class Fields>
  void Describe(Fields& f) {
    f("phrases", phrases, Items("phrase"));
  }
};

// Names what a tutorial points at. The ids are optional one by one, so several can be present
// together; locationId is plain text and shows its absence only by being empty.
struct DbTutor {
  std::optional<int> itemId;
  std::optional<int> entityId;
  std::optional<int> editorId;
  std::optional<int> expeditionZoneId;
  std::string locationId;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemId", itemId);
    f("entityId", entityId);
    f("editorId", editorId);
    f("expeditionZoneId", expeditionZoneId);
    f("locationId", locationId);
  }
};

// Both ids are optional, so conditions can be present and still hold neither.
struct DbConditions {
  std::optional<int> itemId;
  std::optional<int> entityId;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemId", itemId);
    f("entityId", entityId);
  }
};

struct DbScene {
  int id = 0;
  std::optional<DbQuest::DbExercise> exercise;
  std::vector<DbResource> awardResources;
  std::vector<DbDialog> dialog;
  // The optional flags have three states, so if (camera) asks whether the table said anything and
  // *camera what it said.
  std::optional<bool> camera;
  std::optional<DbTutor> tutorial;
  std::string animation;
  std::optional<int> probability;
  std::optional<bool> repitable;
  std::optional<DbConditions> conditions;
  std::string location;
  std::optional<bool> expeditionStyle;
  std::optional<bool> welcome;  // into a location that still lies under its veil

  template <class Fields>
  void Describe(Fields& f) {
    // Two spellings of the key lead to the same member, so id has one value whichever of them a
    // table uses.
    f("Id", id, Attribute);
    f("id", id, Attribute);  // which tables write as well
    f("exercise", exercise);
    f("awards", awardResources, Items("resource"));
    f("dialogs", dialog, Items("dialog"));
    f("camera", camera);
    f("tutorial", tutorial);
    f("animation", animation);
    f("probability", probability);
    f("repitable", repitable);
    f("conditions", conditions);
    f("location", location);
    f("expeditionStyle", expeditionStyle);
    f("welcome", welcome);
  }
};

struct DbScenes {
  static constexpr ConfigFile configFile{"cutScenes.xml", "scenes"};

  std::vector<DbScene> scenes;

  template <class Fields>
  void Describe(Fields& f) {
    f("scene", scenes, Repeated);
  }
};
