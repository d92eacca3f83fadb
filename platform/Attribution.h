#pragma once
#include <map>
#include <string>

// The service that finds out which advertisement has brought a player. It is told what he does later.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void Init(const std::string& key, const std::string& deviceId, const std::string& appId) = 0;
  virtual void SetCustomerUserId(const std::string& id) = 0;
  virtual void UpdateUninstallToken(const std::string& pushToken) = 0;  // by which it notices that the game has gone
  virtual void TrackEvent(const std::string& name, const std::map<std::string, std::string>& values) = 0;

  static Attribution& Instance();
};
