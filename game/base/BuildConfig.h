#pragma once
#include <string>

// For which platform and store this build is made. The server, the store's products and the links depend on it.
enum class BuildPlatform { Android, iOs, Windows, WebGl };
enum class Store { apple, googleplay, amazon };

struct BuildConfig {
  static constexpr BuildPlatform Platform = BuildPlatform::Android;
  static constexpr ::Store Store = ::Store::googleplay;
  static constexpr const char* Version = "1.0.0";

#ifdef BRIMSTEAD_DEBUG
  static constexpr bool IsDebug = true;
#else
  static constexpr bool IsDebug = false;
#endif
};

// Runs a call in debug builds only. In release builds not even its arguments are evaluated.
#define DEBUG_ONLY(...)                   \
  do {                                    \
    if constexpr (BuildConfig::IsDebug) { \
      __VA_ARGS__;                        \
    }                                     \
  } while (false)
