#include "game/features/rndquests/PromotionProgress.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/CharactersDB.h"
#include "game/ui/IconsManager.h"

void ShowPortrait(Image& image, const CharacterSlot& character) {
  auto path = [](const std::string& name) { return IconsManager::CHARACTERS_BIG_ICONS + name; };
  bool hasOwn = ResourcesManager::Instance()->IsAssetExist(path(character.Id())) || !character.Data();
  IconsManager::SetIconToImage(&image, path(hasOwn ? character.Id() : character.Data()->questIcon), false);
}

void PromotionProgress::Init(RandomQuestPromotion& shown, BaseWindow& of) {
  promotion = std::dynamic_pointer_cast<RandomQuestPromotion>(shown.shared_from_this());
  window = &of;
  IconsManager::SetResourceToIcon(progressItemIcon.Get(), promotion->NeedResource());
  for (auto& button : {giftView, hintButton}) {
    if (button) button->OnClick.SetListener(this, &PromotionProgress::ShowHint);
  }
  ShowGift();
  Refresh();
}

// Later stages than there are pictures have none.
void PromotionProgress::ShowGift() {
  if (!giftView || promotion->Stage >= int(giftTemplates.size())) return;
  ResourcesManager::Instance()->InstantiateTemplate(giftTemplates[size_t(promotion->Stage)], &giftView->Object());
}

void PromotionProgress::Refresh() {
  int need = promotion->GetNeedResource(), have = std::min(promotion->GetHaveResource(), need);
  progressSlider->SetNormalizedValue(need ? float(have) / float(need) : 1);
  progressText->SetText(fmt::format("<color=yellow>{}</color>/{}", have, need));
}

void PromotionProgress::ShowHint() {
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
    if (window) window->SetCloseOnClickFreeDelayed(true);
  });
}
