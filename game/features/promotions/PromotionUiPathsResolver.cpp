/*
 * Puts together the paths of windows, buttons and pictures from a promotion's type and a prefix.
 * Two tables give the folder of a type, one for windows and one for side buttons, and the public
 * functions add the prefix and the file name. Paths are only composed here, not looked up.
 */
#include "game/features/promotions/PromotionUiPathsResolver.h"

namespace {

using enum PromotionType;

// Adds the slash only to a real name: "CashSale" becomes "CashSale/", and an empty name leaves no
// stray slash in the path.
std::string Dir(const std::string& name) { return name.empty() ? "" : name + "/"; }

std::string WindowDir(PromotionType type) {
  switch (type) {
    case quest_chain: return "QuestChain";
    case random_quests_chain: return "RandomQuest";
    case cash_sale: return "CashSale";
    case simple_gift: return "SimpleGift";
    case build_entity: return "BuildEntity";
    case special_offer: return "SpecialOffer";
    case sale_chain: return "SaleChain";
    case bank_cash_sale: return "BankCashSale";
    case craft_chain: return "CraftChain";
    case bingoShop:
    case shop: return "BingoShop";
    // Types without a folder of their own, such as come_back, use the common Promotions folder.
    default: return "";
  }
}

// Fewer types have a folder here than for windows: the button of a cash_sale lies directly in
// PromotionsSideButtons, though its windows have a folder.
std::string ButtonDir(PromotionType type) {
  switch (type) {
    case build_entity: return "BuildEntity";
    case random_quests_chain: return "RandomQuest";
    case craft_chain: return "CraftChain";
    case bingoShop:
    case shop: return "BingoShop";
    default: return "";
  }
}

}  // namespace

std::string PromotionUiPathsResolver::GetRootDirPath(PromotionType type) { return "Prefabs/UI/Windows/Promotions/" + Dir(WindowDir(type)); }

std::string PromotionUiPathsResolver::GetWindowsDirPath(PromotionType type, const std::string& prefix) {
  // These types keep a folder for each prefix. With the prefix "Spring", the main window of a
  // sale_chain is SaleChain/Spring/SpringWindow, while that of a quest_chain is
  // QuestChain/SpringWindow.
  bool isByPrefix = type == sale_chain || type == bingoShop || type == shop;
  return GetRootDirPath(type) + Dir(isByPrefix ? prefix : "");
}

std::string PromotionUiPathsResolver::GetMainWindowTemplatePath(PromotionType type, const std::string& prefix) {
  return GetWindowsDirPath(type, prefix) + prefix + "Window";
}

std::string PromotionUiPathsResolver::GetCutScenePath(PromotionType type, const std::string& prefix) {
  return GetWindowsDirPath(type, prefix) + prefix + "CutSceneWindow";
}

std::string PromotionUiPathsResolver::GetAwardWindowPath(PromotionType type, const std::string& prefix) {
  return GetWindowsDirPath(type, prefix) + prefix + "AwardWindow.prefab";
}

std::string PromotionUiPathsResolver::GetContentResourcePath(PromotionType type, const std::string& resource) {
  return GetRootDirPath(type) + "Content/" + resource;
}

std::string PromotionUiPathsResolver::GetOrderboardCharacterResourcePath(PromotionType type, const std::string& prefix,
                                                                         const std::string& resource) {
  // Starts from the root folder, as the prefix is a folder here for every type. GetWindowsDirPath
  // would put it in twice for a sale_chain.
  return GetRootDirPath(type) + prefix + "/Orderboard/Characters/" + resource;
}

std::string PromotionUiPathsResolver::GetSideButtonPath(PromotionType type, const std::string& prefix) {
  return "Prefabs/UI/HUD/PromotionsSideButtons/" + Dir(ButtonDir(type)) + prefix + "Button";
}
