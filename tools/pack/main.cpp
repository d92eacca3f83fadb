/*
 * Checks the folder "content" as a whole and turns it into bundles, configuration archives,
 * profiles and pictures in "build/content". main compares a hash of all sources with the stamp of
 * the last successful run and stops early if they are equal. Otherwise a Packer reads tables and
 * texts in its constructor, and Run checks them against each other, packs, and writes the results.
 * All steps add to one list of mistakes, and a run that finds any fails without a new stamp.
 */
#include <fontconfig/fontconfig.h>

#include <chrono>
#include <cstdio>
#include <regex>

#include "engine/base/DescribeJson.h"
#include "engine/base/Digest.h"
#include "engine/files/ZipArchive.h"
#include "game/rules/OuterSite.h"
#include "game/rules/Producer.h"
#include "tools/layout/DefaultMapData.h"
#include "tools/layout/LocationMapData.h"
#include "tools/pack/Bundles.h"
#include "tools/pack/City.h"
#include "tools/pack/CityPicture.h"
#include "tools/pack/Drawings.h"
#include "tools/pack/Scenery.h"
#include "tools/pack/Tables.h"
#include "tools/pack/Texts.h"

namespace {

// Only the ids of the buildings are read into this, to check them. PackPromotions writes the
// parsed JSON itself, not this struct.
struct Promotion {
  struct Building {
    int id = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id);
    }
  };
  std::vector<Building> buildings;  // which it brings along

  template <class Fields>
  void Describe(Fields& f) {
    f("entities", buildings);
  }
};

// Everything that the result depends on.
std::string HashOfSources(const fs::path& content, const std::string& toolHash) {
  std::string hashes = toolHash;
  // The path is hashed along with the bytes, so a file that is moved or renamed also leads to a
  // new packing.
  for (auto& file : FilesIn(content)) hashes += file.string() + Digest::Sha1(ReadFile(file));
  return Digest::Hex(Digest::Sha1(hashes));
}

// Not of the program itself: debug and release builds pack alike, and neither should undo the other's work.
std::string HashOfTool() {
  std::string hashes;
  // The folders are relative, as is "content" in main, so the program has to run in the root of
  // the project.
  for (fs::path folder : {"tools/art", "tools/layout", "tools/pack", "game/rules", "engine/files"}) {
    for (auto& file : FilesIn(folder)) hashes += Digest::Sha1(ReadFile(file));
  }
  hashes += Digest::Sha1(ReadFile("engine/draw/Bitmap.cpp"));
  return Digest::Sha1(hashes);
}

class Packer {
 public:
  // The parameters have been moved from by the time the other members are made, hence
  // this->content and this->out. The built-in texts are read first, so a key that stands in both
  // folders is reported for the second.
  Packer(fs::path content, fs::path out, std::string toolHash)
      : content(std::move(content)),
        out(std::move(out)),
        tables(this->content / "tables", mistakes),
        texts({this->content / "builtin/texts", this->content / "texts"}, mistakes),
        bundles(this->content, this->out / "cache", toolHash, mistakes) {}

  // What the player of a packed profile sees first.
  void Show(const std::string& profile, double zoom, const fs::path& picture) {
    // Reads the profile from the output, not from the sources, so a run without --picture has to
    // come first. There the name of a city plan has already been replaced by the city itself.
    Json json = Json::Parse(ReadFile(out / "profiles" / (profile + ".json")));
    DrawCity(*json.As<Json::Object>()->Find("entities"), tables.Index(), bundles.Book(), zoom, picture);
  }

