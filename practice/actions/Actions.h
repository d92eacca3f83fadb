#pragma once
#include "practice/Books.h"
#include "practice/Methods.h"

namespace practice {

// Everything that players can do, by feature.
void AddSession(Methods& methods);
void AddIdentity(Methods& methods);
void AddSettings(Methods& methods);
void AddStatistics(Methods& methods);
void AddTutorial(Methods& methods);
void AddConstruction(Methods& methods);
void AddIncome(Methods& methods);
void AddEntities(Methods& methods);
void AddCraft(Methods& methods);
void AddSkins(Methods& methods);
void AddClubs(Methods& methods);
void AddSpeedUp(Methods& methods);
void AddItems(Methods& methods);
void AddQuests(Methods& methods);
void AddPromotions(Methods& methods);
void AddRegularQuests(Methods& methods);
void AddBank(Methods& methods);
void AddLocations(Methods& methods);
void AddFriends(Methods& methods);
void AddPrivacy(Methods& methods);
void AddCheat(Methods& methods);
void AddStates(Methods& methods);
void AddAds(Methods& methods);
void AddNotes(Methods& methods);
void AddPayments(Methods& methods);

// What a house has earned, with so many percent more for the decor around it, or a factory has made.
Json::Object Collect(Books& books, int sceneId, int bonus);
// Marlow looks after the city of whoever has been away for long.
void HelpWhileAway(Books& books);
void EndPromotionsInTime(Books& books);  // which ran out while the player was away

// For a task that the player doesn't want to do. Brimbucks pay for what is missing of an item, a booster for everything.
void PaySkip(Books& books, int cash, std::optional<int> boosterId, const std::optional<Resource>& wanted);

// The profile's sections "promotions" and "assistance".
Json::Object PromotionsOf(const Books& books);
Json::Object AssistanceOf(const Player& player);
// Whether the player can see one of them. Some recipes and some loot come only then.
bool IsAnyActive(const Books& books, const std::vector<int>& promotions);
// How much of its price in gems the player has to pay for land: all of it, but for a sale.
float LandPriceShare(const Books& books);

}  // namespace practice
