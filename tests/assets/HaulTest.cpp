/*
 * Fetches configuration files through HaulProcessor from a local server with two hosts, one of
 * which sends garbage, and checks what reaches the caller, the cache and the list of requests. The
 * fixture registers each file with its hash and size, lists the bad host first and keeps the cache
 * in a temporary folder. Fetch() starts a coroutine and runs frames until it has stored its
 * result.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/ZipArchive.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/assets/HaulProcessor.h"
#include "game/assets/HaulProgressor.h"
#include "game/config/Localization.h"
#include "game/rules/Producer.h"
#include "practice/Web.h"

namespace {

// Two configuration hosts on one server: "bad/" garbles what "good/" serves.
class Haul : public testing::Test, public Living {
 protected:
  Haul() {
    AppFolders::Use(disk);
    auto& configs = OuterSite::Instance().configsData;
    configs = {{web.Url() + "bad/", web.Url() + "good/"}, "configs.db", {}};
    // Hash and size come from the very bytes the server holds, so "garbled" can't match them.
    for (auto& [name, bytes] : files) configs.items.push_back({name, Producer::GetHash(bytes), int(bytes.size())});
  }
  ~Haul() override {
    root.DestroyNow();
    AppFolders::Use("");
    std::filesystem::remove_all(disk);
  }

  practice::WebReply Answer(const practice::WebRequest& request) {
    // The paths are joined in the order of arrival, so one comparison checks the number, the hosts
    // and their order.
    requests += request.path + " ";
    std::string name = request.path.substr(request.path.rfind('/') + 1);
    if (!files.contains(name)) return {.status = 404};
    return {.body = request.path.find("bad/") != std::string::npos ? "garbled" : files.at(name)};
  }

  std::optional<std::string> Fetch(const std::string& name, bool isZip = false) {
    std::optional<std::string> content;
    // The coroutine writes into a local variable through a pointer. That holds because Wait()
    // returns only when the routine is over.
    Wait(host.Start(Store(&content, name, isZip)));
    return content;
  }
  static void Wait(Running running) {
    while (!running.IsOver()) {
      Frame::Step(0.01);
      // The answer comes in real time, not in frame time, hence the sleep beside the step.
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  struct Target {
    std::optional<std::string>* content;
    Target(std::optional<std::string>* content) : content(content) {}
  };
  // The name is taken by value: a coroutine keeps its own copy for the time after its first
  // suspension, when a reference might be dangling.
  static Routine Store(Target target, std::string name, bool isZip) {
    if (isZip) *target.content = co_await HaulProcessor::RequestZip(name);
    else *target.content = co_await HaulProcessor::Request(name);
  }

  const std::filesystem::path disk = std::filesystem::temp_directory_path() / ("brimstead_haul_test_" + std::to_string(getpid()));
  static constexpr auto english = R"({"English": {}})";
  // For the language the hash covers the packed archive, not the text inside it. The map stands
  // before the server, whose handler reads it.
  const std::map<std::string, std::string> files = {
      {"configs.db", "tables"}, {"other", "bytes"}, {"lang_english.json.zip", ZipArchive::Pack({{"lang_english.json", english}})}};
  std::string requests;
  practice::Web web{0, [this](const practice::WebRequest& request) { return Answer(request); }};
  SceneObject& root = World::Add("Main");
  HaulProgressor& progressor = root.Add<HaulProgressor>();
  RoutineHost host;
};

TEST_F(Haul, HandsOnOnlyWhatHasTheRightHash) {
  EXPECT_EQ(Fetch("configs.db"), "tables");
  // The bad host is asked first, its answer fails the hash, and the good one follows at once.
  EXPECT_EQ(requests, "/bad/configs.db /good/configs.db ");
  EXPECT_EQ(Files::Read(HaulProcessor::CachedPath("configs.db")), "tables");

  requests.clear();
  EXPECT_EQ(Fetch("configs.db"), "tables");
  EXPECT_EQ(requests, "") << "a second start downloads nothing";

  // A file that is there but has the wrong hash is treated like a missing one and is replaced.
  Files::Write(HaulProcessor::CachedPath("configs.db"), "stale");
  EXPECT_EQ(Fetch("configs.db"), "tables");
  EXPECT_EQ(requests, "/good/configs.db ") << "the host that served last comes first";
  // RequestZip() returns the text of the packed file, not the bytes of the archive.
  EXPECT_EQ(Fetch("lang_english.json.zip", true), english);
}

TEST_F(Haul, AnnouncesWhatIsNotYetThere) {
  // This one lies in the cache with the right hash, so there is nothing to announce for it.
  Files::Write(HaulProcessor::CachedPath("other"), "bytes");
  HaulProcessor::PreorderPrepareConfig("configs.db");
  HaulProcessor::PreorderPrepareConfig("other");
  EXPECT_TRUE(progressor.IsPreordered("configs.db"));
  EXPECT_FALSE(progressor.IsPreordered("other"));

  // With the folder gone and no request made, the content can only come from memory.
  std::filesystem::remove_all(disk);
  EXPECT_EQ(Fetch("other"), "bytes") << "it was read when it was announced";
  EXPECT_EQ(requests, "");
}

TEST_F(Haul, ALanguageThatStandsInIsNotThePlayersChoice) {
  // The choice is saved as the number of the language. The server has texts for English alone, so
  // syncing falls back to it and must leave this entry as it is.
  Preferences::Set(Localization::SAVE_LANG_KEY, std::to_string(int(Language::German)));
  Localization::SetTable(Language::German, Json::Parse(R"({"German": {}})"));
  Wait(host.Start(Localization::SyncLanguage()));  // no host has German texts
  EXPECT_EQ(Localization::CurrentLanguage().Value(), Language::English);
  EXPECT_EQ(Localization::GetUserLanguage(), Language::German);
  // Removed so that a later test doesn't start with German.
  Preferences::Delete(Localization::SAVE_LANG_KEY);
}

TEST_F(Haul, NamesFromOutsideStayInTheirFolder) {
  // Climbing, absolute, parent and empty names are refused with an exception, so no caller gets a
  // path to work with.
  for (auto name : {"../preferences", "/etc/passwd", "..", ""}) EXPECT_THROW(HaulProcessor::CachedPath(name), std::invalid_argument);
}

}  // namespace
