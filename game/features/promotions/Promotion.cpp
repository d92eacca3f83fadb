/*
 * Carries a promotion from waitToStart through showed, started and canTakeAward to finished or
 * failed, and tells the server of its moves. The constructor reads the record and fills the maps
 * of triggers and conditions; StartTracking then arms the triggers of the next state. One that
 * fires goes to OnTriggered, which checks the conditions, stops all triggers, lets SetStatus do
 * the work of the new state and arms what follows. GetAward and OnAwardGot close the loop: a
 * staged promotion goes back to started for its next round.
 */
#include "game/features/promotions/Promotion.h"

#include "engine/base/Chance.h"
#include "engine/base/DescribeJson.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/BuildConfig.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/MapController.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/promotions/PromotionRequests.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/WindowManager.h"

using enum PromotionStatus;

namespace {

// What all kinds read from the record, and from its "parameters".
struct Settings {
  std::string newsKey, headerKey, prefabsPrefix, linkedPromo, showWindow;
  bool noAssetsValidation = false, noAutoShow = false, showInExpeditions = false, lastStageRepeat = false, noLaunchButton = false;
  std::vector<std::string> travelLocations;

  // None of these is marked Required, so the defaults above stand in for keys that are left out.
  template <class Fields>
  void Describe(Fields& f) {
    f("prefabsPrefix", prefabsPrefix);
    f("newsKey", newsKey);
    f("headerKey", headerKey);
    f("no_assets_validation", noAssetsValidation);
    f("linkedPromo", linkedPromo);
    f("travelLocations", travelLocations);
    f("noAutoShow", noAutoShow);
    f("showInExpeditions", showInExpeditions);
    f("lastStageRepeat", lastStageRepeat);
    f("showWindow", showWindow);
    f("noLaunchButton", noLaunchButton);
  }
};

// Id is const and has to be known in the initializer list, before ReadRecord runs.
int IdOf(const Json::Object& record) {
  int id = 0;
  Path root;
  JsonReader(record, root)("id", id, Required);
  return id;
}

}  // namespace

Promotion::Promotion(PromotionType type, const PromotionSource& source, Traits traits)
    : Type(type),
      Id(IdOf(source.record)),
      status(source.status),
      startsByItself(traits.startsByItself),
      endTimeCalculator(source.endTimeCalculator),
      clientVars(source.vars,
                 [this](const std::string& name, const Json& value) {
                   if (!PromotionStatusExt::IsOver(status))
                     Send<PromotionRequests::SetPromotionVarRequest>(Id, name, value);  // else it is refused
                 }),
      logger("") {
  // Goes first because it builds the logger that names this promotion in the reports below.
  ReadParameters(source);
  ReadRecord(source.record);
  // Without awards the promotion gets no award trigger or award condition, and
  // StartTrackingNextStatus heads from started straight for finished.
  if (traits.hasOwnAwards) Awards.clear();
  if (Staged && Type != PromotionType::craft_chain && Awards.size() != stagesData.size())
    logger.ReportError(fmt::format("ctor: Awards count ({}) must match stages count ({})", Awards.size(), stagesData.size()));
  if (Staged && !std::ranges::all_of(Awards, [](int id) { return DataBaseController::Instance().GetActionData(id); }))
    throw DataError("awards", "the game doesn't know all of them");
  ReadVars();
  // Stage is an index into Awards: with three awards 0 to 2 are good and a saved 3 is refused. The
  // cast turns a negative stage into a huge number, which is refused too.
  if (!Awards.empty() && size_t(Stage) >= Awards.size()) throw std::runtime_error(fmt::format("its stage {} is gone", Stage));
  if (auto* board = source.record.Find("parameters")->As<Json::Object>()->Find("leaderboards")) {
    // A group of 0 counts as none, so the component will have to ask for one.
    int group = clientVars.GetVar<int>("groupId");
    Leaderboards = std::make_unique<LeaderboardPromoComponent>(Id, *board, group ? std::optional(group) : std::nullopt,
                                                               clientVars.GetVar<bool>("leaderboardTabViewed"));
  }
  // A promotion that is already running but has no end gets one now. This must come before the
  // next two calls, since both read EndTime().
  if ((status == started || status == canTakeAward) && !EndTime()) endTimeCalculator.SetEndTime();
  MakeFailTimer();
  // Clears both maps, so MakeStartTriggers has to come after it.
  MakeTriggersAndConditions();
  MakeStartTriggers(source.record);
}

