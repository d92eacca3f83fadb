/*
 * Maps a file read-only and hands out views of it, which end with the object. Pages are loaded
 * when first touched, and PutAway lets the system drop them again.
 */
#include "engine/files/MappedFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <stdexcept>

MappedFile::MappedFile(const std::filesystem::path& path) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) throw std::runtime_error("can't read " + path.string());
  struct stat about {};
  size_t size = fstat(file, &about) == 0 ? size_t(about.st_size) : 0;
  // An empty file ends in the exception below, since mmap refuses a length of 0.
  void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
  // The mapping stays without the descriptor.
  close(file);
  if (start == MAP_FAILED) throw std::runtime_error("can't read " + path.string());
  bytes = {static_cast<const char*>(start), size};
}

MappedFile::~MappedFile() { munmap(const_cast<char*>(bytes.data()), bytes.size()); }

void MappedFile::PutAway(std::string_view part) const {
  static const auto page = uintptr_t(sysconf(_SC_PAGESIZE));
  auto start = reinterpret_cast<uintptr_t>(part.data());
  // Rounds inwards, so that pages shared with neighbouring parts stay. With pages of 4096, a part
  // from 5000 to 15000 gives 8192 to 12288: one page.
  uintptr_t first = (start + page - 1) / page * page, end = (start + part.size()) / page * page;
  if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_DONTNEED);
}
