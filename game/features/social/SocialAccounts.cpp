/*
 * Runs logins as routines and settles the cases where an account belongs to another city.
 * LoginRoutine logs into the network, lets Attach ask the server whose account it is, and then
 * merges the friends. A conflict goes into the map conflicts under the other city's player id,
 * where ResolveConflict expects it, either within the login or later through ResolveConflicts.
 * Logins under way are in loggingInSocials and finished ones in loggedInSocials, which keeps a
 * network from being logged in twice at a time.
 */
#include "engine/base/JsonMembers.h"
#include "engine/base/Waits.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/GameReload.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/SocialController.h"
#include "game/profile/ProfileController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// How SocialController gets the player into his accounts, and lets him choose if one of them leads to another city.

namespace {

// Asks in a window. Where the game doesn't have it yet, nobody decides anything.
template <class Data, class Subject>
RequestResult<PlayerDecision> Ask(Subject subject) {
  RequestResult<PlayerDecision> decision;
  auto onResult = [decision](PlayerDecision made) { decision.OnResult(made); };
  bool isThere = ResourcesManager::Instance() && ResourcesManager::Instance()->IsAssetExist(Data::TEMPLATE_PATH);
  // The answer is there before the caller begins to wait. To ResolveConflict, Nothing means
  // logging out of the networks in question.
  if (!isThere) return onResult(PlayerDecision::Nothing), decision;
  EntityActionManager::OverWindowOrWhenHandIsFree(
      Callback<>::OfValues([question = Data{std::move(subject), onResult}] { Windows().OpenWindowOnTop(Data::TEMPLATE_PATH, question); }));
  return decision;
}

BaseWindow* WindowOnTop() {
  auto ui = UIController::Instance();
  return ui ? ui->WindowManager().CurrentWindow() : nullptr;
}

}  // namespace

// Knows the networks that are logged in; a login still under way gives null.
std::shared_ptr<ISocial> SocialController::GetSocialImpl(Socials network) const {
  auto found = std::ranges::find(loggedInSocials, network, &ISocial::Social);
  return found == loggedInSocials.end() ? nullptr : *found;
}

SocialStatus SocialController::GetSocialStatus(Socials network) const {
  if (IsLoggedIn(network)) return SocialStatus::LoggedIn;
  return loggingInSocials.contains(network) ? SocialStatus::LoggingIn : SocialStatus::None;
}

RequestResult<bool> SocialController::LogIn(Socials network, bool silent, bool resolveImmediatly) {
  if (IsLoggedIn(network)) return true;
  // Whoever asks during a login gets the result of that one, and no second routine starts. His
  // resolveImmediatly then has no effect on the running login.
  auto [place, isNew] = loggingInSocials.try_emplace(network);
  // Copied before the routine starts, since LoginRoutine erases the entry at its end and place
  // would then point nowhere.
  auto done = place->second;
  // ResolveConflict holds its question back until this window is on top again or none is open.
  if (!silent) loginWindow = Ref(WindowOnTop());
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
  // The default network, and an account without an id, go on without the question whose they are.
  if (isIn && social != Socials::Default && !network->Id().empty()) {
    auto attach = Attach(network, resolveImmediatly);
    isIn = co_await std::move(attach);
  }
  if (isIn) {
    auto asked = network->GetFriends();
    auto list = co_await std::move(asked);
    // A missing list leaves the known contacts alone, unlike the empty one in the other branch,
    // which takes this network's friends away.
    if (list) UpdateFriends(social, *list);
    loggedInSocials.push_back(network);
    if (!silent && social == Socials::Facebook) OfferAvatar(network);
  } else {
    UpdateFriends(social, {});
  }
  // Comes before anybody is told, so that a handler sees LoggedIn or None and may start a new
  // login at once.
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
  // Networks that lead to the same city share one entry. If Google Play and Facebook both belong
  // to player 7, the second is merged into the conflict of the first, and one question settles
  // both.
  auto [place, isNew] = conflicts.try_emplace(conflict->PlayerId, conflict);
  if (!isNew) place->second->Merge(*conflict);
  OnConflict.Raise(network->Social());
  // The login fails for now, and the conflict stays in the map for ResolveConflicts.
  if (!resolveImmediatly) co_return false;
  auto choice = ResolveConflict(conflict->PlayerId, false);
  PlayerDecision decision = co_await std::move(choice);
  co_return decision == PlayerDecision::Left;
}

// Null lets the login go on: the server names no other owner or sends no city for him. It is also
// null for a city without a last activity, but then the account is first bound to this one,
// without a question.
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
  // There must be an entry for playerId, or at throws. The shared pointer keeps the conflict alive
  // beyond the erase below.
  auto conflict = conflicts.at(playerId);
  DEBUG_ONLY(Logger::Log(LogType::Social, "two cities: " + conflict->ToString()));
  // What has opened meanwhile comes first: perhaps something that he has paid for, in the city that he may leave.
  Routine seen = Until([this] {
    auto* top = WindowOnTop();
    return !top || top == loginWindow.Get();
  });
  co_await std::move(seen);
  auto asked = Ask<ChooseProfileData>(std::shared_ptr<const SocialConflict>(conflict));
  PlayerDecision decision = co_await asked;
  if (decision == PlayerDecision::Left) {
    Routine attached = conflict->AttachProfilesOurs();
    co_await std::move(attached);
    // Within a login relogin must be false: LogIn would hand back the result of the very login
    // that waits for this choice, and neither would end. An index stays good if Merge adds a
    // network during a wait, where an iterator might not.
    for (size_t i = 0; relogin && i < conflict->Socials.size(); ++i) {
      auto login = LogIn(conflict->Socials[i]->Social(), false, false);
      co_await login;
    }
  } else if (decision == PlayerDecision::Right) {
    MainController::Instance()->LoaderManager().OpenLoadingScreen(LoaderType::LoadGame);
    // The accounts that are logged in here move along, because AttachProfilesTheirs binds what is
    // in Socials.
    for (auto& network : loggedInSocials) {
      if (network->Social() != Socials::Default) conflict->Socials.push_back(network);
    }
    Routine attached = conflict->AttachProfilesTheirs();
    co_await std::move(attached);
    GameReload::Begin();
  } else {
    conflict->LogOut();
  }
  // Erased whatever the decision was; otherwise ResolveAll would ask the same question without
  // end.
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
    // A login repeated in here may find a further conflict, and the loop then takes that one too.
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
    // Stored before the login begins, so that a first attempt that is broken off counts as well.
    isSilent.Set(1);
    Preferences::Save();
  }
  // Both logins leave their conflicts open and run one after the other, so that accounts of the
  // same city are merged before the player is asked.
  auto device = LogIn(Socials::GooglePlayGameServices, wasHere, false);
  co_await device;
  auto facebook = LogIn(Socials::Facebook, true, false);
  co_await facebook;
  if (HaveConflict()) ResolveConflicts();
}

void SocialController::LogOut(Socials social) {
  auto network = GetSocialImpl(social);
  if (!network) return;
  // Needs the account's id, so it comes before the network logs out.
  FriendCalls::DetachProfile(social, network->Id(), {});
  UpdateFriends(social, {});
  network->LogOut();
  std::erase(loggedInSocials, network);
  auto& profile = *ProfileController::Instance();
  if (profile.AvatarName() == "facebook") profile.SetRandomAvatar();  // that picture was the network's
  OnLoggedOut.Raise(social);
}
