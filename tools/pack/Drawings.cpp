/*
 * Collects drawings from recipes, SVG files and sticker lists, and packs them on shared pages with
 * the sprites, meshes and templates that refer to them. The Add methods only queue work: a Drawing
 * with a callback that paints it, or a clip. Pack runs the callbacks in parallel, redraws small
 * thumbnails larger, lays out the atlas and only then writes the assets, which need the final
 * places. Some callbacks keep a pointer to this object or a reference to the recipe book, so both
 * must stay alive and in place until Pack is done. Data errors while drawing are noted as
 * mistakes, and the other drawings go on.
 */
#include "tools/pack/Drawings.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <pugixml.hpp>
#include <sstream>
#include <utility>

#include "engine/draw/PackedBitmap.h"
#include "tools/pack/Atlas.h"

namespace {

// How the pieces of roads and fences are called, by the sides on which they go on.
const std::vector<std::string> roadJoins{"_close", "_t_ne",     "_t_se",     "_nw_t",     "_sw_t",     "_sw_se", "_sw_nw", "_sw_ne",
                                         "_nw_ne", "_sw_nw_se", "_nw_ne_se", "_sw_ne_se", "_sw_nw_ne", "_x",     "_ne_se", "_nw_se"};
const std::vector<std::string> fenceJoins{"_nw_se", "_ne_sw", "_sw_se", "_nw_ne",    "_nw_ne_se", "_nw_ne_sw",
                                          "_x",     "_ne_se", "_nw_sw", "_ne_se_sw", "_nw_se_sw"};

}  // namespace

// Copies a surface into rows without gaps, in the order red, green, blue, alpha. The values
// themselves are not changed, so colours stay multiplied by their alpha as cairo keeps them.
static Bitmap BitmapOf(cairo_surface_t* surface) {
  // Cairo may still hold back drawing; the bytes are only complete after a flush.
  cairo_surface_flush(surface);
  Bitmap bitmap{cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface), {}};
  bitmap.pixels.resize(size_t(bitmap.width) * bitmap.height * 4);
  const unsigned char* from = cairo_image_surface_get_data(surface);
  size_t rowSize = size_t(bitmap.width) * 4, stride = size_t(cairo_image_surface_get_stride(surface));
  for (size_t i = 0; i < bitmap.pixels.size(); i += 4) {
    // Rows of a surface can be padded, so the row and the column are computed apart: with a width
    // of 3, byte 12 is the start of row 1 and is read at one stride.
    const unsigned char* pixel = from + i / rowSize * stride + i % rowSize;  // blue, green, red, alpha
    for (int part : {0, 1, 2, 3}) bitmap.pixels[i + part] = pixel[part == 3 ? 3 : 2 - part];
  }
  return bitmap;
}

std::string PictureFile(cairo_surface_t* surface) { return PackBitmap(BitmapOf(surface)); }

// With colours and shapes that all pictures share.
static std::string WithCommon(std::string text, const std::string& common) {
  // Goes right behind the opening svg tag, so the shared definitions stand inside the root and
  // before the picture's own content.
  return text.insert(text.find('>', text.find("<svg")) + 1, common);
}

// Fits the document into the given size. On failure it notes the mistake and still returns the
// paint, blank or partly drawn, so that callers need no case of their own.
static Paint RenderSvg(const std::string& text, const fs::path& file, int width, int height, Mistakes& mistakes) {
  Paint paint(width, height);
  GError* error = nullptr;
  auto* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
  RsvgRectangle area{0, 0, double(width), double(height)};
  if (!handle || !rsvg_handle_render_document(handle, paint.Pen(), &area, &error)) {
    mistakes.Add(file, error->message);
    g_error_free(error);
  }
  if (handle) g_object_unref(handle);
  return paint;
}

std::string PngOfSvg(const fs::path& file, const std::string& common, int width, int height, Mistakes& mistakes) {
  auto png = BitmapOf(RenderSvg(WithCommon(ReadFile(file), common), file, width, height, mistakes).Sheet()).EncodePng();
  return {png.begin(), png.end()};
}

std::string LowerCase(std::string text) {
  // The cast matters: tolower is undefined for negative values, which a plain char can have for
  // bytes above 127.
  for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return text;
}

