/*
 * Describes the quests of quests_mob.xml. DbQuests holds the list; a DbQuest carries its
 * conditions, such as level and parents, its display settings and its awards, and its exercises
 * say what the player has to do. Texts in the table turn into enumerators through the NamesOf
 * functions, one overload for each enum here. Quests point to their parents by number and not by
 * pointer, so the list can be copied or moved without breaking those links.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

enum class QuestEventType {
  Unknown,
  None,
  BuildingUnlock,
  Special,
  Built,
  TutorialEnd,
  HaveEntity,
  OpenLocation,
  SocialWindowFirstOpen,
  Promotion
};
/* Pairs the table's text with its enumerator. The texts follow no single style, open_location
   beside tutorialEnd, and "test" stands for Unknown, so take a text from here and don't derive it
   from the enumerator's name. The parameter only picks the overload. */
constexpr auto NamesOf(QuestEventType) {
  using enum QuestEventType;
  return Names<QuestEventType>({{"test", Unknown},
                                {"none", None},
                                {"building_unlock", BuildingUnlock},
                                {"special", Special},
                                {"built", Built},
                                {"tutorialEnd", TutorialEnd},
                                {"haveEntity", HaveEntity},
                                {"open_location", OpenLocation},
                                {"socialWindowFirstOpen", SocialWindowFirstOpen},
                                {"promotion", Promotion}});
}

enum class QuestCompleteWindowType { Default, FullScreenAward };
/* Being constexpr makes this implicitly inline, so several sources can include the header without
   clashing definitions. */
constexpr auto NamesOf(QuestCompleteWindowType) {
  using enum QuestCompleteWindowType;
  return Names<QuestCompleteWindowType>({{"default", Default}, {"full_screen_award", FullScreenAward}});
}

/* The kinds of task an exercise can set. An enumerator without a number of its own is one more
   than the one before it, so inserting one shifts those that follow, up to the numbered ones at
   the end. HaveBuilding is 1 and BuildBuilding 2; put a new one between them and BuildBuilding
   becomes 3. */
enum class ExerciseType {
  Unknown,
  HaveBuilding,
  BuildBuilding,
  BuildBuildingProduction,
  HaveColliseum,
  HavePyramid,
  HaveSpas,
  CollectGoods,
  EarnGoods,
  MakeProduction,
  FillShop,
  UpgradeBuilding,
  CollectFromBuilding,
  HaveEntity,
  HaveDecoration,
  BuildDecoration,
  HaveExpansion,
  VisitFriends,
  RotateEntity,
  MoveEntity,
  ClearJunk,
  CollectFromHouse,
  StartProduction,
  HaveParty,
  LaunchParty,
  FullScreen,
  CollectMoney,
  EarnMoney,
  SwitchZoom,
  MakePopulation,
  HelpFriends,
  HavePartyStar,
  CompleteQuest,
  CompleteOrder,
  CompleteQuestInLocation,
  CraftStart,
  LaunchSnowfall,
  FireExtinguish,
  HaveBuildingStep,
  CollectItems,
  FindItems,
  CollectFlower_OBSOLETE,
  OlympicCollectItems,
  CollectSpecialist,
  FindTickets,
  StudyStudent,
  SwitchMusic,
  CollectWending,
  Deprecated,
  AddFriend,
  OpenLocation,
  MakeOrder,
  StartContract,
  FinishContract,
  RemoveSpecificObstacle,
  OpenExpeditionZone,
  LevelReached,
  EnergyMaxReached,
  ItemLimitReached,
  QuestReady,
  QuestShowed,
  CharacterAnimation,
  ExpeditionLocationOpened,
  ObstaclePathAwailable,
  water_small = 65,
  water_splash = 60,
  sand = 100,
  rocks = 40,
  valley_rocks = 41,
  ice = 230
};
/* Some texts differ from their enumerators in more than case: clear_junk_mob gives ClearJunk and
   have_colliseum gives HaveColiseum. Tidying a spelling here would cut off the tables that use it.
   A new kind needs an entry here beside its enumerator, or no text leads to it. */
