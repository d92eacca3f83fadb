#include <algorithm>
#include <array>

#include "game/rules/Ids.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int gemsATurn = 3;

// A field of the wheel: how many of a hundred turns end there, and what it pays to beginners, to grown players and to old hands.
struct Sector {
  int chance;
  std::array<int, 3> actions;
};
constexpr std::array<Sector, 6> sectors = {{{2, {749, 749, 749}},
                                            {34, {740, 741, 742}},
                                            {14, {747, 747, 747}},
                                            {24, {746, 746, 746}},
                                            {16, {743, 744, 745}},
                                            {10, {748, 748, 748}}}};

struct Wheel {
  static constexpr const char* section = "luckyWheel";
  int turns = 0;
  std::optional<int64_t> lastTicket;  // the day on which it came

  template <class Fields>
  void Describe(Fields& f) {
    f("turns", turns);
    f("lastTicket", lastTicket);
  }
};

std::vector<Resource> AwardsOf(const Books& books, const Sector& sector) {
  return Resource::CreateAll(books.tables.Action(sector.actions[size_t(books.Seniority())]).awards);
}

Json::Object State(const Books& books) {
  Json::Array all;
  for (auto& sector : sectors) {
    all.push_back(MakeObject({{"awards", WriteJson(AwardsOf(books, sector))}}));
  }
  bool isFirst = books.player.sections.Of<Wheel>().turns == 0;
  return MakeObject({{"wheel", MakeObject({{"isFirstWheel", isFirst}, {"sectors", std::move(all)}})}});
}

size_t Turn() {
  static std::mt19937 dice(3);
  int rest = int(dice() % 100);
  size_t at = 0;
  while ((rest -= sectors[at].chance) >= 0) ++at;
  return at;
}

struct GetWheel {
  Json::Object Do(Books& books) { return State(books); }
};

struct SpinWheel {
  std::string method;

  template <class Fields>
  void Describe(Fields& f) {
    f("spin_method", method, Required);
  }

  Json::Object Do(Books& books) {
    books.CheckOwns(EntityID::FORTUNE_WHEEL);
    if (method == "item") books.Pay(ItemResource(ItemID::COUPON_ID, 1));
    else if (method == "cash") books.Pay({AwardType::cash, gemsATurn});
    else throw Refusal("nobody can pay like that", Refusal::wrongData);
    size_t won = Turn();
    Json::Object answer = books.Award(AwardsOf(books, sectors[won]));
    ++books.player.sections.Of<Wheel>().turns;
    answer["sector_id"] = int(won) + 1;
    answer["wheel"] = *State(books).Find("wheel");
    return answer;
  }
};

const ReadyBuilding* WheelOf(const Player& player) {
  auto wheel = std::ranges::find(player.entities, EntityID::FORTUNE_WHEEL, &PlacedEntity::entityId);
  if (wheel == player.entities.end()) return nullptr;
  auto ready = player.readyBuildings.find(wheel->sceneId);
  return ready == player.readyBuildings.end() ? nullptr : &ready->second;
}

// One turn a day is free. The first ticket lay beside the wheel.
void GiveTicket(Books& books) {
  auto* wheel = WheelOf(books.player);
  if (!wheel) return;
  auto& lastTicket = books.player.sections.Of<Wheel>().lastTicket;
  int64_t putUp = wheel->timeleft.value_or(0);
  int64_t last = lastTicket.value_or(books.DayOf(putUp)), today = books.DayOf(books.now);
  if (last < today) books.Give(ItemResource(ItemID::COUPON_ID, 1));
  lastTicket = today;
}

// Whoever puts one up later asks for its sectors then.
void TellOfTheWheel(const Books& books, Json::Object& profile) {
  Json::Object section;
  if (WheelOf(books.player)) section = State(books);
  section["settings"] = MakeObject({{"cost", MakeObject({{"item", ItemID::COUPON_ID}, {"cash", gemsATurn}})}});
  profile["luckyWheel"] = std::move(section);
}

}  // namespace

static const Joins wheel({
    .methods =
        [](Methods& methods) {
          methods.Add<GetWheel>("LuckyWheel\\GetWheel");
          methods.Add<SpinWheel>("LuckyWheel\\SpinWheel");
        },
    .onStart = GiveTicket,
    .profile = TellOfTheWheel,
});

}  // namespace practice
