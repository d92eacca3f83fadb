#include "practice/Players.h"
#include "practice/actions/Actions.h"
#include "practice/actions/Payments.h"

namespace practice {

namespace {

// Somebody has played with this account before, on a device that is gone.
constexpr const char *oldAccount = "old brimstead", *oldProfile = "profiles/oldbrimstead.json";

// Which accounts of outside networks lead to this city.
struct Accounts {
  static constexpr const char* section = "accounts";

  std::map<std::string, std::string> bound;  // by the numbers of their networks
  std::optional<Json::Object> otherCity;     // the one that the player has left for this one
  bool isLeaving = false;                    // with the next start

  template <class Fields>
  void Describe(Fields& f) {
    f("bound", bound);
    f("otherCity", otherCity);
    f("isLeaving", isLeaving);
  }
};

Player OldCity(const Books& books) { return StartOf(books.tables.Content() / oldProfile, books.now); }

struct OfAccount {
  int networkId = 0;
  std::string socialId;

  template <class Fields>
  void Describe(Fields& f) {
    f("networkId", networkId, Required);
    f("socialId", socialId, Required);
  }
};

struct CheckSocialLink : OfAccount {
  Json::Object Do(Books& books) {
    auto& bound = books.player.sections.Of<Accounts>().bound;
    auto known = bound.find(std::to_string(networkId));
    bool isOwn = known != bound.end() && known->second == socialId;
    Json::Object answer;
    if (!isOwn && socialId == oldAccount) {
      Player old = OldCity(books);
      Json::Object city = *WriteJson(old.info).As<Json::Object>();
      city["lastActivity"] = books.now - 9 * day;
      answer["playerId"] = old.info.playerId;
      answer["socialPlayer"] = std::move(city);
    } else if (isOwn) {
      answer["playerId"] = books.player.info.playerId;
    } else {
      bound[std::to_string(networkId)] = socialId;
      answer["create"] = true;
    }
    return answer;
  }
};

// The account shall lead to this city, or the player to the city that the account leads to.
struct AttachProfile : OfAccount {
  bool bindRemote = false;
  std::optional<Json> networks;

  template <class Fields>
  void Describe(Fields& f) {
    OfAccount::Describe(f);
    f("bindRemote", bindRemote, Required);
    f("networks", networks);
  }

  void Do(Books& books) {
    auto& accounts = books.player.sections.Of<Accounts>();
    if (bindRemote && socialId != oldAccount) throw Refusal("that account has no other city");
    if (bindRemote) accounts.isLeaving = true;
    else accounts.bound[std::to_string(networkId)] = socialId;
  }
};

struct DetachProfile : OfAccount {
  void Do(Books& books) { books.player.sections.Of<Accounts>().bound.erase(std::to_string(networkId)); }
};

// Of all this only the face is kept. The player may want to wear it here.
struct UpdateSocialData {
  std::optional<std::string> birthday, locale, thumbUrl, firstName, sex, email;

  template <class Fields>
  void Describe(Fields& f) {
    f("birthday", birthday);
    f("locale", locale);
    f("thumb_url", thumbUrl);
    f("first_name", firstName);
    f("sex", sex);
    f("email", email);
  }

  void Do(Books& books) { books.player.info.thumbUrl = thumbUrl.value_or(""); }
};

}  // namespace

void MoveToOtherCity(Books& books) {
  auto accounts = books.player.sections.Of<Accounts>();
  if (!accounts.isLeaving) return;
  Player left = std::exchange(books.player, OldCity(books));
  auto& here = books.player.sections.Of<Accounts>();
  here.bound = std::move(accounts.bound);
  here.bound["0"] = oldAccount;
  books.player.time = left.time;
  books.player.sections.Of<Payments>() = left.sections.Of<Payments>();  // the device's store may ask again for what was credited there
  here.otherCity = *WritePlayer(left).As<Json::Object>();               // so that nothing is ever lost
}

static const Joins accounts({
    .methods =
        [](Methods& methods) {
          methods.Add<CheckSocialLink>("CheckSocialLink");
          methods.Add<AttachProfile>("AttachProfile");
          methods.Add<DetachProfile>("DetachProfile");
          methods.Add<UpdateSocialData>("UpdateSocialData");
        },
    .profile = [](const Books&, Json::Object& profile) { profile.Remove(Accounts::section); },  // the game has no use for it
});

}  // namespace practice
