/*
 * Runs the windows in which a promotion is offered, followed and paid out. PromotionWindow::Init
 * keeps the promotion, listens to it, lets the derived window fill itself once through Fill, and
 * then calls OnChanged, which closes the window or brings it up to date through Refresh. Later
 * changes of the promotion come in by OnChanged too, so click handlers and pictures belong in
 * Fill, and what depends on the status in Refresh. The windows that send the player into the city
 * close themselves first and then go by Lead or the quests window.
 */
#include "game/features/promotions/PromotionWindows.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/Guide.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/QuestsDB.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/social/SocialController.h"
#include "game/profile/Player.h"

using enum PromotionStatus;

namespace {

// The picture is optional: without such an asset the place stays as the layout has it.
void ShowPicture(const Promotion& promotion, const std::string& name, SceneObject& place) {
  auto path = PromotionUiPathsResolver::GetContentResourcePath(promotion.Type, name);
  if (ResourcesManager::Instance()->IsAssetExist(path)) ResourcesManager::Instance()->InstantiateTemplate(path, &place);
}

// The way is something to call and may be empty; then nothing happens.
void Lead(const HelpRequest& to) {
  if (auto way = Guide::Way(to)) way();
}

}  // namespace

void AwardsWindowImage::Init(const ActionData& actionData) {
  // A copy, because the erasing below must not touch the configured action. IsItem is tested
  // first, so only items are looked up as buildings.
  auto awards = actionData.awards;
  std::erase_if(awards, [](auto& award) { return award.IsItem() && EntityResource::From(award); });
  Show(awards);
}

void AwardsWindowImage::Show(const std::vector<Resource>& awards) {
  // Goes by the places, not by the awards: with 4 places, 2 awards fill the first two and hide the
  // others, while 6 awards lose their last two.
  for (size_t i = 0; i < resourceElements.size(); ++i) {
    resourceElements[i]->Object().SetActive(i < awards.size());
    if (i < awards.size()) resourceElements[i]->Init(awards[i], ResourceElementType::small);
  }
}

void AwardsWindowImage::Init(IOwner& owner) {
  Init(DataBaseController::Instance().GetNonNullActionData(owner.GetModel<PromotionPtr>()->GetCurrentAward()));
}

void PromotionWindow::Init(PromotionPtr shown) {
  promotion = std::move(shown);
  BaseWindow::Init();
  if (getButton) getButton->OnClick.On(this, [this] { promotion->GetAward(); });
  promotion->OnStatusChanged.On(this, &PromotionWindow::OnChanged);
  // Getting the award has an event of its own; without it the loader would wait for the next
  // change of status.
  promotion->OnStartGettingAward.On(this, &PromotionWindow::OnChanged);
  // Fill may call TakeUp, and a status change raised there already reaches OnChanged, so Refresh
  // must cope with a window that is only half filled. The OnChanged after it has the last word on
  // texts that Fill has set.
  Fill();
  OnChanged();
}

// To open the window is to accept the offer.
void PromotionWindow::TakeUp() {
  // Only a promotion still at showed is started, so opening the window again later changes
  // nothing.
  if (promotion->Status() == showed) promotion->Start();
}

void PromotionWindow::OnChanged() {
  if (PromotionStatusExt::IsOver(promotion->Status())) return Close();
  // Looked up at each change, since the current award depends on the stage. A promotion without
  // awards has none to look up.
  if (awards && !promotion->Awards.empty())
    awards->Show(DataBaseController::Instance().GetNonNullActionData(promotion->GetCurrentAward()).awards);
  // A layout that has getButton must bind the loader and the text as well, as they are used here
  // without a test of their own.
  if (getButton) {
    getButton->SetInteractable(!promotion->GettingAward);  // first: a hidden button keeps its look
    getButton->Object().SetActive(IsReady());
    getButtonLoader->SetActive(promotion->GettingAward);
    getButtonText->SetActive(!promotion->GettingAward);
  }
  Refresh();
}

void ComeBackWindow::Fill() {
  TakeUp();
  if (!IsReady()) TimerBehaviour->SetTimer(promotion->Timer());
}

void ComeBackWindow::Refresh() {
  TimerContainer->SetActive(!IsReady());
  HeaderText->SetAsLangKey(IsReady() ? "#COMEBACK_ACTION_2_HEADER" : "#MAIL_HEADER");
  Description->SetAsLangKey(IsReady() ? "#PROMOTION_TEA_READY" : "#PROMOTION_TEA");
}

void ComeBackWindow::OnUpdate() {
  // The promotion is null until Init has run, and the bar moves only while the status is started.
  if (promotion && promotion->Status() == started) ProgressBar->SetValue(Shown<ComeBackPromotion>().TimeProgress());
}

void ConnectFBWindow::Fill() {
  auto& social = *SocialController::Current();
  // Logins and conflicts don't change the promotion's status by themselves, so OnChanged would not
  // hear of them.
  social.OnLoggedIn.On(this, [this](Socials, bool) { Refresh(); });
  for (auto* change : {&social.OnConflict, &social.OnConflictResolved}) change->On(this, [this](Socials) { Refresh(); });
  FbButton->OnClick.On(this, &ConnectFBWindow::OnFbConnectClick);
}

void ConnectFBWindow::OnFbConnectClick() {
  SocialController::Current()->LogInAndResolve(Socials::Facebook);
  // Shows the loader at once if the login is already under way, without waiting for an event.
  Refresh();
}

