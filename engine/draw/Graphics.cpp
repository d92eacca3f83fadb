/*
 * Turns draw lists into OpenGL ES calls. Draw() first gets the textures ready that a list needs,
 * fills the shared buffers through Upload(), and then makes one call for each batch that has
 * triangles, with a program that ProgramFor() builds at its first use. Blurred backgrounds are
 * painted by Draw() calling itself through Blurred(). Start() needs a current context and comes
 * before any drawing; EndFrame() comes after the last list of a frame, because only there are the
 * textures deleted that Forget() has collected.
 */
#include "engine/draw/Graphics.h"

#include <epoxy/gl.h>

#include <cstddef>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"

namespace {

// The view holds a scale in xy and an offset in zw. Colors arrive as whole numbers with 4096 for
// one, which leaves room for tints up to almost 16. Effects are counted from one, so effect 3
// reads row 2 of the table.
constexpr auto vertexSource = R"(#version 300 es
precision highp float;
precision highp int;
uniform vec4 view;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texture;
layout(location = 2) in vec4 color;
out vec2 at;
out vec4 tint;
#ifdef EFFECTS
layout(location = 3) in uint effect;
uniform highp sampler2D effects;
flat out vec4 rows[5];
#endif
void main() {
  gl_Position = vec4(position * view.xy + view.zw, 0, 1);
  at = texture;
  tint = color / 4096.0;
#ifdef EFFECTS
  for (int i = 0; i < 5; ++i) rows[i] = texelFetch(effects, ivec2(i, int(effect) - 1), 0);
#endif
}
)";

// The head of the fragment shader; the shader's own Paint() and the main function below are put
// after it. Where there is no tint from the corners it is a constant white, so Paint() can use the
// name in every variant.
constexpr auto paintSource = R"(#version 300 es
precision highp float;
precision highp int;
uniform sampler2D first, second, third;
uniform vec4 values[2];
in highp vec2 at;
#ifdef TINTED
in vec4 tint;
#else
const vec4 tint = vec4(1);
#endif
out vec4 painted;
#ifdef EFFECTS
flat in vec4 rows[5];
#endif
)";

// Painted colors are premultiplied, but an effect works on plain ones, so alpha is divided out
// first and multiplied in again afterwards. The 0.002 keeps empty pixels from dividing by zero.
// The offset for alpha is scaled by the painted alpha, so it adds nothing where the picture is
// empty. The first four rows become the columns of the matrix: row 0 says what red gives to each
// channel.
constexpr auto mainSource = R"(
void main() {
  painted = Paint();
#ifdef EFFECTS
  vec4 plain = vec4(painted.rgb / max(painted.a, 0.002), painted.a);
  plain = clamp(mat4(rows[0], rows[1], rows[2], rows[3]) * plain + rows[4] * vec4(1, 1, 1, painted.a), 0.0, 1.0);
  painted = vec4(plain.rgb * plain.a, plain.a);
#endif
}
)";

// Indexed by a property's slot, so slot 5 is values[1].y. A color takes a whole vector instead,
// and its slot 4 means values[1].
constexpr const char* valueNames[] = {"values[0].x", "values[0].y", "values[0].z", "values[0].w",
                                      "values[1].x", "values[1].y", "values[1].z", "values[1].w"};

unsigned Compile(GLenum kind, const std::string& source, const std::string& name) {
  unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (done) return shader;
  char log[1000] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  throw std::runtime_error("the shader \"" + name + "\" doesn't compile: " + log);
}

// GLSL wants the version on the first line, so the names go in right behind it.
std::string Define(std::string source, const char* names) { return source.insert(source.find('\n') + 1, names); }

}  // namespace