void Drawings::AddRecipes(const RecipeBook& book, const fs::path& file) {
  for (auto& name : book.NamesOf(file)) {
    // Caught inside the loop, so that one bad recipe doesn't keep the others of the file from
    // being added.
    try {
      AddRecipe(book, file, name);
    } catch (const DataError& error) {
      mistakes.Add(file, name + ": " + error.what(), "\"" + name + "\"");
    }
  }
}

// The first matching case decides: joined pieces, then ground, units, clips, and last buildings
// without or with facings. A recipe with both joins and a speed is therefore treated as joined
// pieces.
void Drawings::AddRecipe(const RecipeBook& book, const fs::path& file, const std::string& name) {
  Recipe recipe = book.Read(name);
  if (recipe.parts.empty()) return;  // has yet to be drawn: the game shows the tiles of its ground
  // Holds references to the arguments of this call, so it must not be kept after AddRecipe
  // returns. The draw callback inside owns its copy of the recipe and can run later.
  Adder add = [&](std::vector<std::string> names, Recipe shown, Facing facing) -> Drawing& {
    Drawing& drawing = drawings.emplace_back();
    drawing.file = file, drawing.source = name, drawing.names = std::move(names);
    drawing.scale = float(shown.scale);
    drawing.isOnMap = true;
    drawing.draw = [shown = std::move(shown), facing](Drawing& self) mutable {
      // Scale and frame are read from the drawing when it is painted, not when it is queued.
      // AddUnit sets the frame after adding, and DrawSmallThumbs reuses the same callback at
      // another scale.
      shown.scale = self.scale;
      Render(self, shown.Draw(facing, self.frame));
    };
    return drawing;
  };
  if (!recipe.joins.empty()) {
    bool isFence = recipe.joins == "fence";
    for (auto& join : isFence ? fenceJoins : roadJoins) {
      Recipe piece = recipe;
      // Two endings don't spell out their sides: "_x" goes on in all four, "_close" in none.
      std::string sides = join == "_x" ? "_ne_nw_se_sw" : join == "_close" ? "" : join;
      for (auto& part : piece.parts) part.style += sides;
      auto& drawing = add({name + join}, std::move(piece), Facing::sw);
      // The straight piece stands for the whole kind in the shop and is also found under the name
      // ending in "_se".
      if (join == "_nw_se") drawing.thumb = name, drawing.names.push_back(name + "_se");
    }
  } else if (recipe.unit == "ground") {
    add({name + "_ground"}, recipe, Facing::sw).thumb = name;
  } else if (!recipe.unit.empty()) {
    AddUnit(recipe, name, add);
  } else if (recipe.speed > 0) {
    clips.push_back({name, recipe});
  } else if (recipe.facings.empty()) {
    std::vector<std::string> names{name, name + "_se"};
    // For sites the recipe's own other names replace the "_se" one.
    if (isSites) names = {name}, names.insert(names.end(), recipe.names.begin(), recipe.names.end());
    AddBuilding(recipe, name, std::move(names), Facing::sw, add);
  } else {
    for (Facing facing : recipe.facings) {
      std::string side = "_" + std::string(NameOf(facing));
      AddBuilding(recipe, name, {name + side}, facing, add);
      // Homes are drawn as a whole and also as separate walls and roof, per side. Smoke becomes a
      // clip, and only if the recipe has any.
      if (!recipe.isHome) continue;
      add({name + "_walls" + side}, recipe.Walls(), facing);
      add({name + "_roof" + side}, recipe.Roof(), facing);
      if (Recipe smoke = recipe.Smoke(); !smoke.parts.empty()) clips.push_back({name + "_smoke" + side, std::move(smoke), facing});
    }
  }
}

