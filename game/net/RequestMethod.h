/*
 * Turns enum members into the method names that the server reads. SERVER_METHODS uses each list
 * twice, as an enum class and as text, and adds a GroupOf overload that returns the text with its
 * prefix. The converting constructor of RequestMethod picks that overload by the member's type and
 * has NameIn cut out the matching name. The finished string is all that a RequestMethod keeps.
 */
#pragma once
#include <string>
#include <string_view>

// The methods of the game server, by feature. A method travels as "Building\ClickBuilding", or by its bare name where the
// group has no prefix. The macro spares us a second list of the same names.
struct MethodGroup {
  // Empty means that the name travels bare. It need not resemble the enum:
  // NetworkRequestFortuneWheel travels under "LuckyWheel".
  std::string_view prefix;
  // The position of a name in this text, counted from 0, equals the value of its enum member.
  std::string_view members;  // "ClickBuilding, StartProduction, ..."
};

// The # operator shrinks a line break and its indent to one space, so a list may wrap after a
// comma and still has the ", " that NameIn searches for. A member must not get a value of its own,
// or positions and values would no longer match.
#define SERVER_METHODS(Group, prefix, ...) \
  enum class Group { __VA_ARGS__ };        \
  constexpr MethodGroup GroupOf(Group) { return {prefix, #__VA_ARGS__}; }

// Renaming a member changes what is sent; reordering does not, since text and enum move together.
// A name may stand in several groups: GiveQuest becomes "Bingo\GiveQuest" or
// "Promotion\GiveQuest".
SERVER_METHODS(NetworkRequetsSimple, "", Initialize, CheckSocialLink, SaveSettings, SaveNeedItems, UseItem, SetClientVar, FlushTimer,
               GetAward, UpdateTutorialStep, BuyExpansion, ChoiceDailyBonus, Cheat, UpdateSocialData, AttachProfile, SetCityName,
               BuyItemAndUse, BuyItems, HireBot, Ping, RateApplication, SetNotificationToken, Log, DetachProfile, SetGreetingMessage,
               ShowAd, SetUserAvatar, SetUserName, CloseLocation)
SERVER_METHODS(NetworkRequestLocation, "", OpenLocation, GoToLocation)
SERVER_METHODS(NetworkRequestBuilding, "Building", ClickBuilding, StartProduction, BuildBuilding, FinishBuilding, UpgradeBuilding,
               UnlockBuilding, BuyProductionSlot)
SERVER_METHODS(NetworkRequestEntity, "Entity", SaveEntity, BuyEntity, SellEntity, DamageEntity)
SERVER_METHODS(NetworkRequestCraft, "Craft", CraftItem, CraftAward)
SERVER_METHODS(NetworkRequestEvent, "Event", StartEvent, FinishEvent)
SERVER_METHODS(NetworkRequestAssistance, "Assistance", AssistFriend, AssistBot, UseAssistance, DeclineAssistance, GetAssistance)
SERVER_METHODS(NetworkRequestFriend, "Friend", GetFriendInfo, GetFriends, GetRecommendedFriends, SendFriendRequest, DeclineFriendRequest,
               RemoveFriend, GetFriendsShortInfo, GetUserByHash, GetUserHash)
SERVER_METHODS(NetworkRequestRequest, "Request", SendRequest, ResolveRequest, WakeUpRequest, GetRequests, GetWakeUpAward, WakeUp,
               GetWakeUpState)
SERVER_METHODS(NetworkRequestPayment, "Payment", ProcessPayment)
SERVER_METHODS(NetworkRequestBank, "Bank", BuyResource)
SERVER_METHODS(NetworkRequestBingo, "Bingo", CompleteCard, GetBingo, GiveQuest, SkipQuest, CompleteQuest, GiveCard, RemoveQuest,
               CollectExercise, SpeedUpCard, UnitCostExercise)
SERVER_METHODS(NetworkRequestStatistics, "Statistics", LogEvent, MobileSession, VolumeState, LogProcessPayment, BrimbucksConfirmation,
               ClientEvent, QuestCashSpend, TrackWindow, ClickButton, RateApp, ZoneUnlocked, TrackWillUseBonusEnergyItem)
SERVER_METHODS(NetworkRequestPromotion, "Promotion", SetPromotionVar, GetPromotionVar, PromotionState, GiveQuest, CompleteQuest,
               RemoveQuest, SpeedUpQuest, CollectExercise, SkipExercise, UnitCostExercise, PlaceEntities, GiveStartGifts,
               DistributeToLeaderboard)
SERVER_METHODS(NetworkRequestSeaJourneys, "SeaJourneys", GetState, GiveQuest, CompleteQuest, RemoveQuest, SpeedUpQuest)
SERVER_METHODS(NetworkRequestRegularQuest, "Regular", GiveQuest, CompleteQuest, SkipExercise, CollectExercise, FailQuest, UnitCostExercise)
SERVER_METHODS(NetworkRequestExpedition, "Expedition", GetDailyEnergy, Shoot, WasSeen, Respawn)
SERVER_METHODS(NetworkRequestPeriodAwards, "PeriodAwards", GetState, UpdateBoughtOffer)
SERVER_METHODS(NetworkRequestSkins, "Skins", ChangeForSceneObject, RemoveFlagNew, BuySkin)
SERVER_METHODS(NetworkRequestQuest, "Quest", GiveQuest, CompleteQuest, SkipExercise, CollectExercise, FailQuest, SetQuestState,
               UnitCostExercise)
SERVER_METHODS(NetworkRequestFortuneWheel, "LuckyWheel", GetWheel, SpinWheel)
SERVER_METHODS(NetworkRequestEncouragement, "Encouragement", GetEncouragements, ResolveEncouragements, UseCode)
SERVER_METHODS(NetworkRequestPrivacy, "Privacy", Accept)
SERVER_METHODS(NetworkRequestChests, "Chests", BuyChest)
SERVER_METHODS(NetworkRequestNews, "News", MarkRead, GetAward)
SERVER_METHODS(NetworkRequestStickerbook, "Stickerbook", UnlockStickerbook, LearnSticker, AchieveSticker, SeeSticker, PasteSticker,
               FinishStage, FinishCollection)
SERVER_METHODS(NetworkRequestLeaderboards, "Leaderboards", GetGroupScores, GetGroupInfo, GetAward)
SERVER_METHODS(NetworkRequestScratchCards, "ScratchCards", BuyScratchCard, ScratchSlot, GetCardAwards)

#undef SERVER_METHODS

// The name of one server method as it travels.
class RequestMethod {
 public:
  static constexpr char SPLIT = '\\';

  // Takes the full name as it stands, prefix included. Being explicit, it keeps a plain string
  // from becoming a method unnoticed.
  explicit RequestMethod(std::string serverMethodName) : serverMethodName(std::move(serverMethodName)) {}
  // Not explicit, so that a member can be passed where a RequestMethod is wanted. The constraint
  // admits just the types that have a GroupOf overload.
  template <class Member>
  requires requires(Member member) { GroupOf(member); }
  RequestMethod(Member member) : RequestMethod(NameIn(GroupOf(member), int(member))) {}

  static const RequestMethod& LogRequestMethod();  // of the remote log records

  const std::string& ServerMethodName() const { return serverMethodName; }
  // Compares the full names, so a method made from a member equals one made from the same text.
  bool operator==(const RequestMethod&) const = default;

 private:
  // The member must lie within the list. NetworkRequestBuilding::StartProduction is 1:
  // "ClickBuilding, " is dropped, the rest is cut at the next comma, and
  // "Building\StartProduction" comes out.
  static std::string NameIn(MethodGroup group, int member);

  std::string serverMethodName;
};
