#include "game/profile/PriceTag.h"

#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"

void PriceTag::SetPrice(const Resource& price) {
  count->SetText(ChangingCounter::Format(price.count));
  IconsManager::SetResourceToIcon(icon.Get(), price.Kind(), {}, true);
}