// What moves is drawn apart: as animations, and once as it stands still, for those who have switched them off.
void Drawings::AddBuilding(const Recipe& recipe, const std::string& name, std::vector<std::string> names, Facing facing, const Adder& add) {
  // Only the sw side makes a thumbnail, otherwise several sides would write the same names.
  // Recipes without facings are passed in as sw and so get one too.
  std::string thumb = facing == Facing::sw ? name : "";
  // Nothing to animate: one drawing is enough. The filter still matters for a recipe marked as
  // still, whose parts that move only while "working" are left out.
  if (recipe.isStill || std::ranges::all_of(recipe.parts, [](auto& part) { return part.moves.empty(); })) {
    add(std::move(names), recipe.Only({"", "always"}), facing).thumb = thumb;
    return;
  }

  bool isForAllSides = recipe.facings.empty();
  for (auto [moves, ending] : {std::pair("always", "_anim"), std::pair("working", "_anim_work")}) {
    // A recipe "mill" without facings gives "mill_anim_se", with "mill_anim_sw" as a second
    // template for the same clip. With facings, each side has its own clip.
    ClipDrawing clip{name + ending + (isForAllSides ? "_se" : "_" + std::string(NameOf(facing))), recipe.Only({moves}), facing};
    if (clip.recipe.parts.empty()) continue;
    // MakeClip writes a template for each of these names, so the building's own ones must not
    // reach it.
    clip.recipe.names.clear();
    if (isForAllSides) clip.recipe.names = {name + ending + "_sw"};
    clip.recipe.speed = 12;
    // A single frame would not move. Sixteen at 12 frames a second make a loop of 1.33 seconds.
    if (recipe.frames == 1) clip.recipe.frames = 16;
    clips.push_back(std::move(clip));
  }

  // Parts that always move are missing from the still picture, so their first frame is drawn
  // separately and tied to it. Parts that move only while working need no such frame.
  bool hasFirstFrame = !recipe.Only({"always"}).parts.empty();
  auto& still = add(std::move(names), recipe.Only({""}), facing);
  if (!hasFirstFrame) {
    still.thumb = thumb;
    return;
  }
  // The index that the next add will take, so it must be set just before it. Zero can mean "none",
  // because the still picture itself always comes earlier in the list.
  still.firstFrame = drawings.size();
  // Has no name and so no sprite or template of its own; it only gets a place on a page, which the
  // template of the still picture refers to.
  add({}, recipe.Only({"always"}), facing).isMirrored = !isForAllSides && facing == Facing::sw;
  // The thumbnail needs both halves in one picture, so they are drawn once more together, again
  // without a name.
  if (!thumb.empty()) add({}, recipe.Only({"", "always"}), facing).thumb = thumb;
}

// The pictures of a car that turns around, or of a walker seen from before and from behind, and the template that shows
// them.
void Drawings::AddUnit(const Recipe& recipe, const std::string& name, const Adder& add) {
  bool isCar = recipe.unit != "walker";
  Json::Object pictures;
  for (const std::string& side : isCar ? std::vector<std::string>{"rotationAnim"} : std::vector<std::string>{"south", "north", "idle"}) {
    Recipe turned = recipe;
    // "south" and a car's "rotationAnim" keep the styles that the recipe gives.
    if (side == "north" || side == "idle") {
      for (auto& part : turned.parts) part.style = side;
    }
    Json::Array frames;
    for (int frame = 0; frame < (side == "idle" ? 1 : recipe.frames); ++frame) {
      // Numbers below 10 get a leading zero, as in "Units/NAME_south_03".
      std::string picture = "Units/" + name + (isCar ? "" : "_" + side) + (frame < 10 ? "_0" : "_") + std::to_string(frame);
      auto& drawing = add({picture}, turned, Facing::sw);
      // Off the map, so AssetsOf writes a plain sprite and no mesh or template; the template for
      // the whole unit is made below.
      drawing.isOnMap = false, drawing.frame = frame;
      frames.push_back(picture);
    }
    pictures[side] = std::move(frames);
  }
  if (recipe.unit == "ride") return;  // whoever moves it shows it
  Json::Object components, renderer, whole;
  // Must be read before the pictures are moved into the behaviour below. It also relies on at
  // least one frame per side.
  renderer["sprite"] = *pictures.begin()->value.As<Json::Array>()->front().As<std::string>();
  components["SpriteRenderer"] = std::move(renderer);
  if (isCar) {
    components["CarBehaviour"] = std::move(pictures);
  } else {
    Json::Object walker;
    walker["walk"] = std::move(pictures);
    components["PedestrianBehaviour"] = std::move(walker);
  }
  whole["components"] = std::move(components);
  templates.push_back({Resources + LowerCase("Prefabs/Map/Characters/" + name) + ".prefab", Json(std::move(whole)).Write()});
}

// Turns pixels counted from the top into values with y upwards: the pivot as a fraction of the
// picture, the outline in units around the pivot. For 200 by 100 pixels, a pivot at (100, 80) and
// scale 2, the pivot becomes (0.5, 0.2) and an outline dot at (120, 30) becomes (10, 25).
void Drawings::Render(Drawing& drawing, Picture picture) {
  double scale = drawing.scale, width = picture.paint.Width(), height = picture.paint.Height();
  drawing.pivot = {picture.pivot.x / width, 1 - picture.pivot.y / height};
  for (auto& dot : picture.outline) drawing.outline.push_back({(dot.x - picture.pivot.x) / scale, (picture.pivot.y - dot.y) / scale});
  drawing.paint = std::move(picture.paint);
}

