/*
 * Gathers source files into bundles, keeps finished ones in a cache and works out which bundle
 * depends on which. Recipes are loaded first, as drawings are made from them; then each bundle is
 * packed, or taken from the cache if a hash of its sources is known there. Packing also collects
 * the names that templates and materials refer to. Map resolves these once all bundles exist, and
 * the hashes gathered on the way tell ForgetOld what may be deleted.
 */
#include "tools/pack/Bundles.h"

#include <algorithm>

#include "engine/base/DescribeJson.h"
#include "engine/base/Digest.h"
#include "tools/pack/Drawings.h"
#include "tools/pack/Sounds.h"

namespace {

// The fields of templates and data that name another asset.
const std::set<std::string, std::less<>> links{"sprite", "page", "mainTexture", "alphaTexture", "_MainTex", "_AlphaTex", "clip", "picture"};

// Walks the whole tree and notes each non-empty text under one of the link fields, together with
// its source. A link field that holds an object or array is searched like any other.
void FindNeeds(const Json& json, const std::string& source, std::vector<std::pair<std::string, std::string>>& needs) {
  if (auto* array = json.As<Json::Array>()) {
    for (auto& item : *array) FindNeeds(item, source, needs);
  } else if (auto* object = json.As<Json::Object>()) {
    for (auto& [key, value] : *object) {
      if (auto* text = value.As<std::string>(); text && !text->empty() && links.contains(key)) needs.emplace_back(*text, source);
      else FindNeeds(value, source, needs);
    }
  }
}

// Brings a reference into the form of an address, lower case and under Resources, so that it can
// be looked up among the owners.
std::string KeyOf(const std::string& path) {
  std::string key = LowerCase(path);
  return key.starts_with(Resources) ? key : Resources + key;
}

}  // namespace

Bundles::Bundles(const fs::path& content, const fs::path& cache, const std::string& toolHash, Mistakes& mistakes)
    : content(content), cache(cache), toolHash(toolHash), mistakes(mistakes) {
  common = ReadFile(content / "pictures/common.svg");
  // Keeps what lies between the start of the definitions and the closing tag, ready to be put into
  // other drawings.
  common = common.substr(common.find("<defs>"), common.find("</svg>") - common.find("<defs>"));
  book.SetPalette(ReadJsonFile(content / "art/palette.json", mistakes));
  for (auto* folder : {"art/recipes", "builtin/art/recipes"}) {
    for (auto& file : FilesIn(content / folder)) {
      try {
        book.Add(file.string(), ReadJsonFile(file, mistakes));
      } catch (const DataError& error) {
        // A broken recipe is noted and the rest are still read, so one run can report several.
        mistakes.Add(file, error);
      }
    }
  }
}

// Works in two rounds, because the map of names can be written only when the addresses are known.
// Pack makes and caches a bundle without the map; then its assets are written again with the map
// in front. The addresses returned don't include the map itself.
PackedBundle Bundles::PackBuiltin(const std::vector<Bundle::Asset>& more) {
  fs::path root = content / "builtin";
  std::vector<fs::path> files;
  for (auto* folder : {"art", "pictures", "templates", "data", "sounds"}) {
    for (auto& file : FilesIn(root / folder)) files.push_back(file);
  }
  PackedBundle packed = Pack("builtin", root, files, more);
  ResourcesAssetsMap map;
  // Cuts off the prefix by its length alone, so every address in this bundle has to begin with
  // Resources.
  for (auto& address : packed.addresses) map.names.push_back(address.substr(std::string_view(Resources).size()));
  Bundle bundle(std::move(packed.file));
  std::vector<Bundle::Asset> assets{{ResourcesAssetsMap::Address, WriteJson(map).Write()}};
  for (auto& name : bundle.Names()) assets.push_back({name, std::string(bundle.Find(name))});
  packed.file = Bundle::Write(assets);
  return packed;
}

std::vector<PackedBundle> Bundles::PackAll(std::map<std::string, std::vector<Bundle::Asset>> more) {
  Json plan = ReadJsonFile(content / "bundles.json", mistakes);
  std::map<std::string, std::vector<fs::path>> filesOf;
  std::vector<std::pair<std::string, std::string>> takers;  // path and bundle
  if (auto* object = plan.As<Json::Object>()) {
    for (auto& [bundle, paths] : *object) {
      // Creates the entry even if no file follows, so a bundle named in the plan is made in any
      // case.
      filesOf[bundle];
      for (auto& path : *paths.As<Json::Array>()) takers.emplace_back(*path.As<std::string>(), bundle);
    }
  }
  for (auto* folder : {"art/recipes", "pictures", "templates", "data", "sounds"}) {
    for (auto& file : FilesIn(content / folder)) {
      // Its definitions reach the drawings through common; it is no asset itself.
      if (file.filename() == "common.svg") continue;
      std::string path = fs::relative(file, content).string(), best;
      const std::string* taker = nullptr;
      for (auto& [start, bundle] : takers) {
        // The longest start wins, and it is compared as plain text: "pictures/a" also takes
        // "pictures/ab.svg".
        if (path.starts_with(start) && (!taker || start.size() > best.size())) best = start, taker = &bundle;
      }
      if (taker) filesOf[*taker].push_back(file);
      else mistakes.Add(file, "no bundle of bundles.json takes this file");
    }
  }
  // Adds bundles that consist of handed-over assets alone.
  for (auto& [name, assets] : more) filesOf[name];
  std::vector<PackedBundle> bundles;
  for (auto& [name, files] : filesOf) bundles.push_back(Pack(name, content, files, std::move(more[name])));
  return bundles;
}

