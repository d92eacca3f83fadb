/*
 * Prepares and runs the windows that present rewards. The For... functions build the data for
 * RewardWindow: template, texts and the callback that decides how the awards reach the player,
 * which runs on closing. UnknownRewardWindow works the other way round: it opens without knowing
 * its awards, fetches them at a tap, and books them at the next. There the animation events drive
 * the order, and each step gives the button its next meaning.
 */
#include "game/city/hud/RewardWindow.h"

#include "engine/ui/LayoutGroup.h"
#include "game/assets/AudioController.h"
#include "game/city/hud/AwardController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/ui/IconsManager.h"

namespace {

auto TextOf(const char* key) {
  // The text is looked up whenever the function is called. Only the pointer is captured, so the
  // key has to outlive it, as a literal does.
  return [key] { return Localization::Loc(key); };
}

std::string NameOfSingle(const Resource& award) {
  // An award that stands for an entity takes the entity's name; the rest use the name of the
  // resource, in the form for one.
  if (auto entity = EntityResource::From(award); entity && entity->entityData) return Localization::GetEntityName(entity->entityData->id);
  return Localization::GetResourceLoc(award.Kind(), 1);
}

}  // namespace

RewardWindow::Initializer RewardWindow::ForPromotion(const Awards& awards, std::optional<std::string> iconPath) {
  // The window for a single reward needs both exactly one award and a picture; otherwise the list
  // version is used.
  bool isSingle = awards.size() == 1 && iconPath;
  auto data = std::make_shared<RewardWindowData>(
      isSingle ? "Prefabs/UI/Windows/NewRewardWindow/NewRewardWindow" : "Prefabs/UI/Windows/AwardWindow/PromotionAwardWindow", awards);
  data->IconPath = std::move(iconPath);
  data->Callback = AddResourcesCallback;
  return data;
}

RewardWindow::Initializer RewardWindow::ForPurchase(const Awards& awards) {
  auto data = ForPromotion(awards);
  // This replaces the callback that ForPromotion has set.
  data->Callback = AwardController::GiveInReach;
  data->Desc = Localization::Loc("#PAYMENT_SUCCESS");
  // Pure cash gets its own header and the piggy, and leaves early without subtitle or button text.
  // An empty list passes this test too.
  if (std::ranges::all_of(awards, [](auto& award) { return award.type == AwardType::cash; })) {
    data->Header = Localization::Loc("#SPECIAL_OFFER_HEADER");
    data->ShowPiggy = true;
    return data;
  }
  // In other cases the header stays empty, and Init fills in a general one.
  if (awards.size() == 1 && awards[0].IsItem()) data->Header = NameOfSingle(awards[0]);
  data->SubtitleTextGetter = TextOf("#YOU_GOT");
  data->OkTextGetter = TextOf("#GET");
  return data;
}

RewardWindow::Initializer RewardWindow::ForBingo(const Awards& awards, const std::string& templatePath) {
  auto data = std::make_shared<RewardWindowData>(templatePath, awards);
  data->Header = Localization::Loc("#BINGO_TOOLTIP");
  data->Desc = Localization::Loc("#TREASURE_CHEST_REWARD_DESC");
  data->Callback = DropOnMapCallback;
  return data;
}

void RewardWindow::DropOnMapCallback(const Awards& awards) { AwardController::GiveAwards(awards); }
void RewardWindow::AddResourcesCallback(const Awards& awards) { ProfileController::Instance()->AddResources(awards); }

std::string RewardWindow::GetLocalizationRewardText(int itemId) {
  const char* key = nullptr;
  switch (itemId) {
    case ItemID::DESIGNER:
    case ItemID::MECHANIC:
    case ItemID::BUILDER: key = "#HIRE_COLLEDGE_STUDENT_MESSAGE"; break;
    case ItemID::ENGINEER:
    case ItemID::ARCHITECT:
    case ItemID::CONSTRUCT: key = "#HIRE_STUDENT_MESSAGE"; break;
    // Items without a message of their own get an empty text.
    default: return "";
  }
  return Localization::LocEx(key, "#CONSUME_" + std::to_string(itemId));
}

void RewardWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  header->SetText(data.Header.empty() ? Localization::Loc("#YOU_GOT") : data.Header);
  // An empty header is replaced by the general line above, so the subtitle appears only beside a
  // header of its own.
  if (subtitleText) subtitleText->Object().SetActive(!data.Header.empty());
  if (subtitleText && data.SubtitleTextGetter) subtitleText->SetAsFunc(data.SubtitleTextGetter);
  if (okText && data.OkTextGetter) okText->SetAsFunc(data.OkTextGetter);
  if (piggy) piggy->SetActive(data.ShowPiggy);
  if (portraitImage && data.IconPath) IconsManager::SetIconToImage(portraitImage.Get(), *data.IconPath, false);
  bool isItem = data.Resources.size() == 1 && data.Resources[0].IsItem();
  // A description that was given wins; the text for the item only fills the gap, and only when the
  // item is the sole award.
  if (!data.Desc && isItem) data.Desc = GetLocalizationRewardText(*data.Resources[0].id);
  if (descText) descText->SetText(data.Desc.value_or(""));
  LoadTemplates();
}

