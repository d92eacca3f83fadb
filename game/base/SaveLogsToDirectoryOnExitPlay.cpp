/*
 * Collects log lines in memory from Init on and writes them out in one go when the application
 * quits.
 */
#include "game/base/SaveLogsToDirectoryOnExitPlay.h"

#include "engine/files/Files.h"
#include "game/base/LocalTime.h"

namespace {

char LetterOf(LogKind kind) {
  switch (kind) {
    case LogKind::Assert: return 'A';
    case LogKind::Warning: return 'W';
    case LogKind::Info: return 'L';
    default: return '*';
  }
}

}  // namespace

void SaveLogsToDirectoryOnExitPlay::Init(std::filesystem::path saveDirectory) {
  saveDir = std::move(saveDirectory);
  lines = Log::OnLine().On(this, [this](const LogLine& line) {
    int seconds = int(FrameTime::Unscaled());
    // The time is split into hours, minutes and seconds: 3725 becomes 01:02:05.
    logs += fmt::format("{:02}:{:02}:{:02} {} {}\n", seconds / 3600, seconds / 60 % 60, seconds % 60, LetterOf(line.kind), line.text);
  });
}

void SaveLogsToDirectoryOnExitPlay::OnApplicationQuit() {
  // Listening ends first, so lines logged during the write no longer change the text. With an
  // empty folder path nothing is written.
  lines.End();
  if (!saveDir.empty()) Files::Write(saveDir / fmt::format("{:%d.%m.%Y %H.%M %S}.log", LocalTime(Clock::Now()).date), logs);
}
