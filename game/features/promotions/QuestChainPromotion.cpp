/*
 * Runs a promotion whose goal is a list of quests. The constructor reads the list, the award and
 * the looks from the configuration; the quest manager is then asked afresh whenever progress is
 * wanted, so no count is kept that could grow stale. What is saved is whether the player has
 * started the quests, and that decides whether they are enabled again when the promotion starts.
 * Other parts hear of progress through events, and QuestPromotions answers which chain a quest
 * belongs to.
 */
#include "game/features/promotions/QuestChainPromotion.h"

#include "engine/base/JsonMembers.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"

using enum PromotionStatus;
using namespace PromotionUiPathsResolver;

namespace {

struct Settings {
  std::string iconKey, headerKey, descKey;
  bool customWindow = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("iconKey", iconKey);
    f("headerKey", headerKey);
    f("descKey", descKey);
    f("customWindow", customWindow);
  }
};

struct QuestInPromotion {
  int Id = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", Id, Required);
  }
};

// Takes the first award that is an item with an entity. If the awards are a currency and then a
// building's item, the currency is passed over and the building is found.
std::optional<int> EntityIn(const ActionData& action) {
  for (auto& award : action.awards) {
    auto* item = award.IsItem() ? DataBaseController::Instance().GetItemData(award) : nullptr;
    if (item && item->entityId) return item->entityId;
  }
  return {};
}

}  // namespace

QuestChainPromotion::QuestChainPromotion(const PromotionSource& source) : Promotion(PromotionType::quest_chain, source, {}) {
  auto settings = source.Parameters<Settings>();
  customWindow = settings.customWindow;
  WindowImageName = TemplatesPrefix + "WindowImage";
  IconKey = settings.iconKey, HeaderKey = settings.headerKey, DescKey = settings.descKey;
  auto& parameters = *source.record.Find("parameters")->As<Json::Object>();
  // Ghosts exist only if the parameters ask for them. Everywhere else the null pointer is the sign
  // that there are none.
  if (parameters.Find("PhotoShoot")) ExpeditionGhostsManager = std::make_unique<::ExpeditionGhostsManager>(parameters, TravelLocations);
  QuestsStarted = Vars().GetVar<bool>("questsStarted");
  if (!Awards.empty()) AwardData = DataBaseController::Instance().GetActionData(Awards.front());
  if (AwardData) EntityId = EntityIn(*AwardData);
  for (auto& quest : NeededMember<std::vector<QuestInPromotion>>(source.record, "quests")) Quests.push_back(quest.Id);
  // The trigger is built from Quests, so the list must be filled before. Promotions in stages, and
  // those without awards, don't get it.
  if (!Staged && !Awards.empty()) AddTrigger(canTakeAward, std::make_shared<QuestFinishedTrigger>(Quests));
}

std::string QuestChainPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }

// Tries a special window first and falls back to the main one if that asset doesn't exist. A chain
// in the showed status gets its cutscene on the first look; on the second look, or without such an
// asset, it gets the main window of mainPrefix.
std::string QuestChainPromotion::PathOf(const Look& look, const std::function<bool(const std::string&)>& exists) {
  constexpr auto type = PromotionType::quest_chain;
  std::string special;
  if (look.status == showed && look.isFirst) special = GetCutScenePath(type, look.prefix);
  if (look.status == canTakeAward) special = GetAwardWindowPath(type, look.prefix);
  return !special.empty() && exists(special) ? special : GetMainWindowTemplatePath(type, look.mainPrefix);
}

std::string QuestChainPromotion::WindowTemplatePath() const {
  return PathOf({Status(), !windowShowed, TemplatesPrefix, customWindow ? TemplatesPrefix : "QuestChain"},
                [](const std::string& path) { return ResourcesManager::Instance()->IsAssetExist(path); });
}

void QuestChainPromotion::ShowWindow() {
  Promotion::ShowWindow();
  // Set after the base has run, so that a path asked for during that call still counts as the
  // first look.
  windowShowed = true;
}

void QuestChainPromotion::StartTracking() {
  // Ghosts are set up before tracking begins, because OnStarted reads their stage.
  if (ExpeditionGhostsManager) ExpeditionGhostsManager->Init();
  Promotion::StartTracking();
}

int QuestChainPromotion::FinishedCount() const {
  return int(std::ranges::count_if(Quests, [](int id) { return QuestManager::Current()->IsQuestFinished(id); }));
}

std::optional<int> QuestChainPromotion::NextQuest() const {
  auto next = std::ranges::find_if(Quests, [](int id) { return !QuestManager::Current()->IsQuestFinished(id); });
  return next == Quests.end() ? std::nullopt : std::optional(*next);
}

// The flag is saved once, but the quests are enabled on every call. That lets SetState use it to
// bring back quests that were started in an earlier session.
void QuestChainPromotion::EnableQuests() {
  if (!QuestsStarted) {
    QuestsStarted = true;
    SaveVar("questsStarted", true);
  }
  QuestManager::Current()->EnablePromotionQuests(Quests);
}

void QuestChainPromotion::SetState(PromotionStatus to, bool) {
  if (to == failed) QuestManager::Current()->DisablePromotionQuests(Quests);
  // Quests that the player hasn't started yet stay closed when the promotion starts; the window
  // opens them later.
  if (to == started && QuestsStarted) EnableQuests();
}

void QuestChainPromotion::OnStarted(bool) {
  questFinished = QuestManager::Current()->OnQuestFinished.On(this, [this](int id) {
    // The last quest raises no OnProgress, since by then all are finished.
    if (ContainsQuest(id) && !AllQuestsFinished()) OnProgress.Raise();  // else there is more to say
  });
  GlobalQuestManager::Current()->OnQuestViewed.On(this, [this](int id) {
    if (ContainsQuest(id)) OnProgressViewed.Raise();
  });
  if (!Leaderboards) return;
  // Runs once for the present stage and again at each change. Without ghosts the stage is 0:
  // leaderboards of stage 0 begin at once. With ghosts at stage 1, leaderboards of stage 2 wait
  // for the change.
  auto begin = [this](int stage) {
    if (stage >= Leaderboards->Stage) Leaderboards->ActivateLeaderboards();
  };
  begin(ExpeditionGhostsManager ? ExpeditionGhostsManager->Stage() : 0);
  if (ExpeditionGhostsManager) ExpeditionGhostsManager->StageChanged.On(this, begin);
}

// Quests that are finished after the end no longer count as progress.
void QuestChainPromotion::OnEnded(bool) { questFinished.End(); }

// Looks through all chains, active or not. 0 means that no chain has the quest, or that there is
// no controller yet.
int QuestPromotions::GetPromotionIdWithQuest(int questId) const {
  auto contains = [questId](const QuestChainPromotion& chain) { return chain.ContainsQuest(questId); };
  auto* chain = PromotionsController::Current() ? PromotionsController::Current()->GetPromotion<QuestChainPromotion>(contains) : nullptr;
  return chain ? chain->Id : 0;
}

std::vector<int> QuestPromotions::GetQuestsHere() const {
  // Stricter than the search by quest: the chain must be active and available in this location.
  // The controller has to exist by now.
  auto* chain = PromotionsController::Current()->GetActivePromotionInCurrentLocation<QuestChainPromotion>();
  return chain ? chain->Quests : std::vector<int>();
}

static const PromotionFactory::Kind kind(PromotionType::quest_chain, PromotionFactory::Make<QuestChainPromotion>);
