/*
 * Turns an animated recipe into pages, a clip and the templates that play it. The frames are drawn
 * before anything is packed, because the atlas needs their sizes to assign places. Pictures, sizes
 * and places share the frame number as their index, so their order must stay the same.
 */
#include "tools/pack/Clip.h"

#include "tools/pack/Atlas.h"
#include "tools/pack/Drawings.h"

std::vector<Bundle::Asset> MakeClip(const ClipDrawing& drawing) {
  auto& [name, recipe, facing] = drawing;
  std::vector<Picture> pictures;
  std::vector<Atlas::Size> sizes;
  for (int frame = 0; frame < recipe.frames; ++frame) {
    pictures.push_back(recipe.Draw(facing, frame));
    sizes.push_back({pictures.back().paint.Width(), pictures.back().paint.Height()});
  }
  Atlas atlas(sizes);

  std::vector<Paint> pages;
  for (auto& page : atlas.pages) pages.emplace_back(page.width, page.height);
  Json::Array frames;
  double scale = recipe.scale;
  for (size_t i = 0; i < pictures.size(); ++i) {
    auto [page, x, y] = atlas.places[i];
    auto [width, height] = sizes[i];
    cairo_set_source_surface(pages[size_t(page)].Pen(), pictures[i].paint.Sheet(), x, y);
    cairo_paint(pages[size_t(page)].Pen());
    Json::Object part, frame;
    part["page"] = page;
    part["area"] = Numbers({double(x), double(y), double(width), double(height)});
    // Left, bottom, width and height in units around the pivot, with y upwards. A picture of 100
    // by 60 with its pivot at (50, 50) and scale 2 gives -25, -5, 50, 30.
    part["place"] = Numbers({-pictures[i].pivot.x / scale, (pictures[i].pivot.y - height) / scale, width / scale, height / scale});
    frame["parts"] = Json::Array{std::move(part)};
    frames.push_back(std::move(frame));
  }
  Json::Object clip;  // as a FrameClip is written
  clip["pages"] = int(pages.size());
  clip["framesPerSecond"] = recipe.speed;
  clip["frames"] = std::move(frames);

  std::vector<Bundle::Asset> assets{{Resources + LowerCase(name) + ".asset", Json(std::move(clip)).Write()}};
  for (size_t i = 0; i < pages.size(); ++i) {
    // The first page has no number and the second ends in "_2".
    std::string number = i == 0 ? "" : "_" + std::to_string(i + 1);
    assets.push_back({Resources + LowerCase(name) + number + "_tex.png", PictureFile(pages[i].Sheet())});
  }
  Json::Object loader, components, whole;
  // Only the asset paths are put in lower case; the loader gets the name as written.
  loader["clip"] = name;
  components["FrameAnimation"] = Json::Object();
  components["FrameAnimResourceLoader"] = std::move(loader);
  whole["components"] = std::move(components);
  std::string shown = Json(std::move(whole)).Write();
  assets.push_back({Resources + LowerCase(name) + "_pref.prefab", shown});
  for (auto& other : recipe.names) assets.push_back({Resources + LowerCase(other) + "_pref.prefab", shown});
  return assets;
}
