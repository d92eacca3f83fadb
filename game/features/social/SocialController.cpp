#include "game/features/social/SocialController.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Retire.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/GameReload.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/base/StartUp.h"
#include "game/city/loading/LoaderManager.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/MakeFriendsWindow.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/net/Call.h"
#include "game/net/PushMessenger.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

using MessageType = PushMessenger::MessageType;

// Asks in a window. Where the game doesn't have it yet, nobody decides anything.
template <class Data, class Subject>
RequestResult<PlayerDecision> Ask(Subject subject) {
  RequestResult<PlayerDecision> decision;
  auto onResult = [decision](PlayerDecision made) { decision.OnResult(made); };
  bool isThere = ResourcesManager::Instance() && ResourcesManager::Instance()->IsAssetExist(Data::TEMPLATE_PATH);
  if (isThere) UIController::Instance()->WindowManager().OpenWindowOnTop(Data::TEMPLATE_PATH, Data{std::move(subject), onResult});
  else onResult(PlayerDecision::Nothing);
  return decision;
}

Routine AwaitLogin() {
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

// Contacts.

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
  auto before = friends;
  bool hasAnybodyCome = AddOrUpdate(network, updated);
  for (auto& [id, contact] : before) {
    bool isStillThere = std::ranges::find(updated, id, &Friend::PlayerId) != updated.end();
    if (contact->Social == network && !isStillThere) contact->OnRemoved();
  }
  TellMerged(hasAnybodyCome);
}

void SocialController::AddFriendsOrUpdateExisting(Socials network, const FriendList& updated) { TellMerged(AddOrUpdate(network, updated)); }

bool SocialController::AddOrUpdate(Socials network, const FriendList& updated) {
  bool hasAnybodyCome = false;
  for (auto& fresh : updated) {
    if (fresh->PlayerId == ProfileController::Instance()->PlayerId()) continue;
    auto [place, isNew] = friends.try_emplace(fresh->PlayerId, fresh);
    auto known = place->second;
    if (isNew) {
      known->OnStatusChanged.On(this, [this, contact = Ref(known.get())](FriendStatus before, FriendStatus status) {
        FriendStatusChanged(*contact, before, status);
      });
      hasAnybodyCome = true;
    } else if (known->Social == network) {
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
  auto kept = found == friends.end() ? nullptr : found->second;
  if (status == FriendStatus::Friend || status == DeclinedTo || status == IncomingRequestCancelled || status == AcceptPending) {
    OnIncomingRequestsChanged.Raise();
  }
  if (status == Removed) friends.erase(contact.PlayerId);
  OnFriendStatusChanged.Raise(&contact, before, status);
  if (status == Removed) Retire(std::make_unique<std::shared_ptr<::Friend>>(kept));  // who has changed it still looks at him
}

// Invitations and strangers.

void SocialController::Introduce(int playerId, FriendStatus status, Callback<> then) {
  FriendCalls::GetFriendsShortInfo({playerId}, {this, [this, playerId, status, then](const Json::Object& answer) {
    auto* info = ObjectIn(answer, "info");
    auto* record = info ? ObjectIn(*info, std::to_string(playerId)) : nullptr;
    if (record) AddFriendsOrUpdateExisting(Socials::Default, {std::make_shared<Friend>(*record, status)});
    then();
  }});
}

void SocialController::SendFriendRequest(const std::string& invitationHash) {
  Send<GetUserByHashRequest>(invitationHash, Callback<Json::Object>(this, &SocialController::OnInvitation));
}

void SocialController::OnInvitation(const Json::Object& answer) {
  auto* info = ObjectIn(answer, "hashInfo");
  auto end = info ? Member<int64_t>(*info, "expiration") : 0;
  if (!info || MainController::Instance()->TimeManager()->ServerTimestampToClientTime(end) < Clock::Now()) {
    return MessageWindow::MakeOkMessage(Localization::Loc("#MOBILE_INVITE_TO_PLAY_EXPIRED"));
  }
  int playerId = NeededMember<int>(*info, "player_id");
  Friend* known = GetFriendById(playerId);
  auto open = [playerId] { UIController::Instance()->WindowManager().Open<MakeFriendsWindow>(playerId); };
  if ((known && !known->HasRequestFailed()) || playerId == ProfileController::Instance()->PlayerId()) return open();
  Introduce(playerId, FriendStatus::Other, {this, [this, playerId, open] {
    if (GetFriendById(playerId)) open();
  }});
}

RequestResult<> SocialController::FetchPlayers(const std::vector<int>& playerIds) {
  RequestResult<> done;
  auto strangers = playerIds;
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
    done.OnResult();
  }});
  return done;
}

