#pragma once
#include <array>
#include <map>
#include <variant>

#include "engine/draw/Texture.h"

// How pictures turn into pixels. Shaders come with the program and live as long as it.
class Shader {
 public:
  static const Shader* Find(std::string_view name);  // null if there is none

  const std::string& Name() const { return name; }
  bool Has(std::string_view property) const { return Find(property, properties) != nullptr; }
  bool IsOpaque() const { return isOpaque; }
  float Margin() const { return margin; }  // pixels that it paints around a picture

 private:
  friend class Graphics;
  friend class Material;
  friend struct ShaderTable;

  enum class Kind { Page, Value, Color, Tint, Alpha };  // tint and alpha go into the vertices and cost no call of their own
  struct Property {
    std::string name;
    Kind kind;
    int slot = 0;
    float standard = 0;
  };
  static const Property* Find(std::string_view name, const std::vector<Property>& properties);

  std::string name;
  std::string paint;  // the body of "vec4 Paint()"
  std::vector<Property> properties;
  float margin = 0;
  bool isOpaque = false;  // paints over what is below, unless the tint lets it through
};

// All that must be the same for two things to be drawn in one call.
struct Look {
  const Shader* shader = nullptr;
  std::array<unsigned, 3> pages{};
  std::array<float, 8> values{};

  bool operator==(const Look&) const = default;
};

// A shader with its values, by name: "_MainTex", "_AlphaTex", "_Color", "_Alpha", "_TimeAlpha", "_Offset", "_Range",
// "_TintColor". Who wants values of its own makes a copy.
class Material {
 public:
  explicit Material(const Shader* shader, std::string name = {}) : name(std::move(name)), shader(shader) {}
  explicit Material(std::string_view shader) : Material(Shader::Find(shader)) {}

  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  const Shader* GetShader() const { return shader; }
  void SetShader(const Shader* to);
  bool Has(std::string_view property) const { return shader && shader->Has(property); }

  void Set(std::string_view property, float value);
  void Set(std::string_view property, Color value);
  void Set(std::string_view property, std::shared_ptr<Texture> value);
  Color GetColor(std::string_view property) const;
  std::shared_ptr<Texture> GetTexture(std::string_view property) const;
  void SetTextureScale(Vector2 scale) { textureScale = scale; }
  Vector2 TextureScale() const { return textureScale; }
  Vector2 TextureOffset() const { return textureOffset; }

  const Texture& MainPage() const;  // "_MainTex", or a white one
  // How a page looks with it; multiplies the tint into `color`.
  Look GetLook(const Texture& page, Color& color) const;

  std::string name;
  int renderQueue = 3000;  // between things of one layer and order, the lower one is drawn first

 private:
  using Value = std::variant<float, Color, std::shared_ptr<Texture>>;
  void Change(std::string_view property, Value value);

  const Shader* shader;
  std::map<std::string, Value, std::less<>> values;
  Vector2 textureScale{1}, textureOffset{0};
  void Prepare() const;
  mutable std::optional<Look> look;  // without the pages, whose names change with the graphics context
  mutable std::array<const Texture*, 3> pages{};
  mutable Color tint;
};

// "Custom/Grid", or with values: {"shader": "Custom/BorderLine", "_Color": "#ffffff80", "_Offset": 0.5, "_MainTex":
// "Map/line"}.
void ReadOwnJson(const Json& json, std::shared_ptr<Material>& material, const Path& path);
