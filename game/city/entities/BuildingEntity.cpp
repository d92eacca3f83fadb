/*
 * Leads a building through its construction steps, and later through looting, friends' help and
 * fires, by replacing its state object. TryBuild checks what the current step asks for, Build
 * enters a preparing state while SendBuild tells the server, and BuildStepFinished or
 * MakeCooldownState follows. Loot, Help, AcceptHelp and PutOut have the same shape:
 * MakePrepareState gets the follow-up and a lambda that sends the request and passes the answer
 * on. currentBuildStepNumber counts from 0 and equals the number of steps once all are built.
 * Callbacks may outlive the building or its state, so they hold a Ref or copied values.
 */
#include "game/city/entities/BuildingEntity.h"

#include "engine/base/TypeName.h"
#include "game/assets/AudioController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/AcceptHelpState.h"
#include "game/city/entities/states/CooldownState.h"
#include "game/city/entities/states/DisasteringState.h"
#include "game/city/entities/states/ResolvingDisasterState.h"
#include "game/city/hud/AwardController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/config/ConstantsDB.h"
#include "game/config/DataBaseController.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"

namespace {

using Player::Events;

// A coupon and the thanks for the last help, one unit of energy, are shown large. The rest flies from the building.
void ThankForHelp(std::vector<Resource> awards, int sceneId, bool isLastHelp) {
  auto coupon = std::ranges::find_if(awards, [](auto& award) { return award.IsItem() && award.id == ItemID::COUPON_ID; });
  if (coupon != awards.end()) {
    AwardController::GiveFullScreen({*coupon});
    awards.erase(coupon);
  }
  // Searched for after the erase above, which would have made an earlier iterator invalid.
  auto energy = std::ranges::find(awards, AwardType::energy, &Resource::type);
  if (isLastHelp && energy != awards.end()) {
    AwardController::GiveFullScreen({.award = Resource(AwardType::energy, 1), .OnComplete = [](bool isCutShort) {
                                       auto visit = FriendProfileController::Instance();
                                       if (visit && !isCutShort) visit->OnLastHelpThanked.Raise();
                                     }});
    // Of 3 units one is shown large and 2 still fly; a single unit leaves 0, and the entry goes so
    // that no empty award is given.
    if (--energy->count <= 0) awards.erase(energy);
  }
  AwardController::GiveBuildingAwards(awards, sceneId, true);
}

AudioClipType BuildSoundOf(int entityId) {
  switch (entityId) {
    case EntityID::COLOSSUS_ID: return AudioClipType::ColossusRoar;
    case EntityID::SHIP_ID: return AudioClipType::PortOpen;
    case EntityID::NESSY_ID: return AudioClipType::LochnessRoar;
    case EntityID::ZOMBIE_ID: return AudioClipType::UfoIdleLoop;
    default: return AudioClipType::BuidStep;
  }
}

FriendHelpType HelpTypeOf(BuildingType type) {
  switch (type) {
    case BuildingType::Club: return FriendHelpType::event;
    case BuildingType::Simple: return FriendHelpType::building;
    case BuildingType::Factory:
    case BuildingType::Business: return FriendHelpType::production;
    default: return FriendHelpType::delete_;  // nobody can help there
  }
}

// Throws instead of returning null, so callers use the result unchecked. Where several buildings
// of this id are unfinished, the first in the order of Values() is taken.
BuildingEntity& UnfinishedBuilding(int entityId) {
  for (Entity* entity : Player::City().Entities.Values()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    if (building && building->Data->id == entityId && !building->IsBuildingFinished()) return *building;
  }
  throw std::invalid_argument(fmt::format("build failed: can't find non-finished building {}", entityId));
}

}  // namespace

// For a building just placed: its first step counts as new and is announced, and without steps it
// is ready at once.
void BuildingEntity::InitBuilding() {
  currentBuildStepNumber = 0;
  if (BuildingSteps().empty()) SetFirstState();
  else SetBuildStep(true);
}