void SocialController::ListenToPushes() {
  auto* messenger = PushMessenger::Instance();
  if (!messenger) return;
  auto subscribe = [&](MessageType type, auto act) {
    messenger->Subscribe(type, {this, [this, act](const Json::Object& message) { act(NeededMember<int>(message, "friend_id")); }});
  };
  subscribe(MessageType::remove_friend, [this](int id) {
    if (Friend* contact = GetFriendById(id)) {
      contact->OnRemoved();
      OnFriendsCountChange.Raise(int(friends.size()));
    }
  });
  subscribe(MessageType::sent_request, [this](int id) { Introduce(id, FriendStatus::RequestedFrom, {}); });
  subscribe(MessageType::accepted_request, [this](int id) {
    if (Friend* contact = GetFriendById(id)) {
      contact->Update(FriendStatus::Friend);
      OnFriendsCountChange.Raise(int(friends.size()));
    }
  });
  subscribe(MessageType::decline_request, [this](int id) {
    if (Friend* contact = GetFriendById(id)) contact->Update(FriendStatus::DeclinedFrom);
  });
  messenger->OnUpdateData.On(this, &SocialController::UpdateData);
  // Earlier, those whom a message is for may not listen yet.
  MainController::Instance()->OnGameLoaded.On(this, [this, messenger] { messenger->OnLoggedIn(IsLoggedIn(Socials::Default)); });
}

// Accounts.

std::shared_ptr<ISocial> SocialController::GetSocialImpl(Socials network) const {
  auto found = std::ranges::find(loggedInSocials, network, &ISocial::Social);
  return found == loggedInSocials.end() ? nullptr : *found;
}

SocialStatus SocialController::GetSocialStatus(Socials network) const {
  if (IsLoggedIn(network)) return SocialStatus::LoggedIn;
  return loggingInSocials.contains(network) ? SocialStatus::LoggingIn : SocialStatus::None;
}

RequestResult<bool> SocialController::Init() {
  auto login = LogIn(Socials::Default, true, false);
  ListenToPushes();
  return login;
}

RequestResult<bool> SocialController::LogIn(Socials network, bool silent, bool resolveImmediatly) {
  auto [place, isNew] = loggingInSocials.try_emplace(network);
  auto done = place->second;
  if (isNew) routines.Start(LoginRoutine(network, silent, resolveImmediatly, done));
  return done;
}

Routine SocialController::LoginRoutine(Socials social, bool silent, bool resolveImmediatly, RequestResult<bool> done) {
  auto network = ISocial::Create(social);
  bool isIn = false;
  if (network) {
    auto login = network->LogIn(silent);
    isIn = co_await std::move(login);
  }
  if (isIn && social != Socials::Default && !network->Id().empty()) {
    auto attach = Attach(network, resolveImmediatly);
    isIn = co_await std::move(attach);
  }
  if (isIn) {
    auto asked = network->GetFriends();
    auto list = co_await std::move(asked);
    if (list) UpdateFriends(social, *list);
    loggedInSocials.push_back(network);
    if (!silent && social == Socials::Facebook) OfferAvatar(network);
  } else {
    UpdateFriends(social, {});
  }
  loggingInSocials.erase(social);
  OnLoggedIn.Raise(social, isIn);
  done.OnResult(isIn);
}

// The player may take over face and name.
void SocialController::OfferAvatar(std::shared_ptr<ISocial> network) {
  Ask<ChooseAvatarData>(network).Completed(this, [network](PlayerDecision decision) {
    if (decision != PlayerDecision::Right) return;
    auto& player = *ProfileController::Instance();
    player.SetAvatarName("facebook");
    player.SetName(network->Name());
  });
}

// Binds the account to this city, unless it has another one. False if the login can't go on.
RoutineOf<bool> SocialController::Attach(std::shared_ptr<ISocial> network, bool resolveImmediatly) {
  auto search = FindConflict(network);
  auto conflict = co_await std::move(search);
  if (!conflict) co_return true;
  auto [place, isNew] = conflicts.try_emplace(conflict->PlayerId, conflict);
  if (!isNew) place->second->Merge(*conflict);
  OnConflict.Raise(network->Social());
  if (!resolveImmediatly) co_return false;
  auto choice = ResolveConflict(conflict->PlayerId, false);
  PlayerDecision decision = co_await std::move(choice);
  co_return decision == PlayerDecision::Left;
}

