/*
 * Runs the download coroutine of FileDownloadHelper against simulated mirrors, with no network and
 * with frames of one second, so that durations can be checked exactly. A test fills the list of
 * mirrors and calls Run(), which hands their indices over as addresses and steps frames until the
 * routine is over. Bytes arrive by the count of frames since a request was sent. What the
 * progressor announces and what is logged as an error is recorded on the side.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Waits.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/assets/FileDownloadHelper.h"
#include "game/rules/OuterSite.h"

namespace {

// A mirror that sends as many bytes a frame as it is told, up to its file.
struct Mirror {
  std::string content;
  // Zero makes a mirror that stays silent: it accepts the request and delivers nothing.
  size_t bytesPerFrame = 1000;
  bool isBroken = false;
  int requests = 0;
};

class MirrorRequest : public FileRequest {
 public:
  MirrorRequest(Mirror& mirror, std::string url) : mirror(mirror), url(std::move(url)) {}

  // Bytes are counted from this frame on, so a request that is sent again starts from zero.
  void Send() override { startedAt = FrameTime::Count(), ++mirror.requests; }
  void Abort() override { isAborted = true; }
  const std::string& Url() const override { return url; }
  // A broken mirror is done in the frame it is asked, so it costs no time.
  bool IsDone() const override { return isAborted || mirror.isBroken || DownloadedBytes() == mirror.content.size(); }
  uint64_t DownloadedBytes() const override {
    // With 50 bytes a frame and a file of 100 bytes this gives 0, 50, 100 and then stays at 100.
    return std::min(mirror.content.size(), size_t(FrameTime::Count() - startedAt) * mirror.bytesPerFrame);
  }
  float Progress() const override { return float(DownloadedBytes()) / float(mirror.content.size()); }
  bool IsNetworkError() const override { return isAborted; }
  bool IsHttpError() const override { return mirror.isBroken; }
  std::string Error() const override { return mirror.isBroken ? "404" : ""; }
  // The whole content, even while DownloadedBytes() is still small, so it means something only
  // once the request is done.
  const std::string& Data() const override { return mirror.content; }

 private:
  // Points into the fixture's vector, which must not be refilled while a request lives.
  Mirror& mirror;
  std::string url;
  int64_t startedAt = 0;
  bool isAborted = false;
};

class Downloads : public testing::Test, public Living {
 protected:
  Downloads() {
    // Two rounds over the mirrors, 3 seconds without progress for one request, 10 seconds for a
    // round.
    OuterSite::Init(Json::Parse(R"({"bundlesData": {"retryCount": 2, "progressTimeout": 3, "retryTimeout": 10}})"));
    progressor.StateObservable().On(
        this, [this](const std::optional<HaulProgressor::State>& state) { states.push_back(state ? state->ToString() : "-"); });
    Log::OnLine().On(this, [this](const LogLine& line) {
      if (line.kind == LogKind::Error) errors += line.text;
    });
  }
  ~Downloads() override { root.DestroyNow(); }

  FileDownload::Mirrors All(size_t first = 0) {
    // The address is the index as text: "1" leads to mirrors[1].
    FileDownload::Mirrors all{
        {}, first, [this](const std::string& url) { return std::make_unique<MirrorRequest>(mirrors[size_t(std::stoi(url))], url); }};
    for (size_t i = 0; i < mirrors.size(); ++i) all.urls.push_back(std::to_string(i));
    return all;
  }

  // Returns the seconds that it took.
  double Run(size_t first = 0) {
    double start = FrameTime::Unscaled();
    // An empty result from this check counts as a failure of the mirror, just as a broken
    // connection does.
    auto running = host.Start(download.WaitRequest(All(first), [](FileDownload& download, const FileRequest& request) {
      auto data = download.GetData(request);
      return data == "wrong" ? std::nullopt : data;
    }));
    while (!running.IsOver()) Frame::Step(1);
    return FrameTime::Unscaled() - start;
  }

  SceneObject& root = World::Add("Main");
  HaulProgressor& progressor = root.Add<HaulProgressor>();
  std::vector<Mirror> mirrors;
  FileDownloadHelper<std::string> download{"file", 0};
  RoutineHost host;
  std::vector<std::string> states;
  std::string errors;
};

TEST_F(Downloads, TheNextMirrorStandsInAtOnce) {
  mirrors = {{"broken", 1000, true}, {"wrong"}, {"good"}};
  // The broken mirror fails within its frame, "wrong" and "good" need one frame each: 0 + 1 + 1 =
  // 2 seconds.
  EXPECT_EQ(Run(), 2);
  EXPECT_EQ(download.result, "good");
  EXPECT_EQ(download.CurrentIndex(), 2u);
}

TEST_F(Downloads, BeginWithTheMirrorThatServedLast) {
  mirrors = {{"zero"}, {"one"}, {"two", 1, true}};
  // Starts at index 2, which is broken, and wraps around to index 0.
  Run(2);
  EXPECT_EQ(download.result, "zero");
}

TEST_F(Downloads, OnlySilenceCutsADownload) {
  mirrors = {{"twenty bytes of text", 0}, {"twenty bytes of text", 1}};
  // The silent mirror is given up after 3 seconds. The other needs 20 frames for 20 bytes, longer
  // than either timeout, but each byte counts as progress.
  EXPECT_DOUBLE_EQ(Run(), 3 + 20);
  EXPECT_EQ(download.result, "twenty bytes of text");
  EXPECT_EQ(mirrors[1].requests, 1);
}

TEST_F(Downloads, GiveUpAfterAllRoundsAndSayWhy) {
  mirrors = {{"", 0, true}, {"silent", 0}};
  progressor.PreorderRequest("file", 100);
  EXPECT_DOUBLE_EQ(Run(), 2 * 10);  // each round lasts from its last sign of life
  EXPECT_EQ(download.result, std::nullopt);
  // Giving up also withdraws the announcement, so the total doesn't wait for a file that won't
  // come.
  EXPECT_FALSE(progressor.IsPreordered("file"));
  EXPECT_THAT(errors, testing::HasSubstr("(file)[2 retries - timeouts 3/10 sec]: failed on every url/retry"));
  EXPECT_THAT(errors, testing::HasSubstr("GetData(0)[0 retry"));
  EXPECT_THAT(errors, testing::HasSubstr("error(progress): no progress - retrying: downloaded=0"));
}

TEST_F(Downloads, ProgressCountsAnnouncedSizes) {
  mirrors = {{"", 0, true}, {std::string(100, 'x'), 50}};
  progressor.PreorderRequest("file", 200);
  progressor.PreorderRequest("later", 300);
  Run();
  // The total is 200 + 300 as announced. The file really has 100 bytes, but once finished it
  // counts with its announced 200.
  EXPECT_EQ(states, (std::vector<std::string>{"50 b / 500 b [file]", "100 b / 500 b [file]", "200 b / 500 b [file]"}));
  progressor.CancelAllRequests();
  EXPECT_EQ(states.back(), "-");
}

}  // namespace