void Promotion::ReadParameters(const PromotionSource& source) {
  auto settings = source.Parameters<Settings>();
  TemplatesPrefix = settings.prefabsPrefix;
  // The first key that isn't empty wins: newsKey, then headerKey, then the general text.
  NewsKey = !settings.newsKey.empty() ? settings.newsKey : !settings.headerKey.empty() ? settings.headerKey : "#NEW_TOOLTIP";
  LinkedPromo = settings.linkedPromo;
  TravelLocations = settings.travelLocations;
  noAssetsValidation = settings.noAssetsValidation;
  IsAutoShowEnabled = !settings.noAutoShow;
  ShowInExpeditions = settings.showInExpeditions;
  Repeatable = settings.lastStageRepeat;
  IsHasLaunchButton = !settings.noLaunchButton;
  // A name that the enum doesn't have falls back to drop.
  ShowAwardType = TryValueNamed<::ShowAwardType>(settings.showWindow).value_or(::ShowAwardType::drop);
  // ToString() includes TemplatesPrefix, so the logger can't be made before that is set.
  logger = ContextLogger(ToString());
}

void Promotion::ReadRecord(const Json::Object& json) {
  Path root;
  JsonReader record(json, root);
  int shortestDelay = 0, longestDelay = 0;
  record("fail_send_delay_min", shortestDelay);
  record("fail_send_delay_max", longestDelay);
  record("awards", Awards, Required);
  record("quests_stages", stagesData);
  record("usedItemIds", usedItemIds);
  record("startGifts", startGifts);
  record("isStartGiftsGiven", isStartGiftsGiven);
  record("backlog", IsBackLog, Required);
  record("sort", Priority, Required);
  record("restarted", RestartedCount, Required);
  // Picks a random delay between the two bounds and scales it by a million: 2.5 becomes 2500000
  // ticks of Duration.
  failSendDelay = Duration(int64_t(Chance::Between(float(shortestDelay), float(longestDelay)) * 1e6f));
  // The key alone decides; a list that is there but empty still makes the promotion staged.
  Staged = json.Find("quests_stages");
}

void Promotion::ReadVars() {
  Stage = clientVars.GetVar<int>("stage");
  StageRepeatCount = clientVars.GetVar<int>("stageRepeatCount");
  WindowShowed = clientVars.GetVar<bool>("windowShowed");
  RepeatableTooltipShown = clientVars.GetVar<bool>("repeatableTooltipShown");
  NewsTold = clientVars.GetVar<bool>("newsTold");
}

void Promotion::MakeStartTriggers(const Json::Object& record) {
  if (!startsByItself) AddTrigger(started, startTrigger = std::make_shared<CustomTrigger>());
  // This trigger is what holds a backlog promotion: if nothing led to showed, StartTrackingStatus
  // would pass straight on to it.
  if (IsBackLog) AddTrigger(showed, showTrigger = std::make_shared<CustomTrigger>());
  auto* triggersJson = record.Find("triggers");
  auto* descriptions = triggersJson ? triggersJson->As<Json::Array>() : nullptr;
  if (!descriptions) throw DataError("triggers", "is missing");
  for (auto& description : *descriptions) {
    // Descriptions for which MakeTrigger returns null are skipped. Any one of the added triggers
    // is enough to show the promotion.
    if (auto trigger = MakeTrigger(description)) AddTrigger(showed, std::move(trigger));
  }
}

// Defined here because the header only declares LeaderboardPromoComponent, and the unique_ptr
// needs the complete type to delete it.
Promotion::~Promotion() = default;

std::string Promotion::ToString() const {
  std::string text = fmt::format("{}:{}", Id, NameOf(Type));
  return TemplatesPrefix.empty() ? text : text + ":" + TemplatesPrefix;
}

