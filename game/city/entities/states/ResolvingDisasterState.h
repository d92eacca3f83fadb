#pragma once
#include "game/city/entities/states/PreparingState.h"

enum class DisasterType;

// Somebody has been sent to put out a fire or to pump out the water.
class ResolvingDisasterState : public PreparingState {
 public:
  ResolvingDisasterState(::DisasterType disasterType, int disasterId, Duration span)
      : PreparingState(::PreparingType::Resolving, span), disasterType(disasterType), disasterId(disasterId) {}

  ::DisasterType DisasterType() const { return disasterType; }
  int DisasterId() const { return disasterId; }
  std::string FireManModel() const;

 private:
  ::DisasterType disasterType;
  int disasterId;
};
