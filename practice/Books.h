#pragma once
#include <random>

#include "game/rules/Footprint.h"
#include "practice/Methods.h"
#include "practice/Player.h"
#include "practice/Tables.h"
#include "practice/UnixTime.h"

namespace practice {

struct RegularTask;

// One player's books while a call is carried out: what the player has, what everything costs, and what the server's clock
// says.
class Books {
 public:
  // So long a call may have been on its way. The player has done it in time then, although it comes early by our clock.
  static constexpr int patience = 10;
  static constexpr int longestWait = 300;  // for the calls before it, each of which may take half a minute

  Books(Player& player, const Tables& tables);

  Json::Object Profile() const;  // everything that the game asks for when it starts

  void CatchUp();  // the player comes back: every feature works out what has happened meanwhile

  void Pay(const Resource& price);  // refuses what the player doesn't have
  void Pay(const std::vector<DbResource>& price);
  void Give(const Resource& award);
  // The server counts by itself what tasks ask to earn and to produce (Feature::tasks).
  void CountForTasks(const std::string& type, int count, int entityId = 0, int productionId = 0);
  std::vector<RegularTask*> RunningTasks();
  // Rolls for what has a chance, books the rest, and answers it as "awards". A house brings so many percent more money.
  Json::Object Award(const std::vector<DbResource>& loot, int percentMore = 0);
  Json::Object Award(std::vector<Resource> awards);

  std::mt19937 Dice();  // for one draw

  // Days count from that of the player's first start, and end at midnight by his clock. What comes once a day comes with a new one.
  int64_t Today() const { return DayOf(now); }
  bool IsNewDay(int64_t& last) const;  // since the last one that the feature knows of, which it becomes
  int64_t DayOf(int64_t time) const { return ByHisClock(time) / day - player.firstDay; }
  int64_t StartOfDay(int64_t number) const { return (player.firstDay + number) * day - ByHisClock(0); }
  // One that was wrong for a while may have left our time ahead of his.
  int64_t ByHisClock(int64_t time) const { return time + player.timezone * 60 - player.time.ahead % day; }

  void CheckOver(int64_t end) const;  // refuses what is still under way
  void CheckLevel(int level) const;
  int Seniority() const;               // 0 for beginners, 1 for grown players, 2 for old hands: some awards grow with it
  void CheckOwns(int entityId) const;  // one that is finished

  // What a building needs for its next step; nothing but a tap if nothing is said. One that only takes its time ends by itself.
  static DbNeedStep StepOf(const DbEntity& building, int number);
  std::optional<int64_t> EndOfTimeStep(const DbEntity& building, int number) const;

  PlacedEntity& Entity(int sceneId);
  PlacedEntity& Standing(int sceneId);               // the same, unless it lies in the warehouse
  int DecorAround(const PlacedEntity& house) const;  // the percent by which it makes the rent higher
  void CheckFree(const PlacedEntity& entity) const;  // refuses what would stand on something else, or where nothing can stand
  PlacedEntity& Place(const PlacedEntity& entity);   // and begins to build it
  void Remove(int sceneId);
  // For how many people it provides right now. Whoever changes that tells the player's own figure.
  int RoomIn(const PlacedEntity& entity) const;

  Player& player;
  const Tables& tables;
  const int64_t now;               // Unix seconds
  std::vector<std::string> notes;  // what is odd, but no reason to refuse the call
  std::vector<Json> pushes;        // what the player hears by himself, as soon as all this is booked

 private:
  void CheckGround(const PlacedEntity& entity) const;
  void CheckLand(const Footprint& ground, const std::string& location) const;
  Footprint FootprintOf(const PlacedEntity& entity) const;
  void PassOver(const std::function<void()>& step) const;
  void Regain(Energy& energy, int most);
  int& Count(const Resource& resource);
  void AddExperience(int count);
  void FillEnergies();
  bool Needs(int itemId);
  bool Rolls(const DbResource& loot);
};

}  // namespace practice
