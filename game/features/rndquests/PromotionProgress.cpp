/*
 * Draws the progress bar of a promotion with its gift, and opens the hint about the stages. Init
 * has to run first, as it stores the promotion and the window that the other methods use. While a
 * hint is open the rest of the window is locked, and the hint's destruction undoes this.
 */
#include "game/features/rndquests/PromotionProgress.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/CharactersDB.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

void ShowPortrait(Image& image, const CharacterSlot& character) {
  auto path = [](const std::string& name) { return IconsManager::CHARACTERS_BIG_ICONS + name; };
  // A character without Data has no quest icon to fall back on, so it keeps its own path even if
  // that asset doesn't exist.
  bool hasOwn = ResourcesManager::Instance()->IsAssetExist(path(character.Id())) || !character.Data();
  IconsManager::SetIconToImage(&image, path(hasOwn ? character.Id() : character.Data()->questIcon), false);
}

void PromotionProgress::Init(RandomQuestPromotion& shown, BaseWindow& of) {
  promotion = std::dynamic_pointer_cast<RandomQuestPromotion>(shown.shared_from_this());
  window = &of;
  IconsManager::SetResourceToIcon(progressItemIcon.Get(), promotion->NeedResource(),
                                  [this] { OnIconLoaded.Raise(progressItemIcon->GetSprite()); });
  for (auto& button : hintButtons) button->OnClick.SetListener(this, &PromotionProgress::ShowHint);
  ShowGift();
  Refresh();
}

// Later stages than there are pictures have none.
void PromotionProgress::ShowGift() {
  auto stage = size_t(promotion->Stage);
  for (size_t i = 0; i < stageAwardViews.size(); ++i) stageAwardViews[i]->SetActive(i == stage);
  if (!giftView || stage >= giftTemplates.size()) return;
  if (ResourcesManager::Instance()->IsAssetExist(giftTemplates[stage])) {
    ResourcesManager::Instance()->InstantiateTemplate(giftTemplates[stage], giftView.Get());
  } else {
    Report::Error(fmt::format("cannot find giftPrefabs component {} for stage {} in Main Window", promotion->TemplatesPrefix, stage));
  }
}

void PromotionProgress::Refresh() {
  // Capped for the bar only: 12 of 10 fills it to 1, while ShowCount still gets 12. A need of 0
  // counts as full and avoids the division.
  int need = promotion->GetNeedResource(), have = std::min(promotion->GetHaveResource(), need);
  progressSlider->SetNormalizedValue(need ? float(have) / float(need) : 1);
  ShowCount(*progressText);
}

void PromotionProgress::ShowCount(Label& text) const {
  Utils::SetCounterColorsWithOutline(text, promotion->GetHaveResource(), promotion->GetNeedResource());
}

void PromotionProgress::ShowHint() {
  // One hint at a time; further taps do nothing while it is open.
  if (promotionHint) return;
  std::string path = promotion->HintWindowTemplatePath();
  if (!ResourcesManager::Instance()->IsAssetExist(path)) {
    return Report::Error(fmt::format("HintWindowPrefab\n{}\nis missing or named not according to common rules", path));
  }
  promotionHint = ResourcesManager::Instance()->InstantiateTemplate<RandomQuestPromotionHint>(path, progressPanel.Get());
  promotionHint->Init(*promotion);
  window->SetCloseOnClickFreeDelayed(false);
  lock.emplace(*window);
  lock->LockAllExcept({&promotionHint->Object()});
  promotionHint->OnDestroyed.On(this, [this] {
    lock.reset();
    // The window may be gone before its hint, hence the check.
    if (window) window->SetCloseOnClickFreeDelayed(true);
  });
}