void RewardWindow::LoadTemplates() {
  if (!Layout) return;
  for (auto& award : data.Resources) PartAwardElement::Create(rewardTemplateType, award, *Layout);
  FitAwards();
}

// Many awards become smaller: a full bingo card can bring seven.
void RewardWindow::FitAwards() {
  auto* row = Layout->Find<HorizontalLayoutGroup>();
  if (!row) return;
  // It starts at minus one spacing because n awards have n - 1 gaps. Three awards of 100 with a
  // spacing of 10 take 320; in a room of 240 the row is scaled to 0.75.
  float room = RectTransform::Of(*Layout).Size().x, taken = -row->Spacing();
  for (auto* award : Layout->ChildList()) taken += RectTransform::Of(*award).Size().x + row->Spacing();
  if (taken > room) Layout->transform.SetLocalScale(room / taken);
}

void RewardWindow::OnClose() {
  // The callback isn't called when there is nothing left to take.
  if (auto awards = data.ToCome->Take(); !awards.empty()) data.Callback(awards);
  AudioController::TryPlaySound(AudioClipType::AwardButtonClick);
}

void AwardWindowPrize::Init(const std::vector<Resource>& awards, SpriteHandle bigImage) {
  // The big picture is used only when there is one place for it and the first award is an item or
  // skin. Its count is then hidden.
  if (bigImage && images.size() == 1 && awards.at(0).Kind().IsItemOrSkin()) {
    images[0]->SetSprite(bigImage);
    images[0]->SetNativeSize();
    if (!counts.empty()) counts[0]->Object().SetActive(false);
    return;
  }
  for (size_t i = 0; i < images.size(); ++i) {
    // There must be at least as many awards as images, since at() throws otherwise. Counts may be
    // fewer than images.
    IconsManager::SetResourceToIcon(images[i].Get(), awards.at(i));
    if (i < counts.size()) counts[i]->SetText("+" + ChangingCounter::Format(awards[i].count));
  }
}

void UnknownRewardWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  // The button stays dead until the entrance is over. After that it fetches, and once the opening
  // animation has ended it takes.
  button->SetInteractable(false);
  buttonText->SetText(Localization::Loc("#BINGO_GET_REWARD"));
  animationEvents->OnShowed.On(this, [this] {
    button->SetInteractable(true);
    button->OnClick.SetListener(this, [this] { Fetch(); });
  });
  animationEvents->OnOpened.On(this, [this] {
    buttonText->SetText(Localization::Loc("#GET"));
    spinner->SetWaiting(false);
    button->OnClick.SetListener(this, [this] { Take(); });
  });
  animationEvents->OnHidden.On(this, [this] { Close(); });
  Tell("show");
}

void UnknownRewardWindow::Tell(const char* trigger) { animationEvents->Object().Find<AnimationStates>()->SetTrigger(trigger); }

void UnknownRewardWindow::Fetch() {
  spinner->SetWaiting(true);
  // Without a listener, further taps during the wait can't fetch a second time.
  button->OnClick.RemoveListeners();
  data.FetchAwards(UnknownRewardData::OnAwards::OfValues([self = Ref(this)](const std::vector<Resource>& awards) {
    // The answer may come after the window has closed or gone. The awards then go straight into
    // the profile instead of being lost.
    if (self && self->State() == WindowState::Opened) self->Open(awards);
    else ProfileController::Instance()->AddResources(awards);
  }));
}

void UnknownRewardWindow::Open(const std::vector<Resource>& awards) {
  content = std::make_unique<AwardsToCome>(awards);
  // Each prize layout is made for a certain number of awards, and the first that matches exactly
  // is used.
  auto fits = std::ranges::find(prizes, awards.size(), &AwardWindowPrize::DataCount);
  if (fits == prizes.end()) {
    Report::Error(fmt::format("{} shows no {} awards", Name(), awards.size()));
    return Close();
  }
  fits->parent->SetActive(true);
  fits->Init(awards);
  Tell("open");
}

void UnknownRewardWindow::Take() {
  button->SetInteractable(false);
  // The awards are booked before the farewell animation starts, so they don't depend on its end.
  // The window closes when OnHidden arrives.
  Give();
  Tell("hide");
}

void UnknownRewardWindow::Give() {
  // Until Open has run there is no content, and nothing is given.
  if (content) ProfileController::Instance()->AddResources(content->Take());
}
