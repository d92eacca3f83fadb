/*
 * Opens a developer's bundle where it lies, or takes one from the cache and, if it isn't there,
 * from the web. Fetch leaves the file work to Workers through Beside and awaits it; a download is
 * handed to BundleCache::Keep, which gives the open bundle. The outcome is written before isOver
 * is set, so whoever polls IsDone finds it complete.
 */
#include "game/assets/BundleRequest.h"

#include "engine/base/Workers.h"

namespace {

// A null bundle without an error means that the cache doesn't hold it.
struct Found {
  std::shared_ptr<const Bundle> bundle;
  std::string error;
};

// Opens, reads or writes files beside the game.
template <class Work>
Result<Found> Beside(Work work) {
  Result<Found> result;
  // Exceptions are caught on the worker and travel back as text.
  auto careful = [work = std::move(work)]() mutable -> Found {
    try {
      return {work(), ""};
    } catch (const std::exception& error) {
      return {nullptr, error.what()};
    }
  };
  Workers::Do(std::move(careful), [result](Found found) { result.Give(std::move(found)); });
  return result;
}

}  // namespace

Routine BundleRequest::Fetch() {
  bool isLocal = url.starts_with(LocalUrl);
  auto cached = Beside([name = name, hash = hash, isLocal, path = url.substr(std::strlen(LocalUrl))] {
    return isLocal ? std::shared_ptr<const Bundle>(Bundle::Open(path)) : BundleCache::Open(name, hash);
  });
  Found found = co_await cached;
  if (!found.bundle && !isLocal) {
    HttpAnswer answer;
    for (auto& file : {BundleCache::DraftOf(name, hash), std::filesystem::path()}) {  // what the disk refuses stays in memory
      HttpRequest request{.url = url};
      request.file = file;
      // Kept in a member so that Progress and Abort can reach it during the download.
      exchange = HttpClient::Send(std::move(request));
      answer = std::move(co_await *exchange);
      if (!answer.isRefusedByDisk) break;
    }
    // At most one of the two is set. A download that Keep refuses sets neither and shows only in
    // error.
    isNetworkError = !answer.networkError.empty();
    isHttpError = !isNetworkError && !answer.IsGood();
    if (answer.IsGood()) {
      auto kept = Beside(
          [name = name, hash = hash, bytes = std::move(answer.body)]() mutable { return BundleCache::Keep(name, hash, std::move(bytes)); });
      found = co_await kept;
    } else {
      found.error = answer.ErrorText();
    }
  }
  bundle = found.bundle;
  error = found.error;
  isOver = true;
}

void BundleRequest::Abort() {
  routines.StopAll();
  if (exchange) exchange->Abort();
  // A request that is over keeps its outcome; only one cut short is marked as failed.
  if (!std::exchange(isOver, true)) error = "aborted", isNetworkError = true;
}

float BundleRequest::Progress() const {
  if (!exchange || isOver) return 1;
  uint64_t expected = exchange->ExpectedBytes();
  return expected == 0 ? 0 : std::min(1.f, float(exchange->DownloadedBytes()) / float(expected));
}

const std::string& BundleRequest::Data() const {
  static const std::string none;
  return none;
}
