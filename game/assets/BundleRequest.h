#pragma once
#include "engine/base/Routine.h"
#include "engine/web/HttpClient.h"
#include "game/assets/BundleCache.h"
#include "game/assets/FileRequest.h"

// Fetches one version of a bundle from one address, unless it lies on this device already. A developer's own file is opened where it
// lies, in whatever version.
class BundleRequest : public FileRequest, public Living {
 public:
  static constexpr const char* LocalUrl = "file://";

  BundleRequest(std::string url, std::string name, std::string hash) : url(std::move(url)), name(std::move(name)), hash(std::move(hash)) {}
  ~BundleRequest() override { Abort(); }

  void Send() override { routines.Start(Fetch()); }
  void Abort() override;

  const std::string& Url() const override { return url; }
  bool IsDone() const override { return isOver; }
  uint64_t DownloadedBytes() const override { return exchange ? exchange->DownloadedBytes() : 0; }
  float Progress() const override;  // 1 also while the device is searched: that is no download

  bool IsNetworkError() const override { return isNetworkError; }
  bool IsHttpError() const override { return isHttpError; }
  std::string Error() const override { return error; }
  const std::string& Data() const override;  // none: the bundle is all there is

  const std::shared_ptr<const Bundle>& GetBundle() const { return bundle; }

 private:
  Routine Fetch();

  std::string url, name, hash;
  RoutineHost routines;
  std::optional<HttpExchange> exchange;
  std::shared_ptr<const Bundle> bundle;
  std::string error;
  bool isNetworkError = false, isHttpError = false;
  bool isOver = false;
};
