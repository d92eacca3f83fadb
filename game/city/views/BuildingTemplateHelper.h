#pragma once
#include "engine/draw/MeshRenderer.h"
#include "game/city/views/PCArray.h"

// What a picture on the map brings along: the page it is painted on, its mesh, and its outline. It may also have the first
// frame of its animation, to stand for it on devices that play none.
class BuildingTemplateHelper : public Component {
 public:
  bool Mirror = false;  // the page holds its own transparency
  std::string Shader;   // none: the usual one
  Ref<::MeshRenderer> MeshRenderer;
  Ref<::PolygonCollider> PolygonCollider2D;
  std::shared_ptr<const ::PCArray> PCArrayExternal, PCArrayInternal;
  std::string MainTexture, AlphaTexture;
  std::string FrameAnimMainTexture, FrameAnimAlphaTexture, FrameAnimShader;
  std::shared_ptr<const ::Mesh> FrameAnimMesh;
  std::shared_ptr<const ::Mesh> Mesh;

  Ref<::MeshRenderer> FFAMeshRenderer;  // the first frame, once shown

  void OnCreate() override;
  std::string MaterialName() const;
  const ::PCArray* PCArray() const { return PCArrayExternal ? PCArrayExternal.get() : PCArrayInternal.get(); }
  void ShowFirstFrame();

  template <class Fields>
  void Describe(Fields& f) {
    f("mirror", Mirror);
    f("shader", Shader);
    f("meshRenderer", MeshRenderer, Required);
    f("polygonCollider2D", PolygonCollider2D);
    f("pcArrayExternal", PCArrayExternal);
    f("pcArrayInternal", PCArrayInternal);
    f("mainTexture", MainTexture);
    f("alphaTexture", AlphaTexture);
    f("frameAnimMainTexture", FrameAnimMainTexture);
    f("frameAnimAlphaTexture", FrameAnimAlphaTexture);
    f("frameAnimShader", FrameAnimShader);
    f("frameAnimMesh", FrameAnimMesh);
    f("mesh", Mesh);
  }

 private:
  static std::shared_ptr<Material> MaterialOf(const std::string& name, bool mirror, const std::string& shader,
                                              const std::string& mainTexture, const std::string& alphaTexture);
};
