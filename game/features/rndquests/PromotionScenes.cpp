#include "game/features/rndquests/PromotionScenes.h"

#include "engine/input/Input.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AnimationWaits.h"
#include "game/config/ActionData.h"
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/ui/IconsManager.h"

using enum PromotionStatus;

// ---- A story

void CutSceneWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::move(shown);
  SetFrame(0);
}

void CutSceneWindow::SetFrame(int index) {
  if (index < 0 || index >= int(frames.size())) return;
  auto& frame = frames[size_t(index)];
  auto* character = DataBaseController::Instance().charactersDB->GetCharacterData(frame.CharacterId);
  if (!character) return;
  currentFrameIndex = index;
  IconsManager::SetIconToImage(personageImage.Get(), IconsManager::CHARACTERS_BIG_ICONS + frame.CharacterId, false);
  nameTextField->SetAsLangKey(character->firstName);
  messageTextField->SetAsLangKey(frame.MessageLocTag);
  bubbleAnimator->SetBool("show", true);
}

void CutSceneWindow::OnUpdate() {
  if (Input::WasPressed() && State() == WindowState::Opened) OnClickNext();
}

void CutSceneWindow::OnClickNext() {
  if (!currentFrameIndex) return;
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
  if (frames[size_t(*currentFrameIndex)].GoToNextFrame) Start(ChangeFrameTo(*currentFrameIndex + 1));
  else OnCloseLastFrame();
}

Routine CutSceneWindow::ChangeFrameTo(int index) {
  currentFrameIndex.reset();
  bubbleAnimator->SetBool("show", false);
  Routine played = PlayedThrough(bubbleAnimator);
  co_await std::move(played);
  if (IsOpeningOrOpened()) SetFrame(index);
}

void StaticCutSceneWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::move(shown);
}

// ---- Two at a table

void ThanksgivingWindow::SetImage(const Images& images, int number) {
  for (size_t i = 0; i < images.size(); ++i) images[i]->SetActive(int(i) == number);
}

void ThanksgivingWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::move(shown);
  int stage = promotion->Stage;
  SetImage(characterLeftImage, IsBeforeTheStart() ? stage : stage + 1);
  SetImage(characterRightImage, IsBeforeTheStart() ? -1 : stage);
  SetImage(tableImage, stage);
  if (IsBeforeTheStart()) characterLeftText->SetAsLangKey("#MOBILE_HARVEST_FEAST_SCENE_1");
  else characterRightText->SetAsLangKey(fmt::format("#MOBILE_HARVEST_FEAST_REWARD_{}", stage + 1));
  animator->Object().Find<ThanksgivingWindowAnimatorHelper>()->OnEnd.On(this, &ThanksgivingWindow::CloseWindow);
  animator->SetTrigger(IsBeforeTheStart() ? "start" : "guest");
  ++clickNumber;
}

void ThanksgivingWindow::OnClick() {
  if (IsPlaying()) return;
  if (!IsBeforeTheStart()) {
    animator->SetTrigger("guestClose");
  } else if (clickNumber == 1) {
    SetImage(characterLeftImage, 0);
    SetImage(tableImage, 0);
    SetImage(characterRightImage, -1);
    characterLeftText->SetAsLangKey("#MOBILE_HARVEST_FEAST_SCENE_2");
    animator->SetTrigger("table");
  } else {
    animator->SetTrigger("tableClose");
  }
  ++clickNumber;
}

void ThanksgivingWindow::CloseWindow() {
  if (IsBeforeTheStart()) {
    promotion->ShowWindow();
    return Close();
  }
  auto* box = ResourcesManager::Instance()->InstantiateTemplate<RandomQuestAwardBehaviour>(AWARD_PATH, &Object());
  box->Init(promotion, *this, false);
}

// ---- The box of a stage

void RandomQuestAwardBehaviour::Init(PromotionPtr shown, BaseWindow& window, bool closeCutScene) {
  promotion = std::move(shown);
  promotionWindow = &window;
  closesCutScene = closeCutScene;
  stage = promotion->Stage;
  button->SetInteractable(false);
  auto* prizes = prize->Child(fmt::format("prize_{}", stage + 1));
  auto& awards = DataBaseController::Instance().GetNonNullActionData(promotion->GetCurrentAward()).awards;
  for (size_t i = 0; prizes && i < awards.size(); ++i) {
    auto* count = prizes->Child(fmt::format("Count{}", i + 1));
    auto* image = prizes->Child(fmt::format("Image{}", i + 1));
    if (count) count->Find<Label>()->SetText(fmt::format("+{}", awards[i].count));
    if (image) IconsManager::SetResourceToIcon(image->Find<Image>(), awards[i]);
  }
  if (ShowsLayers()) ShowLayers();
}

void RandomQuestAwardBehaviour::ShowLayer(SceneObject& layer, const char* prefix, bool isShown) const {
  std::string wanted = fmt::format("{}_{}", prefix, stage + 1);
  for (auto& child : layer.Children()) child->SetActive(isShown && child->name == wanted);
}

void RandomQuestAwardBehaviour::ShowLayers() {
  ShowLayer(*back, "back", !appeared);
  ShowLayer(*prize, "prize", true);
  ShowLayer(*front, "front", !appeared);
  ShowLayer(*top, "top", !appeared);
}

void RandomQuestAwardBehaviour::OnLateUpdate() {
  if (promotion && ShowsLayers()) ShowLayers();
}

void RandomQuestAwardBehaviour::OnAppeared() {
  appeared = true;
  animator->SetTrigger("rotate");
  button->SetInteractable(true);
}

void RandomQuestAwardBehaviour::GetAward() {
  waitingSpinner->SetWaiting(true);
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

void NewYearAwardAnimationHelper::Init(PromotionPtr shown, BaseWindow& window, bool closeCutScene) {
  RandomQuestAwardBehaviour::Init(std::move(shown), window, closeCutScene);
  animator->SetTrigger(IsFinal() ? "startFinal" : "start");
}

void RandomQuestAwardWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  awardManager->Init(std::move(shown), *this, false);
}

void UniversalQuestChainPromotionAward::Init(PromotionPtr shown, BaseWindow& window) {
  promotion = std::move(shown);
  promotionWindow = &window;
  promotionStage = size_t(promotion->Stage);
  okButton->SetInteractable(false);
  auto& awards = DataBaseController::Instance().GetNonNullActionData(promotion->GetCurrentAward()).awards;
  front->SetSprite(fronts.at(promotionStage));
  back->SetSprite(backs.at(promotionStage));
  top->SetSprite(tops.at(promotionStage));
  auto panel = std::ranges::find(prizes, awards.size(), &AwardWindowPrize::DataCount);
  if (panel == prizes.end()) return Report::Error(fmt::format("{} shows no {} awards", Object().name, awards.size()));
  panel->parent->SetActive(true);
  panel->Init(awards, promotionStage < stagesBigImage.size() ? stagesBigImage[promotionStage] : SpriteHandle());
  StartTrigger("start");
}

void UniversalQuestChainPromotionAward::StartTrigger(const std::string& defName) {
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

void UniversalQuestAwardWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  awardManager->Init(std::move(shown), *this);
}
