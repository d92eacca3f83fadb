/*
 * Plays the story scenes of a promotion: sentences in a bubble, a scene left by a button, and two
 * at a table. In the bubble story a tap goes through OnClickNext() and ChangeFrameTo() to
 * SetFrame(), and currentFrameIndex is empty in between, which shuts out further taps. At the
 * table a tap starts an animation, whose end calls CloseWindow() to lead on to the promotion or
 * its award.
 */
#include "game/features/rndquests/PromotionScenes.h"

#include "engine/input/Input.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AnimationWaits.h"
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/features/rndquests/PromotionAwardWindows.h"
#include "game/ui/IconsManager.h"

using enum PromotionStatus;

void CutSceneWindow::Init(PromotionPtr shown) {
  promotion = std::move(shown);
  Init();
}

void CutSceneWindow::Init(PromotionCutSceneData data) {
  promotion = data.promotion;
  initFrameIndex = data.FrameIndex;
  // The index has to be set by now, as Begin() reads it during this call.
  Init();
}

void CutSceneWindow::Init() {
  BaseWindow::Init();
  Begin();
}

// Nothing else leads out of a story: what can't be shown is passed over.
void CutSceneWindow::SetFrame(int index) {
  // Stepping over unknown characters ends here too: if nobody is found for the last of three
  // frames, SetFrame(3) closes the story.
  if (index < 0 || index >= int(frames.size())) return OnCloseLastFrame();
  auto& frame = frames[size_t(index)];
  auto* character = DataBaseController::Instance().charactersDB->GetCharacterData(frame.CharacterId);
  if (!character) return SetFrame(index + 1);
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
  // Emptied before the wait, so a second tap can't start another change. The window may close
  // meanwhile, hence the check after it.
  currentFrameIndex.reset();
  bubbleAnimator->SetBool("show", false);
  Routine played = PlayedThrough(bubbleAnimator);
  co_await std::move(played);
  if (IsOpeningOrOpened()) SetFrame(index);
}

void CinemaCarCutSceneWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  // Null if the promotion is no chain; the button then only closes the scene.
  promotion = std::dynamic_pointer_cast<RandomQuestChainPromotion>(shown);
}

void CinemaCarCutSceneWindow::ClickHandler() {
  Close();
  if (promotion) promotion->ShowWindow();
}

// A number that is no place in the list, such as -1, hides them all.
void ThanksgivingWindow::SetImage(const Images& images, int number) {
  for (size_t i = 0; i < images.size(); ++i) images[i]->SetActive(int(i) == number);
}

void ThanksgivingWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::move(shown);
  // With Stage 2, the scene before the start shows left 2, table 2 and nobody on the right. After
  // a stage it is left 3, right 2, table 2 and the text REWARD_3.
  int stage = promotion->Stage;
  SetImage(characterLeftImage, IsBeforeTheStart() ? stage : stage + 1);
  SetImage(characterRightImage, IsBeforeTheStart() ? -1 : stage);
  SetImage(tableImage, stage);
  if (IsBeforeTheStart()) characterLeftText->SetAsLangKey("#MOBILE_HARVEST_FEAST_SCENE_1");
  else characterRightText->SetAsLangKey(fmt::format("#MOBILE_HARVEST_FEAST_REWARD_{}", stage + 1));
  animator->Object().Find<ThanksgivingWindowAnimatorHelper>()->OnEnd.On(this, &ThanksgivingWindow::CloseWindow);
  animator->SetTrigger(IsBeforeTheStart() ? "start" : "guest");
  // The first sentence counts as a step, so the first tap finds 1 here and the second finds 2,
  // which closes the table.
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
