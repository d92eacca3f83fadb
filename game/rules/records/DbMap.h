/*
 * Holds what map.json says about the map. Each record lists its fields in Describe as pairs of
 * file key and member, and DbMap::Describe hands its four lists to the same kind of visitor. The
 * keys are the file's spelling, so a member can be renamed while its key has to stay.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/Footprint.h"

struct ExpansionData {
  int id = 0;
  std::string location;
  int group = 0;

  // Not const and generic over the visitor: f gets the member itself beside its key, so it can
  // fill the record as well as look at it.
  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("location", location);
    f("group", group);
  }
};

// What the map tools write: expansions, closed paths, special positions and the ways of cars, trains and skiers.
struct DbMap {
  static constexpr ConfigFile configFile{"map.json", ""};

  enum class VectorType { empty, defTrain, defSki, defSnowBoard, defCar, defWaterBike, valleyCar, valleyTrain, nagorCar, winterTrain };
  // A friend defined inside the class is found only through its argument's type, so generic code
  // can call it without naming DbMap. The value passed is not used.
  friend constexpr auto NamesOf(VectorType) {
    using enum VectorType;
    return Names<VectorType>({{"empty", empty},
                              {"defTrain", defTrain},
                              {"defSki", defSki},
                              {"defSnowBoard", defSnowBoard},
                              {"defCar", defCar},
                              {"defWaterBike", defWaterBike},
                              {"valleyCar", valleyCar},
                              {"valleyTrain", valleyTrain},
                              {"nagorCar", nagorCar},
                              {"winterTrain", winterTrain}});
  }

  // On one line of cells, each stretch from start[i] to finish[i].
  struct LinePathData {
    int line = 0;
    // Paired by index, so both need the same length: start {2, 10} with finish {5, 12} gives the
    // stretches 2 to 5 and 10 to 12.
    std::vector<int> start, finish;

    template <class Fields>
    void Describe(Fields& f) {
      f("line", line);
      f("start", start);
      f("finish", finish);
    }
  };

  struct PathData {
    std::string location;
    std::vector<LinePathData> closePaths;                   // nothing stands there
    // May be absent altogether, which differs from an empty list, so test it before use.
    std::optional<std::vector<LinePathData>> partialPaths;  // nothing but roads

    template <class Fields>
    void Describe(Fields& f) {
      f("location", location);
      f("closePaths", closePaths);
      f("partialPaths", partialPaths);
    }
  };

  struct SpecPositonData {
    int id = 0;
    int x = 0, y = 0;
    std::string location;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id);
      f("x", x);
      f("y", y);
      f("location", location);
    }
  };

  struct Vector2i {
    int x = 0, y = 0;

    bool operator==(const Vector2i&) const = default;
    template <class Fields>
    void Describe(Fields& f) {
      f("x", x);
      f("y", y);
    }
  };

  struct VectorData {
    VectorType type = VectorType::empty;
    std::vector<Vector2i> vectors;

    template <class Fields>
    void Describe(Fields& f) {
      f("type", type);
      f("vectors", vectors);
    }
  };

  std::vector<ExpansionData> expansions;
  std::vector<PathData> pathDatas;
  std::vector<SpecPositonData> specPositions;
  std::vector<VectorData> vectorDatas;

  void LoadDb(std::string_view text);
  // Static, for it works on the lines passed in: closePaths and the list inside partialPaths have
  // the same type, and both fit.
  static bool Cross(const std::vector<LinePathData>& lines, const Footprint& ground);

  template <class Fields>
  void Describe(Fields& f) {
    f("expansions", expansions);
    f("pathDatas", pathDatas);
    f("specPositions", specPositions);
    f("vectorDatas", vectorDatas);
  }
};