constexpr auto NamesOf(ExerciseType) {
  using enum ExerciseType;
  return Names<ExerciseType>({{"", Unknown},
                              {"have_building", HaveBuilding},
                              {"build_building", BuildBuilding},
                              {"build_building_production", BuildBuildingProduction},
                              {"have_colliseum", HaveColliseum},
                              {"have_pyramid", HavePyramid},
                              {"have_spas", HaveSpas},
                              {"collect_goods", CollectGoods},
                              {"earn_goods", EarnGoods},
                              {"make_production", MakeProduction},
                              {"fill_shop", FillShop},
                              {"upgrade_building", UpgradeBuilding},
                              {"collect_from_building", CollectFromBuilding},
                              {"have_entity", HaveEntity},
                              {"have_decoration", HaveDecoration},
                              {"build_decoration", BuildDecoration},
                              {"have_expansion", HaveExpansion},
                              {"visit_friends", VisitFriends},
                              {"rotate_entity", RotateEntity},
                              {"move_entity", MoveEntity},
                              {"clear_junk_mob", ClearJunk},
                              {"collect_from_house", CollectFromHouse},
                              {"start_production", StartProduction},
                              {"have_party", HaveParty},
                              {"launch_party", LaunchParty},
                              {"full_screen", FullScreen},
                              {"collect_money", CollectMoney},
                              {"earn_money", EarnMoney},
                              {"switch_zoom", SwitchZoom},
                              {"make_population", MakePopulation},
                              {"help_friends", HelpFriends},
                              {"have_party_star", HavePartyStar},
                              {"complete_quest", CompleteQuest},
                              {"complete_order", CompleteOrder},
                              {"complete_quest_in_location", CompleteQuestInLocation},
                              {"craft_start", CraftStart},
                              {"launch_snowfall", LaunchSnowfall},
                              {"fire_extinguish", FireExtinguish},
                              {"have_building_step", HaveBuildingStep},
                              {"collect_items", CollectItems},
                              {"find_items", FindItems},
                              {"collect_flower", CollectFlower_OBSOLETE},
                              {"olympic_collect_items", OlympicCollectItems},
                              {"collect_specialist", CollectSpecialist},
                              {"find_tickets", FindTickets},
                              {"study_student", StudyStudent},
                              {"switch_music", SwitchMusic},
                              {"collect_wending", CollectWending},
                              {"deprecated", Deprecated},
                              {"add_friend", AddFriend},
                              {"open_location", OpenLocation},
                              {"make_order", MakeOrder},
                              {"start_contract", StartContract},
                              {"finish_contract", FinishContract},
                              {"remove_specific_obstacle", RemoveSpecificObstacle},
                              {"open_expedition_zone", OpenExpeditionZone},
                              {"level_reached", LevelReached},
                              {"energy_max_reached", EnergyMaxReached},
                              {"item_limit_reached", ItemLimitReached},
                              {"quest_ready", QuestReady},
                              {"quest_showed", QuestShowed},
                              {"character_animation", CharacterAnimation},
                              {"expedition_location_opened", ExpeditionLocationOpened},
                              {"obstacle_path_awailable", ObstaclePathAwailable},
                              {"water_small", water_small},
                              {"water_splash", water_splash},
                              {"sand", sand},
                              {"rocks", rocks},
                              {"valley_rocks", valley_rocks},
                              {"ice", ice}});
}

struct DbQuest {
  /* One task of a quest. DbScene uses the same record for its own optional exercise, so a field
     added or renamed here changes both tables. */
  struct DbExercise {
    ExerciseType type = ExerciseType::Unknown;
    /* Optional, so that a missing value stays apart from a given 0; the plain itemId below can't
       tell the two apart. */
    std::optional<int> value;
    std::string icon;
    /* Three states: yes, no and not said. Testing the optional itself only asks whether the table
       said anything; the answer is in *canSkip, to be read once there is one. */
    std::optional<bool> canSkip;
    bool remove = false;
    int itemId = 0;
    /* As with value, a cash of 0 is an amount given and not a missing one. */
    std::optional<int> cash;
    std::string locKey;
    std::string locationId;

    template <class Fields>
    void Describe(Fields& f) {
      f("type", type);
      f("value", value);
      f("icon", icon);
      f("canSkip", canSkip);
      f("remove", remove);
      f("itemId", itemId);
      f("cash", cash);
      f("locKey", locKey);
      f("locationId", locationId);
    }
  };

  int id = 0;
  std::vector<DbExercise> exercises;
  /* Independent of deprecatedByParent below: each has its own key, and neither sets the other
     here. */
  bool deprecated = false;
  bool testMode = false;
  std::string personage;
  std::string icon;
  std::vector<DbResource> awardResources;
  std::vector<int> parents;
  int level = 0;
  bool ignoreEvent = false;
  /* No event at all differs from None, which the table writes as "none", and from Unknown, which
     it writes as "test". Check that there is one before reading *event. */
  std::optional<QuestEventType> event;
  /* Optional apart from event, so either can be there without the other, and 0 counts as an id. */
  std::optional<int> eventId;
  int time = 0;
  bool mayRestart = false;
  bool questHolder = false;
  bool questWindowHidden = false;
  /* Starts at Default, so unlike event it can be read without a check. */
  QuestCompleteWindowType questCompleteWindowType = QuestCompleteWindowType::Default;
  bool deprecatedByParent = false;

  template <class Fields>
  void Describe(Fields& f) {
    /* The only field of a quest marked Attribute. */
    f("id", id, Attribute);
    f("exercises", exercises, Items("exercise"));
    f("deprecated", deprecated);
    f("testMode", testMode);
    f("personage", personage);
    f("icon", icon);
    f("awards", awardResources, Items("resource"));
    /* The key is singular because the list is made of repeated parent entries: two of them, with
       12 and 15, give parents {12, 15}. */
    f("parent", parents, Repeated);
    f("level", level);
    f("ignoreEvent", ignoreEvent);
    f("event", event);
    f("eventId", eventId);
    f("time", time);
    f("mayRestart", mayRestart);
    /* Lower case throughout, while DeprecatedByParent below starts with a capital and
       customCompleteWindow shares little with its member. These are the table's spellings, so
       don't even them out. */
    f("questholder", questHolder);
    f("questWindowHidden", questWindowHidden);
    f("customCompleteWindow", questCompleteWindowType);
    f("DeprecatedByParent", deprecatedByParent);
  }
};

struct DbQuests {
  static constexpr ConfigFile configFile{"quests_mob.xml", "Quests"};

  /* A plain list without an index, so finding a quest by id takes a search or a map kept by the
     caller. */
  std::vector<DbQuest> quests;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest", quests, Repeated);
  }
};
