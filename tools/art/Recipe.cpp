/*
 * Turns named JSON recipes into pictures. RecipeBook gathers recipes and palette colours; Read
 * merges a recipe with the one it builds on, resolves its colours and parses the result. The
 * Recipe can then be narrowed to its walls, roof, smoke or chosen movements, each as a changed
 * copy, and Draw puts its parts on a stage in order. The palette and any recipe named in "from"
 * must be in the book before Read is called.
 */
#include "tools/art/Recipe.h"

#include <algorithm>

#include "tools/art/Parts.h"

namespace {

using Put = void (*)(Stage&, const Part&);
// The keys are the words recipes use for a part. The map is sorted, so the message for an unknown
// kind lists them alphabetically.
const std::map<std::string, Put> kinds{{"house", PutHouse},         {"box", PutBox},
                                       {"chimney", PutChimney},     {"drum", PutDrum},
                                       {"awning", PutAwning},       {"flag", PutFlag},
                                       {"clock", PutClock},         {"dormer", PutDormer},
                                       {"sign", PutSign},           {"lot", PutLot},
                                       {"path", PutPath},           {"pool", PutPool},
                                       {"tree", PutTree},           {"pine", PutPine},
                                       {"bush", PutBush},           {"flowers", PutFlowers},
                                       {"rock", PutRock},           {"stump", PutStump},
                                       {"road", PutRoad},           {"fence", PutFence},
                                       {"lamp", PutLamp},           {"bench", PutBench},
                                       {"fountain", PutFountain},   {"car", PutCar},
                                       {"person", PutPerson},       {"scaffold", PutScaffold},
                                       {"crane", PutCrane},         {"rafters", PutRafters},
                                       {"cone", PutCone},           {"highway", PutHighway},
                                       {"rope", PutRope},           {"boat", PutBoat},
                                       {"gate", PutGate},           {"mailbox", PutMailbox},
                                       {"logs", PutLogs},           {"notes", PutNotes},
                                       {"parasol", PutParasol},     {"wheel", PutWheel},
                                       {"field", PutField},         {"crop", PutCrop},
                                       {"ramp", PutRamp},           {"swing", PutSwing},
                                       {"blanket", PutBlanket},     {"dust", PutDust},
                                       {"firework", PutFirework},   {"glow", PutGlow},
                                       {"flames", PutFlames},       {"fire_sign", PutFireSign},
                                       {"bulldozer", PutBulldozer}, {"spray", PutSpray},
                                       {"smoke", PutSmoke},         {"shine", PutShine},
                                       {"train", PutTrain},         {"water_bike", PutWaterBike},
                                       {"skier", PutSkier},         {"viaduct", PutViaduct},
                                       {"slope", PutSlope},         {"race_track", PutRaceTrack},
                                       {"telescope", PutTelescope}, {"music", PutMusic}};

}  // namespace

// The far corner is the near one plus the size: at {1, 2, 0} with size {2, 3, 1} it is {3, 5, 1}.
Box Part::Bounds(double w, double d, double h) const {
  Spot low{At(0), At(1), At(2)};
  return {low, {low.x + Size(0, w), low.y + Size(1, d), low.z + Size(2, h)}};
}

void PutOn(Stage& stage, const Part& part, const Recipe& recipe) {
  auto kind = kinds.find(part.part);
  if (kind == kinds.end()) {
    std::string known;
    for (auto& [name, put] : kinds) known += (known.empty() ? "" : ", ") + name;
    throw DataError("part", "\"" + part.part + "\" is none of " + known);
  }
  Part one = part;
  if (one.at.empty()) one.at = {0, 0, 0};
  if (one.part == "lot" && one.size.empty()) one.size = recipe.size;
  // A place given as x and y only gets height 0, and the loop below can step along any of the
  // three axes.
  one.at.resize(3);
  // With at {1, 0}, step {2} and count 3 the copies stand at x 1, 3 and 5. A count of 0 draws
  // nothing.
  for (int i = 0; i < part.count; ++i) {
    kind->second(stage, one);
    for (size_t axis = 0; axis < part.step.size() && axis < 3; ++axis) one.at[axis] += part.step[axis];
    ++one.seed;
  }
}

