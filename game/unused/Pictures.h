#pragma once
#include "engine/draw/MeshRenderer.h"
#include "engine/ui/Image.h"

// A round bar whose gradient turns with it.
class GradientRadialProgressBar : public Component {
 public:
  void SetProgress(float progress);  // 0 to 1

  template <class Fields>
  void Describe(Fields& f) {
    f("mask", Mask, Required);
    f("gradient", Gradient, Required);
  }

 private:
  Ref<Image> Mask;
  Ref<RectTransform> Gradient;
};

// Any mesh, fitted into the rectangle. Its origin is the rectangle's pivot.
class CustomMeshImage : public Graphic {
 public:
  void SetMesh(std::shared_ptr<const ::Mesh> to) { mesh = std::move(to); }
  virtual Vector2 MeshScale() const;

  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Graphic::Describe(f);
    f("mesh", mesh);
    f("material", material);
    f("preserveAspect", PreserveAspect);
  }

 private:
  std::shared_ptr<const ::Mesh> mesh;
  bool PreserveAspect = false;
};

// A mesh of the map in the interface, whose units are a hundred of the canvas.
class SpriteMeshOnCanvasComponent : public CustomMeshImage {
 public:
  Vector2 MeshScale() const override { return Vector2(pixelsPerUnit); }

 private:
  static constexpr float pixelsPerUnit = 100;
};

// Pictures that are named like the files of an atlas.
class UIAtlasPackerHelper : public Component {
 public:
  void LoadFromAtlas(std::string_view path, Image& image) const;  // clears the image if none has that name

  template <class Fields>
  void Describe(Fields& f) {
    f("sprites", Sprites);
  }

 private:
  std::vector<SpriteHandle> Sprites;
};
