/*
 * Tells the player why a building is locked and offers the ways out. Init chooses between a quest
 * of the story and the general need of the kind, and fills the texts and buttons from that choice.
 * Show later follows the same choice.
 */
#include "game/city/entities/UnlockMapObjectWindow.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/placement/Guide.h"
#include "game/city/placement/IQuests.h"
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
  auto* site = dynamic_cast<BuildingState*>(locked->State());
  // The story is asked only for a site whose kind passes this check; otherwise the general need is
  // told.
  if (site && City().IsEntityUnlocked(data, true)) story = UnlockNeed::StoryBefore(site->BuildStep());
  auto need = story ? UnlockNeed::OfQuest(*story) : UnlockNeed::Of(data, true);
  topText->SetText(need.title);
  bottomText->SetText(need.text);
  IconsManager::SetEntityThumbToImage(logo.Get(), data.id);
  bool canBeUnlocked = needs.unlockCost && !City().IsEntityUnlocked(data);
  unlockButton->Object().SetActive(canBeUnlocked);
  unlockCost->SetPrice({AwardType::cash, needs.unlockCost.value_or(0)});
  // A kind without a required level counts as reached.
  bool isGrownUp = !needs.level || Player::Level().Value() >= *needs.level;
  bool canBeShown = story ? IQuests::Current().IsQuestActive(*story) : (needs.needBuilding && isGrownUp);
  showButton->Object().SetActive(canBeShown);
  if (canBeUnlocked || canBeShown) return;
  auto& frame = RectTransform::Of(Object());  // which gives the room of the buttons back
  // With both buttons hidden, a frame of 600 and a button row of 100 leave 500.
  frame.SetSize(Axis::Vertical, frame.Size().y - RectTransform::Of(*showButton->Object().Parent()).Size().y);
}

void UnlockMapObjectWindow::Unlock() {
  City().TryToUnlockEntityByCash(entity->Data->id, Callback<PayResult>(this, [this](PayResult) {
                                   // The result of the payment isn't read; the window closes only
                                   // if the kind is now unlocked.
                                   if (City().IsEntityUnlocked(*entity->Data)) Close();
                                 }));
}

void UnlockMapObjectWindow::Show() {
  Close();
  if (story) return IQuests::Current().OpenJournal(story);
  // Without a story the button appears only when a needed building is named, so there is a value
  // to read here.
  if (auto way = Guide::Way({HelpTopic::Building, *entity->Data->unlockData.needBuilding})) way();
}
