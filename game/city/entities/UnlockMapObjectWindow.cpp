#include "game/city/entities/UnlockMapObjectWindow.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/placement/Guide.h"
#include "game/config/Localization.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

using Player::City;

void UnlockMapObjectWindow::Init(Ref<BuildingEntity> locked) {
  BaseWindow::Init();
  entity = locked;
  auto& data = *locked->Data;
  auto& needs = data.unlockData;
  title->SetText(Localization::GetEntityName(data.id));
  auto need = UnlockNeed::Of(data, true);
  topText->SetText(need.title);
  bottomText->SetText(need.text);
  IconsManager::SetEntityThumbToImage(logo.Get(), data.id);
  unlockButton->Object().SetActive(needs.unlockCost && !City().IsEntityUnlocked(data));
  unlockCost->SetText(std::to_string(needs.unlockCost.value_or(0)));
  bool isGrownUp = !needs.level || Player::Level().Value() >= *needs.level;
  showButton->Object().SetActive(needs.needBuilding && isGrownUp);
}

void UnlockMapObjectWindow::Unlock() {
  City().TryToUnlockEntityByCash(entity->Data->id, Callback<PayResult>(this, [this](PayResult result) {
    if (result == PayResult::Success) Close();
  }));
}

void UnlockMapObjectWindow::Show() {
  Close();
  if (auto way = Guide::Way({HelpTopic::Building, *entity->Data->unlockData.needBuilding})) way();
}
