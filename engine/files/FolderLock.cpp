/*
 * Holds an flock on a file inside the folder for as long as the object lives, and gives up at once
 * instead of waiting for another holder.
 */
#include "engine/files/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

// Where nothing can be written, nobody can spoil anything either.
FolderLock::FolderLock(const std::filesystem::path& folder) {
  std::error_code ignored;
  create_directories(folder, ignored);
  file = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // Only EWOULDBLOCK means that somebody else has the lock. After other failures the object exists
  // without one.
  if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  close(file);
  throw Taken("Brimstead is running already.");
}

FolderLock::~FolderLock() {
  if (file >= 0) close(file);
}