// Icons keep the size that their file gives them. "data-border" on the root names the parts that don't stretch: left,
// bottom, right, top; "data-scale" the pixels for one unit, if two are too many, "data-alone" a picture that materials use,
// "data-names" other paths by which it is known. What all icons share, such as their gradients, stands in the common file.
void Drawings::AddSvg(const fs::path& file, const std::string& address, const std::string& common) {
  std::string text = ReadFile(file);
  pugi::xml_document document;
  if (auto result = document.load_string(text.c_str()); !result) {
    int line = 1 + int(std::count(text.begin(), text.begin() + result.offset, '\n'));
    return mistakes.Add(file.string() + ":" + std::to_string(line), result.description());
  }
  auto root = document.child("svg");
  Drawing& drawing = drawings.emplace_back();
  drawing.file = file, drawing.names = {address};
  // Without the attribute the stream is empty, the reads fail and the border keeps its initial
  // values.
  std::stringstream border(root.attribute("data-border").value());
  border >> drawing.border.x >> drawing.border.y >> drawing.border.z >> drawing.border.w;
  if (auto pivot = root.attribute("data-pivot")) std::stringstream(pivot.value()) >> drawing.pivot.x >> drawing.pivot.y;
  int width = root.attribute("width").as_int(), height = root.attribute("height").as_int();
  if (width <= 0 || height <= 0) return mistakes.Add(file, "the picture has no width and height", "<svg");
  drawing.scale = root.attribute("data-scale").as_float(2);
  drawing.isAlone = root.attribute("data-alone").as_bool();
  std::stringstream others(root.attribute("data-names").value());
  for (std::string name; others >> name;) drawing.names.push_back(name);
  text = WithCommon(std::move(text), common);

  drawing.draw = [this, text, width, height](Drawing& self) {
    // A width of 64 at scale 2 is painted 128 pixels wide; AssetsOf divides by the scale again, so
    // the sprite still measures 64 units.
    self.paint = RenderSvg(text, self.file, int(float(width) * self.scale), int(float(height) * self.scale), mistakes);
  };
}

// White all around the shape, or only the gap that it leaves.
static Paint CutOut(const Paint& shown, double size, bool isGap) {
  constexpr double edge = 9;
  // The smaller ratio keeps the proportions and leaves the edge free on each side. With size 380
  // there are 362 pixels for the picture: one of 724 by 362 is halved to 362 by 181, and the
  // result is 380 by 199.
  double scale = std::min((size - 2 * edge) / shown.Width(), (size - 2 * edge) / shown.Height());
  Paint small(int(std::ceil(shown.Width() * scale)), int(std::ceil(shown.Height() * scale)));
  cairo_scale(small.Pen(), scale, scale);
  cairo_set_source_surface(small.Pen(), shown.Sheet(), 0, 0);
  cairo_paint(small.Pen());
  Paint shape(small.Width(), small.Height());  // without its soft shadow
  for (int y = 0; y < small.Height(); ++y) {
    for (int x = 0; x < small.Width(); ++x) {
      // Fainter pixels are dropped and the rest count as solid, which gives the rim a hard outline
      // to follow.
      if (small.AlphaAt(x, y) < 140) continue;
      cairo_rectangle(shape.Pen(), x, y, 1, 1);
    }
  }
  cairo_fill(shape.Pen());

  Paint cut(small.Width() + int(2 * edge), small.Height() + int(2 * edge));
  // Thickens the shape by `reach` pixels: it is stamped 24 times around a circle, 15 degrees
  // apart, and once in the middle. Later stamps cover earlier ones, so the widest must come first.
  // A reach beyond the edge would be cut off at the border.
  auto stamp = [&](double reach, Tint tint) {
    cairo_set_source_rgb(cut.Pen(), tint.r, tint.g, tint.b);
    for (int i = 0; i < 24; ++i) {
      double angle = i * M_PI / 12;
      cairo_mask_surface(cut.Pen(), shape.Sheet(), edge + reach * std::cos(angle), edge + reach * std::sin(angle));
    }
    cairo_mask_surface(cut.Pen(), shape.Sheet(), edge, edge);
  };
  if (isGap) {
    stamp(4, {0.8, 0.72, 0.53});
    stamp(0, {0.91, 0.87, 0.76});
    return cut;
  }
  // The reaches are 8 and 6.5, so a darker line of 1.5 pixels stays visible around the white.
  stamp(edge - 1, {0.85, 0.82, 0.76});
  stamp(edge - 2.5, {1, 1, 1});
  // The picture itself goes on top, soft shadow included.
  cairo_set_source_surface(cut.Pen(), small.Sheet(), edge, edge);
  cairo_paint(cut.Pen());
  return cut;
}

