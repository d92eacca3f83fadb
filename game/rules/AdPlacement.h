#pragma once
#include <cstdint>
#include <optional>

// How often an advertisement may be watched for a refill.
struct AdPlacement {
  struct Settings {
    int count = 0;
    int timeout = 0;  // seconds between two

    template <class Fields>
    void Describe(Fields& f) {
      f("count", count);
      f("timeout", timeout);
    }
  };
  struct CurrentAds {
    int count = 0;
    std::optional<int64_t> timer;  // when the next one comes, in the server's seconds

    template <class Fields>
    void Describe(Fields& f) {
      f("count", count);
      f("timer", timer);
    }
  };

  Settings settings;
  CurrentAds currentAds;

  template <class Fields>
  void Describe(Fields& f) {
    f("settings", settings);
    f("current_ads", currentAds);
  }
};
