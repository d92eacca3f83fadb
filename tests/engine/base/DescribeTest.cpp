/*
 * Tests how records are read and written as JSON and XML from a single Describe method each, and
 * how Json itself treats numbers, order and errors. Describe passes every field with its name and
 * options such as Required or Repeated to a visitor, so one list of fields serves both formats and
 * both directions. Most checks compare written JSON text, since the records have no comparison of
 * their own. Faulty input ends in a DataError that names the place.
 */
#include <gtest/gtest.h>

#include "engine/base/DescribeJson.h"
#include "engine/base/DescribeXml.h"
#include "engine/base/Nulls.h"

namespace {

enum class Kind { Coins, Energy };
// Links each value with its text. Errors list these names too, as in "is none of coins, energy".
constexpr auto NamesOf(Kind) { return Names<Kind>({{"coins", Kind::Coins}, {"energy", Kind::Energy}}); }

struct Resource {
  Kind kind = Kind::Coins;
  int count = 0;
  template <class Fields>
  void Describe(Fields& f) {
    f("type", kind);
    f("count", count);
  }
};

struct House {
  int id = 0;
  float speed = 1;
  std::optional<int64_t> limit;
  std::vector<Resource> price;
  std::vector<std::string> tags;
  Resource income;
  template <class Fields>
  void Describe(Fields& f) {
    // The id is an XML attribute and the only field that must be present. The others keep their
    // defaults if they are absent.
    f("id", id, Attribute, Required);
    f("speed", speed);
    f("limit", limit);
    // In XML each price is a resource element inside price, whereas tags are repeated tag elements
    // directly in the item. In JSON both are plain lists.
    f("price", price, Items("resource"));
    f("tag", tags, Repeated);
    f("income", income);
  }
};

House FromJson(std::string_view text) {
  House house;
  ReadJson(Json::Parse(text), house);
  return house;
}

TEST(Describe, JsonComesBackAsItWas) {
  // The limit is 2^53 + 1, which a double can't hold, so whole numbers must not pass through one.
  // The speed is a float and must come back as 0.1, not with the extra digits it shows as a
  // double.
  std::string text =
      R"({"id":7,"speed":0.1,"limit":9007199254740993,"price":[{"type":"energy","count":3}],"tag":["a\n\"b\""],"income":{"type":"coins","count":0}})";
  EXPECT_EQ(WriteJson(FromJson(text)).Write(), text);
  // A number written with a fraction is accepted for an int if its value is whole.
  EXPECT_EQ(FromJson(R"({"id":7.0,"income":{"type":"coins"}})").id, 7);
}

TEST(Describe, NullFromOutsideMeansAbsent) {
  House house;
  // Nulls are taken out before reading, so speed keeps its default of 1 and the resource its
  // default type.
  ReadJson(WithoutNulls(Json::Parse(R"({"id": 7, "speed": null, "price": [{"type": null, "count": 2}], "income": null})")), house);
  EXPECT_EQ(house.speed, 1);
  EXPECT_EQ(house.price.at(0).count, 2);
}

TEST(Describe, XmlFillsTheSameRecord) {
  pugi::xml_document document;
  // The empty resource becomes one with defaults, the unknown element is passed over, and the
  // limit that isn't given stays out of the written JSON.
  document.load_string(R"(<item id="7"><speed>0.1</speed><price><resource><type>energy</type><count>3</count></resource>
    <resource/></price><tag>a</tag><tag>b</tag><unknown/></item>)");
  House house;
  ReadXml(document.document_element(), house);
  EXPECT_EQ(
      WriteJson(house).Write(),
      R"({"id":7,"speed":0.1,"price":[{"type":"energy","count":3},{"type":"coins","count":0}],"tag":["a","b"],"income":{"type":"coins","count":0}})");
}

TEST(Describe, XmlComesBackAsItWas) {
  // The tag "<b>" looks like markup, so it survives only if it is escaped on writing.
  House house = FromJson(R"({"id":7,"speed":0.1,"price":[{"type":"energy","count":3}],"tag":["a","<b>"]})");
  pugi::xml_document document;
  WriteXml(document.append_child("item"), house);
  House again;
  ReadXml(document.document_element(), again);
  EXPECT_EQ(WriteJson(again).Write(), WriteJson(house).Write());
}

struct Ledger {
  std::map<Kind, int> balances;
  std::map<int, std::vector<std::string>> notes;
  Kind main = Kind::Coins;
  template <class Fields>
  void Describe(Fields& f) {
    f("balances", balances);
    f("notes", notes);
    // Written as the number behind the name, so Energy appears as 1.
    f("main", main, AsNumber);
  }
};

