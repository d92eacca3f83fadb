#pragma once
#include <map>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "game/base/RequestResult.h"
#include "game/features/social/FriendRequests.h"
#include "game/features/social/Socials.h"

class LoadableSprite;

enum class FriendType { Normal, Bot };

// How a contact stands to the player.
enum class FriendStatus {
  Friend,
  Recommended,               // by the server; may be asked
  RequestedFrom,             // he asks the player
  RequestedTo,               // the player has asked him
  DeclinedFrom,              // he doesn't want to
  DeclinedTo,                // the player doesn't want to
  OutgoingRequestCancelled,  // the player has taken his request back
  IncomingRequestCancelled,  // he was gone when the player said yes
  Removed,                   // no friend any more
  AcceptPending,             // the player has said yes, and the server hasn't answered yet
  SendRequestPending,        // the player asks, and the server hasn't answered yet
  Other                      // known from a link or a list
};
constexpr auto NamesOf(FriendStatus) {
  using enum FriendStatus;
  return Names<FriendStatus>({{"Friend", Friend},
                              {"Recommended", Recommended},
                              {"RequestedFrom", RequestedFrom},
                              {"RequestedTo", RequestedTo},
                              {"DeclinedFrom", DeclinedFrom},
                              {"DeclinedTo", DeclinedTo},
                              {"OutgoingRequestCancelled", OutgoingRequestCancelled},
                              {"IncomingRequestCancelled", IncomingRequestCancelled},
                              {"Removed", Removed},
                              {"AcceptPending", AcceptPending},
                              {"SendRequestPending", SendRequestPending},
                              {"Other", Other}});
}

// Another player whom this one knows. SocialController owns them all; others hold a Ref<Friend>.
class Friend : public Living {
 public:
  static constexpr int MAX_HELP_TIMES_PER_PLAYER = 5;
  static constexpr const char* BOT_AVATAR_PATH = "Sprite/Avatars/profile_avatar_07";

  using RequestAnswer = SendFriendRequestRequest::Response;

  Event<FriendStatus, FriendStatus> OnStatusChanged;  // the old one and the new one
  Event<> OnCalled;                                   // the player has tried to wake him
  Event<> OnAwoke;                                    // he is back

  Friend(const Json::Object& json, FriendStatus status);  // as the server tells of him

  int PlayerId = 0;
  std::map<Socials, std::string> SocialIDs;  // his accounts
  Socials Social = Socials::Default;         // where he comes from
  FriendType Type = FriendType::Normal;
  std::string PersonalName, CityName;
  std::string Gender = "male";
  int GenderId = 1;  // another one: 2
  std::shared_ptr<LoadableSprite> Avatar;
  int Experience = 0, Level = 0, MaxPopulation = 0;
  Moment LastActivity, LastVisitDate;  // 1970 if nobody knows
  int HelpEnergyLeft = 0;              // so often the player can still help him today
  std::optional<Moment> LastIncomingHelp;

  FriendStatus Status() const { return status; }
  const std::string& Name() const { return PersonalName.empty() ? CityName : PersonalName; }
  bool IsBot() const { return Type == FriendType::Bot; }
  bool IsActive() const;
  bool CanWakeUp() const;
  bool CanBeHelped() const;
  bool CanRemove() const;
  bool IsRecentActive() const;    // has helped the player lately
  bool HasRequestFailed() const;  // one of the two has said no, or taken it back

  // What the player does about it. A request that makes no sense now is declined at once.
  RequestResult<RequestAnswer> SendFriendRequest();
  RequestResult<RequestAnswer> AcceptFriendRequest();
  void DeclineFriendRequest();
  void CancelFriendRequest();
  void Remove();
  void WakeUp();

  // What has become of it elsewhere.
  void OnRemoved() { SetStatus(FriendStatus::Removed); }
  void Update(FriendStatus newStatus, int helpsLeft = MAX_HELP_TIMES_PER_PLAYER);
  void Update(const Friend& fresh);
  void Awoke();

  static int HelpsLeft(const Json::Object& told);  // all of them, if the server doesn't say that some have been given today
  static std::shared_ptr<LoadableSprite> ParseAvatar(const Json::Object& profile, int playerId);
  static bool ComesBefore(const Friend& first, const Friend& second) { return SortFunc(first, second) < 0; }
  static int SortFunc(const Friend& first, const Friend& second);  // below zero: the first one comes first

 private:
  void SetStatus(FriendStatus to);
  RequestResult<RequestAnswer> Ask(FriendStatus meanwhile, bool byLink);
  void OnAnswer(FriendStatus before, const RequestAnswer& answer);

  FriendStatus status;
};
