#include <algorithm>
#include <array>

#include "game/rules/Ids.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr std::array gemsATurn = {3, 5, 10};  // for beginners, grown players and old hands, whom it pays more coins
constexpr size_t wantedSector = 4;            // the dearer coins make room for what the player is looking for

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
  int64_t called = 0;                 // the day on which a running game was told of its ticket
  std::optional<Resource> wanted;     // what the player saw in its sector
  int gems = gemsATurn[0];            // what a turn costs until the game starts again

  template <class Fields>
  void Describe(Fields& f) {
    f("turns", turns);
    f("lastTicket", lastTicket);
    f("called", called);
    f("wanted", wanted);
    f("gems", gems);
  }
};

// Something that a quest or a building waits for and that can be had for a few gems, and no more of it than is missing.
std::optional<Resource> WantedThing(const Books& books) {
  constexpr int worth = 5;
  auto& player = books.player;
  for (auto* needs : {&player.needsOfQuests, &player.needsOfBuildings}) {
    for (auto& [id, needed] : *needs) {
      auto held = player.inventory.find(id);
      int missing = needed - (held == player.inventory.end() ? 0 : held->second);
      auto& items = books.tables.Of<DbItems>().items;
      auto item = std::ranges::find(items, id, &DbItem::id);
      if (missing <= 0 || item == items.end() || !item->sellingPrice || !item->cash) continue;
      bool isMade = item->source == ItemSource::Earn || item->source == ItemSource::Craft || item->source == ItemSource::Drop;
      if (isMade) return ItemResource(id, std::clamp(worth / std::max(1, *item->cash), 1, missing));
    }
  }
  return {};
}

std::vector<Resource> AwardsOf(const Books& books, size_t sector) {
  auto& wanted = books.player.sections.Of<Wheel>().wanted;
  if (sector == wantedSector && wanted) return {*wanted};
  return Resource::CreateAll(books.tables.Action(sectors[sector].actions[size_t(books.Seniority())]).awards);
}

Json::Object State(const Books& books) {
  auto& wheel = books.player.sections.Of<Wheel>();
  wheel.wanted = WantedThing(books);
  Json::Array all;
  for (size_t i = 0; i < sectors.size(); ++i) {
    Json awards = WriteJson(AwardsOf(books, i));
    if (i == wantedSector && wheel.wanted) (*(*awards.As<Json::Array>())[0].As<Json::Object>())["needItem"] = true;
    all.push_back(MakeObject({{"awards", std::move(awards)}}));
  }
  return MakeObject({{"wheel", MakeObject({{"isFirstWheel", wheel.turns == 0}, {"sectors", std::move(all)}})}});
}

size_t Turn(std::mt19937 dice) {
  int rest = int(dice() % 100);
  size_t at = 0;
  while ((rest -= sectors[at].chance) >= 0) ++at;
  return at;
}

struct SpinWheel {
  std::string method;

  template <class Fields>
  void Describe(Fields& f) {
    f("spin_method", method, Required);
  }

  Json::Object Do(Books& books) {
    books.CheckOwns(EntityID::FORTUNE_WHEEL);
    if (method == "item") books.Pay(ItemResource(ItemID::COUPON_ID, 1));
    else if (method == "cash") books.Pay({AwardType::cash, books.player.sections.Of<Wheel>().gems});
    else throw Refusal("nobody can pay like that", Refusal::wrongData);
    size_t won = Turn(books.Dice());
    Json::Object answer = books.Award(AwardsOf(books, won));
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

// One turn a day is free, as long as the player has room for its ticket. The first one lay beside the wheel.
bool IsTicketThere(const Books& books) {
  auto* wheel = WheelOf(books.player);
  auto held = books.player.inventory.find(ItemID::COUPON_ID);
  bool hasRoom = held == books.player.inventory.end() || held->second < books.tables.Item(ItemID::COUPON_ID).limit;
  if (!wheel || !hasRoom) return false;
  int64_t putUp = wheel->timeleft.value_or(0);
  return books.player.sections.Of<Wheel>().lastTicket.value_or(books.DayOf(putUp)) < books.Today();
}

bool GiveTicket(Books& books) {
  if (!IsTicketThere(books)) return false;
  books.Give(ItemResource(ItemID::COUPON_ID, 1));
  books.player.sections.Of<Wheel>().lastTicket = books.Today();
  return true;
}

// Who plays into the next day is told that something lies under the wheel, and asks for it.
bool CallToTheWheel(Books& books) {
  if (!IsTicketThere(books) || !books.IsNewDay(books.player.sections.Of<Wheel>().called)) return false;
  books.pushes.emplace_back(MakeObject({{"type", "imessage"}}));
  return true;
}

struct GetWheel {
  Json::Object Do(Books& books) {
    bool hasTicket = GiveTicket(books);
    Json::Object answer = State(books);
    if (hasTicket) answer["awards"] = MakeObject({{"imessage", WriteJson(std::vector{ItemResource(ItemID::COUPON_ID, 1)})}});
    return answer;
  }
};

// Whoever puts one up later asks for its sectors then.
void TellOfTheWheel(const Books& books, Json::Object& profile) {
  Json::Object section;
  if (WheelOf(books.player)) section = State(books);
  section["settings"] = MakeObject({{"cost", MakeObject({{"item", ItemID::COUPON_ID}, {"cash", books.player.sections.Of<Wheel>().gems}})}});
  profile["luckyWheel"] = std::move(section);
}

}  // namespace

static const Joins wheel({
    .methods =
        [](Methods& methods) {
          methods.Add<GetWheel>("LuckyWheel\\GetWheel");
          methods.Add<SpinWheel>("LuckyWheel\\SpinWheel");
        },
    .onStart =
        [](Books& books) {
          GiveTicket(books);
          books.player.sections.Of<Wheel>().gems = gemsATurn[size_t(books.Seniority())];
        },
    .onSecond = CallToTheWheel,
    .profile = TellOfTheWheel,
});

}  // namespace practice