// Restores a site without announcing its step. The number is cut to the count of steps: with 3
// steps a 5 becomes 3, which SetBuildStep reports as invalid.
void BuildingEntity::InitBuilding(int currentBuildStep, std::optional<Moment> endTime, bool isCooldownTime) {
  currentBuildStepNumber = std::min(currentBuildStep, int(BuildingSteps().size()));
  if (!BuildingSteps().empty()) SetBuildStep(false, endTime, isCooldownTime);
}

// Sets the number alone; the state stays as it is.
void BuildingEntity::InitBuildingFinished() { currentBuildStepNumber = int(BuildingSteps().size()); }

// A step past the end gives false, but a negative one must not be passed. A cooldown on a Price or
// Time step doesn't count.
bool BuildingEntity::IsBuildStepCooldownEnabled(int step) const {
  if (step >= int(BuildingSteps().size()) || !BuildingSteps()[step].cooldown) return false;
  auto type = BuildingSteps()[step].type;
  return type == BuildingStepType::Click || type == BuildingStepType::Quest;
}

std::string BuildingEntity::CurrentBuildStepFormat() const {
  return fmt::format("{}/{}", currentBuildStepNumber + 1, BuildingSteps().size());
}

// An endTime with isCooldownTime restores a running cooldown, whatever the type of the step. An
// endTime without it belongs to a Time step; for another type it is reported and then ignored.
void BuildingEntity::SetBuildStep(bool newStep, std::optional<Moment> endTime, bool isCooldownTime) {
  if (IsBuildingFinished()) {
    return Report::Error(fmt::format("Invalid build step. Building id: {}; currentStep: {}; stepsCount: {}", Data->id,
                                     currentBuildStepNumber, BuildingSteps().size()));
  }
  auto& step = BuildStep();
  bool isTimeStep = step.type == BuildingStepType::Time;
  if (endTime && isCooldownTime) {
    // The cooldown ran out while nobody was playing, so its waiting state is skipped.
    if (*endTime <= Clock::Now()) return MakeCooldownCompleteState();
    return SetState(std::make_unique<CooldownState>(step, *endTime, Callback<>(this, &BuildingEntity::MakeCooldownCompleteState)));
  }
  if (endTime && !isTimeStep) {
    Report::Error(fmt::format("Wrong build step (have time but step not timing). Building id: {}; currentStep: {};", Data->id,
                              currentBuildStepNumber));
  }
  // DoneAt() asks the preparing state, so it has to be read before SetState replaces that.
  // Prepared at 10:00:05, a step of 60 s ends at 10:01:05; a step without a time ends at once.
  if (isTimeStep) StartTimeStep(endTime.value_or(DoneAt() + step.time.value_or(std::chrono::seconds(0))));
  else SetState(std::make_unique<BuildingState>(BuildingStateType::NoCooldown, step));
  // Listeners hear of a step when it begins, not when it is restored.
  if (!newStep) return;
  OnBuildStepStarted.Raise();
  Events().BuildingStepStarted(this, currentBuildStepNumber);
}

// Such a step only takes its time, and then finishes by itself. A friend's building is finished where its owner plays.
void BuildingEntity::StartTimeStep(Moment endTime) {
  auto state = std::make_unique<BuildingState>(BuildingStateType::NoCooldown, BuildStep());
  if (!IsFriend) {
    // Timer and handler are set before SetState, as the state is moved away there. The handler
    // calls Build itself, because TryBuild does nothing for a Time step.
    state->MakeTimer(endTime);
    state->OnTimer.On(this, [this] { Build(true, PreparingType::Building); });
  }
  SetState(std::move(state));
}

