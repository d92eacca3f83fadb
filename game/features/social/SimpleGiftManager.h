#pragma once
#include "game/base/RequestResult.h"
#include "game/features/social/Mail.h"

// Why somebody gets gifts of one sort. Several may share it.
struct SimpleGiftOrigin {
  int Id = 0, Type = 0;
  std::optional<Moment> ExpireAt;
  std::vector<Resource> Resources;

  std::string TitleKey() const;
};

// A gift that comes from no friend: from the town, for a code, or as one day's part of what was bought.
class SimpleGiftMessage : public IGiftMessage {
 public:
  SimpleGiftMessage(int id, std::shared_ptr<const SimpleGiftOrigin> origin, Moment receiveDate)
      : IGiftMessage(receiveDate), Id(id), Origin(std::move(origin)) {}

  const int Id;
  const std::shared_ptr<const SimpleGiftOrigin> Origin;

  MailMessageType MessageType() const override { return MailMessageType::CommunityGift; }
  Look GetLook() const override;
  void StartExpiry();

 protected:
  std::vector<Resource> Resources() const override { return Origin->Resources; }
  void Ask(Callback<bool> onAnswer) override;
  bool KeepsItsTime() const override { return true; }
};

class SimpleGiftManager : public OfPlayer<SimpleGiftManager> {
 public:
  MessageProvider<IGiftMessage> Gifts;

  RequestResult<> Init();  // over when the first ones are there
  void StartExecuting();   // from here on they run out
  void UseCode(const std::string& code);
  void Update(bool shouldBeNew);  // the server may have added some
  bool HasGifts() const { return Gifts.MessagesCount() > 0; }

 private:
  void OnAnswer(const Json::Object& answer, bool isStart, bool shouldBeNew);
  bool Add(std::shared_ptr<SimpleGiftMessage> gift, bool isStart);
};
