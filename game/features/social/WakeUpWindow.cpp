/*
 * Shows the question whether to call absent friends, and calls them. Init picks the texts for one
 * friend or for many and fills in the reward, which is the same list that a wake-up gift carries;
 * the window's "Call" operation then calls the friends and closes the window.
 */
#include "game/features/social/WakeUpWindow.h"

#include "engine/base/JsonMembers.h"
#include "game/base/AtStart.h"
#include "game/config/Localization.h"
#include "game/features/social/WakeUpData.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/RegisterWindow.h"

void WakeUpWindow::Init(Data given) {
  friends = std::move(given);
  BaseWindow::Init();
  // A single empty reference counts as many, so front() can be used without a check below.
  bool isOne = friends.size() == 1 && friends.front();
  avatarPanel->SetActive(isOne);
  if (isOne) {
    auto& contact = *friends.front();
    title->SetText(Localization::LocEx("#MOBILE_WAKE_UP_DESC_1", MakeObject({{"name", Localization::Typed(contact.Name())}})));
    text->SetText(Localization::Loc("#MOBILE_WAKE_UP_DESC_2", "main", contact.GenderId == 1 ? "singular" : "plural"));
    avatar->SetAvatar(contact.Avatar);
  } else {
    title->SetText(Localization::Loc("#MOBILE_WAKE_ALL_HEADER"));
    text->SetText(Localization::Loc("#MOBILE_WAKE_ALL_TEXT"));
    reward->SetText(Localization::Loc("#MOBILE_WAKE_ALL_REWARD"));
  }
  reward->Object().SetActive(!isOne);
  for (auto& award : WakeUpData::Reward()) {
    auto& shown = NeedResourceElement::Create(award, *layout, ResourceElementType::big);
    // One item shows its name; three of it, or a resource that isn't an item, keep the label that
    // Create left.
    if (award.IsItem() && award.count == 1)
      shown.Object().FindInChildren<Label>()->SetText(Localization::Loc(Localization::GetResourceTag(award.Kind())));
  }
}

void WakeUpWindow::Call() {
  for (auto& contact : friends) {
    // A reference may be empty, so it is checked here too.
    if (contact) contact->WakeUp();
  }
  Close();
}

static const AtStart components([] { RegisterWindow<WakeUpWindow>("WakeUpWindow").Operation("Call", &WakeUpWindow::Call); });