bool Promotion::IsAvailableInCurrentLocation() const { return ShowInExpeditions || !MapController::Instance()->Map->IsExpedition(); }

bool Promotion::ValidateAssets() const {
  if (noAssetsValidation) return true;
  std::vector<std::string> needed{WindowTemplatePath()};
  // PromotionButtons puts a travelling promotion into the journey strip even if it has no launch
  // button, so its button template is needed as well.
  if (IsHasLaunchButton || IsTravel()) needed.insert(needed.begin(), ButtonTemplatePath());
  for (auto& path : needed) {
    if (ResourcesManager::Instance()->IsAssetExist(path)) continue;
    // A debug build skips the promotion without a report.
    if (!BuildConfig::IsDebug) Report::Error("ConfigsOrUiError: assets for promo not found. Skipping it. Not found: " + path);
    return false;
  }
  return true;
}

void Promotion::FillBundles(BundleSet& bundleSet) const {
  bundleSet.FillByAsset(WindowTemplatePath());
  bundleSet.FillByAsset(ButtonTemplatePath());
  for (int id : Awards) {
    auto* award = DataBaseController::Instance().GetActionData(id);
    if (!award) continue;  // an older game may not know it: nobody can get it here
    bundleSet.FillByResources(award->needResources);
    bundleSet.FillByResources(award->awards);
  }
  for (int id : usedItemIds) bundleSet.FillByItemId(id);
  bundleSet.FillByResources(startGifts);
}

void Promotion::AddTrigger(PromotionStatus target, TriggerPtr trigger) {
  // The trigger is added all the same, but the pass that arms triggers is already over, so it
  // would stay idle until a later pass for its state.
  if (tracking) logger.ReportError("You must add all conditions & triggers simultaneosly. Use SetState/OnStarted for this. Or ctor");
  trigger->OnTriggered.On(this, [this, target] { OnTriggered(target); });
  triggers[target].push_back(std::move(trigger));
}

void Promotion::AddCondition(PromotionStatus target, Condition condition) {
  if (tracking) logger.ReportError("You must add all conditions & triggers simultaneosly. Use SetState/OnStarted for this. Or ctor");
  conditions[target].push_back(std::move(condition));
}

// The award that has been got leads to the state for which canTakeAward waits.
void Promotion::MakeTriggersAndConditions() {
  triggers.clear();
  conditions.clear();
  if (!Awards.empty()) {
    // With three awards, stages 0 and 1 lead back to started and stage 2 to finished. A repeatable
    // promotion always goes back to started.
    AddTrigger(EndsWithAward() ? finished : started, awardGotTrigger = std::make_shared<CustomTrigger>());
    // A staged promotion is shown if at least one of its awards can still be got, any other only
    // if all can.
    AddCondition(showed, Conditions::AwardCanBeGot(Awards, Staged));
  }
  // On a first start the end isn't known yet when this runs, so SetStatus adds the same trigger
  // later.
  if (status == started && EndTime()) AddTrigger(failed, std::make_shared<TimeTrigger>(*EndTime()));
}

void Promotion::OnNewStage(bool) {
  // A repeated round has no quests of its own. Without this condition the empty list of triggers
  // would let canTakeAward pass at once.
  if (StageRepeatCount) return AddCondition(canTakeAward, Conditions::Never());
  // Looks for the number of the stage, not its place in the list; a stage that isn't described has
  // no quests to wait for.
  auto stage = std::ranges::find(stagesData, Stage, &PromoStageData::Stage);
  AddTrigger(canTakeAward, std::make_shared<QuestFinishedTrigger>(stage == stagesData.end() ? std::vector<int>() : stage->LockedByQuests));
}

void Promotion::StartTracking() {
  // The hooks may still add triggers up to StartTrackingNextStatus, which arms them. The false
  // tells them that the state was loaded and not just reached.
  if (Staged) OnNewStage(false);
  SetState(status, false);
  if (status == started || status == canTakeAward) OnStarted(false);
  StartTrackingNextStatus();
  tracking = true;
  ValidateLinkedPromo();
}

void Promotion::Show() {
  if (showTrigger) showTrigger->Trigger();
}

