#pragma once
#include <set>

#include "engine/base/Routine.h"
#include "game/base/TimerManager.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/Resource.h"

// What kind of letter it is. They stand in this order in the list.
enum class MailMessageType { CommunityGift, WakeUpGift, Gift, Request };

enum class GiftMessageState { CanReceive, WaitingForResponse, Received, Expired };  // the last two are final

// A letter to the player.
class MailMessage : public Living {
 public:
  // What its row shows.
  struct Look {
    std::string title, text;
    std::optional<int> playerId;  // who has written
    std::vector<Resource> things;
    const char* buttonKey = "#MAIL_TAKE";
  };

  explicit MailMessage(Moment receiveDate = {}) : ReceiveDate(receiveDate) {}
  virtual ~MailMessage() = default;

  const Moment ReceiveDate;
  virtual MailMessageType MessageType() const = 0;
  virtual Look GetLook() const = 0;
  virtual void OnButton() = 0;
};

// One with something in it. The server says whether it is still there.
class IGiftMessage : public MailMessage, public std::enable_shared_from_this<IGiftMessage> {
 public:
  Event<GiftMessageState> OnStateChanged;

  using MailMessage::MailMessage;
  ~IGiftMessage() override { StopTimer(); }

  GiftMessageState State() const { return state; }
  const TimerPtr& ExpireTimer() const { return expireTimer; }
  void Receive();  // unless it has been asked for already
  void OnButton() override { Receive(); }

 protected:
  virtual std::vector<Resource> Resources() const = 0;
  virtual void Ask(Callback<bool> onAnswer) = 0;  // whether it is granted
  virtual void OnGranted();
  virtual bool KeepsItsTime() const { return false; }  // it can get lost while the answer is awaited, and is paid all the same

  void ExpireAt(Moment end);
  void SetState(GiftMessageState to);

 private:
  void StopTimer();

  GiftMessageState state = GiftMessageState::CanReceive;
  TimerPtr expireTimer;
};

// One that asks for something.
class IRequestMessage : public MailMessage {
 public:
  Event<> OnAccepted;

  using MailMessage::MailMessage;
  virtual void Accept() = 0;
  void OnButton() override { Accept(); }
};

// Where letters of one kind come from. What has left never comes back before the next start, unless its number is forgotten.
template <class T>
class MessageProvider : public Living {
 public:
  using Message = std::shared_ptr<T>;

  Event<Message> OnNewMessage, OnMessageRemoved;

  int MessagesCount() const { return int(messages.size()); }
  std::vector<Message> Messages() const {
    std::vector<Message> all;
    for (auto& [id, message] : messages) all.push_back(message);
    return all;
  }
  T* Find(int id) const {
    auto found = std::ranges::find(messages, id, &Entry::first);
    return found == messages.end() ? nullptr : found->second.get();
  }

  bool Add(int id, Message message, bool isNew) {
    if (Find(id) || removed.contains(id)) return false;
    messages.emplace_back(id, message);
    Watch(id, *message);
    if (isNew) OnNewMessage.Raise(message);
    return true;
  }
  void Remove(int id) {
    auto found = std::ranges::find(messages, id, &Entry::first);
    if (found == messages.end()) return;
    Message message = found->second;
    messages.erase(found);
    removed.insert(id);
    OnMessageRemoved.Raise(message);
  }
  void Forget(int id) { removed.erase(id); }
  template <class Condition>
  void RemoveIf(Condition isOver) {
    for (auto& [id, message] : std::vector(messages)) {
      if (isOver(id, *message)) Remove(id);
    }
  }

 private:
  using Entry = std::pair<int, Message>;

  void Watch(int id, IGiftMessage& gift) {
    gift.OnStateChanged.On(this, [this, id](GiftMessageState state) {
      if (state == GiftMessageState::Received || state == GiftMessageState::Expired) Remove(id);
    });
  }
  void Watch(int id, IRequestMessage& request) {
    request.OnAccepted.On(this, [this, id] { Remove(id); });
  }

  std::vector<Entry> messages;
  std::set<int> removed;
};

// All letters of one sort, whoever brings them. Providers stand in the order of the list.
template <class Self, class T>
class MessageManager : public OfPlayer<Self> {
 public:
  using Message = std::shared_ptr<T>;

  Event<Message> OnNewMessage, OnMessageRemoved;

  void RegisterProvider(MessageProvider<T>& provider) {
    providers.push_back(&provider);
    for (auto& message : provider.Messages()) Follow(message);
    provider.OnNewMessage.On(this, [this](const Message& message) {
      Follow(message);  // first, so that whoever takes it at once hears what becomes of it
      OnNewMessage.Raise(message);
    });
    provider.OnMessageRemoved.On(this, [this](const Message& message) { OnMessageRemoved.Raise(message); });
  }

  int MessagesCount() const { return int(Messages().size()); }
  // A copy: what one does to a letter may take it off the list.
  std::vector<Message> Messages() const {
    std::vector<Message> all;
    for (auto& provider : providers) std::ranges::copy(provider->Messages(), std::back_inserter(all));
    return all;
  }

 protected:
  virtual void Follow(const Message& message) = 0;

 private:
  std::vector<Ref<MessageProvider<T>>> providers;
};

// What the player can take.
class GiftMessagesManager : public MessageManager<GiftMessagesManager, IGiftMessage> {
 public:
  Event<Message> OnGiftStateChanged;

  int CountToReceive() const;
  void Unpack(const std::vector<Resource>& things);  // what is granted in one answer drops together

 private:
  void Follow(const Message& message) override;
  Routine Drop();

  std::vector<Resource> unpacked;
  RoutineHost routines;
};

// What others want of him.
class RequestMessagesManager : public MessageManager<RequestMessagesManager, IRequestMessage> {
 public:
  Event<Message> OnRequestAccepted;

 private:
  void Follow(const Message& message) override;
};
