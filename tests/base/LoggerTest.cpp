/*
 * Writes lines to the log and checks where they end up: in the console text of Logger, in its log
 * file and in files that are open for a time. The console filters and shortens, while the files
 * take the full text.
 */
#include "game/base/Logger.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/scene/World.h"
#include "game/base/FileLogHandler.h"
#include "game/base/SaveLogsToDirectoryOnExitPlay.h"

namespace {

class LoggerTest : public testing::Test {
 protected:
  LoggerTest() : logger(World::Add("Logger").Add<Logger>()) {}
  ~LoggerTest() override { logger.Object().DestroyNow(); }

  bool Shows(const std::string& text) { return logger.GetFilteredMessages().find(text) != std::string::npos; }

  Logger& logger;
};

TEST_F(LoggerTest, ConsoleShowsTheCategoriesThatAreOn) {
  Log::Write(LogKind::Info, "[Network] hidden at first", "a plain line keeps no stack");
  Log::Write(LogKind::Info, "[Elsewhere] is no category");
  // An error shows its stack, trimmed of surrounding blanks; the plain line above goes without.
  Log::Write(LogKind::Error, "fell", "  the stack \n");
  EXPECT_FALSE(Shows("hidden at first"));
  EXPECT_TRUE(Shows("[Elsewhere] is no category"));
  EXPECT_TRUE(Shows("****ERROR****: [|] fell\nthe stack\n"));

  // The hidden line was kept and appears now, so switching a category on also reveals what was
  // written before.
  logger.EnableLog(LogType::Network, true);
  EXPECT_TRUE(Shows("[Network] hidden at first\n"));
}

TEST_F(LoggerTest, ConsoleStaysShortWhileTheFileHoldsAll) {
  std::string longText(2000, 'x');
  Log::Write(LogKind::Info, longText);
  // The console cuts a line after 1024 characters and marks the cut, while the log file holds all
  // 2000.
  EXPECT_TRUE(Shows(std::string(1024, 'x') + "...\n"));
  EXPECT_NE(Logger::PrepareLogFile().text.find(longText), std::string::npos);

  for (int i = 0; i < 20; ++i) Log::Write(LogKind::Info, longText);
  EXPECT_LE(logger.GetFilteredMessages().size(), Logger::MaxFilteredMessagesLen);
}

TEST_F(LoggerTest, FilesKeepWhatIsWrittenWhileTheyAreOpen) {
  AppFolders::Use(testing::TempDir() + "brimstead-logs-" + std::to_string(getpid()));
  auto folder = AppFolders::Cache();
  auto& run = logger.Object().Add<SaveLogsToDirectoryOnExitPlay>();
  run.Init(folder);
  {
    // The block closes this file before "two" is written, so it holds "one" alone, while the run's
    // file gets both.
    FileLogHandler file("steps.log");
    Log::Write(LogKind::Warning, "one", "its stack");
  }
  Log::Write(LogKind::Info, "two");
  run.OnApplicationQuit();
  EXPECT_EQ(Files::Read(FileLogHandler::GetWritePath("steps.log")), "one\nits stack\n");
  auto written = std::filesystem::directory_iterator(folder)->path();
  EXPECT_THAT(*Files::Read(written), testing::MatchesRegex("[0-9:]+ W one\n[0-9:]+ L two\n"));
  std::filesystem::remove_all(folder.parent_path());
  AppFolders::Use({});
}

TEST_F(LoggerTest, ReleaseBuildsDontEvenMakeTheTextsOfDevelopment) {
  int made = 0;
  // The increment sits inside the macro's argument: made becomes 1 where the argument is evaluated
  // and stays 0 where the macro drops it.
  DEBUG_ONLY(Logger::Log("line " + std::to_string(++made)));
  EXPECT_EQ(made, BuildConfig::IsDebug);
}

}  // namespace