void Promotion::Start() {
  if (startTrigger) startTrigger->Trigger();
}

// Whatever comes too late can't bring back what is over.
void Promotion::OnTriggered(PromotionStatus target) {
  if (PromotionStatusExt::IsOver(status)) return;
  // If a condition fails, the status and the triggers stay as they are, so a later trigger can try
  // again. A state without conditions is always open.
  if (!std::ranges::all_of(conditions[target], [](auto& holds) { return holds(); })) return;
  auto kept = shared_from_this();  // at the end it leaves the registry
  // Has to come before SetStatus, which may throw the old triggers away while they are still
  // tracking.
  StopTracking();
  tracking = false;
  // If moves was 4, this move is 5. A move made inside SetStatus raises it to 6, and the
  // comparison below then keeps this outer call from arming triggers a second time.
  int move = ++moves;
  SetStatus(target);
  if (move == moves) StartTrackingNextStatus();  // else the window that it has opened has taken it up already
  tracking = true;
}

void Promotion::SetStatus(PromotionStatus to) {
  // Tells the start out of showed from the return to started after an award, which must not set a
  // new end.
  bool isFirstStart = to == started && status == showed;
  status = to;
  if (to == started) {
    if (isFirstStart) {
      endTimeCalculator.SetEndTime();
      MakeFailTimer();
    }
    // An award has been taken before, so the triggers of the last round are replaced. Since status
    // is already started, the trigger for the end is made again along with them.
    if (Stage > 0 || StageRepeatCount > 0) {
      MakeTriggersAndConditions();
      if (Staged) OnNewStage(true);
      StartNewStage.Raise();
    } else if (isFirstStart && EndTime()) {
      AddTrigger(failed, std::make_shared<TimeTrigger>(*EndTime()));
    }
    GiveStartGifts();
  } else if (failTimer && (!Staged || IsLastNonRepeatableStage())) {
    failTimer->Stop();
    failTimer.reset();
  }
  // The server hears of the move before the hooks and listeners react to it, so what they send
  // comes after it.
  SendStateToServer(to);
  SetState(to, true);
  if (isFirstStart) OnStarted(true);
  OnStatusChanged.Raise();
  if (PromotionStatusExt::IsOver(to)) OnEnded(to == finished);
}

void Promotion::StartTrackingNextStatus() {
  switch (status) {
    case waitToStart: StartTrackingStatus(showed); break;
    case showed:
      if (startsByItself) OnTriggered(started);
      else StartTrackingStatus(started);
      break;
    case started:
      // With awards both canTakeAward and failed are watched, unless the first is reached at once.
      // Without awards finished needs a trigger of its own, because an empty list would be passed
      // through and end the promotion immediately.
      if (!Awards.empty() ? StartTrackingStatus(canTakeAward) : !triggers[finished].empty() && StartTrackingStatus(finished)) break;
      StartTrackingStatus(failed);
      break;
    // Nothing watches failed here, so a gift that is ready can't be lost to the clock.
    case canTakeAward: StartTrackingStatus(EndsWithAward() ? finished : started); break;
    case finished:
    case failed: break;
  }
}

// Whether that has already moved the promotion. A state that nothing leads to is passed through, but nothing fails by itself.
bool Promotion::StartTrackingStatus(PromotionStatus target) {
  int before = moves;
  // A copy, because a trigger that fires at once may lead to MakeTriggersAndConditions, which
  // clears the map during this loop.
  auto armed = triggers[target];
  if (armed.empty() && target != failed) OnTriggered(target);
  for (auto& trigger : armed) {
    trigger->StartTracking();
    if (moves != before) break;  // the others would watch for a state that has passed
  }
  return moves != before;
}

void Promotion::StopTracking() {
  for (auto& [target, all] : triggers) {
    for (auto& trigger : all) trigger->StopTracking();
  }
}

// The last gift waits for as long as it takes.
void Promotion::MakeFailTimer() {
  bool isLastGiftReady = status == canTakeAward && (!Staged || IsLastNonRepeatableStage());
  // This is only the countdown that Timer() shows; the promotion itself fails through the
  // TimeTrigger.
  failTimer = EndTime() && !isLastGiftReady ? Player::Timers().MakeTimer(*EndTime()) : nullptr;
}