// Buildings and friends as stickers, and the gaps that wait for them. The file says which recipe or picture each one shows.
void Drawings::AddStickers(const RecipeBook& book, const fs::path& file, const std::string& folder, const std::string& common) {
  constexpr double size = 380;
  Json list = ReadJsonFile(file, mistakes);
  auto* stickers = list.As<Json::Object>();
  if (!stickers) return;
  for (auto& [name, shown] : *stickers) {
    std::string source = shown.As<std::string>() ? *shown.As<std::string>() : "";
    for (bool isGap : {false, true}) {
      Drawing& drawing = drawings.emplace_back();
      drawing.file = file, drawing.source = name;
      drawing.names = {folder + "/" + name + (isGap ? "_gap" : "")};
      drawing.scale = 1;
      drawing.draw = [this, &book, source, common, isGap](Drawing& self) {
        if (!source.ends_with(".svg")) {
          Recipe shown = book.Read(source);
          // A recipe of size 2 is drawn at twice its scale, one of size 8 at half.
          shown.scale *= 4 / shown.size[0];  // a lamp gets the room of a house
          self.paint = CutOut(shown.Draw(Facing::sw).paint, size, isGap);
          return;
        }
        // Paths in the list are relative to the list's own folder.
        fs::path picture = self.file.parent_path() / source;
        self.paint = CutOut(RenderSvg(WithCommon(ReadFile(picture), common), picture, int(size), int(size), mistakes), size, isGap);
      };
    }
  }
}

std::vector<Bundle::Asset> Drawings::Pack() {
  std::vector<Bundle::Asset> assets = PackPictures();
  std::vector<std::vector<Bundle::Asset>> played(clips.size());
  // Each job writes only to its own slot, so the order of the assets doesn't depend on which clip
  // is finished first.
  InParallel(clips.size(), [&](size_t i) { played[i] = MakeClip(clips[i]); });
  for (auto& clip : played) assets.insert(assets.end(), clip.begin(), clip.end());
  return assets;
}

// Paints the drawings from index `first` to the end. The list must not grow meanwhile, as the jobs
// hold references into it.
void Drawings::DrawFrom(size_t first) {
  InParallel(drawings.size() - first, [&](size_t i) {
    Drawing& drawing = drawings[first + i];
    try {
      drawing.draw(drawing);
    } catch (const DataError& error) {
      mistakes.Add(drawing.file, drawing.source + ": " + error.what(), "\"" + drawing.source + "\"");
    }
  });
}

// How much larger than drawn the cards of the shop show it.
static double GrowthOnCard(const Paint& paint) { return 220.0 / std::max(paint.Width(), paint.Height()); }

// A card shows a bush as large as a house, which would be a blur. Larger pictures come last, on pages that the map doesn't need.
void Drawings::DrawSmallThumbs() {
  // Taken before the loop, which appends to the list: the new drawings are not examined again, and
  // DrawFrom starts exactly at them.
  size_t all = drawings.size();
  for (size_t i = 0; i < all; ++i) {
    double growth = GrowthOnCard(drawings[i].paint);
    // A longer side of 100 pixels would grow 2.2 times and is redrawn; one of 200 grows only 1.1
    // times and keeps its thumbnail.
    if (drawings[i].thumb.empty() || growth < 1.5) continue;
    Drawing& large = drawings.emplace_back();
    // Looked up after the list has grown, so that it holds even if growing moves the elements.
    Drawing& small = drawings[i];
    large.file = small.file, large.source = small.source, large.draw = small.draw, large.frame = small.frame;
    // Moved, not copied, so that only the large drawing writes the thumbnails.
    large.thumb = std::exchange(small.thumb, "");
    // Brings the longer side to about 220 pixels, the size of a card.
    large.scale = small.scale * float(growth);
    // Needed although it is never placed: AssetsOf stops before the thumbnails for anything not on
    // the map. Without names it gets no template.
    large.isOnMap = true;
  }
  DrawFrom(all);
}

