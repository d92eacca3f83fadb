/*
 * Connects the quests with the rest of the game. Steps of the profile load create the managers,
 * register them as consumers and start their tracking; a start-up step checks upgrades, and an
 * AtStart block registers the widgets and windows. Two adapters offer quests and friend requests
 * through the interfaces IQuests and IFriendRequests. The managers have to be made before any step
 * that reaches them through Current().
 */
#include "engine/base/JsonMembers.h"
#include "game/base/AtStart.h"
#include "game/base/StartUp.h"
#include "game/city/entities/ConsumersManager.h"
#include "game/city/placement/IQuests.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/AchievementController.h"
#include "game/features/quests/ExerciseWidgets.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/QuestBuildingTooltip.h"
#include "game/features/quests/QuestButtonHUD.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/features/social/SocialController.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The quests as the city knows them.
class QuestsOfTheCity : public IQuests {
 public:
  // Subscribes to QuestManager right away, so that manager must exist first. Both events are
  // passed on with the quest id unchanged, which spares listeners in the city from knowing the
  // manager.
  QuestsOfTheCity() {
    current = this;
    QuestManager::Current()->OnQuestFinished.On(this, [this](int questId) { OnQuestFinished.Raise(questId); });
    QuestManager::Current()->OnNewQuestHolder.On(this, [this](int questId) { OnNewQuestHolder.Raise(questId); });
  }

  bool IsQuestActive(int questId) const override { return QuestManager::Current()->IsQuestActive(questId); }
  bool IsQuestFinished(int questId) const override { return QuestManager::Current()->IsQuestFinished(questId); }
  bool CanActivateQuestHolder(int questId) const override { return QuestManager::Current()->CanActivateQuestHolder(questId); }
  std::optional<int> GetQuestHolderIdByEntityId(int entityId) const override {
    return DataBaseController::Instance().questsDB->GetQuestHolderIdByEntityId(entityId);
  }
  std::optional<int> CheckOnTicketExercise(const Productions& productions) const override {
    return QuestManager::Current()->CheckOnTicketExercise(productions);
  }
  void SpecialEvent(int questId) override { QuestManager::Current()->SpecialEvent(questId); }
  std::vector<int> GetExpeditionQuestHolderChildren(int questId, bool addQuestHolder) const override {
    return GlobalQuestManager::GetExpeditionQuestHolderChildren(questId, addQuestHolder);
  }
  int GetAnyActiveQuestOrParentRecursive(const std::vector<int>& questIds) const override {
    return QuestsWindow::GetAnyActiveQuestOrParentRecursive(questIds);
  }
  void OpenJournal(std::optional<int> questId) const override { QuestsWindow::OpenWindow(questId); }
};

void MakeQuests(ProfileLoad& load) {
  // Stands in for a profile without saved quests. Being static, it stays valid after this function
  // returns, even if something keeps a reference to it.
  static const Json::Object none;
  auto* saved = ObjectIn(*load.profile, "quests");
  // Made first, because the constructor of QuestsOfTheCity subscribes to it.
  load.Make<QuestManager>(saved ? *saved : none);
  load.Make<GlobalQuestManager>();
  load.Make<QuestsOfTheCity>();
}

// Not all players are asked by citizens.
void MakeRegularQuests(ProfileLoad& load) {
  // Outside the test group the manager is made all the same, without saved data, since the step
  // that registers its needs calls Current() for every player.
  bool takesPart = load.player.IsInTestGroup(TestGroup::RegularRndQuestsOn);
  // Null has two causes: the player doesn't take part, or takes part but has nothing saved yet.
  load.Make<RegularRNDQuestManager>(takesPart ? ObjectIn(*load.profile, "regularQuests") : nullptr);
}

// Counts as soon as the letter is on its way.
class RequestsToStrangers : public IFriendRequests {
 public:
  RequestsToStrangers() {
    current = this;
    SocialController::Current()->OnFriendStatusChanged.On(this, [this](const Ref<Friend>&, FriendStatus, FriendStatus status) {
      // Only the new status decides. Later changes, such as an accepted request, raise nothing
      // here.
      if (status == FriendStatus::SendRequestPending) OnSentToRecommended.Raise();
    });
  }