void Promotion::SendStateToServer(PromotionStatus to) {
  using PromotionRequests::PromotionStateRequest;
  // This state is kept as a variable and not sent as a state request.
  if (to == canTakeAward) return SaveVar("canTakeAward", true);
  if (to == finished && !Awards.empty()) return;  // the server has given the award
  if (to != failed) return Send<PromotionStateRequest>(Id, to);
  // Captures the Id and not this, since the promotion may be gone when the delay is over.
  auto send = Callback<>::OfValues([id = Id] { Send<PromotionStateRequest>(id, failed); });
  Player::Timers().MakeTimer(failSendDelay, send);
}

void Promotion::GiveStartGifts() {
  // SetStatus calls this at each return to started; the flag lets the gifts through once.
  if (isStartGiftsGiven || startGifts.empty()) return;
  isStartGiftsGiven = true;
  ProfileController::Instance()->AddResources(startGifts);
  Send<PromotionRequests::GiveStartGiftsRequest>(Id);
}

void Promotion::GetAward() {
  // The flag stays set until OnAwardGot, so an award can't be claimed twice at the same time.
  if (GettingAward) throw std::logic_error("GettingAward == true");
  GettingAward = true;
  OnStartGettingAward.Raise();
  AwardController::ClaimAward(GetCurrentAward(), Id, !Staged || IsLastNonRepeatableStage(), ShowAwardType, {this, &Promotion::OnAwardGot});
  ActionsEventsController::Current()->Use(GetCurrentAward());
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
}

// The server counts the stages along.
void Promotion::OnAwardGot() {
  // The trigger below may end the promotion and take it out of the registry, yet an event is still
  // raised after that.
  auto kept = shared_from_this();
  GettingAward = false;
  // With three awards Stage goes 0, 1, 2. After the third a repeatable promotion stays at 2 and
  // counts StageRepeatCount up instead. Both must change before the trigger fires, because
  // SetStatus uses them to prepare the next round.
  if (Staged && IsLastStage() && Repeatable) ++StageRepeatCount;
  if (Staged && !IsLastStage()) ++Stage;
  awardGotTrigger->Trigger();
  OnCompleteGettingAward.Raise();
}

void Promotion::ShowWindow() {
  if (!WindowShowed) {
    WindowShowed = true;
    SaveVar("windowShowed", true);
  }
  // Queued at each call; only the saved flag is limited to the first time.
  Windows().AddWindowToQueue(WindowTemplatePath(), shared_from_this());
}

void Promotion::MarkRepeatableTooltipShown() {
  if (RepeatableTooltipShown) return;
  RepeatableTooltipShown = true;
  SaveVar("repeatableTooltipShown", true);
}

bool Promotion::TellNews() {
  // Asking uses the news up, so call this only when the message will really be shown.
  if (NewsTold) return false;
  NewsTold = true;
  SaveVar("newsTold", true);
  return true;
}

// Only reports and changes nothing. A partner that is missing is a warning, one with other times
// an error; two times that are both unset count as equal.
void Promotion::ValidateLinkedPromo() const {
  if (LinkedPromo.empty()) return;
  auto* other = PromotionsController::Current()->GetPromotionByTemplatesPrefix(LinkedPromo);
  if (!other) {
    Report::Warn(
        fmt::format("ConfigsOrServerError: promo {} needs linkedPromo {} which is missing at the moment", ToString(), LinkedPromo));
    return;
  }
  const EndTimeCalculator &mine = endTimeCalculator, &its = other->endTimeCalculator;
  if (mine.Actual != its.Actual)
    logger.ReportError(
        "NotImplementedException: at the moment, linked promos can't have different actual. As they must end at one time. "
        "Linked promo:  " +
        other->ToString());
  if (mine.TimePressing != its.TimePressing)
    logger.ReportError(
        "NotImplementedException: linked promos must have same time_pressing. Because they must end at one time. "
        "Linked promo: " +
        other->ToString());
}
