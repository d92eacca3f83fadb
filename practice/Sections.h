#pragma once
#include <any>
#include <map>

#include "engine/base/DescribeJson.h"
#include "engine/base/Log.h"

namespace practice {

// What features keep of a player: a record each, which stands in the feature's own file and names its section of the player's file.
//
//   struct Wheel {
//     static constexpr const char* section = "luckyWheel";
//     int spins = 1;
//     template <class Fields> void Describe(Fields& f) { f("spins", spins); }
//   };
//   --books.player.sections.Of<Wheel>().spins;
class Sections {
 public:
  template <class T>
  T& Of() {
    auto& section = all[T::section];
    if (!section.record.has_value()) {
      T record = ReadOrBegin<T>(section.json);
      section = {{}, std::move(record), [](const std::any& kept) { return WriteJson(*std::any_cast<T>(&kept)); }};
    }
    return *std::any_cast<T>(&section.record);
  }

  // One damaged section must not cost the others.
  template <class T>
  static T ReadOrBegin(const Json& json) {
    T record;
    try {
      if (!json.IsNull()) ReadJson(json, record, Path{nullptr, T::section});
      return record;
    } catch (const DataError& error) {
      Log::Error("A section of a player's books begins anew: {}", error.what());
      return {};
    }
  }

  void Read(const std::string& name, const Json& json) { all[name].json = json; }
  void Write(Json::Object& file) const {
    for (auto& [name, section] : all) file[name] = section.record.has_value() ? section.write(section.record) : section.json;
  }

 private:
  struct Section {
    Json json;  // as it was read, until its feature asks for it
    std::any record;
    Json (*write)(const std::any&) = nullptr;
  };
  std::map<std::string, Section> all;
};

}  // namespace practice
