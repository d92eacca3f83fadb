/*
 * Puts the game's own network, Facebook and Google Play behind the one interface ISocial, so that
 * callers can treat them alike. ISocial::Create makes the object for a network; its LogIn and
 * GetFriends are coroutines, which may wait for the platform's kit or for the game's server. LogIn
 * ends in whether the player is in, GetFriends in a list, or in no value when Facebook gave no
 * answer. The server's answers become Friend objects through the helpers at the top, where missing
 * parts merely make the list shorter.
 */
#include "engine/files/Settings.h"
#include "engine/web/Url.h"
#include "game/assets/CachedSprite.h"
#include "game/base/BuildConfig.h"
#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/HtmlText.h"
#include "game/profile/ProfileController.h"
#include "platform/Browser.h"
#include "platform/SocialNetwork.h"

namespace {

// The Friend is made before push_back runs, so a record whose constructor throws leaves the list
// as it was.
void Add(FriendList& friends, const Json::Object& record, FriendStatus status) {
  ReadOrLeaveOut("friends", [&] { friends.push_back(std::make_shared<Friend>(record, status)); });
}

// Without a "friends" member, or with one that is no array, the list is empty; entries that are no
// objects are passed over.
FriendList CreateFriends(const Json::Object& answer) {
  FriendList friends;
  const Json* list = answer.Find("friends");
  auto* records = list ? list->As<Json::Array>() : nullptr;
  for (auto& record : records ? *records : Json::Array()) {
    if (auto* contact = record.As<Json::Object>()) Add(friends, *contact, FriendStatus::Friend);
  }
  return friends;
}

// Whoever is named in several places keeps the first one.
void AddRecommended(FriendList& friends, const Json::Object& answer) {
  auto* info = ObjectIn(answer, "info");
  auto add = [&](const std::string& id, FriendStatus status) {
    // Ids are keys of a JSON object and thus text, so the number is turned into text to compare:
    // 2004 matches "2004". An id without a record in info adds nobody.
    bool isKnown = std::ranges::any_of(friends, [&id](auto& known) { return std::to_string(known->PlayerId) == id; });
    auto* record = info && !isKnown ? ObjectIn(*info, id) : nullptr;
    if (record) Add(friends, *record, status);
  };
  auto* requests = ObjectIn(answer, "requests");
  auto* incoming = requests ? ObjectIn(*requests, "incoming") : nullptr;
  auto* outgoing = requests ? ObjectIn(*requests, "outgoing") : nullptr;
  // The order of these three loops decides who wins. If 2004 is in friends already, a request or
  // recommendation naming him adds nothing; if 2005 is both incoming and outgoing, he becomes
  // RequestedFrom.
  for (auto& [id, state] : incoming ? *incoming : Json::Object()) add(id, FriendStatus::RequestedFrom);
  for (auto& [id, state] : outgoing ? *outgoing : Json::Object()) {
    // A state other than these two words, or one that is no text, counts as still open and gives
    // RequestedTo.
    auto* text = state.As<std::string>();
    bool isAccepted = text && *text == "accepted", isDeclined = text && *text == "declined";
    add(id, isAccepted ? FriendStatus::Friend : isDeclined ? FriendStatus::DeclinedFrom : FriendStatus::RequestedTo);
  }
  for (int id : Member<std::vector<int>>(answer, "recommended")) add(std::to_string(id), FriendStatus::Recommended);
}

// The game's own network. Its friends are those whom the game's server knows.
class DefaultSocial : public ISocial {
 public:
  Socials Social() const override { return Socials::Default; }
  RoutineOf<bool> LogIn(bool) override { co_return true; }

