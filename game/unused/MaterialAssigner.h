#pragma once
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Sprite.h"

// Builds the material of a renderer in a bundle's template from what was saved with it.
class MaterialAssigner : public Component {
 public:
  std::string SavedShader;
  SpriteHandle SavedTexture0, SavedTexture1;
  std::string SecondaryProperty;

  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("savedShader", SavedShader);
    f("savedTexture0", SavedTexture0);
    f("savedTexture1", SavedTexture1);
    f("secondaryProperty", SecondaryProperty);
  }
};

// Fetches the pages of the frame animation beside it, which stays hidden until all have come. They are named after the object:
// "club_tex" and "club_alpha", then "club_2_tex" and so on. A page without an alpha picture has its own transparency.
class FrameAnimCanvasHelper : public Component {
 public:
  void OnStart() override;

 private:
  void LoadPage(int page);
  void LoadAlpha(int page, std::shared_ptr<Texture> texture);
  void Add(std::shared_ptr<Texture> texture, std::shared_ptr<Texture> alpha);
  std::string NameOf(int page) const;

  std::vector<std::shared_ptr<Material>> mat;
};
