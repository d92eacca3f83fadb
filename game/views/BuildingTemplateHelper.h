#pragma once
#include "engine/draw/MeshRenderer.h"
#include "engine/input/Collider.h"

// What a picture on the map brings along: the page it is painted on, its mesh, and the outline that a finger can meet.
class BuildingTemplateHelper : public Component {
 public:
  struct SubArray {
    std::vector<Vector2> array;
    template <class Fields>
    void Describe(Fields& f) { f("array", array); }
  };
  struct PCArray {
    std::vector<SubArray> mas;
    template <class Fields>
    void Describe(Fields& f) { f("mas", mas); }

    void SetPaths(PolygonCollider& collider) const;
  };

  bool Mirror = false;  // the page holds its own transparency
  Ref<::MeshRenderer> MeshRenderer;
  Ref<PolygonCollider> PolygonCollider2D;
  std::string MainTexture;
  std::shared_ptr<const ::Mesh> Mesh;
  PCArray PCArrayInternal;

  void OnCreate() override;
  std::string MaterialName() const { return (Mirror ? "m_" : "") + MainTexture; }

  template <class Fields>
  void Describe(Fields& f) {
    f("mirror", Mirror);
    f("meshRenderer", MeshRenderer, Required);
    f("polygonCollider2D", PolygonCollider2D);
    f("mainTexture", MainTexture);
    f("mesh", Mesh);
    f("pcArrayInternal", PCArrayInternal);
  }
};
