#pragma once
#include <set>

#include "game/features/social/FriendRequests.h"
#include "game/features/social/Mail.h"

class ClubEntity;

// One side of what friends ask of each other: a thing, or to come to a party.
struct FriendNotification {
  int RequestId = 0;
  int PlayerId = 0;    // the other one
  bool IsItem = true;  // else an invitation
  int ItemId = 0;      // or the party's

  std::string NameOfPlayer() const;
};

// A friend asks the player.
class RequestNotification : public IRequestMessage {
 public:
  RequestNotification(FriendNotification what, Moment receiveDate) : IRequestMessage(receiveDate), What(what) {}

  const FriendNotification What;

  MailMessageType MessageType() const override { return MailMessageType::Request; }
  Look GetLook() const override;
  void Accept() override;
};

// A friend has said yes to what the player has asked.
class GiftNotification : public IGiftMessage {
 public:
  static constexpr auto EXPIRATION_TIME = std::chrono::days(4);

  GiftNotification(FriendNotification what, Moment receiveDate);

  const FriendNotification What;

  MailMessageType MessageType() const override { return MailMessageType::Gift; }
  Look GetLook() const override;

 protected:
  std::vector<Resource> Resources() const override;
  void Ask(Callback<bool> onAnswer) override;
  void OnGranted() override;
};

// What the player and his friends ask of each other, both ways.
class RequestsManager : public OfPlayer<RequestsManager> {
 public:
  MessageProvider<IRequestMessage> Requests;
  MessageProvider<IGiftMessage> Gifts;  // answers

  void Init(const Json::Object& profile);
  void SendRequests(const std::vector<int>& playerIds, int id, bool isItem);
  bool IsAsked(int playerId) const { return askedFriends.contains(playerId); }
  void BeginDay() { askedFriends.clear(); }
  // Whether a friend's yes lies in the mailbox, or the server is letting him in.
  bool IsGuestComing(int eventId, GiftMessageState state) const;
  void LetNextGuestIn(int eventId);
  void UpdateData();

 private:
  void ReadRequests(const Json::Object& section, bool isNew);
  void ReadAnswers(const Json::Object& section, bool isNew);
  void AddAnswer(const FriendNotification& what, Moment receiveDate, bool isNew);
  void OnCreate(const Json::Object& message);
  void OnAccept(const Json::Object& message);
  void OnPartyOver(int eventId);

  std::set<int> askedFriends;  // today
};
