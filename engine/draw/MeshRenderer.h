#pragma once
#include "engine/draw/Renderer.h"

// Triangles made at run time or read from a template. It is counted, and several renderers may show one.
struct Mesh {
  std::vector<Vector3> vertices;
  std::vector<Vector2> texture;  // 0, 0 is the lower left corner
  std::vector<Color> colors;     // white if empty
  std::vector<uint16_t> triangles;

  Rect Bounds() const;
  bool IsFlat() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("vertices", vertices);
    f("texture", texture);
    f("colors", colors);
    f("triangles", triangles);
  }
};

void ReadOwnJson(const Json& json, std::shared_ptr<const Mesh>& mesh, const Path& path);

class MeshRenderer : public Renderer {
 public:
  const std::shared_ptr<const Mesh>& GetMesh() const { return mesh; }
  void SetMesh(std::shared_ptr<const Mesh> to);

  Rect Bounds() const override;
  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Renderer::Describe(f);
    f("mesh", mesh);
  }

 protected:
  Rect LocalBounds() const override;

 private:
  std::span<const uint16_t> TrianglesByDepth(std::vector<DrawList::Vertex>& vertices) const;

  std::shared_ptr<const Mesh> mesh;
};
