#pragma once
#include <iosfwd>

#include "game/rules/Ids.h"
#include "practice/Books.h"

namespace practice {

// Somebody next door, whom the server plays. Name, level and city stand in a profile of his own, what he says in the game's texts.
struct Neighbour {
  enum class Beginning { Friend, Recommended, Asks };
  enum class Answer { Yes, No, Forgets };
  static constexpr int marlow = 2001;  // his id: he has lived here the longest

  int id;
  std::string_view name;  // of his profile, and for scripts
  std::string_view avatar, gender;
  Beginning beginning;
  int level;        // of the player when he is first heard of
  int answerAfter;  // seconds; 0: between 5 and 60
  Answer answer = Answer::Yes;
  bool isAsleep = false;  // has been away for weeks

  bool IsBot() const { return id == PlayerID::BOT; }

  static const std::vector<Neighbour>& All();
  static const Neighbour* Find(int id);
  static const Neighbour* Find(std::string_view name);
  static const Neighbour& Of(int id);  // refuses whom nobody knows
};

enum class Relation { Stranger, Friend, Asks, Asked };  // the last two: he asks the player, the player has asked him
constexpr auto NamesOf(Relation) {
  using enum Relation;
  return Names<Relation>({{"stranger", Stranger}, {"friend", Friend}, {"asks", Asks}, {"asked", Asked}});
}

// What one neighbour and the player have done for each other.
struct Acquaintance {
  // For a building of the player, who may accept it.
  struct Help {
    std::string key;
    int sceneId = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("key", key, Required);
      f("sceneId", sceneId, Required);
    }
  };
  // By the player, for a building of the neighbour.
  struct Helped {
    int sceneId = 0;
    int64_t time = 0;
    int64_t day = 0;  // of the player

    template <class Fields>
    void Describe(Fields& f) {
      f("sceneId", sceneId, Required);
      f("time", time);
      f("day", day);
    }
  };

  std::optional<Relation> relation;  // none: nothing has happened yet
  std::vector<Help> offered;
  std::vector<Helped> helped;
  int64_t lastHelp = 0;      // of his
  int64_t lastRefusal = 0;   // one of the two has said no
  int64_t lastActivity = 0;  // of one who had been away and has come back
  int64_t partedOn = 0;      // when he struck the player off his list
  std::string word;          // what he wants to say at the player's next visit: "THANKS_1"

  template <class Fields>
  void Describe(Fields& f) {
    f("relation", relation);
    f("offered", offered);
    f("helped", helped);
    f("lastHelp", lastHelp);
    f("lastRefusal", lastRefusal);
    f("lastActivity", lastActivity);
    f("partedOn", partedOn);
    f("word", word);
  }
};

// All of them, and what they are going to do.
struct Neighbourhood {
  static constexpr const char* section = "friendship";
  static constexpr int helpsADay = 5;

  struct Plan {
    int64_t time = 0;
    int who = 0;
    std::string deed;

    template <class Fields>
    void Describe(Fields& f) {
      f("time", time, Required);
      f("who", who, Required);
      f("deed", deed, Required);
    }
  };

  Numbered<Acquaintance> neighbours;
  std::vector<Plan> plans;
  std::vector<Acquaintance::Help> offered;  // Marlow's, from the time when he lived here alone
  int64_t plannedDay = -1;                  // for which everybody knows what he wants to do

  template <class Fields>
  void Describe(Fields& f) {
    f("neighbours", neighbours);
    f("plans", plans);
    f("offered", offered);
    f("plannedDay", plannedDay);
  }

  static Neighbourhood& Of(Player& player);
};

Acquaintance& With(Player& player, int neighbour);
Relation RelationTo(const Books& books, const Neighbour& who);
std::vector<int> HelpedToday(const Books& books, const Neighbour& who);  // his buildings, by their scene ids
int HelpLeft(const Books& books, const Neighbour& who);                  // of the player for him, today
Json::Object AssistanceFor(const Books& books, const Neighbour& who);    // what the game has to know of it when they are friends
bool IsAwake(const Books& books, const Neighbour& who);                  // hasn't been away for weeks
Player CityOf(const Books& books, const Neighbour& who);
std::string Says(const Books& books, const Neighbour& who, const std::string& line);  // "GREETING_1", in the player's language
std::optional<Json::Object> Introduce(const Books& books, const Neighbour& who);  // as the game reads a contact; nothing if he has no city

// What neighbours do, alone or when a script says so: `server neighbour juno befriend`. A feature brings its deeds in its own file:
//
//   static const Deed gift("give", [](Books& books, const Neighbour& who, std::istream&) { ... });
class Deed {
 public:
  using Act = void (*)(Books& books, const Neighbour& who, std::istream& rest);

  Deed(const char* name, Act act) { All().emplace(name, act); }

  static void Do(Books& books, const Neighbour& who, const std::string& deed);  // its name, and what it needs to know
  static void Plan(Books& books, const Neighbour& who, const std::string& deed, int seconds);
  // The same for the same neighbour and day, so that a story can be told again.
  static int Between(const Books& books, const Neighbour& who, int least, int most);

 private:
  static std::map<std::string, Act, std::less<>>& All();
};

}  // namespace practice
