#pragma once
#include "game/city/placement/InputManager.h"

// The input of a location whose land is for sale. A tap on wild land outlines it, and opens its price or says what is missing.
class ExpansionInputManager : public InputManager {
 public:
  static void LeadToLand();  // to the next piece that the player can buy

  void OnBuildingModeOn() override;
  void OnBuildingModeOff() override;

 protected:
  void OnClearSelection() override { Select({}); }
  bool CanClickOnMapObject(const Entity& entity) const override;
  bool CheckBackgroundClick() override;

 private:
  void Select(std::optional<int> id);
  void LookAndOffer(int id);
  void Offer(int id);
  std::string WhyNotForSale(int id) const;
  void SetExpansionMsg(int id, const std::string& text);

  std::optional<int> selectedExpansion;
};
