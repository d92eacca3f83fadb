/*
 * Shows a quest chain: its story, how many quests are done, the time left and what the building in
 * its award would yield. Fill sets what stays the same and subscribes to finished quests, which
 * redraw the bar; Refresh sets what depends on the status of the promotion. The button has two
 * meanings, chosen by whether the quests were started: it starts them, or leads to the next open
 * one. The yield is drawn by small elements copied from a template, one for each rate.
 */
#include "game/features/promotions/QuestChainWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageController.h"
#include "game/ui/RegisterWindow.h"

using enum PromotionStatus;

void QuestChain::ResourceElement::Init(const ResourceRate& rate, std::optional<Moment> till) {
  resourceRate = rate;
  tillDate = till;
  bool isItem = rate.resourceType.IsItem();
  IconsManager::SetResourceToIcon(image.Get(), rate.resourceType, {}, true);
  count->SetText("+" + rate.rate.ToString());
  // A type without colours of its own keeps the colour of the template.
  if (auto* colors = MessageController::Instance()->GetColorByType(rate.resourceType.type)) count->SetColor(colors->colorText);
  // A currency shows its end date in the open, while an item has a button instead and tells the
  // date in its hint.
  tillDateField->Object().SetActive(!isItem && tillDate);
  if (tillDate) tillDateField->SetAsFunc([date = *tillDate] { return Localization::GetTillDate(date); });
  itemDetailsButton->Object().SetActive(isItem);
  itemDetailsButton->OnClick.On(this, &ResourceElement::ShowTooltip);
}

void QuestChain::ResourceElement::ShowTooltip() {
  // The id is read without a check because the button that leads here is visible for items only.
  std::string text = Localization::Loc(Localization::GetItem(*resourceRate.resourceType.id));
  if (tillDate) text += " " + Localization::GetTillDate(*tillDate);
  HintPanel::CreateHint(*itemDetailsButton, text, tooltipTemplate.c_str());
}

void QuestChainPromotionWindow::Fill() {
  TakeUp();
  auto& chain = Chain();
  Header->SetAsLangKey(chain.HeaderKey);
  Desc->SetAsLangKey(chain.DescKey);
  auto picture = PromotionUiPathsResolver::GetContentResourcePath(chain.Type, chain.WindowImageName);
  // The picture is optional: without the asset its place stays empty.
  if (ResourcesManager::Instance()->IsAssetExist(picture))
    ResourcesManager::Instance()->InstantiateTemplate(picture, promoImagePlaceholder.Get());
  // Reported, but the window still opens. Without award data no entity is known either, so
  // ShowYield hides its part.
  if (!chain.AwardData) Report::Error(fmt::format("ConfigsOrUiException({}): no award in configs, but Ui wants it", chain.ToString()));
  QuestManager::Current()->OnQuestFinished.On(this, [this](int) { ShowProgress(); });
  showButton->OnClick.On(this, &QuestChainPromotionWindow::OnShow);
  promotion->StartNewStage.On(this, [this] { Close(); });  // the award of the last one is waiting outside
  ShowYield();
  ShowProgress();
}

void QuestChainPromotionWindow::Refresh() {
  // The time is shown only while the promotion is started and has a timer; in other statuses the
  // panel is hidden.
  bool isRunning = promotion->Status() == started && promotion->Timer();
  if (isRunning) timer->SetTimer(promotion->Timer());
  timerPanel->SetActive(isRunning);
  CaptureButton->SetAsLangKey(Chain().QuestsStarted ? "#SHOW" : "#START");
  CompleteState->SetActive(IsReady());
  InProgressState->SetActive(!IsReady());
}

void QuestChainPromotionWindow::ShowProgress() {
  int all = int(Chain().Quests.size()), done = Chain().FinishedCount();
  // Counts quests and not steps within them: with two of five finished the bar stands at 2 of 5
  // and the text reads 2/5.
  progressBar->SetMax(all);
  progressBar->SetProgress(done);
  currentCount->SetText(fmt::format("{}/{}", done, all));
}

void QuestChainPromotionWindow::ShowYield() {
  auto* entity = Chain().EntityId ? DataBaseController::Instance().GetEntityData(*Chain().EntityId) : nullptr;
  auto* building = entity && entity->buildingData ? &*entity->buildingData : nullptr;
  // Without a building the iterator is an empty one that must not be compared. The next line tests
  // the building first and so never reaches it.
  auto production = building ? building->productions.find(1) : Productions::const_iterator();
  bool hasYield = building && production != building->productions.end();
  awardsLayout->SetActive(hasYield);
  if (!hasYield) return;
  auto time = std::chrono::duration_cast<Duration>(production->second.time);
  ProductionTime->SetAsFunc([time] { return TimeFormatter::StaticTimeToString(time, "#FOR_TIME_MOBILE", StaticTimeFormat::NORMAL); });
  auto loot = production->second.Outcoming();
  for (auto& rate : ProductionHelper::GetResourceRates(loot)) {
    // A rate has no end date of its own here, so it is taken from the first loot of the same type
    // that has one. Without such loot the element shows no date.
    auto dated = std::ranges::find_if(loot, [&](auto& one) { return one.resource.type == rate.resourceType.type && one.dateFinishUtc; });
    auto& copy = resourceElementTemplate->Object().CloneInto(awardsLayout.Get());
    copy.SetActive(true);
    copy.Find<QuestChain::ResourceElement>()->Init(rate, dated == loot.end() ? std::nullopt : dated->dateFinishUtc);
  }
}

// Starts the quests, or leads to the one that comes next.
void QuestChainPromotionWindow::OnShow() {
  // Keeps the promotion alive through Close, because the chain is still asked for its next quest
  // afterwards.
  auto kept = promotion;
  auto& chain = Chain();
  if (!chain.QuestsStarted) chain.EnableQuests();
  Close();
  // Of quests 11, 12 and 13 with 11 finished, this opens 12. When all are finished the window just
  // closes.
  if (auto next = chain.NextQuest()) QuestsWindow::OpenWindow(next);
}

static const AtStart components([] {
  ComponentClass::Register<QuestChain::ResourceElement>("QuestChainYield");
  // OnShow is also registered under its name, so renaming the method means looking after that text
  // too.
  RegisterWindow<QuestChainPromotionWindow>("QuestChainWindow").Operation("OnShow", &QuestChainPromotionWindow::OnShow);
});
