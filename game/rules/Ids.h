/*
 * Gives names to the numbers and texts by which the code singles out configured things, one struct
 * for each kind of thing. They are compile-time constants and hold no state. The integers are
 * plain ints, so the compiler doesn't notice when an id of one kind is passed for another:
 * PlayerID::BOT and EntityID::COTTAGE are both 1. LandIds::WayTo takes its answers from here.
 */
#pragma once

// What the code treats in a way of its own among the things that are configured. Most of the buildings are in no table yet: give
// their ids to nothing else.

struct EntityID {
  // Two values stand here twice: 205 is MAYOR_HOUSE_ID and MAYOR_HOUSE_LEV04, 3011 is AQUA_BIKE
  // and WATER_BIKE. One switch can't have both names of such a pair as cases. The MAYOR_HOUSE_LEV
  // numbers run 85, 86, 99, 205, so the next level's id can't be had by adding 1.
  static constexpr int LIGHTHOUSE = 3006, FORTUNE_WHEEL = 376, PORT_ID = 3023, COLLEDGE_ID = 80, BRIDGE = 3008, UNIVERSITY_ID = 258,
                       MAYOR_HOUSE_ID = 205, WATER_TOWER = 121, AIRPORT = 3002, CITY_NAME_BOARD = 1042, YACHT = 143, OLYMPIC_VILLAGE = 242,
                       HAWAIIN_RESTAURANT = 212, SURF_STATION = 216, ASTROLOGER = 170, CASINO = 174, SHAR_ID = 188, PONY_ID = 1051,
                       ANGEL_ID = 2020, DEER_ID = 2108, CAROUSEL_ID = 166, FLOWERS_SHOP = 57, NY_SHOP = 237, NY2015_HOUSE_02 = 273,
                       EIFFEL_TOWER = 114, NY2015_HOUSE_01 = 272, MAYOR_HOUSE_LEV01 = 85, WATERPARK = 3018, AQUA_BIKE = 3011,
                       STADIUM_ID = 366, GATE_1 = 3057, GATE_2 = 3058, CONCERT_HALL_ID = 55, VOLLEYBALL_COURT_ID = 61, WEDDING_PALACE = 78,
                       FILM_SET_ID = 214, CLUB_ID = 54, CLUB_UPGRADE_ONE_ID = 82, CLUB_UPGRADE_TWO_ID = 213, TENNIS_COURT_ID = 7,
                       LOVE_REALITY_SHOW_ID = 76, FARM_ID = 45, FRUIT_FARM_ID = 81, DAIRY_FARM_ID = 72, CANDY_FACTORY_ID = 164,
                       CONSTRUCTION_FACTORY_ID = 600, TEXTILE_FACTORY_ID = 41, ELECTRONICS_PLANT_ID = 42, MAYOR_HOUSE_LEV02 = 86,
                       MAYOR_HOUSE_LEV03 = 99, MAYOR_HOUSE_LEV04 = 205, ADMINISTRATION = 13, COTTAGE = 1, COLOSSUS_ID = 3014,
                       SHIP_ID = 3015, ZOMBIE_ID = 3016, NESSY_ID = 3017, SEA_PORT = 3005, YETI_ID = 3024, MAMONT_ID = 3035,
                       WINTER_DRAGON_ID = 3045, FOREST_SPIRIT_ID = 3027, WATER_SPIRIT_ID = 3030, AIR_SPIRIT_ID = 3043,
                       FIRE_SPIRIT_ID = 3044, VALLEY_KEEPER_ID = 3037, VALLEY_EAST_TEMPLE = 3040, MERMAID_PALACE = 3042,
                       FISHING_VILLAGE = 3041, MUMMY_ID = 3047, GENIE_ID = 3048, RESCUE_STATION_ID = 14, RESCUE_STATION_ID_2 = 120,
                       CORALINES_LAB = 485, TRAIN_DEF = 3001, TRAIN_VALLEY = 3039, TRAIN_WINTER = 3020, ROCKS_DEF = 3021, CAR_DEF = 3012,
                       CAR_VALLEY = 3038, CAR_NAGOR = 3029, SKI = 3009, WATER_BIKE = 3011, GLASS_SHAR_SANTA = 2109,
                       GLASS_SHAR_SNOWMAN = 2657, ROAD = 1001, PATH = 1002;
};

// Compare these with a Resource through IsItemWithId: chests and skins keep their ids in the same
// field, so an equal number alone doesn't prove an item.
struct ItemID {
  static constexpr int BUILDER = 10108, DESIGNER = 10032, MECHANIC = 10066, CONSTRUCT = 10154, ENGINEER = 10071, ARCHITECT = 10153,
                       CASINO_GREEN_CHIP = 10179, CASINO_RED_CHIP = 10180, CASINO_BLACK_CHIP = 10181, CASINO_GOLD_CHIP = 10182,
                       CASINO_ID = 11304, WATER_ID = 10107, STAR_ITEM = 20, CUP_ITEM = 21, HEART_ITEM = 22, COUPON_ID = 10686;
};

struct QuestId {
  static constexpr int UFO_QUEST = 1419, COLOSSUS_QUEST_HOLDER = 1448, NAGOR = 3219, VALLEY = 3416, PESKI = 3671;
};

struct PromotionId {
  static constexpr int COME_BACK = 4;
};

struct ActionAwardId {
  static constexpr int DAILY_BONUS = 43;
};

struct PlayerID {
  static constexpr int BOT = 1;  // the game's own neighbour, who also works as a guest
};

// A pointer to text: == between two const char* compares addresses, so make one side a
// std::string_view.
struct ExpeditionsID {
  static constexpr const char* UFO = "UFO";
};
