#pragma once
#include "engine/base/Vectors.h"
#include "engine/files/Bundle.h"
#include "tools/art/Recipe.h"
#include "tools/pack/Atlas.h"
#include "tools/pack/Clip.h"
#include "tools/pack/Sources.h"

// Turns recipes and SVG files into the pictures of one bundle, on pages that they share, with the templates that show them.
class Drawings {
 public:
  // `pages` begins the addresses of the pages. Building sites are meshes and outlines on one page that all of them share.
  Drawings(std::string pages, bool isSites, Mistakes& mistakes) : pages(std::move(pages)), isSites(isSites), mistakes(mistakes) {}

  void AddRecipes(const RecipeBook& book, const fs::path& file);
  void AddSvg(const fs::path& file, const std::string& address, const std::string& common);
  void AddStickers(const RecipeBook& book, const fs::path& file, const std::string& folder, const std::string& common);

  std::vector<Bundle::Asset> Pack();

 private:
  struct Drawing {
    fs::path file;
    std::string source;              // the recipe's name, to blame
    std::vector<std::string> names;  // under which templates and pictures are known, without an ending
    std::string thumb;               // the model whose thumbnail it also is
    std::function<void(Drawing&)> draw;
    Paint paint{1, 1};
    Vector2 pivot{0.5f, 0.5f};     // of the size, from the lower left corner
    std::vector<Vector2> outline;  // around the pivot, in units of the world
    Vector4 border{0};
    float scale = 2;
    int frame = 0;
    bool isOnMap = false;
    bool isAlone = false;     // a page of its own, which a material can repeat
    size_t firstFrame = 0;    // the drawing of what moves on this one, if that isn't 0
    bool isMirrored = false;  // what faces south-west mirrors the first frame once more
  };

  struct Place {
    std::string page;  // its address
    Atlas::Size whole;
    int x, y;
  };

  using Adder = std::function<Drawing&(std::vector<std::string> names, Recipe shown, Facing facing)>;

  void AddRecipe(const RecipeBook& book, const fs::path& file, const std::string& name);
  void AddBuilding(const Recipe& recipe, const std::string& name, std::vector<std::string> names, Facing facing, const Adder& add);
  void AddUnit(const Recipe& recipe, const std::string& name, const Adder& add);
  void DrawFrom(size_t first);
  void DrawSmallThumbs();
  std::vector<Bundle::Asset> PackPictures();
  std::vector<Bundle::Asset> AssetsOf(const Drawing& drawing, const Place& place, const Json::Object& firstFrame) const;
  static void Render(Drawing& drawing, Picture picture);
  static Json MeshOf(const Drawing& drawing, Vector4 corners);
  static Json OutlineOf(const Drawing& drawing);
  static Vector4 CornersOf(const Drawing& drawing, const Place& place);
  static Json::Object FirstFrameOf(const Drawing& drawing, const Place& place);
  static std::string TemplateOf(const Drawing& drawing, const std::string& page, Vector4 corners, const Json::Object& firstFrame);

  std::string pages;
  bool isSites;
  Mistakes& mistakes;
  std::vector<Drawing> drawings;
  std::vector<ClipDrawing> clips;
  std::vector<Bundle::Asset> templates;
};

// What all assets of the game's own paths begin with.
constexpr const char* Resources = "assets/resources/";
std::string LowerCase(std::string text);
// A picture as the game reads it fastest.
std::string PictureFile(cairo_surface_t* surface);
// A square picture as the web serves it.
std::string PngOfSvg(const fs::path& file, const std::string& common, int width, int height, Mistakes& mistakes);
