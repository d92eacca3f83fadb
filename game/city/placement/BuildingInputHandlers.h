#pragma once
#include "game/city/entities/BuildingEntity.h"
#include "game/city/placement/InputHandlers.h"
#include "game/city/tooltips/TooltipType.h"

// A tap on a building does the one right thing for its state. Each kind puts what only it can do in front of that.
class BuildingInputHandler : public EntityInputHandler {
 public:
  static std::unique_ptr<EntityInputHandler> Create(BuildingEntity& building);

  explicit BuildingInputHandler(BuildingEntity& building) : EntityInputHandler(building), building(building) {}

  void OnClick() override;
  void OnBuildingModeClick() override;
  bool Interact() override;

 protected:
  virtual void InteractViaTooltip(TooltipType) { Interact(); }  // its sign was tapped
  bool IsReady(EntityStateType type) const;                     // in that state, with nothing else to see to
  void AddWindowToQueue(const std::string& path);
  void OpenWindowOnTop(const std::string& path, bool closeCurrent);

  BuildingEntity& building;

 private:
  bool CanInteract() const { return IsFree(); }
  bool IsStillLocked() const;
  bool TryToOpenSpecialWindow();
  void InteractBuildingState();
};

class BusinessInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};

class MultipleBusinessInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};

class FactoryInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};

class CraftInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;

 protected:
  void InteractViaTooltip(TooltipType type) override;

 private:
  bool TryToLootQueue();
};

class AdministrationInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};

// The captain's board, or that of a promotion.
class OrderBoardInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};
