/*
 * Turns PNG, JPEG and a packed format of its own into pixels, and pixels back into PNG or the
 * packed format. Decode looks at the first bytes: a packed file, one line of text with the size
 * and then zstd data, goes to Unpack, anything else to stb_image. Pixels are held multiplied by
 * alpha, so Decode multiplies what stb returns, while EncodePng and At divide again; packed files
 * keep the multiplied form. Input that can't be read ends in a std::runtime_error.
 */
#include "engine/draw/PackedBitmap.h"

#include <zstd.h>

#include <cstdio>
#include <fstream>
#include <stdexcept>

#include "engine/draw/PixelStore.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_FAILURE_USERMSG
#define STBI_NO_SIMD  // g++ 12 refuses its intrinsics beside precompiled headers
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wsign-compare"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

namespace {

constexpr int greatestSide = 16384;

constexpr std::string_view packedHead = "PIXELS ";

bool IsPacked(std::span<const uint8_t> file) {
  return std::ranges::equal(packedHead, file.first(std::min(packedHead.size(), file.size())));
}

Bitmap ReadHead(const std::string& line) {
  Bitmap bitmap;
  // Both sides have to lie between 1 and 16384 before they reach the product that sizes the
  // pixels.
  if (std::sscanf(line.c_str(), "PIXELS %d %d", &bitmap.width, &bitmap.height) != 2 || std::min(bitmap.width, bitmap.height) < 1 ||
      std::max(bitmap.width, bitmap.height) > greatestSide) {
    throw std::runtime_error("the size of a packed picture can't be read");
  }
  return bitmap;
}

Bitmap Unpack(std::span<const uint8_t> file) {
  auto end = std::ranges::find(file, '\n');
  Bitmap bitmap = ReadHead(std::string(file.begin(), end));
  // Steps over the newline only if there is one; without it nothing is left to decompress, and the
  // size check below throws.
  auto packed = file.subspan(size_t(end - file.begin()) + (end != file.end()));
  bitmap.pixels = PixelStore::Take(size_t(bitmap.width) * bitmap.height * 4);
  size_t size = ZSTD_decompress(bitmap.pixels.data(), bitmap.pixels.size(), packed.data(), packed.size());
  // zstd returns its errors as sizes too, so this one comparison catches them along with data that
  // is too short.
  if (size != bitmap.pixels.size()) throw std::runtime_error("the pixels of a packed picture are damaged");
  return bitmap;
}

uint8_t Byte(float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

}  // namespace

Bitmap Bitmap::Filled(int width, int height, Color color) {
  Bitmap bitmap{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
  // Half transparent {1, 0.5, 0, 0.5} becomes 128, 64, 0, 128.
  uint8_t pixel[] = {Byte(color.r * color.a), Byte(color.g * color.a), Byte(color.b * color.a), Byte(color.a)};
  for (size_t i = 0; i < bitmap.pixels.size(); i += 4) std::copy_n(pixel, 4, &bitmap.pixels[i]);
  return bitmap;
}

Bitmap Bitmap::Decode(std::span<const uint8_t> file) {
  if (IsPacked(file)) return Unpack(file);
  Bitmap bitmap;
  int channels;
  // Asks for the size first, so that too large a picture is refused before its pixels are decoded.
  if (stbi_info_from_memory(file.data(), int(file.size()), &bitmap.width, &bitmap.height, &channels) &&
      (bitmap.width > greatestSide || bitmap.height > greatestSide)) {
    throw std::runtime_error("the picture is larger than " + std::to_string(greatestSide) + " pixels");
  }
  std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> decoded(
      stbi_load_from_memory(file.data(), int(file.size()), &bitmap.width, &bitmap.height, &channels, 4), stbi_image_free);
  if (!decoded) throw std::runtime_error(std::string("not a picture that can be read: ") + stbi_failure_reason());
  bitmap.pixels.assign(decoded.get(), decoded.get() + size_t(bitmap.width) * bitmap.height * 4);
  // One or three channels mean no alpha: stb filled in 255, and multiplying would change nothing.
  if (channels == 1 || channels == 3) return bitmap;
  for (size_t i = 0; i < bitmap.pixels.size(); i += 4) {
    uint8_t* pixel = &bitmap.pixels[i];
    if (pixel[3] == 255) continue;
    // Rounded: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
    for (int part = 0; part < 3; ++part) pixel[part] = uint8_t((pixel[part] * pixel[3] + 127) / 255);
  }
  return bitmap;
}

Bitmap Bitmap::Load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::vector<uint8_t> bytes((std::istreambuf_iterator<char>(file)), {});
  // The iterators read the buffer without touching the stream's state, so !file tells of a file
  // that didn't open. An empty one is refused too.
  if (!file || bytes.empty()) throw std::runtime_error(path + " can't be read");
  return Decode(bytes);
}

std::vector<uint8_t> Bitmap::EncodePng() const {
  std::vector<uint8_t> plain = pixels;
  for (size_t i = 0; i < plain.size(); i += 4) {
    int alpha = plain[i + 3];
    if (alpha == 255 || alpha == 0) continue;
    // Divides with rounding: 100 at alpha 128 becomes (25500 + 64) / 128 = 199, even if it was 200
    // before Decode. The limit of 255 is for colours that exceed their alpha.
    for (int part = 0; part < 3; ++part) plain[i + part] = uint8_t(std::min(255, (plain[i + part] * 255 + alpha / 2) / alpha));
  }
  std::vector<uint8_t> file;
  auto write = [](void* to, void* data, int size) {
    auto* bytes = static_cast<uint8_t*>(data);
    static_cast<std::vector<uint8_t>*>(to)->insert(static_cast<std::vector<uint8_t>*>(to)->end(), bytes, bytes + size);
  };
  stbi_write_png_to_func(write, &file, width, height, 4, plain.data(), width * 4);
  return file;
}

std::string PackBitmap(const Bitmap& bitmap) {
  constexpr int level = 9;
  std::string file = fmt::format("{}{} {}\n", packedHead, bitmap.width, bitmap.height);
  size_t head = file.size();
  // Makes room for the worst case, compresses right behind the head, then cuts off what wasn't
  // needed.
  file.resize(head + ZSTD_compressBound(bitmap.pixels.size()));
  size_t size = ZSTD_compress(&file[head], file.size() - head, bitmap.pixels.data(), bitmap.pixels.size(), level);
  if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
  file.resize(head + size);
  return file;
}

Bitmap MeasurePacked(std::string_view file) {
  // Reads the size without decompressing, so `pixels` stays empty. Another kind of file gives 0 by
  // 0; a packed one with a damaged head throws.
  return file.starts_with(packedHead) ? ReadHead(std::string(file.substr(0, file.find('\n')))) : Bitmap();
}

void Bitmap::SavePng(const std::string& path) const {
  auto bytes = EncodePng();
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!file) throw std::runtime_error(path + " can't be written");
}

// Takes the alpha out of the colours again: 64 at alpha 128 is 0.5. x and y have to lie inside the
// picture.
Color Bitmap::At(int x, int y) const {
  const uint8_t* pixel = &pixels[(size_t(y) * width + x) * 4];
  if (pixel[3] == 0) return Color::Clear;
  float alpha = pixel[3];
  return {pixel[0] / alpha, pixel[1] / alpha, pixel[2] / alpha, alpha / 255};
}