void BuildingEntity::TryBuild() {
  auto* building = dynamic_cast<BuildingState*>(State());
  // A tap counts for nothing when the site is in another state, a payment is still open or the
  // cooldown runs.
  if (!building || isPaying || building->BuildingStateType() == BuildingStateType::Cooldown) return;
  auto& step = BuildStep();
  switch (step.type) {
    case BuildingStepType::Price:
      return TryToPay(step.price, Callback<PayResult>(this, [this](PayResult result) {
                        if (result == PayResult::Success) Build(true, PreparingType::Building);
                      }));
    case BuildingStepType::Quest: {
      bool isCooledDown = building->BuildingStateType() == BuildingStateType::CooldownComplete;
      // A quest with a cooldown takes two rounds: the first call sends an unfinished build and
      // starts the cooldown, and the next one, after CooldownComplete, finishes the step. Without
      // a cooldown the first call finishes it.
      if (step.cooldown && !isCooledDown) return Build(false, PreparingType::Building);
      return Build(true, isCooledDown ? PreparingType::BuildingFinish : PreparingType::Building);
    }
    case BuildingStepType::Click:
      // Where the unit of energy can't be used, the step stays as it is.
      if (Player::Energy().TryToUse(SceneId, 1)) Build(true, PreparingType::Building);
      return;
    case BuildingStepType::Time: return;
  }
}

void BuildingEntity::TryToPay(const std::vector<Resource>& price, Callback<PayResult> callback, PayConfirmType confirmation,
                              std::function<bool()> isStillWanted, PaymentPurpose purpose) {
  // One payment at a time. The second caller gets its answer at once, and isPaying stays set for
  // the first.
  if (isPaying) return callback(PayResult::Cancelled);
  isPaying = true;
  PayData payment;
  payment.payConfirmType = confirmation;
  payment.purpose = purpose;
  if (HasState(EntityStateType::Building)) payment.sceneId = SceneId;  // its window has gone, and the button under the finger
  // The payment holds for the state in which it began. If a fire or anything else has replaced
  // that state meanwhile, or the building is gone, it is no longer wanted. A building without a
  // state has nothing to compare, so the answer is then no.
  payment.isWanted = [building = Ref(this), state = Ref(State()), isStillWanted] {
    return building && state && building->State() == state && (!isStillWanted || isStillWanted());
  };
  auto onAnswer = [this, callback](PayResult result) {
    // Cleared before the callback, which may want to start the next payment.
    isPaying = false;
    callback(result);
  };
  Player::Currencies().TryToUseResources(price, Callback<PayResult>(this, onAnswer), payment);
}

// Starts the preparing state and the request for the current step. An unfinished step goes on to
// its cooldown, a finished one to BuildStepFinished.
void BuildingEntity::Build(bool isStepFinished, PreparingType preparingType) {
  auto* building = dynamic_cast<BuildingState*>(State());
  AudioController::TryPlaySound(BuildSoundOf(Data->id));
  // Read before MakePrepareState, which puts another state in the place of this one.
  bool isCooldownCompletion = building && building->BuildingStateType() == BuildingStateType::CooldownComplete;
  auto onPrepared = isStepFinished ? &BuildingEntity::BuildStepFinished : &BuildingEntity::MakeCooldownState;
  // The sending lambda refers to locals of this method, so MakePrepareState must call it before
  // returning and must not keep it.
  MakePrepareState(preparingType, Callback<>(this, onPrepared),
                   [&](Callback<> onAnswer) { SendBuild(isStepFinished, isCooldownCompletion, std::move(onAnswer)); });
  if (!isStepFinished) return;
  Events().StartBuildNextStep(this, currentBuildStepNumber);
  OnStartBuildNextStep.Raise();
}