// Hashes everything that goes in, returns the cached bundle if there is one, and otherwise sorts
// the files by their top folder into drawings, sounds and plain assets. The names that the assets
// refer to are collected along the way.
PackedBundle Bundles::Pack(const std::string& name, const fs::path& root, const std::vector<fs::path>& files,
                           std::vector<Bundle::Asset> assets) {
  // The same sources give the same bundle, and there is no need to make it again.
  std::string sources = toolHash + common;
  bool hasArt = false;
  for (auto& file : files) {
    // The path belongs to the hash because addresses are made from it: a renamed file gives
    // another bundle.
    sources += file.string() + "\n" + ReadFile(file);
    hasArt |= file.string().find("art/recipes") != std::string::npos;
  }
  if (hasArt) {
    for (auto& file : FilesIn(content / "art")) sources += ReadFile(file);  // recipes lean on each other
  }
  for (auto& asset : assets) sources += asset.name + "\n" + asset.bytes;
  std::string hash = Digest::Hex(Digest::Sha1(sources));
  // Noted for cached and new bundles alike, or ForgetOld would delete one that is still in use.
  used.insert(hash);
  if (fs::exists(cache / (hash + ".bundle"))) return Remember(name, hash);

  std::string head = name;
  std::replace(head.begin(), head.end(), '/', '_');
  bool isSites = name == "entity/build_process";
  Drawings drawings(isSites ? "Entities/build_process/build_process_new_x1_png" : "Pages/" + head, isSites, mistakes);
  PackedBundle packed;
  packed.name = name;
  std::vector<fs::path> sounds;
  // At this point the list holds only what the caller handed over; templates from files are
  // searched further down.
  for (auto& asset : assets) {
    if (asset.name.ends_with(".prefab") || asset.name.ends_with(".mat")) FindNeeds(Json::Parse(asset.bytes), asset.name, packed.needs);
  }
  for (auto& file : files) {
    std::string path = fs::relative(file, root).string();
    // For "pictures/Town/Tree.svg" the folder is "pictures", the address "Town/Tree.svg" and plain
    // "Town/Tree".
    std::string folder = path.substr(0, path.find('/')), address = path.substr(folder.size() + 1);
    std::string plain = address.substr(0, address.rfind('.'));
    if (folder == "art") drawings.AddRecipes(book, file.string());
    else if (folder == "pictures" && file.extension() == ".json") drawings.AddStickers(book, file, fs::path(address).parent_path(), common);
    else if (folder == "pictures") drawings.AddSvg(file, plain, common);
    else if (folder == "sounds") sounds.push_back(file);
    else if (folder == "data") assets.push_back({Resources + LowerCase(address), ReadFile(file)});
    else if (folder == "templates") {
      Json json = ReadJsonFile(file, mistakes);
      FindNeeds(json, file.string(), packed.needs);
      assets.push_back({Resources + LowerCase(plain) + ".prefab", json.Write()});
    }
  }
  for (auto& asset : drawings.Pack()) assets.push_back(std::move(asset));
  // Sized beforehand so that each task writes to a slot of its own, and the order stays that of
  // the files whichever ends first.
  std::vector<Bundle::Asset> played(sounds.size());
  InParallel(sounds.size(), [&](size_t i) {
    SoundFile sound = RenderSound(sounds[i], mistakes);
    played[i] = {Resources + LowerCase("Audio/Data/" + sounds[i].stem().string()) + sound.ending, std::move(sound.bytes)};
  });
  assets.insert(assets.end(), played.begin(), played.end());

  std::set<std::string> seen;
  for (auto& asset : assets) {
    packed.addresses.push_back(asset.name);
    if (!seen.insert(asset.name).second) mistakes.Add(name, "holds " + asset.name + " twice");
  }
  packed.file = Bundle::Write(assets);
  Json::Array needs;
  for (auto& [what, who] : packed.needs) needs.push_back(Json::Array{what, who});
  // With mistakes noted nothing is cached, or the next run would take the bundle from the cache
  // and not report them again.
  if (!mistakes.HasAny()) {
    // Written before the bundle, since the existence of the bundle is what Pack tests, and
    // Remember then reads both.
    WriteFile(cache / (hash + ".needs"), Json(needs).Write());
    WriteFile(cache / (hash + ".bundle"), packed.file);
  }
  return packed;
}

