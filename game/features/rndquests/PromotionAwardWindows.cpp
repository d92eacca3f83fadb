/*
 * Fills an award box for the stage being paid out, keeps its button off until the animation calls
 * OnAppeared, and then lets the player take the award. GetAward subscribes to the promotion's
 * completion event before it asks for the award; the answer fires the hide trigger, and the
 * animation later calls Close, which destroys the box. Both boxes copy the stage in Init, so they
 * keep their look if the promotion moves on meanwhile.
 */
#include "game/features/rndquests/PromotionAwardWindows.h"

#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/TextTemplate.h"
#include "game/ui/IconsManager.h"

// Its template says when the window closes.
void RandomQuestAwardBehaviour::Init(PromotionPtr shown, BaseWindow& window, bool /*closeCutScene*/) {
  promotion = std::move(shown);
  promotionWindow = &window;
  stage = promotion->Stage;
  button->SetInteractable(false);
  // Child names count from 1 while stages count from 0: stage 2 fills prize_3, and its first award
  // goes to Count1 and Image1. Without that child the loop doesn't run at all.
  auto* prizes = prize->Child(fmt::format("prize_{}", stage + 1));
  auto& awards = DataBaseController::Instance().GetNonNullActionData(promotion->GetCurrentAward()).awards;
  for (size_t i = 0; prizes && i < awards.size(); ++i) {
    auto* count = prizes->Child(fmt::format("Count{}", i + 1));
    auto* image = prizes->Child(fmt::format("Image{}", i + 1));
    if (count) count->Find<Label>()->SetText("+" + GroupDigits(awards[i].count));
    if (image) IconsManager::SetResourceToIcon(image->Find<Image>(), awards[i]);
  }
  if (ShowsLayers()) ShowLayers();
}

void RandomQuestAwardBehaviour::ShowLayer(SceneObject& layer, const char* prefix, bool isShown) const {
  std::string wanted = fmt::format("{}_{}", prefix, stage + 1);
  // With isShown false even the wanted child is switched off, which empties the layer.
  for (auto& child : layer.Children()) child->SetActive(isShown && child->name == wanted);
}

void RandomQuestAwardBehaviour::ShowLayers() {
  ShowLayer(*back, "back", !appeared);
  ShowLayer(*prize, "prize", true);
  ShowLayer(*front, "front", !appeared);
  ShowLayer(*top, "top", !appeared);
}

void RandomQuestAwardBehaviour::OnLateUpdate() {
  // OnAppeared only sets a flag; it is this pass that then hides back, front and top and leaves
  // the prize.
  if (promotion && ShowsLayers()) ShowLayers();
}

void RandomQuestAwardBehaviour::OnAppeared() {
  appeared = true;
  animator->SetTrigger("rotate");
  button->SetInteractable(true);
}

void RandomQuestAwardBehaviour::GetAward() {
  waitingSpinner->SetWaiting(true);
  // While a request is running, another tap adds neither a second handler nor a second request.
  if (promotion->GettingAward) return;
  promotion->OnCompleteGettingAward.On(this, &RandomQuestAwardBehaviour::OnCompleteGettingAward);
  promotion->GetAward();
}

void RandomQuestAwardBehaviour::OnCompleteGettingAward() {
  animator->SetTrigger(HideTrigger());
  if (closesCutScene && promotionWindow) promotionWindow->Close();
}

void RandomQuestAwardBehaviour::Close() {
  if (!closesCutScene && promotionWindow) promotionWindow->Close();
  Object().Destroy();
}

void UniversalQuestChainPromotionAward::Init(PromotionPtr shown, BaseWindow& window) {
  promotion = std::move(shown);
  promotionWindow = &window;
  promotionStage = std::min(size_t(promotion->Stage), fronts.size() - 1);  // later ones look like the last
  okButton->SetInteractable(false);
  auto& awards = DataBaseController::Instance().GetNonNullActionData(promotion->GetCurrentAward()).awards;
  front->SetSprite(fronts.at(promotionStage));
  back->SetSprite(backs.at(promotionStage));
  top->SetSprite(tops.at(promotionStage));
  // The panel has to match the number of awards exactly: three awards need one whose DataCount is
  // 3. Without a match the error is reported and the box still starts, with no panel filled.
  auto panel = std::ranges::find(prizes, awards.size(), &AwardWindowPrize::DataCount);
  if (panel == prizes.end()) {
    Report::Error(fmt::format("{} shows no {} awards", Object().name, awards.size()));
  } else {
    panel->parent->SetActive(true);
    panel->Init(awards, promotionStage < stagesBigImage.size() ? stagesBigImage[promotionStage] : SpriteHandle());
  }
  StartTrigger("start");
}

void UniversalQuestChainPromotionAward::StartTrigger(const std::string& defName) {
  // With postfixes "_a" and "_b", stage 1 turns "start" into "start_b"; a stage beyond the list
  // uses the bare name.
  animator->SetTrigger(defName + (promotionStage < stagesTriggerPostfix.size() ? stagesTriggerPostfix[promotionStage] : ""));
}

void UniversalQuestChainPromotionAward::OnAppeared() {
  for (auto& image : {front, back, top}) image->Object().SetActive(false);
  StartTrigger("rotate");
  okButton->SetInteractable(true);
  okButton->OnClick.SetListener(this, &UniversalQuestChainPromotionAward::GetAward);
}

void UniversalQuestChainPromotionAward::GetAward() {
  waitingSpinner->SetWaiting(true);
  if (promotion->GettingAward) return;
  promotion->OnCompleteGettingAward.On(this, [this] { StartTrigger("hide"); });
  promotion->GetAward();
}

void UniversalQuestChainPromotionAward::Close() {
  if (promotionWindow) promotionWindow->Close();
  Object().Destroy();
}