std::vector<Bundle::Asset> Drawings::PackPictures() {
  if (drawings.empty()) return {};
  DrawFrom(0);
  // Needs the finished paints, whose sizes decide which thumbnails are redrawn.
  DrawSmallThumbs();

  std::vector<Bundle::Asset> alone;
  // Has to happen before the sizes are gathered, because from there on drawings, sizes and places
  // share one index.
  std::erase_if(drawings, [&](Drawing& drawing) {
    if (drawing.isAlone) alone.push_back({Resources + LowerCase(drawing.names.front()) + ".png", PictureFile(drawing.paint.Sheet())});
    return drawing.isAlone;
  });

  std::vector<Atlas::Size> sizes;
  std::vector<std::string> groups;  // recipes of one file, icons of one folder
  for (auto& drawing : drawings) {
    sizes.push_back({drawing.paint.Width(), drawing.paint.Height()});
    groups.push_back(drawing.source.empty() ? drawing.file.parent_path() : drawing.file);
  }
  Atlas atlas = isSites ? Atlas(sizes) : Atlas(sizes, groups);

  // The pages take the first entries, in the order of their numbers, so that placeOf can find a
  // page's name by its index. Other assets may only be added behind them.
  std::vector<Bundle::Asset> assets(atlas.pages.size());
  InParallel(atlas.pages.size(), [&](size_t page) {
    Paint sheet(atlas.pages[page].width, atlas.pages[page].height);
    for (size_t i = 0; i < drawings.size(); ++i) {
      if (atlas.places[i].page != int(page)) continue;
      cairo_set_source_surface(sheet.Pen(), drawings[i].paint.Sheet(), atlas.places[i].x, atlas.places[i].y);
      cairo_paint(sheet.Pen());
    }
    // Sites count "", "_1", "_2"; the others start with "_0".
    std::string number = isSites && page == 0 ? "" : "_" + std::to_string(page);
    assets[page] = {Resources + LowerCase(pages) + number + ".png", PictureFile(sheet.Sheet())};
  });

  auto placeOf = [&](size_t i) {
    auto [page, x, y] = atlas.places[i];
    return Place{assets[size_t(page)].name, atlas.pages[size_t(page)], x, y};
  };
  for (size_t i = 0; i < drawings.size(); ++i) {
    // Zero stands for a drawing without a first frame, which then passes an empty object.
    size_t first = drawings[i].firstFrame;
    for (auto& asset : AssetsOf(drawings[i], placeOf(i), first ? FirstFrameOf(drawings[first], placeOf(first)) : Json::Object()))
      assets.push_back(std::move(asset));
  }
  assets.insert(assets.end(), templates.begin(), templates.end());
  assets.insert(assets.end(), alone.begin(), alone.end());
  return assets;
}

// The sprites, thumbnails and templates that show a drawing.
std::vector<Bundle::Asset> Drawings::AssetsOf(const Drawing& drawing, const Place& place, const Json::Object& firstFrame) const {
  std::vector<Bundle::Asset> assets;
  int width = drawing.paint.Width(), height = drawing.paint.Height();
  auto addSprite = [&](const std::string& name, double shrink, Vector2 pivot) {
    Json::Object json;
    json["page"] = place.page;
    json["area"] = Json::Array{place.x, place.y, width, height};
    json["size"] = Numbers({width * shrink, height * shrink});
    json["pivot"] = Numbers({pivot.x, pivot.y});
    if (drawing.border != Vector4(0)) json["border"] = Numbers({drawing.border.x, drawing.border.y, drawing.border.z, drawing.border.w});
    assets.push_back({Resources + LowerCase(name) + ".png", Json(std::move(json)).Write()});
  };
  for (auto& name : drawing.names) addSprite(name, 1 / drawing.scale, drawing.pivot);
  if (!drawing.isOnMap) return assets;
  if (!drawing.thumb.empty()) {
    double fits = GrowthOnCard(drawing.paint);
    // The longer side measures 220 here, 88 for the small preview and 110 for the quest icon.
    for (auto* ending : {"_thumb", "_thumb_bingo", "_thumb_replace"}) addSprite(drawing.thumb + ending, fits, {0.5f, 0.5f});
    addSprite(drawing.thumb + "_preview_small", fits / 2.5, {0.5f, 0.5f});
    addSprite("Sprite/Icons/" + drawing.thumb + "_thumb", fits / 2, {0.5f, 0.5f});  // for quests
  }

  Vector4 corners = CornersOf(drawing, place);
  // Made once, since the names of a drawing share the same template text.
  std::string shown = isSites ? "" : TemplateOf(drawing, place.page, corners, firstFrame);
  for (auto& name : drawing.names) {
    if (isSites) {
      // "mill_frame3" goes into the folder "mill". A name without "_frame" is used whole.
      std::string folder = Resources + ("entities/build_process/" + name.substr(0, name.rfind("_frame"))) + "/";
      assets.push_back({folder + name + ".asset", MeshOf(drawing, corners).Write()});
      assets.push_back({folder + "paths/" + name + ".asset", OutlineOf(drawing).Write()});
    } else {
      assets.push_back({Resources + LowerCase(name) + "_pref.prefab", shown});
    }
  }
  return assets;
}