// To be called after all bundles are packed, as used grows with each Pack. A bundle and its needs
// share a stem and so stay or go together.
void Bundles::ForgetOld() const {
  for (auto& file : FilesIn(cache)) {
    if (!used.contains(file.stem().string())) fs::remove(file);
  }
}

// Restores what Pack would have returned. The addresses come from the bundle itself, the needs
// from the file beside it.
PackedBundle Bundles::Remember(const std::string& name, const std::string& hash) const {
  PackedBundle packed;
  packed.name = name;
  packed.file = ReadFile(cache / (hash + ".bundle"));
  packed.addresses = Bundle(packed.file).Names();
  Json needs = Json::Parse(ReadFile(cache / (hash + ".needs")));
  for (auto& need : *needs.As<Json::Array>()) {
    auto& pair = *need.As<Json::Array>();
    packed.needs.emplace_back(*pair[0].As<std::string>(), *pair[1].As<std::string>());
  }
  return packed;
}

void Bundles::CheckModels(const TableIndex& tables, const fs::path& tablesFolder) const {
  std::vector<std::string> names = book.Names();
  auto check = [&](const fs::path& file, const std::string& model, const TableIndex::Thing& thing, const std::string& near) {
    // The search halves its range, so it depends on the names being sorted.
    if (!std::binary_search(names.begin(), names.end(), model)) return mistakes.Add(file, "there is no picture of \"" + model + "\"", near);
    auto size = book.Read(model).size;
    if (size[0] != thing.width || size[1] != thing.height) mistakes.Add(file, model + " has another size in its recipe", near);
  };
  for (auto& [id, thing] : tables.entities) check(tablesFolder / thing.table, thing.model, thing, "<model>" + thing.model + "<");
  // A skin is measured against the entity it dresses, since its picture has to cover the same
  // ground.
  for (auto& [model, id] : tables.skins) {
    fs::path file = tablesFolder / "skins.xml";
    std::string near = "<Model>" + model + "<";
    if (auto dressed = tables.entities.find(id); dressed != tables.entities.end()) check(file, model, dressed->second, near);
    else mistakes.Add(file, "there is no entity " + std::to_string(id), near);
  }
}

// The game asks for an asset without its ending, and would find neither of two that differ in nothing else.
void Bundles::RefuseTwins(const std::vector<PackedBundle>& bundles) const {
  std::map<std::string, std::string> known;
  for (auto& bundle : bundles) {
    for (auto& address : bundle.addresses) {
      // "tree.png" and "tree.prefab" in one folder clash here, even across bundles. The first
      // stays known and later ones are reported against it.
      auto [twin, isNew] = known.try_emplace(address.substr(0, address.rfind('.')), address);
      if (!isNew) mistakes.Add(bundle.name, address + " has the same path as " + twin->second);
    }
  }
}

// First records who owns each address, then checks every need against that, and last follows the
// dependencies of each bundle to their end.
BundlesAssetsMap Bundles::Map(const std::vector<PackedBundle>& bundles, const PackedBundle& builtin) const {
  std::map<std::string, std::string> owners;  // by address, with and without its ending
  auto own = [&](const PackedBundle& bundle, const std::string& owner) {
    for (auto& address : bundle.addresses) owners[address] = owners[address.substr(0, address.rfind('.'))] = owner;
  };
  // An empty owner marks what needs no dependency. It goes first, so a bundle with the same
  // address takes its place.
  own(builtin, "");
  for (auto& bundle : bundles) own(bundle, bundle.name);
  RefuseTwins(bundles);

  std::map<std::string, std::set<std::string>> direct;
  auto check = [&](const PackedBundle& bundle) {
    for (auto& [what, who] : bundle.needs) {
      auto owner = owners.find(KeyOf(what));
      if (owner == owners.end()) mistakes.Add(who, "there is no \"" + what + "\"", "\"" + what + "\"");
      else if (!owner->second.empty() && owner->second != bundle.name) direct[bundle.name].insert(owner->second);
    }
  };
  check(builtin);
  for (auto& bundle : bundles) check(bundle);

  BundlesAssetsMap map;
  for (auto& bundle : bundles) {
    BundleDescr& descr = map.bundleDescrs.emplace_back();
    descr.name = bundle.name + ".ubndl";
    descr.hash = Bundle::HashOf(bundle.file);
    descr.size = uint32_t(bundle.file.size());
    descr.addressNames = bundle.addresses;
    std::set<std::string> all;
    std::vector<std::string> open(direct[bundle.name].begin(), direct[bundle.name].end());
    for (auto& dep : open) descr.directDeps.push_back(dep + ".ubndl");
    while (!open.empty()) {
      std::string dep = open.back();
      open.pop_back();
      // Skips the bundle itself and whatever was seen before, so circles come to an end. If A
      // needs B, B needs C and C needs A, then A gets B and C.
      if (dep == bundle.name || !all.insert(dep).second) continue;
      open.insert(open.end(), direct[dep].begin(), direct[dep].end());
    }
    for (auto& dep : all) descr.allDeps.push_back(dep + ".ubndl");
  }
  return map;
}
