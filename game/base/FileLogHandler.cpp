/*
 * Starts a log file empty, then appends the log's lines as they come.
 */
#include "game/base/FileLogHandler.h"

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"

FileLogHandler::FileLogHandler(const std::string& fileName) {
  WriteNow(fileName, "");
  outStream.open(GetWritePath(fileName));
  // std::endl flushes every time, so the lines so far are in the file if the program dies.
  Log::OnLine().On(this, [this](const LogLine& line) { outStream << line.text << '\n' << line.stack << std::endl; });
}

std::filesystem::path FileLogHandler::GetWritePath(const std::string& fileName) { return AppFolders::Data() / fileName; }

void FileLogHandler::WriteNow(const std::string& fileName, std::string_view text) { Files::Write(GetWritePath(fileName), text); }
