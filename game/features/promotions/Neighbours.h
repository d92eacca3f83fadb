#pragma once
#include "game/features/quests/Neighbours.h"

// What promotions ask of parts of the game that may not be there yet.

// Purchases for real money.
class IPurchases : public Neighbour<IPurchases> {
 public:
  Event<std::string> OnPurchased;  // the product, once the server has accepted its receipt
  virtual int AtSessionCount() const { return 0; }
  virtual void Purchase(const std::string& /*productId*/) {}
};

// The player's account at a social network.
class ISocialLogin : public Neighbour<ISocialLogin> {
 public:
  Event<bool> OnLoggedIn;  // or the attempt has failed
  virtual bool IsLoggedIn() const { return false; }
  virtual bool IsLoggingIn() const { return false; }
  virtual void LogIn() {}
};