TEST(Describe, MapsAndNumberedValues) {
  // JSON keys are always text, so the map turns names and numbers into keys and back. The keys
  // stand in the order of the map, -3 before 12, which lets the text be compared as it is.
  std::string text = R"({"balances":{"coins":5,"energy":1},"notes":{"-3":["x"],"12":[]},"main":1})";
  Ledger ledger;
  ReadJson(Json::Parse(text), ledger);
  EXPECT_EQ(ledger.main, Kind::Energy);
  EXPECT_EQ(WriteJson(ledger).Write(), text);
  // Kind has the values 0 and 1, so 2 must be refused rather than cast.
  EXPECT_THROW(ReadJson(Json::Parse(R"({"main":2})"), ledger), DataError);
  EXPECT_THROW(ReadJson(Json::Parse(R"({"notes":{"x":[]}})"), ledger), DataError);
}

TEST(Describe, SomeServersWriteItInAnotherWay) {
  // A list may come as an object with numbered keys: its values are taken in order and the gap at
  // 2 is closed. The number 7 becomes text for a string field, and an empty list stands for an
  // object without fields.
  House house = FromJson(R"({"id":1,"tag":{"1":"a","3":7},"income":[]})");
  EXPECT_EQ(house.tags, (std::vector<std::string>{"a", "7"}));
}

TEST(Describe, ErrorsNameThePlace) {
  // Faults of syntax and of meaning both carry the path to the value. 4294967296 is 2^32, one more
  // than 32 bits can hold. The 100,000 open brackets must hit a limit of depth before they exhaust
  // the stack, and the byte ff can't occur in UTF-8.
  const std::pair<std::string, std::string> faults[] = {
      {R"({"income":{"type":"coins"}})", "id: is missing"},
      {R"({"id":4294967296})", "id: expected a whole number that fits"},
      {R"({"id":1e300})", "id: expected a whole number that fits"},
      {R"({"id":1,"price":[{"type":"coins"},{"type":"gold"}]})", "price[1].type: \"gold\" is none of coins, energy"},
      {R"([7])", "expected an object"},
      {R"({"id":1,"price":{"type":"coins"}})", "price: expected a list"},
      {R"({"id":1,"price":[{"type":"coins"},{"type":]})", "price[1].type: Invalid value."},
      {R"({"id":1,"tag":["a",b]})", "tag[1]: Invalid value."},
      {std::string(100000, '['), "nested too deeply"},
      {"{\"id\":\"\xff\"}", "id: Invalid encoding in string."},
      {"", "The document is empty."},
  };
  for (auto& [text, error] : faults) {
    try {
      FromJson(text);
      ADD_FAILURE() << text;
    } catch (DataError& e) {
      // Only the end is compared, so the message may have more in front of the path.
      EXPECT_TRUE(std::string_view(e.what()).ends_with(error)) << e.what();
    }
  }
}

TEST(Json, NumbersKeepTheirValue) {
  // The first two are the ends of the signed and unsigned 64-bit ranges and stay exact. The next
  // is beyond both and becomes a double. 5e-324 is the smallest double above zero.
  const std::pair<std::string, std::string> cases[] = {
      {"-9223372036854775808", "-9223372036854775808"},
      {"18446744073709551615", "18446744073709551615"},
      {"99999999999999999999", "1e+20"},
      {"0.1", "0.1"},
      {"-50e-1", "-5"},
      {"5e-324", "5e-324"},
      {"0.00000000000000000000000000000000", "0"},
      {"0.0e99", "0"},
  };
  for (auto& [text, written] : cases) EXPECT_EQ(Json::Parse(text).Write(), written) << text;
  // The first three are well formed but too large or too small for a double, and are refused
  // instead of turning into infinity or zero. The others break the grammar of JSON.
  for (auto text : {"1e999", "123456789e305", "1e-400", "01", "+1", ".5", "NaN"}) EXPECT_THROW(Json::Parse(text), DataError) << text;
}

TEST(Json, BigObjectsKeepOrderAndFind) {
  Json::Object object;
  // Added from 999 down to 0, so an object that sorted its keys would not begin with 999.
  for (int i = 999; i >= 0; --i) object[std::to_string(i)] = i;
  object.Remove("500");
  // Setting a key after a removal shows that lookups still reach the right member though others
  // have moved up.
  object["7"] = "seven";
  EXPECT_EQ(object.begin()->key, "999");
  EXPECT_EQ(object.Find("500"), nullptr);
  EXPECT_EQ(*object.Find("7")->As<std::string>(), "seven");
  Json copy = object;
  EXPECT_EQ(copy.Write(), Json::Parse(copy.Write()).Write());
  // Three texts in a row: 16777216, 0.3 and 18446744073709551615. The float 0.3 is written with
  // the digits a float needs.
  EXPECT_EQ(Json(16777216.f).Write() + Json(0.3f).Write() + Json(UINT64_MAX).Write(), "167772160.318446744073709551615");
}

}  // namespace
