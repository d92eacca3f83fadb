/*
 * Keeps the player's contacts from several networks in one map by player id, and tells others when
 * it changes. Lists and answers about single players are merged in AddOrUpdate; UpdateFriends also
 * removes those who are gone from a network's list. AddOrUpdate hangs a handler on a new contact,
 * through which changes of his status come to FriendStatusChanged, where removed ones are dropped
 * and the news is passed on. Init logs into the default network during loading, and the other
 * networks follow after the first lesson.
 */
#include "game/features/social/SocialController.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Retire.h"
#include "game/base/MainController.h"
#include "game/base/StartUp.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Localization.h"
#include "game/features/social/DaysOfHelp.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/MakeFriendsWindow.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/net/Call.h"
#include "game/net/PushMessenger.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

namespace {

using MessageType = PushMessenger::MessageType;

Routine AwaitLogin() {
  // Both are started before either is waited for, so that they run side by side. Whether the login
  // has succeeded isn't looked at: loading goes on without it.
  auto login = SocialController::Current()->Init();
  auto gifts = SimpleGiftManager::Current()->Init();
  co_await login;
  co_await gifts;
}

}  // namespace

SocialController::SocialController() {
  OnLoggedIn.Known = [this] {
    std::vector<Socials> networks;
    for (auto& network : loggedInSocials) networks.push_back(network->Social());
    return networks;
  };
}

// The pointers are borrowed, as the map owns the contacts. Whoever needs one beyond his removal
// gets a share in him from Keep.
std::vector<Friend*> SocialController::Friends() const {
  std::vector<Friend*> all;
  for (auto& [id, contact] : friends) all.push_back(contact.get());
  return all;
}

std::vector<Friend*> SocialController::WithStatus(FriendStatus status) const {
  auto some = Friends();
  std::erase_if(some, [status](auto* contact) { return contact->Status() != status; });
  return some;
}

Friend* SocialController::GetFriendById(int playerId) const {
  auto found = friends.find(playerId);
  return found == friends.end() ? nullptr : found->second.get();
}

std::shared_ptr<Friend> SocialController::Keep(int playerId) const {
  auto found = friends.find(playerId);
  return found == friends.end() ? nullptr : found->second;
}

Friend* SocialController::Bot() const {
  auto bot = std::ranges::find_if(friends, [](auto& known) { return known.second->IsBot(); });
  return bot == friends.end() ? nullptr : bot->second.get();
}

bool SocialController::CanHelpAnyFriend() const {
  return std::ranges::any_of(friends, [](auto& known) { return known.second->CanBeHelped(); });
}

// Takes the first real friend in the order of the map and falls back on the bot. CanHelpAnyFriend
// counts the bot as well, so the two agree on whether there is somebody.
Friend* SocialController::GetHelpableFriend() const {
  for (auto& [id, contact] : friends) {
    if (contact->CanBeHelped() && !contact->IsBot()) return contact.get();
  }
  Friend* bot = Bot();
  return bot && bot->CanBeHelped() ? bot : nullptr;
}

void SocialController::UpdateData() { routines.Start(UpdateFriendsRoutine()); }

Routine SocialController::UpdateFriendsRoutine() {
  auto network = GetSocialImpl(Socials::Default);
  if (!network) co_return;
  auto asked = network->GetFriends();
  auto list = co_await std::move(asked);
  if (list) UpdateFriends(Socials::Default, *list);
}

void SocialController::UpdateFriends(Socials network, const FriendList& updated) {
  // FriendStatusChanged erases removed contacts from friends, which would break a loop over the
  // map itself. The copy also keeps them alive meanwhile.
  auto before = friends;
  bool hasAnybodyCome = AddOrUpdate(network, updated);
  for (auto& [id, contact] : before) {
    bool isStillThere = std::ranges::find(updated, id, &Friend::PlayerId) != updated.end();
    // A link or a race has introduced them, and no list knows of that.
    bool isStranger = contact->Status() == FriendStatus::Other || contact->Status() == FriendStatus::SendRequestPending;
    // A list speaks for its own network alone. If Facebook sends 2 and 3, a friend 1 from Facebook
    // is removed, while 9 from the default network stays.
    if (contact->Social == network && !isStillThere && !isStranger) contact->OnRemoved();
  }
  // Told after the arrivals and the removals, so that listeners find the map in its final state.
  TellMerged(hasAnybodyCome);
}

