#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Describe.h"

// How to fetch anything: these settings hold for every download, not for bundles alone.
struct BundlesData {
  static constexpr int DefaultMaxParallels = 4;
  static constexpr int DefaultRetryCount = 3;
  static constexpr float DefaultProgressTimeout = 5;
  static constexpr float DefaultRetryTimeout = 5;

  int bundlesVersion = 0;
  std::vector<std::string> rootUrls;
  int maxParallels = 0;
  int retryCount = 0;
  float progressTimeout = 0;
  float retryTimeout = 0;

  int MaxParallelsOrDefault() const { return maxParallels < 1 ? DefaultMaxParallels : maxParallels; }
  int RetryCountOrDefault() const { return retryCount < 1 ? DefaultRetryCount : retryCount; }
  float ProgressTimeoutOrDefault() const { return progressTimeout > 0 ? progressTimeout : DefaultProgressTimeout; }
  float RetryTimeoutOrDefault() const { return retryTimeout > 0 ? retryTimeout : DefaultRetryTimeout; }

  template <class Fields>
  void Describe(Fields& f) {
    f("bundlesVersion", bundlesVersion);
    f("rootUrls", rootUrls);
    f("maxParallels", maxParallels);
    f("retryCount", retryCount);
    f("progressTimeout", progressTimeout);
    f("retryTimeout", retryTimeout);
  }
};

// The files that the configuration hosts serve. A root ends with "/", and the name of the file follows it.
struct ConfigsData {
  struct ConfigItem {
    std::string name;
    std::string hash;  // as Producer::GetHash makes it
    int size = 0;

    // Read and checked when the download was announced; taken by the first request.
    std::optional<std::string> cachedMemoryStream;

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name);
      f("hash", hash);
      f("size", size);
    }
  };

  std::vector<std::string> rootUrls;
  std::string mainName;  // the archive of the tables
  std::vector<ConfigItem> items;

  ConfigItem* FindItem(std::string_view name);
  ConfigItem& ItemByName(std::string_view name);  // throws if there is none

  template <class Fields>
  void Describe(Fields& f) {
    f("rootUrls", rootUrls);
    f("mainName", mainName);
    f("items", items);
  }
};

// Where the content of the game lies. The server tells it anew in every session, in the profile's "outerSite".
struct OuterSite {
  BundlesData bundlesData;
  ConfigsData configsData;

  static OuterSite& Instance();  // empty until the first session has opened
  static void Init(const Json& json);

  template <class Fields>
  void Describe(Fields& f) {
    f("bundlesData", bundlesData);
    f("configsData", configsData);
  }
};
