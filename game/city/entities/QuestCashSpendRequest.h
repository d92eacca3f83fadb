/*
 * Builds the request that reports premium currency spent on a quest or on something that a quest
 * needs. A caller fills a Spend, by hand or through ForItem and ForEntity, and the constructor
 * turns it into named parameters beside the player's level. The same parameters are added for each
 * type of spend, so a field that doesn't apply goes out with its default.
 */
#pragma once
#include "game/city/entities/ConsumersManager.h"
#include "game/net/Request.h"

// Premium currency spent on a quest, or on what one asks for.
enum class QuestCashSpendType {
  buyItem,
  buyProductionSlot,
  buyBuilding,
  buildingSpeedUp,
  buyExercise,
  randomQuestBuyExercise,
  randomQuestCooldownSpeedUp,
  bingoQuestBuyExercise,
  bingoQuestCooldownSpeedUp,
  buyMissingItems
};
// These strings go out as cash_spend_type, so renaming one changes the report. A new value of the
// enum needs its pair here.
constexpr auto NamesOf(QuestCashSpendType) {
  using enum QuestCashSpendType;
  return Names<QuestCashSpendType>({{"buyItem", buyItem},
                                    {"buyProductionSlot", buyProductionSlot},
                                    {"buyBuilding", buyBuilding},
                                    {"buildingSpeedUp", buildingSpeedUp},
                                    {"buyExercise", buyExercise},
                                    {"randomQuestBuyExercise", randomQuestBuyExercise},
                                    {"randomQuestCooldownSpeedUp", randomQuestCooldownSpeedUp},
                                    {"bingoQuestBuyExercise", bingoQuestBuyExercise},
                                    {"bingoQuestCooldownSpeedUp", bingoQuestCooldownSpeedUp},
                                    {"buyMissingItems", buyMissingItems}});
}
class QuestCashSpendRequest : public Request {
 public:
  struct Spend {
    QuestCashSpendType type = QuestCashSpendType::buyItem;
    int cash = 0;
    std::optional<CashSpendType> questType;
    int questId = 0, exerciseIndex = 0, promotionId = 0, itemId = 0, entityId = 0;
    std::optional<int> boosterId;
    bool isDuplicate = false;  // of a purchase that covers several needs, all but the first
  };

  // What was bought because somebody needs it.
  static Spend ForItem(int cash, const NeededItem& need, bool isDuplicate) {
    // The type is not set, so it stays buyItem. A need without an item id reports 0.
    return {.cash = cash,
            .questType = need.cashSpendType,
            .questId = need.questId,
            .exerciseIndex = need.exerciseIndex,
            .promotionId = need.promotionId,
            .itemId = need.item.id.value_or(0),
            .entityId = need.entityId,
            .isDuplicate = isDuplicate};
  }
  static Spend ForEntity(QuestCashSpendType type, int cash, int entityId, const NeededItem& need, bool isDuplicate) {
    // Starts from the need and then replaces its entity: a need of entity 7 that is met by entity
    // 12 reports 12, while quest, exercise and item stay those of the need.
    Spend spend = ForItem(cash, need, isDuplicate);
    spend.type = type;
    spend.entityId = entityId;
    return spend;
  }

  QuestCashSpendRequest(const Spend& spend, int level) : Request(NetworkRequestStatistics::QuestCashSpend) {
    Add("promotion_id", spend.promotionId);
    Add("quest_id", spend.questId);
    Add("exercise_id", spend.exerciseIndex);
    Add("cash_spend_type", NameOf(spend.type));
    Add("item_id", spend.itemId);
    Add("building_id", spend.entityId);
    Add("booster_id", spend.boosterId.value_or(0));
    Add("cash", spend.cash);
    Add("level", level);
    Add("duplicates", int(spend.isDuplicate));
    // A spend without a quest type is told as -1, not as 0 like the missing booster.
    Add("type_quest", spend.questType ? int(*spend.questType) : -1);
  }
};
