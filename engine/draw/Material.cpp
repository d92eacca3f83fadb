/*
 * Keeps a shader's values by name and boils them down to what a draw call needs. Prepare does this
 * once and keeps the result; changing a value or the shader throws it away, and the next MainPage
 * or GetLook builds it again. ReadOwnJson makes a material from a template and refuses names that
 * the shader doesn't have.
 */
#include "engine/draw/Material.h"

#include "engine/draw/Pictures.h"

const Shader::Property* Shader::Find(std::string_view name, const std::vector<Property>& properties) {
  for (auto& property : properties) {
    if (property.name == name) return &property;
  }
  return nullptr;
}

void Material::SetShader(const Shader* to) {
  shader = to;
  look.reset();
}

void Material::Change(std::string_view property, Value value) {
  values.insert_or_assign(std::string(property), std::move(value));
  look.reset();
}
void Material::Set(std::string_view property, float value) { Change(property, value); }
void Material::Set(std::string_view property, Color value) { Change(property, value); }
void Material::Set(std::string_view property, std::shared_ptr<Texture> value) { Change(property, std::move(value)); }

// Null both if the property was never set and if it holds another type: a number under the name of
// a colour counts as not set.
template <class T>
static const T* ValueIn(const auto& values, std::string_view property) {
  auto found = values.find(property);
  return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}
Color Material::GetColor(std::string_view property) const {
  auto* value = ValueIn<Color>(values, property);
  return value ? *value : Color::White;
}
std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
  auto* value = ValueIn<std::shared_ptr<Texture>>(values, property);
  return value ? *value : nullptr;
}

// The bare pointers in `pages` don't keep a texture alive, `values` does. So each change of a
// value must reset `look`, or a pointer could outlive its texture.
void Material::Prepare() const {
  if (look) return;
  look.emplace();
  look->shader = shader ? shader : Shader::Find("Custom/Sprites-Default");
  pages = {};
  tint = Color::White;
  for (auto& [name, kind, slot, standard] : look->shader->properties) {
    if (kind == Shader::Kind::Page) {
      auto texture = GetTexture(name);
      pages[slot] = (texture ? texture : Texture::White()).get();
    } else if (kind == Shader::Kind::Value) {
      auto* value = ValueIn<float>(values, name);
      look->values[slot] = value ? *value : standard;
    } else if (kind == Shader::Kind::Color) {
      auto* value = ValueIn<Color>(values, name);
      Color filled = value ? *value : Color{standard, standard, standard, standard};
      // A colour fills four places from its slot on, so with 8 places the slot can be 4 at most.
      std::copy_n(&filled.r, 4, &look->values[slot]);
    } else if (kind == Shader::Kind::Tint) {
      tint = tint * GetColor(name);
    } else if (auto* alpha = ValueIn<float>(values, name)) {
      // Comes on top of the tints: a tint with alpha 0.5 and an alpha of 0.5 leave 0.25.
      tint.a *= *alpha;
    }
  }
}

const Texture& Material::MainPage() const {
  Prepare();
  return *pages[0];
}

Look Material::GetLook(const Texture& page, Color& color) const {
  Prepare();
  color = color * tint;
  Look whole = *look;
  // The caller's page takes the place of the material's own main page, so that one material serves
  // many pictures.
  whole.pages[0] = page.Name();
  for (int i : {1, 2}) whole.pages[i] = pages[i] ? pages[i]->Name() : 0;
  return whole;
}

void ReadOwnJson(const Json& json, std::shared_ptr<Material>& material, const Path& path) {
  auto shaderNamed = [&](const Json& name) {
    auto* text = name.As<std::string>();
    auto* shader = text ? Shader::Find(*text) : nullptr;
    if (!shader) path.Refuse(text ? "there is no shader \"" + *text + "\"" : "expected the name of a shader");
    return shader;
  };
  auto* object = json.As<Json::Object>();
  if (!object) {
    material = std::make_shared<Material>(shaderNamed(json));
    return;
  }
  auto* shader = object->Find("shader");
  // Refuse must not return, since the next line uses the shader.
  if (!shader) path.Refuse("names no shader");
  material = std::make_shared<Material>(shaderNamed(*shader));
  for (auto& [name, value] : *object) {
    if (&value == shader) continue;
    Path here{&path, name};
    auto* text = value.As<std::string>();
    if (!material->Has(name)) here.Refuse("the shader has no such value");
    float number = 0;
    if (value.Get(number)) material->Set(name, number);
    else if (!text) here.Refuse("expected a number, a colour or a picture");
    else if (auto color = Color::Parse(*text)) material->Set(name, *color);
    else material->Set(name, Pictures::Find(*text)->texture);
  }
}