  RoutineOf<std::optional<FriendList>> GetFriends() override {
    auto& social = *SocialController::Current();
    // Statuses are copied as values, because contacts may change while the coroutine waits below,
    // and the comparison needs them as they were when it asked.
    std::map<int, FriendStatus> before;
    for (auto* contact : social.Friends()) before[contact->PlayerId] = contact->Status();

    RequestResult<FriendList> friends;
    auto list = std::make_shared<FriendList>();
    // Both answers work on one shared list, and only the second completes the result. The friends
    // have to be handled first: their answer replaces the whole list, and AddRecommended needs it
    // to see who is a friend already.
    FriendCalls::GetFriends(FriendCalls::OnAnswer::OfValues([list](const Json::Object& answer) { *list = CreateFriends(answer); }));
    FriendCalls::GetRecommendedFriends(FriendCalls::OnAnswer::OfValues([list, friends](const Json::Object& answer) {
      AddRecommended(*list, answer);
      friends.OnResult(*list);
    }));
    NetworkController::Instance()->SendCurrentBatch();
    FriendList all = co_await friends;

    // Whom the player has crossed out or turned away meanwhile, the server still names.
    std::erase_if(all, [&](auto& named) {
      // Say 2004 was a contact before and is gone now: he is taken out, or the answer would bring
      // him back. Whoever isn't in before stays, since he is news from the server.
      auto known = before.find(named->PlayerId);
      auto* contact = social.GetFriendById(named->PlayerId);
      return known != before.end() && (!contact || (contact->HasRequestFailed() && contact->Status() != known->second));
    });
    co_return all;
  }
};

// Name stays empty until UpdateData, the last step of LogIn, has read the profile.
class FacebookSocial : public ISocial {
 public:
  Socials Social() const override { return Socials::Facebook; }
  std::string Id() const override { return Kit().UserId(); }
  std::string Name() const override { return name; }
  void LogOut() override { Kit().LogOut(); }

  std::shared_ptr<LoadableSprite> Avatar() override {
    // Made at the first call and handed out again afterwards. Id and address are those of that
    // first call, so it belongs after the login.
    if (!avatar) avatar = std::make_shared<CachedSprite>(SpriteCacheType::Avatars, Id(), AvatarUrl(), "facebook", "Sprite/Avatars/default");
    return avatar;
  }

  // Each step is told to the server, since much of it happens outside the game.
  RoutineOf<bool> LogIn(bool silent) override {
    // Each round looks at the kit's state anew. A player who is in already goes through twice:
    // fb1, fb3, a refresh of the token, then fb1, fb3, fb4 and out. After a new login with a valid
    // token one round is enough: fb1, fb3, fb5, fb6.
    for (bool needsRefresh = true;;) {
      Tell("fb1");
      if (!Kit().IsInitialized()) {
        co_await Kit().Initialize();
        Tell("fb2");
        continue;
      }
      Tell("fb3");
      Kit().ActivateApp();
      bool isIn = Kit().IsLoggedIn();
      // A silent login ends here, before Kit().LogIn could ask the player anything.
      if (!isIn && silent) co_return false;
      if (!isIn) {
        Tell("fb5");
        isIn = co_await Kit().LogIn("public_profile, user_friends");
        Tell("fb6");
        if (!isIn) co_return false;
        needsRefresh = !Kit().IsTokenValid();
      } else if (!needsRefresh) {
        Tell("fb4");
      }
      if (!needsRefresh) break;
      bool isFresh = co_await Kit().RefreshToken();
      if (!isFresh) co_return false;
      needsRefresh = false;
    }
    // A session alone isn't enough: if the profile query gives nothing, the login counts as
    // failed.
    RoutineOf<bool> update = UpdateData();
    bool isKnown = co_await std::move(update);
    co_return isKnown;
  }