void SocialController::AddFriendsOrUpdateExisting(Socials network, const FriendList& updated) { TellMerged(AddOrUpdate(network, updated)); }

bool SocialController::AddOrUpdate(Socials network, const FriendList& updated) {
  bool hasAnybodyCome = false;
  for (auto& fresh : updated) {
    if (fresh->PlayerId == ProfileController::Instance()->PlayerId()) continue;
    // Leaves a contact who is known already in place, so that borrowed pointers to him and
    // handlers on him stay good.
    auto [place, isNew] = friends.try_emplace(fresh->PlayerId, fresh);
    auto known = place->second;
    if (isNew) {
      // A shared pointer in here would let the contact own himself through his own event, and he
      // would not be freed.
      known->OnStatusChanged.On(this, [this, contact = Ref(known.get())](FriendStatus before, FriendStatus status) {
        FriendStatusChanged(*contact, before, status);
      });
      hasAnybodyCome = true;
    } else if (known->Social == network) {
      // A contact belongs to the network that brought him first. One known from the default
      // network isn't changed when Facebook lists him too.
      known->Update(*fresh);
    }
  }
  return hasAnybodyCome;
}

void SocialController::TellMerged(bool hasAnybodyCome) {
  if (hasAnybodyCome) OnFriendsCountChange.Raise(int(friends.size()));
  OnIncomingRequestsChanged.Raise();
}

void SocialController::FriendStatusChanged(Friend& contact, FriendStatus before, FriendStatus status) {
  using enum FriendStatus;
  auto found = friends.find(contact.PlayerId);
  // Taken before the erase, which may otherwise drop the last owner while contact is still in use
  // below.
  auto kept = found == friends.end() ? nullptr : found->second;
  if (status == FriendStatus::Friend || status == DeclinedTo || status == IncomingRequestCancelled || status == AcceptPending) {
    OnIncomingRequestsChanged.Raise();
  }
  // Erased before the event is raised, so that a listener who searches for him by id finds nobody.
  if (status == Removed) friends.erase(contact.PlayerId);
  OnFriendStatusChanged.Raise(&contact, before, status);
  // The using enum above makes plain Friend mean the status, so the class needs its colons here.
  if (status == Removed) Retire(std::make_unique<std::shared_ptr<::Friend>>(kept));  // who has changed it still looks at him
}

// Runs then even if the server has sent no record, so a caller who needs the contact must look him
// up first, as OnInvitation does.
void SocialController::Introduce(int playerId, FriendStatus status, Callback<> then) {
  FriendCalls::GetFriendsShortInfo({playerId}, {this, [this, playerId, status, then](const Json::Object& answer) {
                                                  auto* info = ObjectIn(answer, "info");
                                                  auto* record = info ? ObjectIn(*info, std::to_string(playerId)) : nullptr;
                                                  if (record)
                                                    AddFriendsOrUpdateExisting(Socials::Default,
                                                                               {std::make_shared<Friend>(*record, status)});
                                                  then();
                                                }});
}

void SocialController::SendFriendRequest(const std::string& invitationHash) {
  Send<GetUserByHashRequest>(invitationHash, Callback<Json::Object>(this, &SocialController::OnInvitation));
}

void SocialController::OnInvitation(const Json::Object& answer) {
  auto* info = ObjectIn(answer, "hashInfo");
  auto end = info ? Member<int64_t>(*info, "expiration") : 0;
  // An unknown invitation and an expired one get the same words. The expiry is in server time and
  // has to be converted before it is compared with the local clock.
  if (!info || MainController::Instance()->TimeManager()->ServerTimestampToClientTime(end) < Clock::Now()) {
    return EntityActionManager::Tell(Localization::Loc("#MOBILE_INVITE_TO_PLAY_EXPIRED"));
  }
  int playerId = NeededMember<int>(*info, "player_id");
  Friend* known = GetFriendById(playerId);
  auto open = [this, playerId] {
    auto ask = [playerId] { Windows().Enqueue<MakeFriendsWindow>(playerId); };
    EntityActionManager::WhenHandIsFree({this, ask});
  };
  // Somebody who is known needs no request to the server, and neither does the player's own link.
  // A contact whose request has failed is introduced anew as Other before the window opens.
  if ((known && !known->HasRequestFailed()) || playerId == ProfileController::Instance()->PlayerId()) return open();
  Introduce(playerId, FriendStatus::Other, {this, [this, playerId, open] {
                                              if (GetFriendById(playerId)) open();
                                            }});
}