void Graphics::Start() {
  isReady = true;
  glGenVertexArrays(1, &arrays);
  glBindVertexArray(arrays);
  glGenBuffers(1, &vertexBuffer);
  glGenBuffers(1, &indexBuffer);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
  // The vertex array remembers this binding, so Upload() gets the index buffer back by binding the
  // array alone. The one for GL_ARRAY_BUFFER isn't remembered and has to be repeated there.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
  using Corner = DrawList::Corner;
  auto at = [](size_t offset) { return reinterpret_cast<void*>(offset); };
  glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Corner), at(offsetof(Corner, x)));
  glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), at(offsetof(Corner, u)));
  // Not normalized: the shader gets the whole numbers and divides them itself.
  glVertexAttribPointer(2, 4, GL_UNSIGNED_SHORT, false, sizeof(Corner), at(offsetof(Corner, color)));
  glVertexAttribIPointer(3, 1, GL_UNSIGNED_INT, sizeof(Corner), at(offsetof(Corner, effect)));
  for (int i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
  glGenTextures(1, &effectTable);
  glBindTexture(GL_TEXTURE_2D, effectTable);
  // The table has no smaller versions, and with the standard filter it would count as incomplete.
  // Its rows must not be mixed either.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  for (size_t i = 0; i < textures.size(); ++i) textures[i]->Upload();
}

void Graphics::Stop() {
  std::vector<std::shared_ptr<Texture>> blurred;  // they leave the list when they die
  for (Texture* texture : textures) {
    // With both names at zero, Forget() has nothing to queue when the texture dies later.
    texture->name = texture->frameBuffer = 0;
    blurred.push_back(std::move(texture->blurred));
  }
  forgotten.clear();
  forgottenBuffers.clear();
  unseen.clear();
  programs.clear();
  isReady = false;
}

const Graphics::Program& Graphics::ProgramFor(const Shader& shader, Variant variant) {
  auto [found, isNew] = programs.try_emplace({&shader, variant});
  if (!isNew) return found->second;
  std::string paint = paintSource;
  // Lets the shader's code use its properties by name, each standing for its part of the uniform
  // array.
  for (auto& [name, kind, slot, standard] : shader.properties) {
    if (kind == Shader::Kind::Value) paint += "#define " + name + " " + valueNames[slot] + "\n";
    if (kind == Shader::Kind::Color) paint += "#define " + name + " values[" + std::to_string(slot / 4) + "]\n";
  }
  // Picked by the variant's number, so the order must be that of Variant.
  const char* names[] = {"", "#define TINTED\n", "#define TINTED\n#define EFFECTS\n"};
  auto compile = [&](GLenum kind, const std::string& source) { return Compile(kind, Define(source, names[int(variant)]), shader.name); };
  Program program{glCreateProgram()};
  glAttachShader(program.name, compile(GL_VERTEX_SHADER, vertexSource));
  glAttachShader(program.name, compile(GL_FRAGMENT_SHADER, paint + shader.paint + mainSource));
  glLinkProgram(program.name);
  int done = 0;
  glGetProgramiv(program.name, GL_LINK_STATUS, &done);
  if (!done) throw std::runtime_error("the shader \"" + shader.name + "\" doesn't link");
  program.view = glGetUniformLocation(program.name, "view");
  // This is -1 if the shader uses none of its values, and Draw() then skips them.
  program.values = glGetUniformLocation(program.name, "values");
  glUseProgram(program.name);
  int unit = 0;
  // A program keeps these units, so they are set once: the three pages are 0 to 2, and the effects
  // are 3, where Upload() binds the table. A name that the shader lacks has location -1, which
  // OpenGL ignores.
  for (auto name : {"first", "second", "third", "effects"}) glUniform1i(glGetUniformLocation(program.name, name), unit++);
  return found->second = program;
}

void Graphics::Upload(const DrawList& list) {
  indices.clear();
  for (size_t i = 0; i < list.batchCount; ++i) {
    // The triangles of all batches go into one buffer in their order, and Draw() counts through it
    // in the same order.
    indices.insert(indices.end(), list.batches[i].triangles.begin(), list.batches[i].triangles.end());
  }
  glBindVertexArray(arrays);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
  glBufferData(GL_ARRAY_BUFFER, list.corners.size() * sizeof(DrawList::Corner), list.corners.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(), GL_STREAM_DRAW);
  // Smaller versions are made here, just before they are needed, and once for however many changes
  // there were.
  for (Texture* texture : textures) {
    if (!texture->needsSmaller) continue;
    texture->needsSmaller = false;
    glBindTexture(GL_TEXTURE_2D, texture->name);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  if (list.effects.empty()) return;
  // Twenty floats are five texels of four, so each effect fills one row of the table, as the
  // vertex shader reads it.
  static_assert(sizeof(ColorEffect) == 20 * sizeof(float));
  glActiveTexture(GL_TEXTURE3);
  glBindTexture(GL_TEXTURE_2D, effectTable);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, 5, int(list.effects.size()), 0, GL_RGBA, GL_FLOAT, list.effects.data());
  glActiveTexture(GL_TEXTURE0);
}