  RoutineOf<std::optional<FriendList>> GetFriends() override {
    std::vector<std::string> ids;
    // Follows the pages until one names no next address: with two pages it asks for me/friends,
    // then for the address in paging, then stops. If a page fails, the ids gathered so far are
    // dropped and no value comes back, so that a failure isn't taken for having no friends.
    for (std::string address = "me/friends"; !address.empty();) {
      auto page = co_await Kit().Query(address);
      if (!page) co_return std::nullopt;
      const Json* data = page->Find("data");
      auto* people = data ? data->As<Json::Array>() : nullptr;
      for (auto& person : people ? *people : Json::Array()) {
        if (auto* record = person.As<Json::Object>()) ids.push_back(Member<std::string>(*record, "id"));
      }
      auto* paging = ObjectIn(*page, "paging");
      address = paging ? Member<std::string>(*paging, "next") : "";
    }
    RequestResult<FriendList> friends;
    FriendCalls::GetFriends(ids, Socials::Facebook, FriendCalls::OnAnswer::OfValues([friends](const Json::Object& answer) {
                              friends.OnResult(CreateFriends(answer));
                            }));
    FriendList all = co_await friends;
    co_return all;
  }

 private:
  static SocialNetwork& Kit() { return SocialNetwork::Facebook(); }
  static void Tell(const char* tag) { MainController::Instance()->LoaderManager().SetTag(tag); }

  std::string AvatarUrl() const {
    // The id follows the endpoint directly, so a value put into the setting has to end with a
    // slash.
    return Settings::Get("graphEndpoint", "https://graph.facebook.com/") + Url::Escape(Id()) + "/picture?width=256&height=256";
  }

  // The game's server learns who it is.
  RoutineOf<bool> UpdateData() {
    auto asked = Kit().Query("/me?fields=name,birthday,locale,gender,email");
    auto user = co_await asked;
    if (!user) co_return false;
    // An absent member stays without a value and is passed on like that; only the name falls back
    // to empty text.
    auto text = [&user](std::string_view member) { return Member<std::optional<std::string>>(*user, member); };
    name = text("name").value_or("");
    RequestResult<> told;
    FriendCalls::SocialData data{text("birthday"), text("locale"), AvatarUrl(), HtmlText::Encode(name), text("gender"), text("email")};
    FriendCalls::SendSocialData(data, FriendCalls::OnAnswer::OfValues([told](const Json::Object&) { told.OnResult(); }));
    // Sent at once, since the next line waits for the answer.
    NetworkController::Instance()->SendCurrentBatch();
    co_await told;
    ProfileController::Instance()->SetAvatarUrl(AvatarUrl());
    co_return true;
  }

  std::shared_ptr<LoadableSprite> avatar;
  std::string name;
};

// The device's own service. It also shows achievements, and has no friends to offer.
class GPGSSocial : public ISocial {
 public:
  Socials Social() const override { return Socials::GooglePlayGameServices; }
  std::string Id() const override { return Kit().UserId(); }
  void LogOut() override { Kit().SignOut(); }

  RoutineOf<bool> LogIn(bool silent) override {
    Kit().SetDebugLog(BuildConfig::IsDebug);
    if (Kit().IsAuthenticated()) co_return true;
    bool isIn = co_await Kit().Authenticate(silent);
    co_return isIn;
  }
  // An empty list rather than no value: there is nobody, but nothing has failed.
  RoutineOf<std::optional<FriendList>> GetFriends() override { co_return FriendList(); }

 private:
  static GameServices& Kit() { return GameServices::GooglePlay(); }
};

}  // namespace

// Makes a new object at each call, with name and avatar not loaded yet. Game Center gives null, so
// the caller has to check.
std::shared_ptr<ISocial> ISocial::Create(Socials network) {
  switch (network) {
    case Socials::Default: return std::make_shared<DefaultSocial>();
    case Socials::Facebook: return std::make_shared<FacebookSocial>();
    case Socials::GooglePlayGameServices: return std::make_shared<GPGSSocial>();
    case Socials::GameCenter: break;
  }
  return nullptr;
}

void ISocial::OpenCommunity() { Browser::Instance().Open(Settings::Get("communityPage", "https://brimstead.example/community")); }
