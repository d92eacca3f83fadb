/*
 * Downloads one file from a list of mirrors in rounds. Fetch picks the mirror, Try sends one
 * request and watches it frame by frame, and the caller's function judges the finished answer.
 * Failures are gathered as text on the way and go out as one report when the last round has
 * failed. Round, mirror and times are kept in the object, so it can run only one download at a
 * time.
 */
#include "game/assets/FileDownloadHelper.h"

#include "engine/base/Waits.h"
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/net/NetworkController.h"
#include "game/rules/OuterSite.h"

namespace {

const BundlesData& Settings() { return OuterSite::Instance().bundlesData; }

}  // namespace

FileDownload::FileDownload(std::string requestName, uint32_t requestLength, std::function<bool()> removeCache)
    : requestName(std::move(requestName)), requestLength(requestLength), removeCache(std::move(removeCache)), startTime(Clock::Real()) {}

Routine FileDownload::Fetch(Mirrors mirrors, IsAccepted isAccepted) {
  startTime = Clock::Real();
  if (mirrors.first >= mirrors.urls.size()) mirrors.first = 0;  // an earlier session had more of them
  for (retryIdx = 0; retryIdx < Settings().RetryCountOrDefault(); ++retryIdx) {
    progressMark = 0;
    for (size_t step = 0; step < mirrors.urls.size(); ++step) {
      // Goes once around the list: with three mirrors and first = 2 the order is 2, 0, 1. An empty
      // list never gets here, so there is no division by zero.
      currentIndex = (mirrors.first + step) % mirrors.urls.size();
      auto request = mirrors.makeRequest(mirrors.urls[currentIndex]);
      bool isFetched = co_await Try(std::move(request), isAccepted);
      if (isFetched) co_return;
    }
    // The pause counts from the last progress mark, not from the end of the round. With a timeout
    // of 10 seconds and a mark 4 seconds old it lasts 6; if the time is up already, one frame
    // still passes, so that quick failures can't spin within a frame.
    double pause = Settings().RetryTimeoutOrDefault() - (FrameTime::Unscaled() - progressMark);
    if (pause > 0) co_await RealSeconds(pause);
    else co_await NextFrame();
  }
  ReportFailure();
}

RoutineOf<bool> FileDownload::Try(std::unique_ptr<FileRequest> request, IsAccepted isAccepted) {
  // The item enters itself in the overall progress and leaves it when Try ends, whichever way that
  // happens.
  HaulProgressor::RequestItem item(std::move(request), requestName, requestLength);
  item.Request().Send();

  progressMark = FrameTime::Unscaled();
  uint64_t received = item.Request().DownloadedBytes();
  while (!item.Request().IsDone()) {
    // Bytes are compared only once per timeout, so a single new byte keeps the download going.
    // With 10 seconds, a stall at second 11 passes the check at 20 and is noticed at 30.
    if (FrameTime::Unscaled() >= progressMark + Settings().ProgressTimeoutOrDefault()) {
      uint64_t now = item.Request().DownloadedBytes();
      if (now == received) break;
      progressMark = FrameTime::Unscaled();
      received = now;
    }
    co_await NextFrame();
  }

  if (!item.Request().IsDone()) {
    ErrorLog(&item.Request(), "WaitRequest", "progress", fmt::format("no progress - retrying: downloaded={}", received));
    item.Abort("no progress");
    co_return false;
  }
  if (isAccepted(item.Request())) co_return true;

  Log(&item.Request(), "WaitRequest", "failed - retrying", LogLevel::warning);
  // The request is over by now; what counts is the message, which marks the item as failed.
  // Otherwise an answer with wrong content would count as a success and use up its announcement.
  item.Abort("failed");
  // Reached only when a finished answer was turned down, not after a stall.
  if (removeCache && !removeCache()) ErrorLog(nullptr, "WaitRequest", "cache", "");
  co_return false;
}

void FileDownload::ReportFailure() const {
  // The announcement outlived the failed attempts. If it stayed, the progress would wait for a
  // file that isn't coming.
  if (auto progressor = HaulProgressor::Instance()) progressor->StopPreorderRequest(requestName);
  auto& settings = Settings();
  std::string text =
      fmt::format("#FailedRequest: WaitRequest-2({})[{} retries - timeouts {}/{} sec]: failed on every url/retry\n{}", requestName,
                  settings.RetryCountOrDefault(), settings.ProgressTimeoutOrDefault(), settings.RetryTimeoutOrDefault(), errorsLog);
  auto network = NetworkController::Instance();
  // On a slow network a failure is to be expected, so it is only a warning.
  if (network && network->IsSlowNetwork()) Report::Warn(text);
  else Report::Error(text);
}

std::optional<std::string> FileDownload::GetData(const FileRequest& request) {
  if (HandleRequestError(request, "GetData")) return {};
  Log(&request, "GetData", "success", LogLevel::info);
  return request.Data();
}

// True means that there was an error and that it has been noted. If both kinds apply, it is noted
// as a network error.
bool FileDownload::HandleRequestError(const FileRequest& request, std::string_view handlerName) {
  if (!request.IsNetworkError() && !request.IsHttpError()) return false;
  ErrorLog(&request, handlerName, request.IsNetworkError() ? "network" : "http", request.Error());
  return true;
}

void FileDownload::ErrorLog(const FileRequest* request, std::string_view handlerName, std::string_view errorType,
                            std::string_view message) {
  std::chrono::duration<double> passed = Clock::Real() - startTime;
  std::string name = request && !request->Url().empty() ? request->Url() : requestName;
  errorsLog +=
      fmt::format("{}({})[{} retry - passed {} sec]: error({}): {}\n", handlerName, name, retryIdx, passed.count(), errorType, message);
}

void FileDownload::Log(const FileRequest* request, std::string_view handlerName, std::string_view message, LogLevel level) {
  std::string line = fmt::format("FileDownload: {}({}): {}", handlerName, request ? request->Url() : "", message);
  if (level == LogLevel::warning) Logger::LogWarning(line);
  else Logger::Log(line);
}
