/*
 * Checks the rules that turn the server's JSON into resources, prices, settings and dates. Most
 * tests feed a small piece of JSON or a few numbers in and compare the result, with the borderline
 * inputs beside the plain ones: missing fields, halves, doubled names and time zones.
 * OuterSite::Init fills one shared instance, which its test then reads.
 */
#include <gtest/gtest.h>

#include "game/rules/ConfigDate.h"
#include "game/rules/OuterSite.h"
#include "game/rules/Prices.h"
#include "game/rules/Producer.h"
#include "game/rules/ProductionSlotData.h"

namespace {

Resource Read(std::string_view json) { return Resource::DeserializeFromJson(Json::Parse(json)); }

TEST(Resources, AreReadFromAnswers) {
  EXPECT_EQ(Read(R"({"type": "item", "count": 2, "itemId": 40})"), ItemResource(40, 2));
  EXPECT_EQ(Read(R"({"type": "chest", "count": "1", "id": 3})"), ChestResource(3, 1));
  // Counts may be strings or fractions, and 50.5 gives 50. The type may be a name or its number
  // written as a string.
  EXPECT_EQ(Read(R"({"type": "money", "count": 50.5})"), Resource(AwardType::money, 50));
  EXPECT_EQ(Read(R"({"type": "3", "count": 1})"), Resource(AwardType::cash, 1));
  // In turn: an item without its id, an unknown type, no count, a count that is no number, no
  // type, and no object at all.
  for (auto json : {R"({"type": "item", "count": 2})", R"({"type": "gold", "count": 2})", R"({"type": "money"})",
                    R"({"type": "money", "count": "many"})", R"({"count": 2})", "[]"}) {
    EXPECT_THROW(Read(json), DataError) << json;
  }
  EXPECT_EQ(Read(WriteJson(SkinResource(4, 1)).Write()), SkinResource(4, 1));

  auto rate = ResourceRate::FromJsonObject(Json::Parse(R"({"type": "skin", "count": {"from": 2, "to": 7}, "id": 4})"));
  EXPECT_EQ(rate.resourceType, ResourceType(AwardType::skin));
  EXPECT_EQ(rate.rate.ToString(), "2-7");
  EXPECT_EQ((MinMaxRate{5, 5}.ToString()), "5");
}

TEST(Resources, MergeByFullKind) {
  std::vector<Resource> awards = {{AwardType::money, 10}, ItemResource(7, 1), SkinResource(4, 1), {AwardType::money, 5},
                                  ItemResource(7, 2),     SkinResource(5, 1), ItemResource(9, 1), SkinResource(4, 1)};
  // The id belongs to the kind, so skins 4 and 5 stay apart. The result is ordered by kind and id,
  // not by first appearance: skin 4 stands before item 7 although it came later.
  EXPECT_EQ(
      Resource::MergeResources(awards),
      (std::vector<Resource>{{AwardType::money, 15}, SkinResource(4, 2), SkinResource(5, 1), ItemResource(7, 3), ItemResource(9, 1)}));
  EXPECT_NE(ItemResourceType(7), ResourceType(AwardType::item));
  EXPECT_EQ(std::hash<ResourceType>()(ItemResourceType(7)), 2377u);
  EXPECT_EQ(ItemResource(7, 2).ToString(), "{ Type: item, ItemId: 7, Count: 2}");
}

TEST(Prices, RoundAsTheServerDoes) {
  EXPECT_EQ(Prices::ExchangePack(1000, 15), 1150);
  EXPECT_EQ(Prices::ExchangePack(5, 10), 6);  // 5.5 goes away from zero
  EXPECT_EQ(Prices::BankPack(100, 10), 110);
  EXPECT_EQ(Prices::BankPack(99, 0), 100);

  // 10 cash buy 1000, so 250 cost 2.5, rounded up to 3, and 3 are worth 300. Even an award of 0
  // costs 1.
  auto price = Prices::CurrencyPrice(250, 10, 1000);
  EXPECT_EQ(price.cash, 3);
  EXPECT_EQ(price.fullAward, 300);
  EXPECT_EQ(Prices::CurrencyPrice(0, 10, 1000).cash, 1);

  ProductionSlotData slot(1, {{AwardType::cash, 5}, {AwardType::money, 100}, {AwardType::cash, 2}});
  // Adds up the cash prices, 5 + 2, and leaves the money out.
  EXPECT_EQ(slot.cashPrice, 7);
}

TEST(ContentSettings, FallBackToDefaults) {
  // A negative timeout counts as not given and gets the default, while a limit of 1 is kept. Of
  // two items with one name the first is found, and names differ by case.
  OuterSite::Init(Json::Parse(R"({"bundlesData": {"rootUrls": ["http://a/"], "bundlesVersion": 7, "retryTimeout": -1, "maxParallels": 1},
                                  "configsData": {"items": [{"name": "a", "size": 1}, {"name": "a", "size": 2}]}})"));
  auto& bundles = OuterSite::Instance().bundlesData;
  EXPECT_EQ(bundles.MaxParallelsOrDefault(), 1);
  EXPECT_EQ(bundles.RetryCountOrDefault(), 3);
  EXPECT_EQ(bundles.ProgressTimeoutOrDefault(), 5);
  EXPECT_EQ(bundles.RetryTimeoutOrDefault(), 5);
  EXPECT_EQ(OuterSite::Instance().configsData.ItemByName("a").size, 1);
  EXPECT_THROW(OuterSite::Instance().configsData.ItemByName("A"), std::invalid_argument);
}

TEST(ConfigDates, HaveOneForm) {
  using namespace std::chrono;
  Moment noon = sys_days(2024y / 2 / 29) + 12h;
  EXPECT_EQ(ParseConfigDate("2024-02-29 12:00:00Z"), noon);
  EXPECT_EQ(ParseConfigDate("2024-02-29T14:00:00+02:00"), noon);
  EXPECT_EQ(ParseConfigDate(""), std::nullopt);
  EXPECT_THROW(ParseConfigDate("29.02.2024"), std::invalid_argument);

  // A date without a zone is read in local time. EST5 lies five hours behind UTC, so 07:00 there
  // is 12:00 UTC. tzset makes the library read the variable again, after setting and after
  // removing it.
  setenv("TZ", "EST5", 1);
  tzset();
  EXPECT_EQ(ParseConfigDate("2024-02-29 07:00"), noon);
  unsetenv("TZ");
  tzset();
}

TEST(Hashes, LoseTheirEqualSigns) { EXPECT_EQ(Producer::GetHash(""), "2jmj7l5rSw0yVb/vlWAYkK/YBwk"); }

}  // namespace
