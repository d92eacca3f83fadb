/*
 * Loads the palette and the recipes from paths under the working directory, draws the wanted
 * pictures in rows on one large sheet, and writes the used part of it as a PNG. It returns 2 when
 * no output is named and 1 after an exception, whose text goes to stderr.
 */
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "tools/art/Recipe.h"

// Draws recipes beside each other, to look at them: art OUT.png [NAME[:FACING or FRAME]...]
// With OUTLINE=1 it also shows where each can be tapped, and the point where it stands.
int main(int count, char** values) {
  namespace fs = std::filesystem;
  auto read = [](const fs::path& path) {
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    try {
      return Json::Parse(text.str());
    } catch (const DataError& error) {
      // Puts the path in the error, since many files are read and the parser sees just their text.
      throw DataError(path.string(), error.what());
    }
  };
  if (count < 2) return std::puts("art OUT.png [NAME[:FACING or FRAME]...]"), 2;
  try {
    RecipeBook book;
    book.SetPalette(read("content/art/palette.json"));
    for (auto& file : fs::directory_iterator("content/art/recipes")) book.Add(file.path().string(), read(file.path()));
    std::vector<std::string> names(values + 2, values + count);
    // With just the output given, the whole book is drawn.
    if (names.empty()) names = book.Names();

    constexpr int Width = 2400;
    Paint sheet(Width, 3600);
    cairo_set_source_rgb(sheet.Pen(), 0.61, 0.82, 0.37);
    cairo_paint(sheet.Pen());
    int x = 20, y = 20, row = 0;
    for (auto& name : names) {
      size_t colon = name.find(':');
      // No colon means frame 0. A digit first means a frame, drawn facing sw; other text must name
      // a facing, drawn at frame 0.
      std::string look = colon == name.npos ? "0" : name.substr(colon + 1);
      bool isFrame = std::isdigit(static_cast<unsigned char>(look[0]));
      Picture picture =
          book.Read(name.substr(0, colon)).Draw(isFrame ? Facing::sw : ValueNamed<Facing>(look, {}), isFrame ? std::stoi(look) : 0);
      // A picture that would cross the right edge starts a new row below the tallest of this one:
      // from y 20 with a height of 300, the next row is at 340.
      if (x + picture.paint.Width() > Width) x = 20, y += row + 20, row = 0;
      cairo_set_source_surface(sheet.Pen(), picture.paint.Sheet(), x, y);
      cairo_paint(sheet.Pen());
      if (std::getenv("OUTLINE")) {
        std::vector<Dot> line;
        // Outline and pivot count from the picture's own corner, so they move along with it.
        for (auto& dot : picture.outline) line.push_back(dot + Dot{double(x), double(y)});
        sheet.Line(line, 2, {1, 0, 0.4});
        sheet.Oval(picture.pivot + Dot{double(x), double(y)}, 4, 4, {0, 0, 1});
      }
      x += picture.paint.Width() + 20;
      row = std::max(row, picture.paint.Height());
    }
    // Cuts off the unused lower part: a last row at 340 with a height of 200 gives 560.
    cairo_surface_t* part = cairo_surface_create_for_rectangle(sheet.Sheet(), 0, 0, Width, std::min(3600, y + row + 20));
    cairo_surface_write_to_png(part, values[1]);
    cairo_surface_destroy(part);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
