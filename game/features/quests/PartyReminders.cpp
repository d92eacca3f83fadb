/*
 * Registers three reminder steps, one each for stars, cups and hearts, that set the text of a
 * reminder when a club will have that item ready by the time it is due. RemindOfParty builds each
 * step from an item and a function that words the message. When a step runs, it first asks the
 * active quests whether the item is still wanted, and only then searches the city for a fitting
 * club. If either answer is no, the reminder stays as it was.
 */
#include "game/base/Reminder.h"
#include "game/city/entities/EntityController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/social/Club.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbEvents.h"

namespace {

// An exercise that could already be handed in doesn't count, since its player needs no more of the
// item.
bool IsAskedFor(int itemId) {
  return std::ranges::any_of(QuestManager::Current()->ActiveQuests(), [itemId](auto& quest) {
    return std::ranges::any_of(quest->Exercises(), [itemId](auto& exercise) {
      return exercise->Description().itemId == itemId && !exercise->IsFinished() && !exercise->CanRemove();
    });
  });
}

// Whose party will be over by then, and brings this.
const Entity* FindClub(Duration delay, int itemId) {
  return Player::City().Entities.FirstOrDefault([=](Entity& entity) {
    auto* club = dynamic_cast<ClubEntity*>(&entity);
    if (!club || !club->State()) return false;
    auto* party = club->Running();
    // A running party needs a timer that ends within the delay: 20 minutes left fit a delay of 30,
    // but not one of 10. With no party running, loot that lies at the club counts whatever the
    // delay.
    bool isOverByThen = party ? party->Timer() && party->Timer()->TimeLeft() <= delay : club->HasState(EntityStateType::Loot);
    return isOverByThen && club->Party()->bonus->resource->itemId == itemId;
  });
}

std::function<void(Reminder&)> RemindOfParty(int itemId, std::string (*tell)(const Entity& club)) {
  return [=](Reminder& reminder) {
    auto* club = IsAskedFor(itemId) ? FindClub(reminder.delay, itemId) : nullptr;
    if (club) reminder.text = tell(*club);
  };
}

}  // namespace

static const StepOf<Reminder> stars("ClubLocalNotification: stars", RemindOfParty(ItemID::STAR_ITEM, [](const Entity&) {
                                      return Localization::Loc("#MOBILE_NOTIF_STARS_READY");
                                    }));
static const StepOf<Reminder> cups("ClubLocalNotification: cups", RemindOfParty(ItemID::CUP_ITEM, [](const Entity&) {
                                     return Localization::Loc("#MOBILE_NOTIF_CUPS_READY");
                                   }));
static const StepOf<Reminder> hearts("ClubLocalNotification: hearts", RemindOfParty(ItemID::HEART_ITEM, [](const Entity& club) {
                                       return Localization::LocEx("#MOBILE_NOTIF_HEARTS_READY",
                                                                  Localization::GetEntityNameTag(club.Data->id));
                                     }));
