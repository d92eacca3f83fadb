/*
 * Puts the assistant on the screen and takes him away again. Create picks a template, fits it to
 * the screen and calls Init, which switches the parts on or off as the data says. A film also
 * hides the HUD and moves the upper bar out of this element, and Dispose has to undo both. The
 * buttons only call TutorialController, which in turn shows, hides and disposes of the element.
 */
#include "game/features/tutorials/TutorialAssistElement.h"

#include "engine/ui/CanvasGroup.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/HudBase.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

TutorialAssistElement& TutorialAssistElement::Create(const std::shared_ptr<TutorialAssistData>& data) {
  bool isStickerbook = data->AssistDataType == AssistDataType::Stickerbook;
  auto path = (isStickerbook ? TEMPLATE_PATH_STICKERBOOK : TEMPLATE_PATH) + std::string(NameOf(data->PositionType));
  // The upright variant is optional; without one the plain template serves both ways of holding
  // the screen.
  if (WindowPlace::IsUpright() && ResourcesManager::Instance()->IsAssetExist(path + "Upright")) path += "Upright";
  auto& root = UIController::Instance()->UI();
  auto& element = *ResourcesManager::Instance()->InstantiateTemplate<TutorialAssistElement>(path, &root.Object());
  auto fit = [&root, frame = &RectTransform::Of(element.Object()), words = &RectTransform::Of(*element.popup)] {
    // The offset counts on both sides. Words 600 wide and 100 off the middle need 800, so a root
    // 720 wide limits the scale to 0.9.
    float width = words->Size().x + 2 * std::abs(words->AnchoredPosition().x);
    WindowPlace::Enlarge(*frame, std::min(WindowPlace::ScaleOfPanels(), root.Size().x / width));
  };
  fit();
  root.OnResized.On(&element, fit);  // the player may turn the screen while he reads
  element.Init(data);
  return element;
}

void TutorialAssistElement::Init(std::shared_ptr<TutorialAssistData> assistData) {
  data = std::move(assistData);
  animator = Object().Find<AnimationStates>();
  gradient->SetActive(data->ShowPopup && !data->ShowShutters);
  topShutter->SetActive(false);
  tapToContinueText->SetActive(false);
  bottomShutter->SetActive(data->ShowShutters);
  popup->SetActive(data->ShowPopup);
  if (data->ShowShutters) BeginFilm();
  if (data->ShowPopup) ShowPopup();
  Show(true);
}

void TutorialAssistElement::ShowPopup() {
  std::string portrait = data->Portrait.empty() ? "mayor" : data->Portrait;
  IconsManager::SetIconToImage(image.Get(), IconsManager::CHARACTERS_BIG_ICONS + portrait, false);
  // The name's key is in capitals, so "mayor" becomes "#CHARACTER_MAYOR".
  std::string nameKey = "#CHARACTER_" + portrait;
  std::ranges::transform(nameKey, nameKey.begin(), [](unsigned char letter) { return std::toupper(letter); });
  capture->SetAsLangKey(nameKey);
  desc->SetAsFunc(data->DescFunc);
  SkipTutorialButton->Object().SetActive(data->SkipTutorialEnabled);
  SkipTutorialButton->OnClick.On(this, &TutorialAssistElement::OnSkipClick);
  SkipStepButton->Object().SetActive(data->SkipStepEnabled);
  SkipStepButton->OnClick.On(this, [] { TutorialController::Instance()->FinishCurrentStep(); });
}

// Passing true runs the script's Skip before its End. The button on the film's bar ends the script
// without Skip.
void TutorialAssistElement::OnSkipClick() { TutorialController::Instance()->EndCurrentTutorial(true); }

// Only the two bars and the city are left.
void TutorialAssistElement::BeginFilm() {
  SetHudActive(false);
  auto* above = UIController::Instance()->UI().Object().Parent();
  topShutter->SetActive(true);
  // Must be read before the bar moves, or Dispose couldn't put it back under this element.
  shutterParent = topShutter->Parent();
  topShutter->SetParent(above);
  topShutter->SetAsFirstSibling();
  shutterSkipTutorialButton->Object().SetActive(data->ShowShuttersSkipTutorial);
  shutterSkipTutorialButton->OnClick.On(this, [] { TutorialController::Instance()->EndCurrentTutorial(); });
}

void TutorialAssistElement::SetHudActive(bool to) {
  auto ui = UIController::Instance();
  // Dispose also runs from OnDestroy, when the UI may already be gone.
  if (!ui) return;
  if (ui->Hud()) ui->Hud()->Object().SetActive(to);
  // Unseen, but not switched off: what flies out of the city would stop in the air.
  ui->OverMap().Object().GetOrAdd<CanvasGroup>().SetVisible(to);
}

void TutorialAssistElement::Dispose() {
  // DestroyAssist calls this and then destroys the object, whose OnDestroy calls it again; the
  // flag makes the second call do nothing. Only a film has hidden anything.
  if (std::exchange(disposed, true) || !data || !data->ShowShutters) return;
  SetHudActive(true);
  if (topShutter && shutterParent) topShutter->SetParent(shutterParent.Get());
}

void TutorialAssistElement::Show(bool show) {
  if (animator) animator->SetBool("show", show);
}

void TutorialAssistElement::OnLateUpdate() {
  auto* siblings = Object().Parent();
  // Moves only when something else has become the last child.
  if (siblings && siblings->Children().back().get() != &Object()) Object().SetAsLastSibling();
}
