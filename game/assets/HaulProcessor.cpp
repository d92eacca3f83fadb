/*
 * Gets configuration files by name and hash from memory, disk or web, in that order. An
 * announcement may already have read the file and left its bytes in the settings item, where the
 * request picks them up. A download must match the hash before it is stored and handed on, and the
 * host that delivered it is asked first next time. Zipped files take the same way and are unpacked
 * from memory.
 */
#include "game/assets/HaulProcessor.h"

#include "engine/files/FileName.h"
#include "engine/files/Files.h"
#include "engine/files/ZipArchive.h"
#include "game/assets/BundleManager.h"
#include "game/assets/FileDownloadHelper.h"
#include "game/assets/HttpFileRequest.h"
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/rules/Producer.h"

namespace {

// Shared by all files. Fetch starts at 0 if the index lies beyond the list.
size_t currentRootUrlIdx = 0;  // of the host that served last

// A failed write is only logged: the caller has the bytes in memory, and a later request finds no
// match on the disk and downloads again.
void WriteToCache(const std::string& name, const std::string& bytes) {
  auto path = HaulProcessor::CachedPath(name);
  try {
    Files::Write(path, bytes);
  } catch (std::exception&) {
    Logger::LogError("HaulProcessor.Request: failed writing config to cache: " + path.string());
  }
}

// Returning nothing sends the download on to the next mirror, so one host with an outdated file
// doesn't spoil the request.
std::optional<std::string> CheckHash(FileDownload& download, const FileRequest& request, const std::string& hash) {
  auto bytes = download.GetData(request);
  std::string digest = bytes ? Producer::GetHash(*bytes) : "";
  if (bytes && digest == hash) return bytes;
  std::string message = "rh.GetData(request) == null";
  if (bytes) message = fmt::format("wrong hash: '{}'(cached) != '{}'(requested)", digest, hash);
  download.ErrorLog(&request, "GetData", "content", message);
  return {};
}

}  // namespace

std::filesystem::path HaulProcessor::CachedPath(const std::string& name) {
  // The name becomes part of a path, so one that could lead out of the cache directory is refused
  // before they are joined.
  if (!IsPlainFileName(name)) throw std::invalid_argument("not a plain file name: \"" + name + "\"");
  return BundleManager::ExtraCacheDirPath() / name;
}

std::optional<std::string> HaulProcessor::TryReadFromCache(const std::string& hash, const std::filesystem::path& cachedPath) {
  // Without a hash the copy on the disk can't be checked, so it counts as absent.
  if (hash.empty()) return {};
  std::error_code error;
  bool isThere = std::filesystem::exists(cachedPath, error);
  if (error) Logger::LogError("HaulProcessor.Request: failed to check config cache existence: " + cachedPath.string());
  auto bytes = isThere ? Files::Read(cachedPath) : std::nullopt;
  // Hashed at each read, so an outdated or damaged copy is a miss, and the next successful
  // download replaces it.
  if (!bytes || Producer::GetHash(*bytes) != hash) return {};
  return bytes;
}

void HaulProcessor::PreorderPrepareConfig(const std::string& name) {
  auto* item = OuterSite::Instance().configsData.FindItem(name);
  if (!item) {
    Report::Error("[bundle progress] HaulProcessor: PreorderPrepareConfig: failed to find config: " + name);
    return;
  }
  auto progressor = HaulProgressor::Instance();
  // PreorderRequest throws on a name that is announced already, hence the check.
  if (!progressor || progressor->IsPreordered(name)) return;
  // The bytes are kept, so that Request needn't read and hash the file again.
  item->cachedMemoryStream = TryReadFromCache(item->hash, CachedPath(name));
  if (!item->cachedMemoryStream) progressor->PreorderRequest(name, uint32_t(item->size));
}

RoutineOf<std::optional<std::string>> HaulProcessor::Request(std::string name) {
  auto& configs = OuterSite::Instance().configsData;
  auto& item = configs.ItemByName(name);
  // Copies, so that nothing after the wait depends on the settings item.
  std::string hash = item.hash;
  int size = item.size;
  // Takes the bytes out of the item, which frees it of them; a second request reads the disk.
  auto cached = std::exchange(item.cachedMemoryStream, {});
  if (!cached) cached = TryReadFromCache(hash, CachedPath(name));
  if (cached) co_return cached;

  SimpleLogProfiler profiler("HaulProcessor.Request: web request (" + name + ")");
  FileDownload::Mirrors mirrors{configs.rootUrls, currentRootUrlIdx,
                                [name](const std::string& root) { return std::make_unique<HttpFileRequest>(root + name); }};
  auto check = [hash](FileDownload& download, const FileRequest& request) { return CheckHash(download, request, hash); };
  // A length of 0 means unknown. The progress then goes by the announced size, or estimates one.
  FileDownloadHelper<std::string> download(name, 0);
  co_await download.WaitRequest(mirrors, check);
  if (!download.result) {
    Logger::LogError(fmt::format("HaulProcessor.Request: failed to obtain config: {}: [{}] / {}", name, hash, size));
    co_return std::nullopt;
  }
  currentRootUrlIdx = download.CurrentIndex();
  WriteToCache(name, *download.result);
  co_return std::move(download.result);
}

RoutineOf<std::optional<std::string>> HaulProcessor::RequestZip(std::string name) {
  auto archive = co_await Request(name);
  if (!archive) co_return std::nullopt;
  // "lang_english.json.zip" gives "lang_english.json". Without ".zip" rfind yields npos, and the
  // whole name is used.
  std::string entry = name.substr(0, name.rfind(".zip"));
  std::optional<std::string> text;
  // A broken archive ends like one without the entry: logged, and nothing returned.
  try {
    text = ZipArchive(std::move(*archive)).Read(entry);
  } catch (std::exception& error) {
    Logger::LogError(fmt::format("HaulProcessor.RequestZip: {}: {}", name, error.what()));
  }
  if (!text) Logger::LogError(fmt::format("HaulProcessor.RequestZip: {} holds no {}", name, entry));
  co_return text;
}
