#pragma once
#include "game/city/entities/BuildingEntity.h"

// A shop, a yacht or a boat station. The player charges it with goods, and collects its takings a while later.
class BusinessEntity : public BuildingEntity {
 public:
  BusinessEntity() : BuildingEntity(std::make_unique<EntityState>(EntityStateType::Waiting)) {}

  const ::Production* Production() const;  // all that it ever does; none if its record lacks it
  void InitBusiness(Moment endTime);
  void TryToStart(Callback<PayResult> callback = {});  // pays, and opens
  void StartBussines();                                // it has been paid for

 protected:
  void SetFirstState() override;

 private:
  void MakeTimerState(Moment endTime);
  void MakeLootState();
};
