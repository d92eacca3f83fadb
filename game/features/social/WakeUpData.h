#pragma once
#include <set>

#include "game/features/social/Mail.h"

// Somebody is back because he was called. Both get the same present.
class WakeUpGiftMessage : public IGiftMessage {
 public:
  static constexpr auto EXPIRATION_TIME = std::chrono::days(5);

  WakeUpGiftMessage(int playerId, Moment receiveDate, bool wakeUpByMe);

  const int PlayerId;
  const bool WakeUpByMe;  // else the player himself has come back

  MailMessageType MessageType() const override { return MailMessageType::WakeUpGift; }
  Look GetLook() const override;

 protected:
  std::vector<Resource> Resources() const override;
  void Ask(Callback<bool> onAnswer) override;
};

// Friends who have been away for long, and whom the player has called back.
class WakeUpData : public OfPlayer<WakeUpData> {
 public:
  static constexpr int ACTION_ID_REWARD_FOR_WAING_UP = 356;

  MessageProvider<IGiftMessage> Gifts;  // the player's own comes last

  static std::vector<Resource> Reward();

  void Init(const Json::Object& profile);
  void WakeUp(int playerId);
  bool IsWakeUpRequested(int playerId) const { return playersRequestedWakeUp.contains(playerId); }
  void UpdateData();

 private:
  void AddGift(int playerId, int64_t time, bool isNew);

  std::set<int> playersRequestedWakeUp;
};
