/*
 * Registers a long list of methods by name, each with the keys it takes and, where the game looks
 * for something particular, a fixed answer. Nothing here reads or changes the player's state.
 * AddNotes doesn't sign itself up through Joins as the other files do, so it has to be called with
 * the Methods to fill.
 */
#include "practice/actions/Actions.h"

namespace practice {

// Methods of features that have no rules of their own here yet. Each is known with its keys, and gets an answer without surprises.
void AddNotes(Methods& methods) {
  // The key is there with an empty list, so a game that goes through `awards` finds nothing to
  // hand out. Shared by the methods below whose answer is just that.
  const char* noAwards = R"({"awards": []})";
  // Keys are written as name:kind, parted by spaces, and the kinds used are number, text, switch,
  // list and object. The third argument is the answer as JSON.
  methods.AddNote("CheckSocialLink", "networkId:number socialId:text", R"({"create": true})");
  methods.AddNote("AttachProfile", "bindRemote:switch networkId:number socialId:text networks:list");
  methods.AddNote("DetachProfile", "networkId:number socialId:text");
  methods.AddNote("UpdateSocialData", "birthday:text locale:text thumb_url:text first_name:text sex:text email:text");
  // The `?` belongs to the key and stands before the colon, here as in `speed_up?:switch` further
  // down.
  methods.AddNote("ChoiceDailyBonus", "type?:text");
  methods.AddNote("Event\\FinishEvent", "partyId:number", noAwards);

  // The doubled backslash is a single one in the name: the game calls Friend\SendFriendRequest.
  methods.AddNote("Friend\\SendFriendRequest", "game_friend_id:number by_link:switch", R"({"state": "sent"})");
  methods.AddNote("Friend\\DeclineFriendRequest", "game_friend_id:number");
  methods.AddNote("Friend\\RemoveFriend", "game_friend_id:number");
  methods.AddNote("Friend\\GetUserByHash", "hash:text");
  // The answer is a constant, so all players get the same hash. The empty string before it says
  // that the method takes no keys.
  methods.AddNote("Friend\\GetUserHash", "", R"({"hashInfo": {"hash": "marlow", "expiration": 4102444800}})");
  // Mailbox.cpp adds a method of this name with rules, and its Describe reads these same four
  // keys. A key renamed in one place has to be renamed in the other.
  methods.AddNote("Request\\SendRequest", "type:text recipients:list adinfo:object notificationText:text");
  // Both lists are empty, which says that none of the ids sent was settled, in the same form in
  // which ResolveRequest in Mailbox.cpp answers.
  methods.AddNote("Request\\ResolveRequest", "accepted:list declined:text expired:list granted:list", R"({"accepted": [], "granted": []})");
  methods.AddNote("Request\\WakeUpRequest", "recipients:list");
  // Reports success although nothing is done.
  methods.AddNote("Request\\WakeUp", "", R"({"success": true})");
  methods.AddNote("Request\\GetWakeUpAward", "recipients:list", R"({"friendIds": []})");
  methods.AddNote("Request\\GetWakeUpState", "");
  methods.AddNote("Assistance\\AssistBot", "sceneId:number awardId:number game_friend_id:number entity_id:number", noAwards);
  methods.AddNote("Encouragement\\ResolveEncouragements", "granted:list", R"({"granted": []})");
  methods.AddNote("Encouragement\\UseCode", "code:text grant:switch");

  methods.AddNote("Bingo\\GetBingo", "");
  methods.AddNote("Bingo\\GiveCard", "speed_up:switch card:object");
  methods.AddNote("Bingo\\CompleteCard", "");
  methods.AddNote("Bingo\\SpeedUpCard", "");
  methods.AddNote("Bingo\\GiveQuest", "quest_id:number speed_up:switch");
  methods.AddNote("Bingo\\CompleteQuest", "quest_id:number");
  methods.AddNote("Bingo\\CollectExercise", "quest_id:number exercise_id:number collect:number total:number");
  methods.AddNote("Bingo\\SkipQuest", "quest_id:number skip_cash:number skip_booster_id?:number");
  methods.AddNote("Bingo\\RemoveQuest", "quest_id:number");
  methods.AddNote("Bingo\\UnitCostExercise", "quest_id:number exercise_id:number unit_cost:number");
  methods.AddNote("Statistics\\LogEvent", "type:text source:text event:number");

  methods.AddNote("Promotion\\GiveQuest", "stage_id:number promotion_id:number quest_id:number slot_id:number speed_up?:switch");
  // The literal moves to a line of its own for its length; it is still one argument.
  methods.AddNote("Promotion\\CollectExercise",
                  "quest_id:number promotion_id:number slot_id:number exercise_id:number collect:number total:number");
  methods.AddNote("Promotion\\SkipExercise", "exercise_id:number promotion_id:number slot_id:number skip_cash:number skip_booster_id?:number");
  methods.AddNote("Promotion\\UnitCostExercise", "promotion_id:number slot_id:number exercise_id:number unit_cost:number");
  // These three take the same keys, so a change to the string reaches them all.
  for (auto* quest : {"Promotion\\CompleteQuest", "Promotion\\RemoveQuest", "Promotion\\SpeedUpQuest"}) {
    methods.AddNote(quest, "promotion_id:number slot_id:number");
  }
  methods.AddNote("Promotion\\PlaceEntities", "promotion_id:number scene_ids:list");
  methods.AddNote("Promotion\\DistributeToLeaderboard", "promotion_id:number");
  methods.AddNote("SeaJourneys\\GiveQuest", "stage_id:number quest_id:number slot_id:number speed_up?:switch");
  // Sea journeys have no promotion_id, so the slot alone says which quest is meant.
  for (auto* quest : {"SeaJourneys\\CompleteQuest", "SeaJourneys\\RemoveQuest", "SeaJourneys\\SpeedUpQuest"}) methods.AddNote(quest, "slot_id:number");

  methods.AddNote("Expedition\\GetDailyEnergy", "");
  methods.AddNote("Expedition\\Shoot", "sceneId:number locationName:text activeQuestId:number");
  methods.AddNote("Expedition\\Respawn", "timestamp:number sceneId:number locationName:text");
  methods.AddNote("Expedition\\WasSeen", "sceneIds:list locationName:text");
  // The answer holds two lists, so noAwards wouldn't do here: `awardsLeft` would be missing.
  methods.AddNote("Entity\\DamageEntity", "sceneId:number energyCount:number locationName:text activeQuestId:number", R"({"awards": [], "awardsLeft": []})");

  methods.AddNote("LuckyWheel\\GetWheel", "");
  methods.AddNote("LuckyWheel\\SpinWheel", "spin_method:text");
  methods.AddNote("Chests\\BuyChest", "chest_id:number", noAwards);
  methods.AddNote("ScratchCards\\BuyScratchCard", "lotteryId:number");
  methods.AddNote("ScratchCards\\ScratchSlot", "scratchCardId:number slotIndex:number");
  methods.AddNote("ScratchCards\\GetCardAwards", "scratchCardId:number");

  methods.AddNote("Stickerbook\\UnlockStickerbook", "");
  methods.AddNote("Stickerbook\\LearnSticker", "stickerIds:list");
  methods.AddNote("Stickerbook\\SeeSticker", "stickerIds:list");
  methods.AddNote("Stickerbook\\PasteSticker", "stickerId:number", noAwards);
  methods.AddNote("Stickerbook\\FinishStage", "stageId:number", noAwards);
  methods.AddNote("Stickerbook\\FinishCollection", "collectionId:number", noAwards);
  methods.AddNote("News\\MarkRead", "");
  // News.cpp adds this name and the one above as well; TakeGift there reads the same `article_id`.
  methods.AddNote("News\\GetAward", "article_id:number", noAwards);
  methods.AddNote("Leaderboards\\GetGroupInfo", "group_id:number");
  // An empty table of scores, in a key of its own, rather than awards as in the line below.
  methods.AddNote("Leaderboards\\GetGroupScores", "group_id:number", R"({"scores": []})");
  methods.AddNote("Leaderboards\\GetAward", "group_id:number", noAwards);
}

}  // namespace practice