  // Returns false after printing the mistakes. PackCities, PackPictures and PackPromotions write
  // their files as they go; the bundles, the icon, the configs and outerSite.json wait until the
  // second look at the mistakes has found none.
  bool Run() {
    // What can't be read would be missed everywhere else.
    if (mistakes.HasAny()) return mistakes.Print(), false;
    CheckTexts();
    bundles.CheckModels(tables.Index(), content / "tables");
    PackedBundle builtin = bundles.PackBuiltin(LanguageTables());
    std::vector<PackedBundle> packed = bundles.PackAll(Sceneries());
    BundlesAssetsMap map = bundles.Map(packed, builtin);
    PackCities();
    PackPictures("pictures/Sprite/Avatars", "portraits", 256, 256);
    PackPictures("news", "news", 600, 278);
    PackPromotions();
    std::string icon = PngOfSvg(content / "builtin/icon.svg", "", 256, 256, mistakes);
    if (mistakes.HasAny()) return mistakes.Print(), false;

    // Clears away bundles that are no longer made. This comes after the last check, so a run with
    // mistakes leaves the earlier bundles in place.
    fs::remove_all(out / "bundles");
    for (auto& bundle : packed) WriteFile(out / "bundles/android" / (bundle.name + ".ubndl"), bundle.file);
    std::string mapText = WriteJson(map).Write();
    WriteFile(out / "bundles/android/boot/assetsmap.ubndl", Bundle::Write({{BundlesAssetsMap::Address, mapText}}));
    WriteFile(out / "builtin.ubndl", builtin.file);
    WriteFile(out / "icon.png", icon);  // of the window

    // A changed map needs a new version, or players would keep the old one.
    OuterSite site;
    // Seven hex digits are 28 bits, at most 268435455, and so always fit a positive int, which
    // eight might not. A hash that begins with "00000ff" gives version 255.
    site.bundlesData.bundlesVersion = int(std::stoul(Digest::Hex(Digest::Sha1(mapText)).substr(0, 7), nullptr, 16));
    site.configsData.mainName = "configs.db";
    // Has to follow the line that sets the version, because the same number goes into the tables
    // and into outerSite.json.
    configs.emplace_back("configs.db", tables.Pack(site.bundlesData.bundlesVersion));
    for (size_t i = 0; i < std::size(Texts::Languages); ++i) {
      std::string name = "lang_" + LowerCase(Texts::Languages[i]) + ".json";
      configs.emplace_back(name + ".zip", ZipArchive::Pack({{name, texts.Table(i)}}));
    }
    // By now configs has to be complete: it holds the locations from PackCities, the tables and
    // the languages. What is added later would be neither written nor listed. Hash and size are
    // taken from the very bytes that are written.
    for (auto& [name, bytes] : configs) {
      WriteFile(out / "configs" / name, bytes);
      site.configsData.items.push_back({name, Producer::GetHash(bytes), int(bytes.size()), {}});
    }
    WriteFile(out / "outerSite.json", WriteJson(site).Write());
    texts.PrintGaps();
    bundles.ForgetOld();
    return true;
  }

 private:
  std::map<std::string, std::vector<Bundle::Asset>> Sceneries() {
    std::map<std::string, std::vector<Bundle::Asset>> assets;
    Json map = ReadJsonFile(content / "tables/map.json", mistakes);
    for (auto& file : FilesIn(content / "scenery")) {
      Scenery scenery(file, map, tables.Index(), mistakes);
      // The key is the name of the bundle, in lower case. Run packs one bundle for each location
      // from this map.
      assets["map/" + LowerCase(scenery.Location())] = scenery.Make();
    }
    return assets;
  }

  // The same tables as in the language archives of Run, but as assets of the built-in bundle.
  std::vector<Bundle::Asset> LanguageTables() const {
    std::vector<Bundle::Asset> assets;
    for (size_t i = 0; i < std::size(Texts::Languages); ++i)
      assets.push_back({Resources + ("localization/lang_" + LowerCase(Texts::Languages[i]) + ".json"), texts.Table(i)});
    return assets;
  }