RequestResult<> SocialController::FetchPlayers(const std::vector<int>& playerIds) {
  RequestResult<> done;
  auto strangers = playerIds;
  // Asks for those who are missing: of 3, 5 and 8 with 5 known, the request names 3 and 8. With
  // nobody left, the result is finished before it is returned.
  std::erase_if(strangers, [this](int id) { return friends.contains(id); });
  if (strangers.empty()) return done.OnResult(), done;
  FriendCalls::GetFriendsShortInfo(strangers, {this, [this, strangers, done](const Json::Object& answer) {
                                                 FriendList introduced;
                                                 auto* info = ObjectIn(answer, "info");
                                                 for (int id : strangers) {
                                                   auto* record = info ? ObjectIn(*info, std::to_string(id)) : nullptr;
                                                   if (record) introduced.push_back(std::make_shared<Friend>(*record, FriendStatus::Other));
                                                 }
                                                 AddFriendsOrUpdateExisting(Socials::Default, introduced);
                                                 // Finished also if some ids had no record, so the
                                                 // caller can't rely on finding each of them
                                                 // afterwards.
                                                 done.OnResult();
                                               }});
  return done;
}

void SocialController::ListenToPushes() {
  auto messenger = PushMessenger::Instance();
  if (!messenger) return;
  // Takes friend_id out of the message for the handlers below. The outer references last as long
  // as this call; what the messenger keeps is a copy of act.
  auto subscribe = [&](MessageType type, auto act) {
    messenger->Subscribe(type, {this, [this, act](const Json::Object& message) { act(NeededMember<int>(message, "friend_id"), message); }});
  };
  subscribe(MessageType::remove_friend, [this](int id, auto&) {
    if (Friend* contact = GetFriendById(id)) {
      contact->OnRemoved();
      // Comes after OnRemoved, so that the number no longer includes him.
      OnFriendsCountChange.Raise(int(friends.size()));
      UpdateData();  // one may meet him anew
    }
  });
  // The sender is usually unknown here, so his record is fetched first and he joins the contacts
  // with this status.
  subscribe(MessageType::sent_request, [this](int id, auto&) { Introduce(id, FriendStatus::RequestedFrom, {}); });
  subscribe(MessageType::accepted_request, [this](int id, auto& message) {
    if (Friend* contact = GetFriendById(id)) {
      contact->Update(FriendStatus::Friend, Friend::HelpsLeft(message));
      OnFriendsCountChange.Raise(int(friends.size()));
    }
  });
  subscribe(MessageType::decline_request, [this](int id, auto&) {
    // A refusal from somebody who is no contact here changes nothing.
    if (Friend* contact = GetFriendById(id)) contact->Update(FriendStatus::DeclinedFrom);
  });
  messenger->OnUpdateData.On(this, &SocialController::UpdateData);
  // Earlier, those whom a message is for may not listen yet.
  MainController::Instance()->OnGameLoaded.On(this, [this, messenger] { messenger->OnLoggedIn(IsLoggedIn(Socials::Default)); });
}

// Silent, as it runs during loading. The pushes are subscribed to without waiting for the login,
// whatever becomes of it.
RequestResult<bool> SocialController::Init() {
  auto login = LogIn(Socials::Default, true, false);
  ListenToPushes();
  return login;
}

static const StepOf<ProfileLoad> load("social networks", [](ProfileLoad& load) {
  load.Make<SocialController>();
  load.Make<FriendVisits>();
  load.Make<DaysOfHelp>();
});
// What comes after it may ask for contacts.
static const StepOf<ProfileLoad> await("wait for the social login and the gifts", [](Ref<ProfileLoad>) -> Routine { return AwaitLogin(); });
// A network may ask the player something, and so may the city that he has there: not during his first lesson.
static const StepOf<StartUp> logIn("SocialController.OnGameLoad", [](StartUp&) {
  auto& social = *SocialController::Current();
  // The handler is registered with the controller as its owner, and it is this same controller
  // that the lambda refers to.
  ITutorials::Current().StartTutorFinishedObservable().On(&social, [&social] { social.OnGameLoad(); });
});