// Only the parts are thinned out; size and scale stay, so the pictures of different selections fit
// over each other.
Recipe Recipe::Only(std::initializer_list<std::string_view> moves) const {
  Recipe some = *this;
  std::erase_if(some.parts, [&](const Part& part) { return std::ranges::count(moves, part.moves) == 0; });
  return some;
}

// Chimneys and dormers begin high above the ground.
static bool IsOnRoof(const Part& part) { return part.part != "house" && part.At(2) > 0.5; }

// Houses stay at any height but lose their top. Together with Roof this covers every part: houses
// go to both, raised parts only to the roof, the rest only here.
Recipe Recipe::Walls() const {
  Recipe walls = *this;
  std::erase_if(walls.parts, IsOnRoof);
  for (auto& part : walls.parts) {
    if (part.part == "house") part.top = "none";
  }
  return walls;
}

Recipe Recipe::Roof() const {
  constexpr double thin = 0.02;
  Recipe roof = *this;
  std::erase_if(roof.parts, [](const Part& part) { return part.part != "house" && !IsOnRoof(part); });
  for (auto& part : roof.parts) {
    if (part.part != "house") continue;
    // The house shrinks to a sliver just under its old top, so the roof keeps its height: from 0
    // with height 1.1 it now spans 1.08 to 1.1. This must come before the new size, which
    // overwrites the height read here.
    part.at = {part.At(0), part.At(1), part.At(2) + part.Size(2, 1.1) - thin};
    part.size = {part.Size(0, 2.1), part.Size(1, 1.9), thin};
    part.floors = 1, part.columns.reset(), part.door.reset();
    part.style = "", part.windows = "none";
  }
  return roof;
}

Recipe Recipe::Smoke() const {
  Recipe smoke = *this;
  std::erase_if(smoke.parts, [](const Part& part) { return part.part != "chimney"; });
  for (auto& part : smoke.parts) {
    part.part = "smoke";
    // Smoke starts from the middle of the chimney's top: a chimney at {1, 1, 1} sized 0.2 by 0.2
    // by 0.55 gives {1.1, 1.1, 1.55}.
    part.at = {part.At(0) + part.Size(0, 0.2) / 2, part.At(1) + part.Size(1, 0.2) / 2, part.At(2) + part.Size(2, 0.55)};
    part.scale = 1.2;
    part.color.reset();
  }
  smoke.frames = 16, smoke.speed = 12;
  return smoke;
}

Picture Recipe::Draw(Facing facing, int frame) const {
  double width = size.at(0), depth = size.at(1);
  Stage stage(width, depth, facing, scale);
  for (size_t i = 0; i < parts.size(); ++i) {
    try {
      Part part = parts[i];
      // The turn grows by a fraction of the run, so frame 4 of 16 adds 0.25. It is set on a copy
      // because the recipe is shared by all frames.
      part.turn += double(frame) / frames;
      PutOn(stage, part, *this);
    } catch (const DataError& error) {
      // Wrapping the error adds the part's index, so the message leads to the right entry of the
      // recipe.
      throw DataError("parts[" + std::to_string(i) + "]", error.what());
    }
  }
  // The cell below is counted on the turned ground, so the sides must trade places first.
  if (stage.IsTurned()) std::swap(width, depth);
  // An odd side is centred on its cell, an even one has one more cell before it than after.
  Spot cell{double(int(width) / 2), double(int(depth) / 2)};
  // Half a cell moves the spot from the cell's corner to its middle, on a side of 3 from 1 to 1.5.
  if (isCentred) cell.x += 0.5, cell.y += 0.5;
  return stage.Develop(cell);
}

void RecipeBook::SetPalette(const Json& colors) {
  auto* object = colors.As<Json::Object>();
  if (!object) throw DataError("", "expected an object of colours");
  for (auto& [name, color] : *object) {
    Tint tint;
    // The tint is thrown away; reading it only checks the colour. The palette keeps the text,
    // since Color puts it back into JSON. A name set again replaces the earlier colour.
    ReadJson(color, tint, Path{nullptr, name});
    palette[name] = *color.As<std::string>();
  }
}

