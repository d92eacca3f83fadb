#include <map>

#include "engine/draw/Material.h"

// What a shader may use: the pages "first", "second", "third", its place "at" on them, the "tint" of the picture, and its
// values by name. It answers a colour that is already multiplied by its alpha.
struct ShaderTable {
  using Kind = Shader::Kind;
  std::map<std::string, Shader, std::less<>> shaders;

  void Add(std::string name, std::string paint, std::vector<Shader::Property> more = {}, float margin = 0) {
    Shader& shader = shaders[name];
    shader.name = std::move(name);
    shader.paint = std::move(paint);
    shader.margin = margin;
    shader.properties = {{"_MainTex", Kind::Page, 0}, {"_Color", Kind::Tint}, {"_Alpha", Kind::Alpha}};
    shader.properties.insert(shader.properties.end(), more.begin(), more.end());
  }

  // A picture, and its twin with a white line around it.
  void AddWithOutline(const std::string& name, const std::string& shape, const std::vector<Shader::Property>& more = {}) {
    std::string shapeAt = "vec4 Shape(vec2 at) { " + shape + " }\n";
    Add(name, shapeAt + "vec4 Paint() { return Shape(at) * tint; }", more);
    Add(name + "Outline", shapeAt + R"(
      vec4 Paint() {
        vec2 reach = 3.0 / vec2(textureSize(first, 0));
        float near = 0.0;
        for (int i = 0; i < 12; ++i) {
          float turn = float(i) * 0.5236;
          near = max(near, Shape(at + reach * vec2(cos(turn), sin(turn))).a);
        }
        vec4 own = Shape(at);
        return own * tint + vec4((1.0 - own.a) * near * min(tint.a, 1.0));
      })",
        more, 4);
  }

  ShaderTable() {
    const Shader::Property alphaPage{"_AlphaTex", Kind::Page, 1};
    // Zoomed out, the next larger version of a page is a little rough, but crisp.
    const std::string plain = "return texture(first, at, -0.4);";
    const std::string split = "return texture(first, at, -0.4) * texture(second, at, -0.4).r;";

    for (auto name : {"Custom/Sprites-Default", "Custom/UIDefaultColorMatrix", "Unlit/Transparent", "Unlit/Sprite3D",
                      "Custom/ETC1AlphaShaderMirror", "Custom/ETC1AlphaShaderMirrorW", "Custom/ETC1AlphaShaderFrameAnimMirror"}) {
      AddWithOutline(name, plain);
    }
    for (auto name : {"Custom/ETC1AlphaShader", "Custom/ETC1AlphaShaderFrameAnim"}) AddWithOutline(name, split, {alphaPage});

    Add("Mobile/Particles/Alpha Blended", "vec4 Paint() { return texture(first, at) * tint; }", {{"_TintColor", Kind::Tint}});

    // The picture runs along the line, which appears slowly and fades towards its end.
    Add("Custom/BorderLine", R"(
      vec4 Paint() {
        float light = clamp(_TimeAlpha, 0.0, 1.0) * (1.0 - smoothstep(0.5, 1.0, at.x));
        return texture(first, vec2(fract(at.x + _Offset), at.y)) * tint * light;
      })",
        {{"_TimeAlpha", Kind::Value, 0, 1}, {"_Offset", Kind::Value, 1}});

    // Lines where the texture coordinates are whole numbers, always a pixel and a half wide.
    Add("Custom/Grid", R"(
      vec4 Paint() {
        vec2 line = abs(fract(at + 0.5) - 0.5) / fwidth(at);
        return tint * clamp(1.25 - min(line.x, line.y), 0.0, 1.0);
      })");

    // Soft edges along a line, whatever its width. The second texture coordinate goes across.
    Add("Custom/Line", "vec4 Paint() { return tint * clamp(min(at.y, 1.0 - at.y) / fwidth(at.y), 0.0, 1.0); }");

    // Eaten away in patches while _Range goes from 0 to 1.
    Add("Custom/Dissolve", R"(
      float Chance(vec2 field) { return fract(sin(dot(field, vec2(12.9898, 78.233))) * 43758.5453); }
      float Clouds(vec2 place) {
        vec2 field = floor(place), part = smoothstep(0.0, 1.0, fract(place));
        return mix(mix(Chance(field), Chance(field + vec2(1, 0)), part.x),
                   mix(Chance(field + vec2(0, 1)), Chance(field + vec2(1, 1)), part.x), part.y);
      }
      vec4 Paint() {
        vec2 place = at * vec2(textureSize(first, 0));
        float left = Clouds(place / 14.0) * 0.7 + Clouds(place / 5.0) * 0.3;
        return texture(first, at) * tint * smoothstep(_Range * 1.1 - 0.1, _Range * 1.1, left);
      })",
        {{"_Range", Kind::Value, 0}});

    Add("Custom/Glow", R"(
      vec4 Paint() {
        vec4 own = texture(first, at) * tint;
        return own + vec4(_Glow.rgb * own.a, 0);
      })",
        {{"_Glow", Kind::Color, 0}});

    // Still pictures of the screen. The blur has been done before, once.
    Add("Custom/BackgroundNoAlpha", "vec4 Paint() { return vec4(texture(first, at).rgb, 1) * tint; }");
    Add("Custom/BackgroundBlur", "vec4 Paint() { return vec4(texture(first, at).rgb, 1) * tint; }", {{"_Radius", Kind::Value, 0}});
    for (auto name : {"Custom/BackgroundNoAlpha", "Custom/BackgroundBlur"}) shaders.find(name)->second.isOpaque = true;
    Add("Custom/BlurStep", R"(
      vec4 Paint() {
        vec4 sum = vec4(0);
        float weights = 0.0;
        for (float i = -4.0; i <= 4.0; ++i) {
          float weight = exp(-i * i / 6.0);
          sum += texture(first, at + _Step.xy * i) * weight;
          weights += weight;
        }
        return sum / weights;
      })",
        {{"_Step", Kind::Color, 0}});
  }
};

const Shader* Shader::Find(std::string_view name) {
  static auto& table = *new ShaderTable;
  auto found = table.shaders.find(name);
  return found == table.shaders.end() ? nullptr : &found->second;
}