void BuildingEntity::SendBuild(bool isStepFinished, bool isCooldownCompletion, Callback<> onAnswer) {
  // With 3 steps this holds for number 2, and only if the call finishes the step rather than
  // starting its cooldown.
  bool isLast = isStepFinished && currentBuildStepNumber == int(BuildingSteps().size()) - 1;
  // The server has paid the awards out, so the player gets them even if the building is gone by then.
  auto give = [building = Ref(this), sceneId = SceneId](const std::vector<Resource>& awards) {
    if (building) building->GiveBuildingAwards(awards);
    else AwardController::GiveBuildingAwards(awards, sceneId, false);
  };
  auto onBuilt = [give, isLast, onAnswer](const std::vector<Resource>& awards) {
    give(awards);
    // On the last step the finishing request below answers instead. An answer from here as well
    // would let the building go on before its stickers and final awards have come.
    if (!isLast) onAnswer();
  };
  auto request = std::make_unique<BuildBuildingRequest>(SceneId, isCooldownCompletion, BuildBuildingRequest::OnResponse::OfValues(onBuilt));
  // What takes its time begins when the server hears of it.
  bool isWaitNext = !isStepFinished || (!isLast && BuildingSteps()[size_t(currentBuildStepNumber) + 1].type == BuildingStepType::Time);
  // With the steps Click, Time, Price, isWaitNext is true on finishing the first, as a Time step
  // follows, and false on finishing the second. The next step is looked up only when there is one,
  // since isLast is tested first.
  NetworkController::Instance()->SendRequest(std::move(request), true, isWaitNext);
  if (!isLast) return;
  auto onFinished = [give, onAnswer](const std::vector<Resource>& awards, const std::vector<int>& stickers) {
    AwardController::ShowStickers(stickers);
    give(awards);
    onAnswer();
  };
  // Sent after the request that builds the last step, and it alone calls onAnswer for that step.
  Send<FinishBuildingRequest>(SceneId, FinishBuildingRequest::OnResponse::OfValues(onFinished));
}

// The event names the step just done, so it goes out before the number rises; handlers of
// OnBuildStepFinished already see the next number. After number 2 of 3 steps it becomes 3, and the
// building is finished.
void BuildingEntity::BuildStepFinished() {
  Events().BuildingStepFinished(this, currentBuildStepNumber);
  ++currentBuildStepNumber;
  OnBuildStepFinished.Raise();
  if (!IsBuildingFinished()) return SetBuildStep(true);
  Events().BuildingFinished(this);
  SetFirstState();
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  // Checked for buildings that need a road, and only where a map is loaded; otherwise the enabled
  // state is left alone.
  if (Data->mapData.needRoad && map) SetEnabled(map->Grid.HaveRoad(*this));
  AudioController::TryPlaySound(AudioClipType::BuildingFinished);
}

void BuildingEntity::MakeCooldownState() {
  // The cooldown counts from the end of the preparing, not from the arrival of the answer.
  // DoneAt() is evaluated while the preparing state is still in place.
  SetState(std::make_unique<CooldownState>(BuildStep(), DoneAt() + BuildStep().cooldown.value_or(std::chrono::seconds(0)),
                                           Callback<>(this, &BuildingEntity::MakeCooldownCompleteState)));
}

// The step isn't finished yet: the next TryBuild does that, and SendBuild then tells the server
// that a cooldown was completed.
void BuildingEntity::MakeCooldownCompleteState() {
  SetState(std::make_unique<BuildingState>(BuildingStateType::CooldownComplete, BuildStep()));
}

// Gives the preparing state's own time only while that is the current state. Asked after a
// SetState it would fall back to now.
Moment BuildingEntity::DoneAt() const {
  auto* preparing = dynamic_cast<const PreparingState*>(State());
  return preparing ? preparing->DoneAt() : Clock::Now();
}

// Whether it has a road is no state of its own: one that nobody would end when the road comes.
void BuildingEntity::SetFirstState() { SetState(nullptr); }

void BuildingEntity::Loot() {
  MakePrepareState(PreparingType::Looting, Callback<>(this, [this] { Looted(); }),
                   [this](Callback<> onAnswer) { NetworkSendLoot(std::move(onAnswer)); });
  // Told as soon as the looting starts, while the awards wait for the answer.
  TellCollected();
}