// Whose account has another city is asked about it when this window has closed. A second login would ask him twice.
void ConnectFBWindow::Refresh() {
  auto& social = *SocialController::Current();
  bool isWaiting = social.GetSocialStatus(Socials::Facebook) == SocialStatus::LoggingIn || social.HaveConflict(Socials::Facebook);
  FbButton->Object().SetActive(!IsReady());
  FbButton->SetInteractable(!isWaiting);
  FbButtonLoader->SetActive(isWaiting);
  FbButtonText->SetActive(!isWaiting);
  FBConnectSuccessMark->SetActive(IsReady());
  Description->SetAsLangKey(IsReady() ? "#VIRAL_MOBILE_DESC_REWARD" : "#VIRAL_MOBILE_DESC");
}

void SimpleGiftPromotionWindow::Fill() {
  auto& gift = Shown<SimpleGiftPromotion>();
  Header->SetAsLangKey(gift.HeaderKey);
  Desc->SetAsLangKey(gift.DescKey);
  ShowPicture(gift, gift.WindowImageName, *promoImagePlaceholder);
}

// The awards have the room of a button that isn't there.
void SimpleGiftPromotionWindow::Refresh() {
  // Runs at each change, so the row shrinks from 1126 to 690 when the award becomes ready and the
  // button appears.
  constexpr float besideButton = 690, alone = 1126;
  RectTransform::Of(awards->Object()).SetSize(Axis::Horizontal, IsReady() ? besideButton : alone);
}

void BuildEntityPromotionWindow::Fill() {
  TakeUp();
  auto& goal = Shown<BuildEntityPromotion>();
  header->SetAsLangKey(goal.HeaderKey);
  description->SetAsLangKey(goal.DescKey);
  ShowPicture(goal, goal.TemplatesPrefix, *contentPanel);
  quests = DataBaseController::Instance().questsDB->GetQuestsByEntityId(goal.EntityId);
  auto& manager = *QuestManager::Current();
  // Counted once: with 2 of 5 quests finished it shows "2/5". It need not be counted again, as the
  // window closes when one of these quests is finished.
  int done = int(std::ranges::count_if(quests, [&](int id) { return manager.IsQuestFinished(id); }));
  progressBar->Object().SetActive(!quests.empty());
  progressBar->SetMax(int(quests.size()));
  progressBar->SetProgress(done);
  currentCount->SetText(quests.empty() ? "" : fmt::format("{}/{}", done, quests.size()));
  showButton->OnClick.On(this, &BuildEntityPromotionWindow::ShowGoal);
  manager.OnQuestFinished.On(this, [this](int id) {
    if (IsOpeningOrOpened() && std::ranges::count(quests, id)) Close();
  });
}

void BuildEntityPromotionWindow::Refresh() {
  bool isRunning = promotion->Status() == started;
  auto& goal = Shown<BuildEntityPromotion>();
  if (IsReady() && !goal.DoneKey.empty()) description->SetAsLangKey(goal.DoneKey);
  // Set here and not in Fill, because the promotion may not have started by then. One without a
  // timer gets no panel.
  if (isRunning && promotion->Timer()) timer->SetTimer(promotion->Timer());
  timerPanel->SetActive(isRunning && promotion->Timer());
  showButton->Object().SetActive(isRunning);
}

// A building that waits for quests leads to the first that is open; one that waits for a tap, or for nothing, to its place or the shop.
void BuildEntityPromotionWindow::ShowGoal() {
  int id = Shown<BuildEntityPromotion>().EntityId;
  auto& manager = *QuestManager::Current();
  auto& building = *DataBaseController::Instance().GetEntityData(id)->buildingData;
  auto holder = DataBaseController::Instance().questsDB->GetQuestHolderIdByEntityId(id);
  // Open means not finished, whether or not the quest is active yet. Steps without a quest are
  // passed over.
  auto isOpen = [&](const BuildingStep& step) { return step.questId && !manager.IsQuestFinished(*step.questId); };
  auto next = std::ranges::find_if(building.buildSteps, isOpen);
  auto* site = Player::City().GetEntityByEntityId(id, false);
  Close();
  if (!holder || (site && site->HasState(EntityStateType::Preparing))) return Lead({HelpTopic::Building, id});
  // With steps for quests 11, 12 and 13, of which 11 is finished, this opens 12 if the holder
  // quest is active. If it isn't, or no step is open, the holder itself is shown.
  QuestsWindow::OpenWindow(manager.IsQuestActive(*holder) && next != building.buildSteps.end() ? next->questId : holder);
}

void ExpansionSalePromotionWindow::Fill() {
  TakeUp();
  // A share of one becomes whole per cent, with the rest cut off: 0.25 gives 25, and 0.125 gives
  // 12.
  discountText->Set({"#DISCOUNT_MINUS_TXT", int(Shown<ExpansionSalePromotion>().Discount * 100)});
  if (promotion->Timer()) timer->SetTimer(promotion->Timer());
}

void ExpansionSalePromotionWindow::OnClickShow() {
  Close();
  Lead({HelpTopic::Land});
}

void CloseWindowOnPromoFinish::Init(IOwner& owner) {
  auto* window = Object().FindInParents<BaseWindow>();
  auto promotion = owner.GetModel<PromotionPtr>();
  auto close = [window, promotion] {
    if (PromotionStatusExt::IsFinishedFailedCanTakeAward(promotion->Status())) window->Close();
  };
  if (!window) return;
  // The status may have been reached before the window opened, and then no further change would
  // come to close it.
  window->OnOpened.On(this, close);
  promotion->OnStatusChanged.On(this, close);
}
