/*
 * Plays a dialogue phrase by phrase between two speakers. Once the window is open, StartDialog
 * starts ShowPhrase for each phrase and waits for its request, which is answered by a tap through
 * Next or by the pause at the end of ShowPhrase. After the last phrase it closes the window, and
 * that closes the scene too.
 */
#include "game/features/tutorials/scenes/GeneralCutSceneWindow.h"

#include "game/config/Localization.h"

void GeneralCutSceneWindow::Init(CutScene* scene) {
  BaseWindow::Init();
  phrases = scene->Phrases;
  OnOpened.On(this, [this] { Start(StartDialog()); });
  NextButton->OnClick.On(this, &GeneralCutSceneWindow::Next);
  NextButton->Object().SetActive(false);
  SkipButton->OnClick.On(this, [this] { Close(); });
  OnStartClose.On(scene, [scene] { scene->Close(); });

  auto& first = phrases.front();
  characterLeft->SetPersonage(first.Personage);
  auto right = std::ranges::find(phrases, false, &Phrase::LeftSide);
  onlyOneSide = right == phrases.end();
  characterRight->Object().SetActive(!onlyOneSide);
  if (onlyOneSide) return;
  characterRight->SetPersonage(right->Personage);
  auto& listener = first.LeftSide ? characterRight : characterLeft;
  listener->StandBack();
  (first.LeftSide ? characterLeft : characterRight)->Object().SetAsLastSibling();
}

Routine GeneralCutSceneWindow::StartDialog() {
  for (size_t i = 0; i < phrases.size(); ++i) {
    auto& phrase = phrases[i];
    // Each phrase gets a request of its own. After a tap the earlier ShowPhrase may still be in
    // its pause, and with its own request it can't cut the next phrase short.
    currentRoutineResult = {};
    Start(ShowPhrase(i, currentRoutineResult));
    while (!currentRoutineResult.Done()) co_await NextFrame();
    NextButton->Object().SetActive(false);

    auto* next = i + 1 < phrases.size() ? &phrases[i + 1] : nullptr;
    // Speaker A twice and then B: after the first phrase only the bubble goes, after the second A
    // leaves as well.
    bool staysInFront = !next || (next->LeftSide == phrase.LeftSide && next->Personage == phrase.Personage);
    Routine leaving = staysInFront ? SpeakerOf(phrase).Hide() : SpeakerOf(phrase).HidePersonage();
    co_await std::move(leaving);
  }
  Close();
}

// Without a tap the next phrase comes after a pause, which is longer after a long one.
Routine GeneralCutSceneWindow::ShowPhrase(size_t number, RequestResult<> request) {
  auto& phrase = phrases[number];
  auto* before = number > 0 ? &phrases[number - 1] : nullptr;
  bool isSameSide = before && before->LeftSide == phrase.LeftSide;
  // The opening phrase gets neither animation, since Init has already put its speaker in place.
  bool showCharacter = before && (!isSameSide || before->Personage != phrase.Personage);
  auto onShown = [this] { NextButton->Object().SetActive(true); };
  Routine speaking = SpeakerOf(phrase).ShowCharacterPhrase(phrase, isSameSide, showCharacter, request, onShown);
  co_await std::move(speaking);
  double readingOneLetter = HasNoSpaces(Localization::CurrentLanguage()) ? 0.12 : 0.06;  // a Japanese one says more
  // At 0.06 a letter, 50 letters make 3 seconds and get the least of 4, while 100 get 6.
  co_await Seconds(std::max<double>(DEF_DURATION, readingOneLetter * double(SpeakerOf(phrase).Letters())));
  if (!request.Done()) request.OnResult({});
}

void GeneralCutSceneWindow::Next() {
  if (!currentRoutineResult.Done()) currentRoutineResult.OnResult({});
}
