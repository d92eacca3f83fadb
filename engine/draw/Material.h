#pragma once
#include <map>
#include <variant>

#include "engine/draw/Texture.h"

// How pictures turn into pixels. Shaders are made with the program and live as long as it.
class Shader {
 public:
  static const Shader* Find(std::string_view name);  // null if there is none

  const std::string& Name() const { return name; }
  bool Has(std::string_view property) const;

 private:
  friend class Graphics;
  friend struct ShaderTable;
  std::string name;
  std::vector<std::string> properties;
  int renderQueue = 3000;
};

// A shader with its values, by name: "_MainTex", "_AlphaTex", "_Color", "_Alpha", "_TimeAlpha", "_Offset", "_Range", "_TintColor".
// Renderers that share a material and a page are drawn together. Who wants values of its own makes a copy.
class Material {
 public:
  explicit Material(const Shader* shader, std::string name = {}) : name(std::move(name)), shader(shader) {}
  explicit Material(std::string_view shader) : Material(Shader::Find(shader)) {}

  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  const Shader* GetShader() const { return shader; }
  void SetShader(const Shader* to);
  bool Has(std::string_view property) const;  // whether its shader reads it

  void Set(std::string_view property, float value);
  void Set(std::string_view property, Color value);
  void Set(std::string_view property, std::shared_ptr<Texture> value);
  float GetFloat(std::string_view property) const;
  Color GetColor(std::string_view property) const;
  std::shared_ptr<Texture> GetTexture(std::string_view property) const;
  void SetTextureScale(Vector2 scale) { textureScale = scale, Changed(); }
  void SetTextureOffset(Vector2 offset) { textureOffset = offset, Changed(); }

  std::string name;
  std::optional<int> renderQueue;  // higher ones are drawn later, whatever their sorting; the shader's own if empty

 private:
  friend class Graphics;
  using Value = std::variant<float, Color, std::shared_ptr<Texture>>;
  void Changed() { ++changes; }

  const Shader* shader;
  std::map<std::string, Value, std::less<>> values;
  Vector2 textureScale{1}, textureOffset{0};
  uint32_t changes = 0;
};
