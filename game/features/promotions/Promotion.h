#pragma once
#include <map>

#include "game/base/Report.h"
#include "game/city/hud/AwardController.h"
#include "game/features/promotions/Conditions.h"
#include "game/features/promotions/EndTimeCalculator.h"
#include "game/features/promotions/Triggers.h"
#include "game/profile/ClientVars.h"

class BundleSet;
class LeaderboardPromoComponent;

// One round of a promotion that has several awards.
struct PromoStageData {
  int Stage = 0;
  std::vector<int> LockedByQuests;  // before its award can be taken

  template <class Fields>
  void Describe(Fields& f) {
    f("stage", Stage, Required);
    f("locked_by_quests", LockedByQuests);
  }
};

// What the login tells of a promotion.
struct PromotionSource {
  const Json::Object& record;
  const Json::Object* vars;  // what the server has kept for it, if anything
  PromotionStatus status;
  EndTimeCalculator endTimeCalculator;

  // The settings of a kind, from the record's "parameters".
  template <class T>
  T Parameters() const {
    T parameters;
    ReadJson(*record.Find("parameters"), parameters);
    return parameters;
  }
};

// An offer or event for a limited time: a gift, a sale, a chain of quests. Each kind derives from this class and adds triggers and
// conditions to the states that it can reach; only a trigger ever moves it on, and only if all conditions of the new state hold.
class Promotion : public Living, public std::enable_shared_from_this<Promotion> {
 public:
  Event<> OnStatusChanged, OnStartGettingAward, OnCompleteGettingAward, StartNewStage;

  const PromotionType Type;
  const int Id;

  virtual ~Promotion();
  std::string ToString() const;

  PromotionStatus Status() const { return status; }
  bool IsActive() const { return PromotionStatusExt::IsActive(status); }
  bool IsAvailableInCurrentLocation() const;
  bool IsTravel() const { return !TravelLocations.empty(); }  // it sends the player on a journey
  bool IsLastStage() const { return Stage + 1 == int(Awards.size()); }
  bool IsLastNonRepeatableStage() const { return IsLastStage() && !Repeatable; }
  int GetCurrentAward() const { return Awards.at(size_t(Stage)); }
  const std::vector<int>& UsedItemIds() const { return usedItemIds; }  // what it is about
  std::optional<Moment> EndTime() const { return endTimeCalculator.EndTime; }
  virtual bool IsCraftUnlocked(int /*craftId*/) const { return true; }
  virtual TimerPtr Timer() const { return failTimer; }  // for countdowns; null if nothing runs out

  virtual std::string ButtonTemplatePath() const = 0;
  virtual std::string WindowTemplatePath() const = 0;
  bool ValidateAssets() const;  // reports what is missing
  virtual void FillBundles(BundleSet& bundleSet) const;

  virtual void StartTracking();  // once, when the player has loaded
  void Show();                   // it leaves the backlog
  void Start();                  // the player takes it up
  void GetAward();               // of the current stage
  virtual void ShowWindow();
  void MarkRepeatableTooltipShown();
  bool TellNews();  // true once: the player hasn't heard of it yet

  // As the server has it.
  std::string TemplatesPrefix, LinkedPromo, IconKey;
  std::string NewsKey;      // its button says so when it is new
  std::vector<int> Awards;  // award actions, one for each stage
  std::vector<std::string> TravelLocations;
  ::ShowAwardType ShowAwardType = ::ShowAwardType::drop;
  bool IsBackLog = false;  // it waits until the controller shows it
  int Priority = 0, RestartedCount = 0;
  bool IsHasLaunchButton = true, IsAutoShowEnabled = true, ShowInExpeditions = false;
  bool Staged = false, Repeatable = false;                  // the last stage comes again and again
  std::unique_ptr<LeaderboardPromoComponent> Leaderboards;  // null if nobody competes

  bool GettingAward = false, WindowShowed = false, RepeatableTooltipShown = false, NewsTold = false;
  int Stage = 0, StageRepeatCount = 0;

 protected:
  struct Traits {
    bool startsByItself = false;  // else it waits until the player takes it up
    bool hasOwnAwards = false;    // which the kind hands out in its own way
  };
  Promotion(PromotionType type, const PromotionSource& source, Traits traits);

  // Only while nothing is tracked: in a constructor, SetState or OnStarted.
  void AddTrigger(PromotionStatus target, TriggerPtr trigger);
  void AddCondition(PromotionStatus target, Condition condition);

  virtual void OnNewStage(bool onNewStage);
  virtual void SendStateToServer(PromotionStatus to);
  virtual void SetState(PromotionStatus, bool /*initial*/) {}
  virtual void OnStarted(bool /*firstStart*/) {}
  virtual void OnEnded(bool /*success*/) {}

  void SaveVar(const std::string& name, Json value) { clientVars.SaveVar(name, std::move(value)); }
  const ClientVars& Vars() const { return clientVars; }

 private:
  bool EndsWithAward() const { return (!Staged || Stage + 1 >= int(Awards.size())) && !Repeatable; }
  void ReadParameters(const PromotionSource& source);
  void ReadRecord(const Json::Object& json);
  void ReadVars();
  void MakeStartTriggers(const Json::Object& record);
  void MakeTriggersAndConditions();
  void OnTriggered(PromotionStatus target);
  void SetStatus(PromotionStatus to);
  void StartTrackingNextStatus();
  bool StartTrackingStatus(PromotionStatus target);
  void StopTracking();
  void MakeFailTimer();
  void GiveStartGifts();
  void OnAwardGot();
  void ValidateLinkedPromo() const;

  PromotionStatus status;
  std::map<PromotionStatus, std::vector<TriggerPtr>> triggers;  // by the state that they lead to
  std::map<PromotionStatus, std::vector<Condition>> conditions;
  bool tracking = false, startsByItself;
  int moves = 0;  // changes of the status, to notice one that happens meanwhile
  std::shared_ptr<CustomTrigger> awardGotTrigger, startTrigger, showTrigger;
  TimerPtr failTimer;
  EndTimeCalculator endTimeCalculator;
  ClientVars clientVars;
  std::vector<PromoStageData> stagesData;
  std::vector<int> usedItemIds;
  std::vector<Resource> startGifts;
  bool isStartGiftsGiven = false, noAssetsValidation = false;
  Duration failSendDelay{};  // so that not all clients report at once
  ContextLogger logger;
};
using PromotionPtr = std::shared_ptr<Promotion>;  // windows and buttons keep one that is over
