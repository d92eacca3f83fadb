/*
 * Opens a zip archive from a string with libzip, lists its entries by lower-case name and unpacks
 * them one at a time. Pack goes the other way and builds an archive in a memory buffer. While an
 * archive is open, the library reads straight from the `bytes` member, which must therefore stay
 * unchanged.
 */
#include "engine/files/ZipArchive.h"

#include <fmt/format.h>
#include <zip.h>

#include <stdexcept>

namespace {

std::string Lower(std::string_view name) {
  std::string lower(name);
  for (char& c : lower) {
    // Only ASCII letters are folded; bytes of other letters must match exactly.
    if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
  }
  return lower;
}

}  // namespace

ZipArchive::ZipArchive(std::string given) : bytes(std::move(given)) {
  zip_error_t error;
  zip_error_init(&error);
  auto* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
  archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
  if (!archive) {
    // The archive takes over the source only if opening succeeds; until then it must be freed
    // here.
    if (source) zip_source_free(source);
    std::string why = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error("not a zip archive: " + why);
  }
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive, 0); ++i) {
    const char* name = zip_get_name(archive, uint64_t(i), 0);
    if (!name) continue;
    names.emplace_back(name);
    // try_emplace keeps the first place of a repeated name, while `names` lists each of them.
    places.try_emplace(Lower(name), uint64_t(i));
  }
}

ZipArchive::~ZipArchive() { zip_discard(archive); }

std::optional<std::string> ZipArchive::Read(std::string_view name) const {
  auto place = places.find(Lower(name));
  if (place == places.end()) return {};

  // What the directory says of the size is only a claim.
  std::string content;
  zip_file_t* file = zip_fopen_index(archive, place->second, 0);
  zip_int64_t read = -1;
  // Stops once the content has passed the limit, so it can exceed LargestEntry by one block of 16
  // KiB at the most.
  for (char block[1 << 14]; file && (read = zip_fread(file, block, sizeof block)) > 0 && content.size() <= LargestEntry;) {
    content.append(block, size_t(read));
  }
  int fault = file ? zip_fclose(file) : -1;
  if (content.size() > LargestEntry) throw std::runtime_error(fmt::format("\"{}\" is too large", name));
  // Zero means that the end was reached. A failed read gives -1, and an entry that didn't open
  // leaves the -1 from above.
  if (read != 0 || fault != 0) throw std::runtime_error(fmt::format("\"{}\" is damaged", name));
  return content;
}

std::string ZipArchive::Pack(const std::vector<std::pair<std::string, std::string>>& files) {
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, &error);
  // zip_close gives up the archive's reference; this second one keeps the buffer for reading the
  // result.
  zip_source_keep(memory);
  zip_t* archive = zip_open_from_source(memory, ZIP_TRUNCATE, &error);
  if (!archive) throw std::runtime_error("can't make an archive");
  for (auto& [name, content] : files) {
    auto* source = zip_source_buffer(archive, content.data(), content.size(), 0);
    auto index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
    constexpr int firstOfJanuary2022 = 0x5421;
    // A fixed date in place of the current time keeps the bytes the same. The DOS format packs it
    // as (2022 - 1980) << 9 | 1 << 5 | 1.
    zip_file_set_dostime(archive, zip_uint64_t(index), 0, firstOfJanuary2022, 0);
  }
  // The contents are read only now, as the sources merely point to them, so `files` must live
  // until here.
  if (zip_close(archive) != 0) throw std::runtime_error("can't finish an archive");

  zip_source_open(memory);
  zip_source_seek(memory, 0, SEEK_END);
  std::string packed(size_t(zip_source_tell(memory)), '\0');
  zip_source_seek(memory, 0, SEEK_SET);
  zip_source_read(memory, packed.data(), packed.size());
  zip_source_close(memory);
  zip_source_free(memory);
  return packed;
}