  int RecommendedCount() const override { return int(SocialController::Current()->RecommendedFriends().size()); }
};

void StartQuests(ProfileLoad& load) {
  // Comes before the tracking starts, so that IFriendRequests already has its current object when
  // the exercises begin to listen.
  load.Make<RequestsToStrangers>();
  QuestManager::Current()->StartTracking();
  // The same condition as in MakeRegularQuests; for other players the manager exists but doesn't
  // track.
  if (load.player.IsInTestGroup(TestGroup::RegularRndQuestsOn)) RegularRNDQuestManager::Current()->StartTracking();
}

}  // namespace

static const StepOf<ProfileLoad> quests("quests", MakeQuests);
static const StepOf<ProfileLoad> regular("regular random quests", MakeRegularQuests);
// Works on the manager that MakeQuests creates, so it can't run before that step.
static const StepOf<ProfileLoad> list("list of the quests", [](ProfileLoad&) { GlobalQuestManager::Current()->Init(); });
static const StepOf<ProfileLoad> needs("needs of the quests",
                                       [](ProfileLoad&) { ConsumersManager::Current()->AddConsumers({QuestManager::Current()}); });
static const StepOf<ProfileLoad> regularNeeds("needs of the regular random quests", [](ProfileLoad&) {
  // Done for players outside the test group, too; their manager was made without any saved quests.
  ConsumersManager::Current()->AddConsumers({RegularRNDQuestManager::Current()});
});
static const StepOf<ProfileLoad> start("start of the quests", StartQuests);

// The device shows them to other players, as long as it knows this one.
static const StepOf<ProfileLoad> achievements("achievements", [](ProfileLoad& load) {
  // The handlers below hold a reference to this controller, which is also named as the owner of
  // both subscriptions.
  auto& achievements = load.Make<AchievementController>();
  auto& accounts = *SocialController::Current();
  accounts.OnLoggedIn.On(&achievements, [&achievements](Socials network, bool isIn) {
    // Signing in to another network changes nothing, nor does an event that says the player isn't
    // in.
    if (network == Socials::GooglePlayGameServices && isIn) achievements.SetPlatform(&IAchievementPlatform::Instance());
  });
  accounts.OnLoggedOut.On(&achievements, [&achievements](Socials network) {
    // Null cuts every achievement off from the platform. Counting and saving go on, and the next
    // sign-in asks the platform anew for what it knows.
    if (network == Socials::GooglePlayGameServices) achievements.SetPlatform(nullptr);
  });
});

// Belongs to the start-up, not to the profile load, and uses the manager that the load has made.
static const StepOf<StartUp> upgrades("QuestManager.CheckPotentialUpgrades",
                                      [](StartUp&) { QuestManager::Current()->CheckPotentialUpgrades(); });

// The texts are the registered names of classes and operations. Renaming a C++ class or method
// doesn't change them, so whatever refers to a component by name has to be kept in step by hand.
static const AtStart components([] {
  ComponentClass::Register<ExerciseBoosterTooltip>("ExerciseBoosterTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<ExerciseSkipButton>("ExerciseSkipButton");
  ComponentClass::Register<QuestExerciseElement>("QuestExerciseElement").Operation("Remove", &QuestExerciseElement::Remove);
  ComponentClass::Register<QuestPanel>("QuestPanel")
      .Operation("Restart", &QuestPanel::Restart)
      .Operation("BuyFailed", &QuestPanel::BuyFailed);
  ComponentClass::Register<QuestCooldownPanel>("QuestCooldownPanel");
  ComponentClass::Register<QuestMiniElement>("QuestMiniElement").Operation("Select", &QuestMiniElement::Select);
  ComponentClass::Register<QuestButtonHUD>("QuestButtonHUD");
  ComponentClass::Register<QuestBuildingTooltip>("QuestBuildingTooltip");
  RegisterWindow<QuestsWindow>("QuestsWindow");
  RegisterWindow<QuestCompleteWindow>("QuestCompleteWindow");
});