// Left, bottom, right and top as fractions of the page, counted from below, while the atlas counts
// from above. A picture of 200 by 100 at (100, 50) on a page of 1000 by 500 gives 0.1, 0.7, 0.3,
// 0.9.
Vector4 Drawings::CornersOf(const Drawing& drawing, const Place& place) {
  Vector2 whole(place.whole.width, place.whole.height);
  int width = drawing.paint.Width(), height = drawing.paint.Height();
  return {place.x / whole.x, 1 - (place.y + height) / whole.y, (place.x + width) / whole.x, 1 - place.y / whole.y};
}

// As the helper of a template names it.
Json::Object Drawings::FirstFrameOf(const Drawing& drawing, const Place& place) {
  Json::Object fields;
  fields["frameAnimMainTexture"] = place.page;
  fields["frameAnimMesh"] = MeshOf(drawing, CornersOf(drawing, place));
  return fields;
}

// The picture as a mesh on its page. `corners` are left, bottom, right and top.
Json Drawings::MeshOf(const Drawing& drawing, Vector4 corners) {
  double width = drawing.paint.Width() / drawing.scale, height = drawing.paint.Height() / drawing.scale;
  // The pivot is the origin: 100 by 50 units with a pivot of (0.5, 0.2) reach from -50 to 50 and
  // from -10 to 40.
  double left = -drawing.pivot.x * width, bottom = -drawing.pivot.y * height, right = left + width, top = bottom + height;
  // Flips the corners around the pivot while the texture corners stay, which shows the picture
  // mirrored.
  if (drawing.isMirrored) left = -left, right = -right;
  Json::Object mesh;
  mesh["vertices"] = Json::Array{Numbers({left, bottom}), Numbers({left, top}), Numbers({right, top}), Numbers({right, bottom})};
  // Same order of corners as the vertices: left bottom, left top, right top, right bottom. The two
  // triangles share the diagonal from the first to the third.
  mesh["texture"] = Json::Array{Numbers({corners.x, corners.y}), Numbers({corners.x, corners.w}), Numbers({corners.z, corners.w}),
                                Numbers({corners.z, corners.y})};
  mesh["triangles"] = Json::Array{0, 1, 2, 0, 2, 3};
  return mesh;
}

// Where a finger can meet it.
Json Drawings::OutlineOf(const Drawing& drawing) {
  Json::Array outline;
  for (auto& dot : drawing.outline) outline.push_back(Numbers({dot.x, dot.y}));
  Json::Object path, paths;
  path["array"] = std::move(outline);
  paths["mas"] = Json::Array{std::move(path)};
  return paths;
}

std::string Drawings::TemplateOf(const Drawing& drawing, const std::string& page, Vector4 corners, const Json::Object& firstFrame) {
  // Starts from the fields of FirstFrameOf, if there are any; their keys differ from those set
  // below, so both sets stay.
  Json::Object helper = firstFrame, components, whole;
  helper["mirror"] = true;  // the page holds its own transparency
  helper["meshRenderer"] = "";
  helper["polygonCollider2D"] = "";
  helper["mainTexture"] = page;
  helper["mesh"] = MeshOf(drawing, corners);
  helper["pcArrayInternal"] = OutlineOf(drawing);
  components["MeshRenderer"] = Json::Object();
  components["PolygonCollider"] = Json::Object();
  components["BuildingTemplateHelper"] = std::move(helper);
  whole["components"] = std::move(components);
  return Json(std::move(whole)).Write();
}
