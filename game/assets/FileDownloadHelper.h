#pragma once
#include <functional>

#include "engine/base/Clock.h"
#include "engine/base/Routine.h"
#include "game/assets/HaulProgressor.h"
#include "game/base/LogType.h"

// One download of one file from a list of mirrors, in rounds. A mirror that fails is left at once, and one that sends nothing for a
// while is given up; a slow one that keeps sending never is. The settings are those of OuterSite.
class FileDownload : public Living {
 public:
  struct Mirrors {
    std::vector<std::string> urls;
    size_t first = 0;  // where each round begins
    std::function<std::unique_ptr<FileRequest>(const std::string& url)> makeRequest;
  };

  // For a file that is also kept in a cache of bundles: after a failure `removeCache` drops the copy, and says if there was one.
  FileDownload(std::string requestName, uint32_t requestLength, std::function<bool()> removeCache = {});

  size_t CurrentIndex() const { return currentIndex; }  // of the mirror that was tried last

  // For functions that judge a finished request.
  std::optional<std::string> GetData(const FileRequest& request);
  bool HandleRequestError(const FileRequest& request, std::string_view handlerName);
  void ErrorLog(const FileRequest* request, std::string_view handlerName, std::string_view errorType, std::string_view message);
  static void Log(const FileRequest* request, std::string_view handlerName, std::string_view message, LogLevel level);

 protected:
  using IsAccepted = std::function<bool(const FileRequest&)>;
  Routine Fetch(Mirrors mirrors, IsAccepted isAccepted);

 private:
  RoutineOf<bool> Try(std::unique_ptr<FileRequest> request, IsAccepted isAccepted);
  void ReportFailure() const;

  std::string requestName;
  uint32_t requestLength;
  std::function<bool()> removeCache;
  int retryIdx = 0;
  size_t currentIndex = 0;
  std::chrono::steady_clock::time_point startTime;
  double progressMark = 0;  // when the last byte came
  std::string errorsLog;
};

// The same with a result:
//
//   FileDownloadHelper<std::string> download("configs.db", 0);
//   co_await download.WaitRequest(mirrors, CheckHash);
//   if (download.result) ...
template <class TResult>
class FileDownloadHelper : public FileDownload {
 public:
  // Turns a finished request into the result, or into nothing if the next mirror shall be asked.
  using ProcessDoneRequest = std::function<std::optional<TResult>(FileDownload&, const FileRequest&)>;

  using FileDownload::FileDownload;

  Routine WaitRequest(Mirrors mirrors, ProcessDoneRequest processDoneRequest) {
    return Fetch(std::move(mirrors), [this, processDoneRequest](const FileRequest& request) {
      result = processDoneRequest(*this, request);
      return result.has_value();
    });
  }

  std::optional<TResult> result;
};
