#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Describe.h"

enum class AbortPurchases { None, BeforeValidation, AfterValidation };
constexpr auto NamesOf(AbortPurchases) {
  using enum AbortPurchases;
  return Names<AbortPurchases>({{"None", None}, {"BeforeValidation", BeforeValidation}, {"AfterValidation", AfterValidation}});
}

// Switches for developers, there from the first step of the start. Whoever acts on one reads it here. Only `features/devtools` sets
// them; a build for players leaves that folder out, and each has its default.
struct DebugController {
  static DebugController& Instance() {
    static DebugController switches;
    return switches;
  }

  // The start of the game.
  bool DebugUtils = false;  // the account is chosen first, and names carry their ids
  bool ShowDebugHUD = false;
  bool AutoExceptionWindow = false;
  bool HideStartWindows = false;
  bool HideDailyBonus = false;
  bool SkipAllPromo = false;
  bool SkipTutorial = false;
  bool DisableInTimeTutorialsAndCutscenes = false;
  bool DisableBrimbucksConfirmation = false;
  bool SetNewPlayerLevel = false, SetNewPlayerCash = false;
  int NewPlayerLevel = 10, NewPlayerCash = 1000;
  std::optional<Moment> TestDateTime;  // of the server, when the session begins
  bool setStartLocation = false;
  std::string StartLocation = "def";

  // While it runs.
  bool HiddenShopOnly = false;
  bool NoExpeditionZones = false;
  bool ShowHoleColor = false;
  bool LoadDataLocal = false, LoadBundlesLocal = false, LoadExpeditionLocal = false;
  ::AbortPurchases AbortPurchases = ::AbortPurchases::None;
  std::map<std::string, bool> QuickCheats{{"ExpeditionQuickDemolish", false}};

  bool CheckQuickCheat(const std::string& name) const {
    auto found = QuickCheats.find(name);
    return found != QuickCheats.end() && found->second;
  }
  // What the lists of a developer call a thing.
  std::string NameWithId(std::string name, int id) const { return DebugUtils ? name + " (" + std::to_string(id) + ")" : name; }

  // The tools answer the start's question who plays, and call back with the account's platform id. Without them nobody asks.
  using Begin = void (*)(void (*startGame)(const std::string& platformId));
  Begin ChooseAccount = nullptr;

  template <class Fields>
  void Describe(Fields& f) {
    f("DebugUtils", DebugUtils);
    f("ShowDebugHUD", ShowDebugHUD);
    f("AutoExceptionWindow", AutoExceptionWindow);
    f("HideStartWindows", HideStartWindows);
    f("HideDailyBonus", HideDailyBonus);
    f("SkipAllPromo", SkipAllPromo);
    f("SkipTutorial", SkipTutorial);
    f("DisableInTimeTutorialsAndCutscenes", DisableInTimeTutorialsAndCutscenes);
    f("DisableBrimbucksConfirmation", DisableBrimbucksConfirmation);
    f("SetNewPlayerLevel", SetNewPlayerLevel);
    f("NewPlayerLevel", NewPlayerLevel);
    f("SetNewPlayerCash", SetNewPlayerCash);
    f("NewPlayerCash", NewPlayerCash);
    f("HiddenShopOnly", HiddenShopOnly);
    f("NoExpeditionZones", NoExpeditionZones);
    f("ShowHoleColor", ShowHoleColor);
    f("LoadDataLocal", LoadDataLocal);
    f("LoadBundlesLocal", LoadBundlesLocal);
    f("LoadExpeditionLocal", LoadExpeditionLocal);
  }
};
