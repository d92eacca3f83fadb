#pragma once
#include "game/base/ISupport.h"
#include "game/base/Singleton.h"

class ProfileController;

// Leads the player to the customer support and tells it who asks. It outlives the sessions: an error screen has none.
class SupportController : public ISupport, public Singleton<SupportController> {
 public:
  static constexpr const char* NON_PAYER_TAG = "non-payer";
  static constexpr const char* PAYER_TAG = "payer";
  static constexpr const char* GAME_TAG = "brimstead (mobile)";

  void Start();  // once
  void Init(const Json::Object& profile);
  void UpdateData();  // who plays now

  bool HaveUnreadMessages() const override { return haveUnreadMessages; }
  void OnShowFAQsClick() override;
  void OnShowConversationClick() override;
  void registerDeviceToken(const std::string& token);

  void SetPlatformId(const std::string& id) { platformId = id; }
  void SetIsBanned(bool is) { isBanned = is; }

  static std::string PaymentGroupName(const std::string& groupId);
  static std::string AccrualsOf(const Json::Object& profile);  // what the player has been credited, line by line
  Json::Object Configuration() const;

 private:
  void OnHaveNewNotification(bool haveNew);

  bool isStarted = false, haveUnreadMessages = false, isBanned = false;
  std::string accruedCash = "Not awailable";
  std::string playerId, playerName, paymentGroup = NON_PAYER_TAG, platformId;
};
