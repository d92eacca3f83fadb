/*
 * Loads sprites from a local web server and a temporary cache folder, and tells by the width of
 * the picture which of them it came from. The fixture's Load() runs frames until a sprite has
 * settled; then the tests compare the width, the count of requests and the file left in the cache.
 * The server's handler counts requests in an atomic, and error lines from the log gather in a
 * string that is searched for reasons.
 */
#include "game/assets/CachedSprite.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/base/MainController.h"
#include "practice/Web.h"

namespace {

using namespace std::chrono_literals;

std::string Png(int width) {
  auto bytes = Bitmap::Filled(width, 2, Color::White).EncodePng();
  return {bytes.begin(), bytes.end()};
}

// A host with the picture "face", and a cache that may hold another one: their widths tell them apart.
class CachedSprites : public testing::Test, public Living {
 protected:
  // The members are ready before this body runs, so the server already answers while the folder is
  // being redirected.
  CachedSprites() {
    AppFolders::Use(disk);
    root.Add<MainController>().SetEnabled(false);
    Log::OnLine().On(this, [this](const LogLine& line) {
      if (line.kind == LogKind::Error) errors += line.text;
    });
  }
  ~CachedSprites() override {
    root.DestroyNow();
    AppFolders::Use("");
    std::filesystem::remove_all(disk);
  }

  // "/page" is a successful answer whose body is no picture, which differs from the 404 that
  // unknown paths get.
  practice::WebReply Answer(const practice::WebRequest& request) {
    ++requests;
    if (request.path == "/page") return {.body = "<html>"};
    return request.path == "/face" ? practice::WebReply{.body = Png(fresh)} : practice::WebReply{.status = 404};
  }

  // The short sleep gives the server real time to answer between frames. There is no limit on the
  // rounds, so a sprite that stays in loading hangs the test.
  void Load(LoadableSprite& picture) {
    picture.Load();
    while (picture.IsLoading()) {
      Frame::Step(0.01);
      std::this_thread::sleep_for(1ms);
    }
  }

  // Width 3 means the file on disk, 5 the server's answer, and 4 the texture shown when neither
  // gave a picture.
  static constexpr int kept = 3, fresh = 5, white = 4;
  const std::filesystem::path disk = std::filesystem::temp_directory_path() / ("brimstead_pictures_" + std::to_string(getpid()));
  std::atomic<int> requests = 0;
  std::string errors;
  // Declared after the counter, which therefore exists before the first answer and is destroyed
  // after the server.
  practice::Web web{0, [this](const practice::WebRequest& request) { return Answer(request); }};
  SceneObject& root = World::Add("Main");
};

TEST_F(CachedSprites, ComeFromTheDiskAsLongAsTheyAreFresh) {
  struct {
    const char* what;
    std::string file;
    std::chrono::hours age;
    std::string path;
    int width, requests;
    bool isLoaded;
  } cases[] = {
      {"fresh", Png(kept), 23h, "face", kept, 0, true},
      {"expired", Png(kept), 25h, "face", fresh, 1, true},
      {"expired and offline", Png(kept), 25h, "nobody", white, 1, false},
      {"damaged", "half a pic", 1h, "face", fresh, 1, true},
      {"new", "", 0h, "face", fresh, 1, true},
      {"no picture", "", 0h, "page", white, 1, false},
  };
  // The field "requests" is bound as "wanted", because its own name would hide the fixture's
  // counter.
  for (auto& [what, file, age, path, width, wanted, isLoaded] : cases) {
    requests = 0;
    auto picture = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, "77", web.Url() + path);
    auto place = picture->GetCachePath();
    // The cases share one id, so what the case before has left must go first.
    std::filesystem::remove(place);
    if (!file.empty()) {
      Files::Write(place, file);
      // Age is read from the time of the last write: 23 hours still count as fresh, 25 hours do
      // not.
      std::filesystem::last_write_time(place, std::filesystem::file_time_type::clock::now() - age);
    }
    Load(*picture);
    EXPECT_EQ(picture->Sprite()->texture->Width(), width) << what;
    EXPECT_EQ(requests, wanted) << what;
    EXPECT_EQ(picture->IsLoaded(), isLoaded) << what;
    std::string left = Files::Read(place).value_or("");
    // After a download that worked the file must have changed. In the case "no picture" there is
    // no file before or after, and both sides compare as empty text.
    if (isLoaded && wanted) {
      EXPECT_NE(left, file) << what;
    } else {
      EXPECT_EQ(left, file) << what;  // neither a hit nor a failure writes anything
    }
  }
  EXPECT_THAT(errors, testing::HasSubstr("State: Finished; StatusCode: 404; Message: Not Found"));
}

TEST_F(CachedSprites, AStrangeIdLeadsToNoOtherFileAndAStrangeAddressNowhere) {
  auto folder = SpriteCache::GetDirPath(SpriteCacheType::Avatars);
  for (auto& id : std::vector<std::string>{"../../settings", "a/b", "", "two words", "..", std::string(300, 'a')}) {
    CachedSprite picture(SpriteCacheType::Avatars, id, "");
    EXPECT_EQ(picture.GetCachePath().parent_path(), folder) << id;
    // The length of the name stays 44 for an empty id as well as for one of 300 characters, so an
    // id can't grow into a path that is too long.
    EXPECT_EQ(picture.GetCachePath().filename().string().size(), 44u) << id;
  }
  // The picture exists and is valid, so a failed load can't be blamed on a missing or damaged
  // file.
  Files::Write(disk / "secret.png", Png(kept));
  auto local = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, "1", "file://" + (disk / "secret.png").string(), "facebook");
  Load(*local);
  EXPECT_FALSE(local->IsLoaded());
  EXPECT_EQ(local->Name(), "facebook");
  EXPECT_THAT(errors, testing::HasSubstr("No texture loaded from file://"));
}

TEST_F(CachedSprites, TwoWhoWaitShareOneDownloadWhichOutlivesThem) {
  auto picture = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, "1", web.Url() + "face");
  auto place = picture->GetCachePath();
  picture->Load();
  picture->Load();
  // Drops the test's only reference while the download may still be running; the file has to
  // appear all the same.
  picture.reset();
  // Bounded at 2000 rounds of at least a millisecond, so a lost download fails the test instead of
  // hanging it.
  for (int i = 0; i < 2000 && !std::filesystem::exists(place); ++i) {
    Frame::Step(0.01);
    std::this_thread::sleep_for(1ms);
  }
  EXPECT_TRUE(std::filesystem::exists(place));
  EXPECT_EQ(requests, 1);
}

TEST_F(CachedSprites, AreSeenWhereNothingCanBeKept) {
  // A plain file takes the place of the cache folder, so writing there fails while the download
  // itself works.
  Files::Write(AppFolders::Data() / SpriteCache::AVATARS_DIR_NAME, "in the way");
  auto picture = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, "1", web.Url() + "face");
  Load(*picture);
  EXPECT_TRUE(picture->IsLoaded());
}

}  // namespace