  // Things of the tables have a name for the player, keys in tables and templates have a text, and what friends say is seen.
  void CheckTexts() {
    for (auto& [id, thing] : tables.Index().entities) {
      // A road with the id 12 needs "#ROAD_12" or, as for any kind of thing, "#MAPOBJECT_12".
      // Being a road counts before being decor.
      std::string key = (thing.isRoad ? "#ROAD_" : thing.isDecor ? "#DECOR_" : "#BUILDING_") + std::to_string(id);
      if (!texts.Has(key) && !texts.Has("#MAPOBJECT_" + std::to_string(id)))
        mistakes.Add(content / "tables" / thing.table, "no text has the key " + key, "id=\"" + std::to_string(id) + "\"");
    }
    for (auto& [key, id] : tables.Index().itemTexts) {
      if (!texts.Has(key)) mistakes.Add(content / "tables/items.xml", "no text has the key " + key, "id=\"" + std::to_string(id) + "\"");
    }
    // A color that begins with a letter, such as "#A0B1C2", looks like a key too, so six or eight
    // hex digits are let through below. One that begins with a digit doesn't match the first
    // pattern at all.
    static const std::regex key("#[A-Z][A-Z0-9_]*"), color("#([0-9A-F]{6}|[0-9A-F]{8})");
    for (auto* folder : {"tables", "templates", "builtin/templates", "promotions"}) {
      for (auto& file : FilesIn(content / folder)) {
        // The iterator below points into this string, so it has to be a variable that outlives the
        // loop.
        std::string text = ReadFile(file);
        for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found) {
          bool isThere = texts.Has(found->str()) || texts.Has(found->str() + "_1");  // rules are told step by step
          if (!isThere && !std::regex_match(found->str(), color)) mistakes.Add(file, "no text has the key " + found->str(), found->str());
        }
      }
    }
    std::vector<fs::path> users;
    for (auto& folder : {fs::path("app"), fs::path("game"), fs::path("practice"), content}) {
      for (auto& file : FilesIn(folder)) {
        static const std::set<std::string> written{".cpp", ".h", ".json", ".xml"};
        // The text files themselves are left out, since each names its own keys and every text
        // would then seem to be used.
        if (written.contains(file.extension()) && file.string().find("/texts/") == std::string::npos) users.push_back(file);
      }
    }
    texts.CheckUse(users, mistakes);
    // The other direction: a text such as "#QUEST_7_TITLE" that stands in the English files must
    // be one that the tables ask for.
    static const std::regex questKey("#QUEST_[0-9]+_[A-Z0-9_]+");
    for (auto& file : FilesIn(content / "texts" / Texts::Languages[0])) {
      std::string text = ReadFile(file);
      for (std::sregex_iterator found(text.begin(), text.end(), questKey), end; found != end; ++found) {
        if (!tables.Index().questTexts.contains(found->str())) mistakes.Add(file, "no quest shows " + found->str(), found->str());
      }
    }
  }

  // Players begin with a profile that may name the plan of a city; other locations have a layout.
  void PackCities() {
    for (auto& file : FilesIn(content / "profiles")) {
      if (file.extension() != ".json") continue;
      Json profile = ReadJsonFile(file, mistakes);
      auto* object = profile.As<Json::Object>();
      if (!object) continue;
      if (auto* plan = object->Find("city"); plan && plan->As<std::string>()) {
        fs::path path = content / "cities" / (*plan->As<std::string>() + ".json");
        if (!fs::exists(path)) mistakes.Add(file, "there is no " + path.string(), "\"city\"");
        else City(path, ReadJsonFile(path, mistakes), tables.Index(), mistakes).PutInto(*object);
        // Only now, because plan points into this object. The packed profile holds the city and no
        // longer the name of its plan.
        object->Remove("city");
      }
      WriteFile(out / "profiles" / file.filename(), profile.Write());
    }
    for (auto& file : FilesIn(content / "locations")) {
      auto location = LocationMapData::FromSource(file, tables.Index(), mistakes);
      for (auto& fault : location.FindFaults(tables.Index())) mistakes.Add(file, fault);
      std::string name = DefaultMapData::DefaultMapPath(location.Id()).filename(), layout = Json(location.ToJson()).Write();
      WriteFile(out / "locations" / name, layout);
      // The layout goes out twice: as a plain file in "locations" and zipped among the configs,
      // where outerSite.json lists it.
      configs.emplace_back(name + ".zip", ZipArchive::Pack({{name, layout}}));
    }
  }

  void PackPromotions() {
    Json::Array all;
    for (auto& file : FilesIn(content / "promotions")) {
      // Caught for each file, so that one broken promotion doesn't hide the mistakes in the
      // others.
      try {
        Promotion promotion;
        ReadJson(all.emplace_back(Json::Parse(ReadFile(file))), promotion);
        for (auto& building : promotion.buildings) {
          bool isKnown = tables.Index().entities.contains(building.id);
          if (!isKnown) mistakes.Add(file, "there is no building " + std::to_string(building.id), "entities");
        }
      } catch (const DataError& error) {
        mistakes.Add(file, error);
      }
    }
    WriteFile(out / "promotions.json", Json(std::move(all)).Write());
  }

  // Faces and banners as outside hosts would serve them.
  void PackPictures(const char* from, const char* to, int width, int height) {
    std::string common = ReadFile(content / "pictures/common.svg");
    for (auto& drawing : FilesIn(content / from))
      WriteFile(out / "configs" / to / drawing.filename().replace_extension("png"), PngOfSvg(drawing, common, width, height, mistakes));
  }

  fs::path content, out;
  // Members are made in the order of their declaration. The three below take a reference to this
  // list and may add to it while they are made, so it has to stand before them.
  Mistakes mistakes;
  Tables tables;
  Texts texts;
  Bundles bundles;
  std::vector<std::pair<std::string, std::string>> configs;  // files of the configuration hosts
};

}  // namespace

// Turns content/ into what the program and its hosts need.
//
//   pack                                    from the root of the project
//   pack --picture PROFILE ZOOM OUT.png     draws the city of a profile
int main(int count, char** values) {
  fs::path content = "content", out = "build/content";
  // The null stands for fontconfig's current configuration. The fonts have to be added before any
  // picture with letters is drawn.
  FcConfigAppFontAddDir(nullptr, reinterpret_cast<const FcChar8*>("content/builtin/fonts"));  // for letters in pictures
  auto start = std::chrono::steady_clock::now();
  try {
    // Taken before packing: if a source changes meanwhile, the stamp holds the old hash and the
    // next run packs again.
    std::string toolHash = HashOfTool(), hash = HashOfSources(content, toolHash);
    if (count == 5 && std::string_view(values[1]) == "--picture")
      return Packer(content, out, toolHash).Show(values[2], std::atof(values[3]), values[4]), 0;
    // Wrong arguments give 2, while mistakes in the content and exceptions give 1.
    if (count > 1) return std::puts("pack [--picture PROFILE ZOOM OUT.png]"), 2;
    if (fs::exists(out / "stamp") && ReadFile(out / "stamp") == hash) return 0;
    if (!Packer(content, out, toolHash).Run()) return 1;
    // Written last, so a run that fails or throws halfway isn't taken for a finished one.
    WriteFile(out / "stamp", hash);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
  std::printf("content packed in %.1f s\n", passed.count());
}