// The awards of an answer fly from the building, also when it has gone from the map meanwhile.
Callback<std::vector<Resource>> BuildingEntity::PayOut(Callback<> callback) const {
  // Copies the scene id and doesn't capture the building, so it can run after the building is
  // gone.
  return Callback<std::vector<Resource>>::OfValues([=, sceneId = SceneId](const std::vector<Resource>& awards) {
    AwardController::GiveBuildingAwards(awards, sceneId, false);
    callback();
  });
}

void BuildingEntity::NetworkSendLoot(Callback<> callback) {
  NetworkController::Instance()->Request().ClickBuilding(SceneId, {}, PayOut(std::move(callback)));
}

void BuildingEntity::TellCollected() { Events().CollectFromBuilding(Data->id); }
void BuildingEntity::Looted() { SetFirstState(); }

void BuildingEntity::Help(int friendId, bool isBot, bool isLastHelp) {
  bool isFactory = Data->buildingData->type == BuildingType::Factory;
  // Loot gives 2 in a factory and 1 elsewhere, a running timer 3, anything else 0. It has to be
  // read before the preparing state hides what the building was doing.
  int awardId = HasState(EntityStateType::Loot) ? (isFactory ? 2 : 1) : HasState(EntityStateType::Timer) ? 3 : 0;
  auto onHelped = [this] { SetState(std::make_unique<EntityState>(EntityStateType::Waiting)); };
  MakePrepareState(PreparingType::Helping, Callback<>(this, onHelped), [&](Callback<> onAnswer) {
    // The player may have left, and this building with his friend's city.
    auto thank = [sceneId = SceneId, isLastHelp, onAnswer](const std::vector<Resource>& awards) {
      ThankForHelp(awards, sceneId, isLastHelp);
      onAnswer();
    };
    auto& server = NetworkController::Instance()->Request();
    server.HelpFriend(SceneId, awardId, friendId, isBot, Data->id, Callback<std::vector<Resource>>::OfValues(std::move(thank)));
  });
  Events().HelpFriend(Data->id);
}

void BuildingEntity::AcceptHelp(const std::string& assistKey, Callback<> onTimeSaved) {
  // Nobody can help where nothing is being made, without a road or in a fire.
  bool isAtWork = HasState(EntityStateType::Loot) || HasState(EntityStateType::Timer);
  auto type = isAtWork ? HelpTypeOf(Data->buildingData->type) : FriendHelpType::delete_;
  // The server still hears that the assistance is used up, but the state doesn't change and
  // onTimeSaved isn't called.
  if (type == FriendHelpType::delete_) return Send<UseAssistanceRequest>(Data->id, SceneId, type, assistKey, Callback<bool>());
  // Stopped so that it can't fire while the answer is awaited; GoOnAsBefore lets it run on.
  if (auto* timer = dynamic_cast<TimerState*>(State())) timer->Pause();
  auto onPrepared = [this, onTimeSaved] { HelpAccepted(onTimeSaved); };
  MakePrepareState(std::make_unique<AcceptHelpState>(), Callback<>(this, onPrepared), [&](Callback<> onAnswer) {
    // Relies on MakePrepareState having set the AcceptHelpState before it calls this lambda. The
    // Ref turns empty if that state goes before the answer comes.
    auto onHelped = [accepting = Ref(dynamic_cast<AcceptHelpState*>(State())), onAnswer](bool hasCollected) {
      // Has to be set before onAnswer, as HelpAccepted reads it to choose between looting and
      // saving time.
      if (accepting) accepting->HasCollected = hasCollected;
      onAnswer();
    };
    Send<UseAssistanceRequest>(Data->id, SceneId, type, assistKey, Callback<bool>::OfValues(onHelped));
  });
}

