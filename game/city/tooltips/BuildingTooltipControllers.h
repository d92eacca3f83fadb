#pragma once
#include "engine/base/Streams.h"
#include "game/city/tooltips/TooltipType.h"

class BuildingEntity;

// What a building has to say by itself, whatever its state. It begins when the building is finished.
class IEntityTooltipController : public Living {
 public:
  Event<> OnSetTooltip;

  static std::unique_ptr<IEntityTooltipController> Create(BuildingEntity& building);  // null for most kinds

  virtual ~IEntityTooltipController() = default;
  std::optional<TooltipType> Tooltip() const { return tooltip; }
  void Init(BuildingEntity& building);

 protected:
  virtual void InitBuiltBuilding() = 0;
  void SetTooltip(std::optional<TooltipType> to);

 private:
  std::optional<TooltipType> tooltip;
};

// The album in the town hall. Without one there is never any news in it.
class IStickerbookNews : public Living {
 public:
  virtual ~IStickerbookNews() = default;
  virtual Stream<bool> HaveNotification() const = 0;

  static inline Ref<IStickerbookNews> current;
};

// The orders that hang on a board.
class IOrders : public Living {
 public:
  Event<> OnQuestStarted, OnQuestViewed, OnChanged;

  virtual ~IOrders() = default;
  virtual bool CanCompleteAny() const = 0;
  virtual bool HasFreeSlot() const = 0;
  virtual void OpenBoard() const = 0;

  // Whoever hangs up orders finds those of his boards, and null for any other: IOrders::finders.push_back(&SeaOrders::Of)
  static inline std::vector<std::function<IOrders*(const BuildingEntity& board)>> finders;
  static IOrders* Of(const BuildingEntity& board);
};
