#pragma once
#include <string>

#include "game/features/promotions/PromotionStatus.h"

// Where the windows, buttons and pictures of a kind of promotion lie. Most kinds name their templates by themselves, some by a prefix from
// the server.
namespace PromotionUiPathsResolver {

std::string GetRootDirPath(PromotionType type);
std::string GetWindowsDirPath(PromotionType type, const std::string& prefix);
std::string GetMainWindowTemplatePath(PromotionType type, const std::string& prefix);
std::string GetCutScenePath(PromotionType type, const std::string& prefix);
std::string GetAwardWindowPath(PromotionType type, const std::string& prefix);
std::string GetContentResourcePath(PromotionType type, const std::string& resource);
std::string GetOrderboardCharacterResourcePath(PromotionType type, const std::string& prefix, const std::string& resource);
std::string GetSideButtonPath(PromotionType type, const std::string& prefix);

}  // namespace PromotionUiPathsResolver