// Whether the work was done by then is for the server's clock to say, not for ours.
void BuildingEntity::HelpAccepted(const Callback<>& onTimeSaved) {
  // The work was done and the server has collected it, so there is no earlier state to return to.
  if (dynamic_cast<AcceptHelpState&>(*State()).HasCollected) return TellCollected(), Looted();
  GoOnAsBefore();
  // Looked up after GoOnAsBefore, since the timer belongs to the state that has just come back.
  // Loot has no timer, so no time is saved there.
  auto* timer = dynamic_cast<TimerState*>(State());
  if (!timer) return;
  timer->SpeedUpTimer(DataBaseController::Instance().constantsDB->FriendHelpTime());
  onTimeSaved();
}

// The state that has only been interrupted takes its place again.
void BuildingEntity::GoOnAsBefore() {
  // Moves the earlier state out of the current one before that is replaced. With none stored the
  // building is left without a state.
  SetState(std::move(State()->previousState));
  auto* timer = dynamic_cast<TimerState*>(State());
  if (timer && timer->IsPaused()) timer->Resume();
}

// What waits for an answer can't burn: the answer would find nobody.
void BuildingEntity::SetBurning(Moment endTime, IDisaster& disaster) {
  if (HasState(EntityStateType::Preparing)) return;
  // The work stands still during the fire: with 40 s left at its start, 40 s are left when
  // GoOnAsBefore resumes the timer.
  if (auto* timer = dynamic_cast<TimerState*>(State())) timer->Pause();
  SetState(std::make_unique<DisasteringState>(endTime, &disaster, Callback<>(this, &BuildingEntity::DisasterEndBySelf)));
}

void BuildingEntity::ResolveDisaster() {
  auto* burning = dynamic_cast<DisasteringState*>(State());
  if (!burning || !burning->Disaster()) return;
  burning->Disaster()->Deactivate(Callback<bool>(this, [this, burning = Ref<EntityState>(burning)](bool isPaid) {
    // While the player was paying, the fire may have ended by itself. The comparison makes sure
    // that the same fire still burns, which PutOut takes for granted.
    if (isPaid && burning && burning == State()) PutOut();
  }));
}

// Needs a burning state with a disaster: the cast throws for any other state, and the disaster
// isn't checked for null.
void BuildingEntity::PutOut() {
  auto& burning = dynamic_cast<DisasteringState&>(*State());
  auto& disaster = *burning.Disaster();
  auto resolving = std::make_unique<ResolvingDisasterState>(disaster.Type(), disaster.Id(), disaster.ProgressBarTime());
  // Hands on the state from before the fire, so that GoOnAsBefore returns to the work and not to
  // the flames.
  resolving->previousState = std::move(burning.previousState);
  MakePrepareState(std::move(resolving), Callback<>(this, &BuildingEntity::GoOnAsBefore), [&](Callback<> onAnswer) {
    NetworkController::Instance()->Request().DeactivateDisaster(disaster.Type(), disaster.Id(), SceneId, PayOut(std::move(onAnswer)));
  });
}

void BuildingEntity::DisasterEndBySelf() {
  auto* burning = dynamic_cast<DisasteringState*>(State());
  if (!burning) return;
  // Told before GoOnAsBefore replaces the burning state, through which the disaster is reached.
  if (burning->Disaster()) burning->Disaster()->RunOut();
  GoOnAsBefore();
}

std::string BuildingEntity::ToString() const {
  return fmt::format("type:{}, id:{}, state:[{}]", NameOfType(typeid(*this)), Data->id, State() ? State()->ToString() : "");
}

void BuildingEntity::CheatTryBuild(int entityId) { UnfinishedBuilding(entityId).TryBuild(); }

void BuildingEntity::CheatFinishBuilding(int entityId) {
  auto& building = UnfinishedBuilding(entityId);
  // Skips to the last step, number 4 of 5, which then follows its own rules: a Price step still
  // asks for its price, and a Time step does nothing here.
  building.currentBuildStepNumber = int(building.BuildingSteps().size()) - 1;
  building.TryBuild();
}