RoutineOf<std::shared_ptr<SocialConflict>> SocialController::FindConflict(std::shared_ptr<ISocial> network) {
  RequestResult<Json::Object> link;
  auto onLink = [link](const Json::Object& answer) { link.OnResult(answer); };
  FriendCalls::CheckSocialLink(network->Social(), network->Id(), FriendCalls::OnAnswer::OfValues(onLink));
  Json::Object answer = co_await link;
  if (answer.Find("create") || !answer.Find("playerId")) co_return nullptr;
  int owner = NeededMember<int>(answer, "playerId");
  auto* city = ObjectIn(answer, "socialPlayer");
  if (owner == ProfileController::Instance()->PlayerId() || !city) co_return nullptr;
  auto conflict = std::make_shared<SocialConflict>(owner, *city, network);
  if (city->Find("lastActivity")) co_return conflict;
  Routine attached = conflict->AttachProfilesOurs();  // nobody has ever played there
  co_await std::move(attached);
  co_return nullptr;
}

bool SocialController::HaveConflict(Socials network) const {
  return std::ranges::any_of(conflicts, [network](auto& one) { return one.second->IsOf(network); });
}

RoutineOf<PlayerDecision> SocialController::ResolveConflict(int playerId, bool relogin) {
  auto conflict = conflicts.at(playerId);
  DEBUG_ONLY(Logger::Log(LogType::Social, "two cities: " + conflict->ToString()));
  auto asked = Ask<ChooseProfileData>(std::shared_ptr<const SocialConflict>(conflict));
  PlayerDecision decision = co_await asked;
  if (decision == PlayerDecision::Left) {
    Routine attached = conflict->AttachProfilesOurs();
    co_await std::move(attached);
    for (size_t i = 0; relogin && i < conflict->Socials.size(); ++i) {
      auto login = LogIn(conflict->Socials[i]->Social(), false, false);
      co_await login;
    }
  } else if (decision == PlayerDecision::Right) {
    MainController::Instance()->LoaderManager().OpenLoadingScreen(LoaderType::LoadGame);
    for (auto& network : loggedInSocials) {
      if (network->Social() != Socials::Default) conflict->Socials.push_back(network);
    }
    Routine attached = conflict->AttachProfilesTheirs();
    co_await std::move(attached);
    GameReload::Begin();
  } else {
    conflict->LogOut();
  }
  conflicts.erase(playerId);
  for (auto& network : std::vector(conflict->Socials)) OnConflictResolved.Raise(network->Social());
  co_return decision;
}

RequestResult<> SocialController::ResolveConflicts() {
  RequestResult<> done;
  routines.Start(ResolveAll(done));
  return done;
}

Routine SocialController::ResolveAll(RequestResult<> done) {
  while (!conflicts.empty()) {
    auto choice = ResolveConflict(conflicts.begin()->first, true);
    co_await std::move(choice);
  }
  done.OnResult();
}

Running SocialController::OnGameLoad() { return routines.Start(OnGameLoadRoutine()); }

// Only the first time a network may ask the player.
Routine SocialController::OnGameLoadRoutine() {
  if (Localization::IsChinaDevice) co_return;
  OptionalPref<int> isSilent(SILENT_GPGS_LOGIN_ON_GAME_LOAD);
  bool wasHere = isSilent.HasValue() && isSilent.Get() == 1;
  if (!wasHere) {
    isSilent.Set(1);
    Preferences::Save();
  }
  auto device = LogIn(Socials::GooglePlayGameServices, wasHere, false);
  co_await device;
  auto facebook = LogIn(Socials::Facebook, true, false);
  co_await facebook;
  if (HaveConflict()) ResolveConflicts();
}

void SocialController::LogOut(Socials social) {
  auto network = GetSocialImpl(social);
  if (!network) return;
  FriendCalls::DetachProfile(social, network->Id(), {});
  UpdateFriends(social, {});
  network->LogOut();
  std::erase(loggedInSocials, network);
  if (social == Socials::Facebook) ProfileController::Instance()->SetRandomAvatar();
  OnLoggedOut.Raise(social);
}

static const StepOf<ProfileLoad> load("social networks", [](ProfileLoad& load) {
  load.Make<SocialController>();
  load.Make<FriendVisits>();
});
// What comes after it may ask for contacts.
static const StepOf<ProfileLoad> await("wait for the social login and the gifts", [](Ref<ProfileLoad>) -> Routine { return AwaitLogin(); });
static const StepOf<StartUp> logIn("SocialController.OnGameLoad", [](StartUp&) { SocialController::Current()->OnGameLoad(); });
