/*
 * Shows experience as a share of the level's total, 30 of 120 as 0.25; without a total the bar is
 * full.
 */
#include "game/profile/ExperienceBar.h"

#include "game/config/LevelData.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

void ShowExperience(Slider& bar, LocalizationComponent& numbers) {
  auto& level = Player::Level();
  auto total = level.CurrentLevelData().totalExpToNextLevel;
  bar.SetNormalizedValue(total ? float(level.Experience()) / float(*total) : 1);
  // Both numbers are captured by value, so the text keeps this call's figures until the next call.
  if (total) numbers.SetAsFunc([now = level.Experience(), total = *total] { return ChangingCounter::Format(now, total); });
  else numbers.SetAsLangKey("#LAST_LEVEL");
}
