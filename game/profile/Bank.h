#pragma once
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

enum class BankType { Cash, Coins, Material };

// The way to the bank, for all who sell something.
struct Bank {
  static constexpr const char* WINDOW = "Prefabs/UI/Windows/BankWindow/BankWindow";

  static void OpenWindowOnTop(BankType type = BankType::Cash) { Windows().OpenWindowOnTop(std::string(WINDOW), type); }
};