// Most pictures are shown as they were painted, which is less work.
Graphics::Variant Graphics::VariantFor(const DrawList& list, const DrawList::Batch& batch) {
  // Effects decide alone, since their variant is tinted as well. Otherwise a single corner that
  // isn't exactly white is enough for Tinted.
  if (batch.hasEffects) return Variant::WithEffects;
  constexpr std::array<uint16_t, 4> white{4096, 4096, 4096, 4096};
  auto isWhite = [&](uint32_t corner) { return std::ranges::equal(list.corners[corner].color, white); };
  return std::ranges::all_of(batch.triangles, isWhite) ? Variant::Plain : Variant::Tinted;
}

// Blurring comes before the frame buffer is bound and the buffers are filled, because it draws
// lists of its own and changes both. It goes only one level deep, as those lists use another
// shader than the one looked for here.
void Graphics::Draw(DrawList& list, Texture* target, std::optional<Color> background) {
  if (isBlind || !isReady) return;
  auto begin = Clock::Real();
  static const Shader* blur = Shader::Find("Custom/BackgroundBlur");
  for (size_t i = 0; i < list.batchCount; ++i) {
    Look& look = list.batches[i].look;
    if (look.shader != blur || look.values[0] <= 0) continue;
    // A look knows its pages only by their OpenGL names, so the texture has to be searched for.
    auto page = std::find_if(textures.begin(), textures.end(), [&](Texture* texture) { return texture->name == look.pages[0]; });
    if (page != textures.end()) look.pages[0] = Blurred(**page, look.values[0])->name;
  }

  for (size_t i = 0; i < list.batchCount && !unseen.empty(); ++i) {
    for (unsigned page : list.batches[i].look.pages) MakeSeen(page);
  }

  if (!target) target = screen;
  glBindFramebuffer(GL_FRAMEBUFFER, target ? target->frameBuffer : 0);
  glViewport(0, 0, target ? target->width : Screen::Width(), target ? target->height : Screen::Height());
  // The target is about to change, so its blurred copy would be out of date.
  if (target) target->blurred = nullptr;
  if (background) {
    // Premultiplied like everything that is painted: white with alpha 0.5 clears to 0.5 in all
    // four channels. The blending below adds colors as they are for the same reason.
    glClearColor(background->r * background->a, background->g * background->a, background->b * background->a, background->a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  Upload(list);

  // Textures begin with their top row, the screen with its lowest.
  float up = target ? -1 : 1;
  const Rect& view = list.view;
  // Maps the view to -1 to 1. With x 10 and width 20 the scale is 0.1 and the offset -2, so 10
  // lands on -1 and 30 on 1.
  float toScreen[] = {2 / view.width, up * 2 / view.height, -1 - 2 * view.x / view.width, up * (-1 - 2 * view.y / view.height)};
  size_t first = 0;
  for (size_t i = 0; i < list.batchCount; ++i) {
    const auto& batch = list.batches[i];
    if (batch.triangles.empty()) continue;
    Variant variant = VariantFor(list, batch);
    const Program& program = ProgramFor(*batch.look.shader, variant);
    // Software renderers skip what lies hidden below, if they are told.
    (variant == Variant::Plain && batch.look.shader->IsOpaque() ? glDisable : glEnable)(GL_BLEND);
    glUseProgram(program.name);
    glUniform4fv(program.view, 1, toScreen);
    if (program.values >= 0) glUniform4fv(program.values, 2, batch.look.values.data());
    // Counts down so that a batch with a first page leaves unit 0 active, where Upload() binds the
    // textures it works on.
    for (int unit = 2; unit >= 0; --unit) {
      if (!batch.look.pages[unit]) continue;
      glActiveTexture(GL_TEXTURE0 + unit);
      glBindTexture(GL_TEXTURE_2D, batch.look.pages[unit]);
    }
    // The offset is in bytes: after two quads of six indices each it is 48.
    glDrawElements(GL_TRIANGLES, int(batch.triangles.size()), GL_UNSIGNED_INT, reinterpret_cast<void*>(first * sizeof(uint32_t)));
    first += batch.triangles.size();
    ++counts.calls;
  }
  counts.triangles += first / 3;
  counts.seconds += std::chrono::duration<double>(Clock::Real() - begin).count();
}

// Keeps the result with the texture and paints again only for another radius or after Draw() has
// dropped it. Each step reads the picture before it, and the last target is what stays.
std::shared_ptr<Texture> Graphics::Blurred(Texture& texture, float radius) {
  if (texture.blurred && texture.blurRadius == radius) return texture.blurred;
  static const Shader* step = Shader::Find("Custom/BlurStep");
  texture.blurRadius = radius;
  // Half the size halves the radius, and nobody sees it in a blurred picture.
  int width = texture.width, height = texture.height;
  // Deletes nothing, as the texture belongs to the caller. It lets the first step read its source
  // through the same pointer as the later ones, whose targets are freed once they are replaced.
  auto picture = std::shared_ptr<Texture>(&texture, [](Texture*) {});
  auto paint = [&](int toWidth, int toHeight, Vector2 reach) {
    auto target = Texture::MakeTarget(toWidth, toHeight);
    Material material(step);
    // The reach is given in pixels of the source and divided by its size, so this must be set
    // before the picture is replaced.
    material.Set("_Step", Color{reach.x / picture->width, reach.y / picture->height, 0, 0});
    DrawList list;
    list.Begin({0, 0, 1, 1});
    list.Quad({0, 0, 1, 1}, *picture, {0, 1, 1, 0}, Color::White, &material);
    Draw(list, target.get());
    picture = target;
  };
  // A radius of 10 on 400 by 300 pixels becomes 5 on 200 by 150 and then 2.5 on 100 by 75, where
  // the loop ends. The two passes that follow, one along each axis, then reach 0.625 pixels.
  while (radius > 4 && width > 64 && height > 64) {
    width /= 2, height /= 2, radius /= 2;
    paint(width, height, {0, 0});
  }
  paint(width, height, {radius / 4, 0});
  paint(width, height, {0, radius / 4});
  return texture.blurred = picture;
}

Graphics::Held Graphics::Textures() {
  Held all;
  for (Texture* texture : textures) {
    // What waits unseen isn't uploaded yet and takes no memory.
    if (unseen.contains(texture->name)) continue;
    size_t pixels = size_t(texture->width) * size_t(texture->height);
    ++all.count;
    all.bytes += texture->kind == Texture::Kind::Coverage ? pixels : pixels * 4;
    if (texture->kind == Texture::Kind::Picture) all.bytes += pixels * 4 / 3;  // its smaller versions
  }
  return all;
}

// True tells the texture to put its upload off, which happens the first time it asks while nobody
// watches. If it asks again while it is still listed, as it does from MakeSeen(), it gets false
// and goes ahead.
bool Graphics::WaitsUnseen(Texture& texture) { return isUnwatched && unseen.try_emplace(texture.name, &texture).second; }

void Graphics::MakeSeen(unsigned name) {
  auto found = unseen.find(name);
  if (found == unseen.end()) return;
  found->second->Upload();  // finds itself among them, so it waits no longer
  unseen.erase(found);
}

// Only queues the names: a list that is yet to be drawn in this frame may still hold them. The
// entry among the unseen goes at once, because it points to the texture itself.
void Graphics::Forget(Texture& texture) {
  unseen.erase(texture.name);
  if (texture.name) forgotten.push_back(texture.name);
  if (texture.frameBuffer) forgottenBuffers.push_back(texture.frameBuffer);
}

void Graphics::EndFrame() {
  if (!forgotten.empty()) glDeleteTextures(int(forgotten.size()), forgotten.data());
  if (!forgottenBuffers.empty()) glDeleteFramebuffers(int(forgottenBuffers.size()), forgottenBuffers.data());
  forgotten.clear();
  forgottenBuffers.clear();
  // Keeps the finished frame's counts for reading and starts the next from zero.
  lastCounts = std::exchange(counts, {});
}
