#pragma once
#include "game/city/entities/Entity.h"
#include "game/profile/PayData.h"

class IDisaster;

enum class FriendHelpType { building, production, event, delete_ };
constexpr auto NamesOf(FriendHelpType) {
  using enum FriendHelpType;
  return Names<FriendHelpType>({{"building", building}, {"production", production}, {"event", event}, {"delete", delete_}});
}

// A building. It is put up step by step: each step is a click, a price, a quest or a time, and its end is told to the server.
class BuildingEntity : public Entity {
 public:
  Event<> OnBuildStepStarted;
  Event<> OnBuildStepFinished;
  Event<> OnStartBuildNextStep;  // the player has done the step; its answer is still on the way

  std::optional<int> PromotionId;  // the promotion that has placed it

  using Entity::Entity;

  void InitBuilding();  // new: from the first step, or finished if it has none
  void InitBuilding(int currentBuildStep, std::optional<Moment> endTime, bool isCooldownTime);
  void InitBuildingFinished();

  int CurrentBuildStepNumber() const { return currentBuildStepNumber; }
  const std::vector<BuildingStep>& BuildingSteps() const { return Data->buildingData->buildSteps; }
  const BuildingStep& BuildStep() const { return BuildingSteps().at(currentBuildStepNumber); }
  bool IsBuildingFinished() const { return currentBuildStepNumber == int(BuildingSteps().size()); }
  bool IsBuildStepCooldownEnabled(int step) const;
  bool IsCurrentBuildStepCooldownEnabled() const { return IsBuildStepCooldownEnabled(currentBuildStepNumber); }
  std::string CurrentBuildStepFormat() const;  // "2/3"

  void TryBuild();      // the player wants to get on with it
  virtual void Loot();  // and here, to collect

  // One payment at a time. It is called off when the building has moved on meanwhile.
  void TryToPay(const std::vector<Resource>& price, Callback<PayResult> callback, PayConfirmType confirmation = PayConfirmType::WindowMode,
                std::function<bool()> isStillWanted = {}, PaymentPurpose purpose = PaymentPurpose::Quest);

  void Help(int friendId, bool isBot, bool isLastHelp);  // it stands in that friend's city, who needs no more today
  // A friend has helped here: he collects, or shortens the wait.
  void AcceptHelp(const std::string& assistKey, Callback<> onTimeSaved = {});

  // Fires and floods.
  void SetBurning(Moment endTime, IDisaster& disaster);
  void ResolveDisaster();
  void DisasterEndBySelf();

  bool CanMoveToWarehouse() const override { return IsBuildingFinished() && Entity::CanMoveToWarehouse(); }
  std::string ToString() const override;

  // Developer commands, for the first unfinished building of this kind.
  static void CheatTryBuild(int entityId);
  static void CheatFinishBuilding(int entityId);

 protected:
  // When the player's last deed here was done. What it starts counts from then, also after a break or a slow answer: so the server
  // counts.
  Moment DoneAt() const;
  virtual void SetFirstState();  // of a finished building
  virtual void NetworkSendLoot(Callback<> callback);
  Callback<std::vector<Resource>> PayOut(Callback<> callback) const;
  virtual void TellCollected();  // with the call: who leaves before its answer has collected all the same, and his quests know it
  virtual void Looted();

 private:
  void SetBuildStep(bool newStep, std::optional<Moment> endTime = {}, bool isCooldownTime = false);
  void StartTimeStep(Moment endTime);
  void Build(bool isStepFinished, PreparingType preparingType);
  void SendBuild(bool isStepFinished, bool isCooldownCompletion, Callback<> onAnswer);
  void BuildStepFinished();
  void MakeCooldownState();
  void MakeCooldownCompleteState();
  void HelpAccepted(const Callback<>& onTimeSaved);
  void PutOut();
  void GoOnAsBefore();

  int currentBuildStepNumber = 0;
  bool isPaying = false;
};
