/*
 * Creates OpenGL textures for pictures, drawing targets and letter coverage, and changes their
 * pixels later. The factories fill in the fields that Upload reads and only then call it. Upload
 * does nothing until Graphics is ready, so a texture can exist without a name, and both updates
 * check for that. A picture's pixels stay in memory unless a Source can produce them again.
 */
#include "engine/draw/Texture.h"

#include <epoxy/gl.h>

#include "engine/draw/Graphics.h"
#include "engine/draw/PixelStore.h"

Texture::Texture(Kind kind, int width, int height) : kind(kind), width(width), height(height) { Graphics::textures.push_back(this); }

Texture::~Texture() {
  std::erase(Graphics::textures, this);
  Graphics::Forget(*this);
}

std::shared_ptr<Texture> Texture::Make(Bitmap bitmap, Source again, Wrap wrap) {
  std::shared_ptr<Texture> texture(new Texture(Kind::Picture, bitmap.width, bitmap.height));
  texture->wrap = wrap;
  texture->kept = std::move(bitmap);
  texture->again = std::move(again);
  texture->Upload();
  return texture;
}

std::shared_ptr<Texture> Texture::MakeTarget(int width, int height) {
  std::shared_ptr<Texture> texture(new Texture(Kind::Target, width, height));
  texture->Upload();
  return texture;
}

std::shared_ptr<Texture> Texture::MakeCoverage(int width, int height, const uint8_t* pixels) {
  std::shared_ptr<Texture> texture(new Texture(Kind::Coverage, width, height));
  // Only the pointer is kept, so the owner's array must stay alive and in place as long as uploads
  // can happen.
  texture->coverage = pixels;
  texture->Upload();
  return texture;
}

const std::shared_ptr<Texture>& Texture::White() {
  // Never deleted, so its destructor doesn't run at the end of the program, when
  // Graphics::textures may already be gone.
  static auto& white = *new std::shared_ptr<Texture>(Make(Bitmap::Filled(4, 4, Color::White)));
  return white;
}

void Texture::Upload() {
  if (!Graphics::IsReady()) return;
  if (!name) glGenTextures(1, &name);
  // The texture has a name by now but no image. `again` brings the pixels once a later Upload gets
  // past here.
  if (again && Graphics::WaitsUnseen(*this)) return PixelStore::GiveBack(std::move(kept.pixels));
  if (kind == Kind::Picture && kept.pixels.empty()) kept = again();
  glBindTexture(GL_TEXTURE_2D, name);
  // First, so that the driver only sets room for smaller versions aside where there are any.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, kind == Kind::Picture ? 3 : 0);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, kind == Kind::Picture ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, side, wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  }
  // By default OpenGL expects each row to begin at a multiple of 4 bytes: coverage 5 wide would be
  // read in steps of 8.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (kind == Kind::Coverage) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, coverage);
    // R8 stores red alone. With this a coverage of 0.5 reads as 0.5 in all four channels: white
    // with its alpha multiplied in.
    for (GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 kept.pixels.empty() ? nullptr : kept.pixels.data());
  }
  if (kind == Kind::Target) {
    glGenFramebuffers(1, &frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  needsSmaller = kind == Kind::Picture;
  if (again) PixelStore::GiveBack(std::move(kept.pixels));
}

void Texture::Update(int x, int y, const Bitmap& part) {
  for (int row = 0; row < part.height && !kept.pixels.empty(); ++row) {
    // In a texture 100 wide, x 3 and y 2 begin at byte (2 * 100 + 3) * 4 = 812. Nothing clips
    // here, so the part must lie within the texture.
    std::copy_n(&part.pixels[size_t(row) * part.width * 4], size_t(part.width) * 4, &kept.pixels[(size_t(y + row) * width + x) * 4]);
  }
  blurred = nullptr;
  if (!name) return;
  Graphics::MakeSeen(name);
  glBindTexture(GL_TEXTURE_2D, name);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
  needsSmaller = true;
}

void Texture::UpdateCoverage(int firstRow, int rowCount) {
  if (!name) return;
  glBindTexture(GL_TEXTURE_2D, name);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, width, rowCount, GL_RED, GL_UNSIGNED_BYTE, coverage + size_t(firstRow) * width);
}

Bitmap Texture::Read() const {
  if (kind != Kind::Target) return kept;
  Bitmap bitmap{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
  return bitmap;
}
