#pragma once
#include "game/features/social/SocialConflict.h"
#include "game/profile/OfPlayer.h"

class BaseWindow;

// Tells of logins. Whoever comes late hears first who is logged in already.
class LoginEvent : public Event<Socials, bool> {
 public:
  std::function<std::vector<Socials>()> Known = [] { return std::vector<Socials>(); };

  template <class Owner, class Call>
  Subscription On(Owner* owner, Call call) {
    Event past;
    past.On(owner, call);
    for (auto network : Known()) past.Raise(network, true);
    return Event::On(owner, std::move(call));
  }
};

// All that the game asks about company: the player's accounts at networks (in SocialAccounts.cpp), the people he knows, and how he stands
// to them.
//
//   auto& social = *SocialController::Current();
//   if (Friend* who = social.GetFriendById(2004)) who->AcceptFriendRequest();
class SocialController : public OfPlayer<SocialController> {
 public:
  static constexpr const char* SILENT_GPGS_LOGIN_ON_GAME_LOAD = "SILENT_GPGS_LOGIN_ON_GAME_LOAD";

  LoginEvent OnLoggedIn;  // whether it has worked
  Event<Socials> OnLoggedOut;
  Event<Ref<Friend>, FriendStatus, FriendStatus> OnFriendStatusChanged;  // of any contact: the old one, the new one
  Event<int> OnFriendsCountChange;                                       // contacts of all kinds
  Event<> OnIncomingRequestsChanged;
  Event<Socials> OnConflict, OnConflictResolved;  // an account belongs to another city

  SocialController();

  // Contacts. Lists are copies: what one does to a friend may shrink them.
  std::vector<Friend*> Friends() const;  // of any status
  std::vector<Friend*> WithStatus(FriendStatus status) const;
  std::vector<Friend*> RecommendedFriends() const { return WithStatus(FriendStatus::Recommended); }
  std::vector<Friend*> IncomingRequests() const { return WithStatus(FriendStatus::RequestedFrom); }
  std::vector<Friend*> OutgoingRequests() const { return WithStatus(FriendStatus::RequestedTo); }
  Friend* Bot() const;
  Friend* GetFriendById(int playerId) const;
  std::shared_ptr<Friend> Keep(int playerId) const;  // also when he is no contact any more
  bool CanHelpAnyFriend() const;
  Friend* GetHelpableFriend() const;

  void UpdateData();  // asks the game's own network again
  void UpdateFriends(Socials network, const FriendList& updated);
  void AddFriendsOrUpdateExisting(Socials network, const FriendList& updated);  // nobody leaves
  void SendFriendRequest(const std::string& invitationHash);                    // shows whoever has sent the invitation
  RequestResult<> FetchPlayers(const std::vector<int>& playerIds);              // so that each of them is a contact

  // Accounts.
  RequestResult<bool> Init();
  RequestResult<bool> LogIn(Socials network, bool silent, bool resolveImmediatly);
  void LogInAndResolve(Socials network) { LogIn(network, false, true); }
  void LogOut(Socials network);
  Running OnGameLoad();
  bool IsLoggedIn(Socials network) const { return bool(GetSocialImpl(network)); }
  std::shared_ptr<ISocial> GetSocialImpl(Socials network) const;
  SocialStatus GetSocialStatus(Socials network) const;

  // The choice between two cities.
  bool HaveConflict() const { return !conflicts.empty(); }
  bool HaveConflict(Socials network) const;
  RequestResult<> ResolveConflicts();

 private:
  Routine LoginRoutine(Socials network, bool silent, bool resolveImmediatly, RequestResult<bool> done);
  RoutineOf<bool> Attach(std::shared_ptr<ISocial> network, bool resolveImmediatly);
  RoutineOf<std::shared_ptr<SocialConflict>> FindConflict(std::shared_ptr<ISocial> network);
  RoutineOf<PlayerDecision> ResolveConflict(int playerId, bool relogin);
  Routine ResolveAll(RequestResult<> done);
  Routine OnGameLoadRoutine();
  Routine UpdateFriendsRoutine();
  void OfferAvatar(std::shared_ptr<ISocial> network);

  bool AddOrUpdate(Socials network, const FriendList& updated);
  void TellMerged(bool hasAnybodyCome);
  void FriendStatusChanged(Friend& contact, FriendStatus before, FriendStatus status);
  void Introduce(int playerId, FriendStatus status, Callback<> then);
  void ListenToPushes();
  void OnInvitation(const Json::Object& answer);

  std::vector<std::shared_ptr<ISocial>> loggedInSocials;  // in the order of their logins
  std::map<Socials, RequestResult<bool>> loggingInSocials;
  Ref<BaseWindow> loginWindow;  // in which the player has asked for the last one
  std::map<int, std::shared_ptr<Friend>> friends;
  std::map<int, std::shared_ptr<SocialConflict>> conflicts;
  RoutineHost routines;
};
