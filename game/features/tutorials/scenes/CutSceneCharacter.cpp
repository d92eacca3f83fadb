/*
 * Brings one speaker of a dialogue on and off and lets him talk. ShowCharacterPhrase puts the
 * person in place, waits for his entrance through Play, reports that he is shown and then types
 * the text. Play sets a trigger and waits until the matching end event has written lastEnd.
 */
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/tutorials/scenes/GeneralCutSceneWindow.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

namespace {

// Indexed by AnimationsEvents, so the order here has to stay that of the enum.
constexpr const char* triggers[] = {"BubbleShow", "BubbleHide", "CharacterShow", "CharacterHide"};

}  // namespace

void CutSceneCharacter::SetPersonage(const std::string& personage) {
  if (std::exchange(CurrentPersonage, personage) == personage) return;
  auto* who = DataBaseController::Instance().charactersDB->GetCharacterData(personage);
  IconsManager::SetIconToImage(character.Get(), IconsManager::CHARACTERS_BIG_ICONS + (who ? who->questIcon : personage), false);
  nameText->SetText(who ? Localization::Loc(who->firstName) : "");
}

void CutSceneCharacter::StandBack() { Animator().Play(triggers[int(AnimationsEvents::CharacterHide)], 1); }

// An animation that has been cut off by the end of the window never ends, and nobody waits for it any more.
Routine CutSceneCharacter::Play(AnimationsEvents animation) {
  // The last end is forgotten before the trigger is set: with two BubbleHide in a row, the old one
  // would end the wait at once.
  lastEnd.reset();
  Animator().SetTrigger(triggers[int(animation)]);
  while (lastEnd != animation) co_await NextFrame();
}

Routine CutSceneCharacter::ShowCharacterPhrase(CutSceneData::CutScenePhrase phrase, bool showBubble, bool showCharacter,
                                               RequestResult<> request, std::function<void()> onShown) {
  // The old words go first, or they would come up again with the bubble.
  text->SetText("");
  if (showCharacter) SetPersonage(phrase.Personage);
  if (showCharacter || showBubble) {
    Object().SetAsLastSibling();  // who speaks stands in front
    Routine coming = Play(showCharacter ? AnimationsEvents::CharacterShow : AnimationsEvents::BubbleShow);
    co_await std::move(coming);
  }
  onShown();
  Routine typing = Utils::ShowTextRoutine(text, Localization::Loc(phrase.LocKey), GeneralCutSceneWindow::ONE_LETTER_TIME, request, {});
  co_await std::move(typing);
}