void RecipeBook::Add(const std::string& file, const Json& added) {
  auto& names = files[file];
  auto* object = added.As<Json::Object>();
  if (!object) throw DataError("", "expected an object of recipes");
  for (auto& [name, recipe] : *object) {
    if (!recipe.As<Json::Object>()) throw DataError(name, "expected an object");
    // Names are unique across all files. Emplace leaves the first recipe in place when a second
    // one claims its name.
    if (!recipes.emplace(name, recipe).second) throw DataError(name, "there is another recipe of this name");
    names.push_back(name);
  }
}

std::vector<std::string> RecipeBook::Names() const {
  std::vector<std::string> names;
  for (auto& [name, recipe] : recipes) names.push_back(name);
  return names;
}

// Resolves "from" by recursion: the base comes back whole, then this recipe's own keys go over it.
// The result has no "from" left. Add has made sure that each recipe is an object.
Json RecipeBook::Whole(const std::string& name) const {
  auto found = recipes.find(name);
  if (found == recipes.end()) throw DataError("from", "there is no recipe \"" + name + "\"");
  const Json::Object& own = *found->second.As<Json::Object>();
  const Json* from = own.Find("from");
  if (!from) return own;

  auto* before = from->As<std::string>();
  if (!before || *before == name) throw DataError("from", "expected the name of another recipe");
  Json whole = Whole(*before);
  Json::Object& object = *whole.As<Json::Object>();
  for (auto& [key, value] : own) {
    if (key == "from") continue;
    // Find gives a const pointer, but the object belongs to the local whole, so it may be changed.
    Json* old = const_cast<Json*>(object.Find(key));
    if (key == "colors" && old) {
      // Colours merge one by one, so a recipe can repaint just the walls and keep the base's other
      // colours.
      for (auto& [colorName, color] : *value.As<Json::Object>()) (*old->As<Json::Object>())[colorName] = color;
    } else if (key == "add" && old) {
      // Own additions follow the base's. A recipe that replaces "parts" still inherits the base's
      // "add".
      for (auto& part : *value.As<Json::Array>()) old->As<Json::Array>()->push_back(part);
    } else {
      object[key] = value;
    }
  }
  return whole;
}

// "$wall" is what the recipe calls so, "brick" what the palette does.
void RecipeBook::Color(Json& json, const Json::Object& colors) const {
  auto* text = json.As<std::string>();
  if (!text) return;
  if (text->starts_with("$")) {
    const Json* own = colors.Find(text->substr(1));
    if (!own || !own->As<std::string>()) throw DataError("colors", "there is no colour \"" + text->substr(1) + "\"");
    json = *own;
    // The assignment has replaced the string that text pointed to, so it is fetched again. "$wall"
    // may thus lead to "brick" and on to the palette's colour.
    text = json.As<std::string>();
  }
  // A text the palette doesn't know stays as it is, which lets "#f2b632" through.
  if (auto found = palette.find(*text); found != palette.end()) json = found->second;
}

Recipe RecipeBook::Read(const std::string& name) const {
  Json whole = Whole(name);
  Json::Object& object = *whole.As<Json::Object>();
  Json::Object colors;
  if (auto* own = object.Find("colors")) colors = *own->As<Json::Object>();
  Json::Array parts;
  // Additions come after the parts, so they are also put on the stage later.
  for (auto* key : {"parts", "add"}) {
    if (auto* list = object.Find(key); list && list->As<Json::Array>())
      parts.insert(parts.end(), list->As<Json::Array>()->begin(), list->As<Json::Array>()->end());
  }
  for (auto& part : parts) {
    auto* fields = part.As<Json::Object>();
    if (!fields) throw DataError("parts", "expected objects");
    for (auto* key : {"color", "trim", "roof"}) {
      // The lookup comes first because indexing alone would create the missing field.
      if (fields->Find(key)) Color((*fields)[key], colors);
    }
  }
  object["parts"] = std::move(parts);
  Recipe recipe;
  ReadJson(whole, recipe);
  // Draw reads both sides with at(), so exactly two numbers are demanded here.
  if (recipe.size.size() != 2) throw DataError("size", "expected width and depth");
  return recipe;
}
