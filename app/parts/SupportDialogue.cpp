/*
 * Puts a support sheet over the game when the simulated support is to be shown, and reports
 * through onClosed whether a letter was written. One operation serves both steps: the first Write
 * sends the letter and locks the field, the next one leaves, as the back key does at any time.
 */
#include "app/parts/SupportDialogue.h"

#include "engine/base/Trimmed.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/ui/WindowPlace.h"
#include "platform/CustomerSupport.h"

void SupportDialogue::Install() {
  ComponentClass::Register<SupportDialogue>("SupportDialogue")
      .Operation("Write", &SupportDialogue::Write)
      .Operation("Leave", &SupportDialogue::Leave);
  SimulatedSupport::show = [](bool hasAnswer, std::function<void(bool)> onClosed) {
    auto& sheet = Templates::Instantiate<SupportDialogue>("Practice/Support");
    sheet.Object().Child("Sheet")->transform.SetLocalScale(WindowPlace::ScaleOfPanels());
    sheet.text->SetAsLangKey(hasAnswer ? "#SUPPORT_ANSWER" : "#SUPPORT_WELCOME");
    sheet.onClosed = std::move(onClosed);
  };
}

void SupportDialogue::OnUpdate() {
  if (!Input::WasPressed(Key::Back)) return;
  Input::UseUp(Key::Back);
  Leave();
}

void SupportDialogue::Write() {
  if (hasWritten) return Leave();
  if (Trimmed(letter->GetText()).empty()) return letter->Activate();
  hasWritten = true;
  letter->SetInteractable(false);
  text->SetAsLangKey("#SUPPORT_SENT");
  button->SetAsLangKey("#SUPPORT_DONE");
}

void SupportDialogue::Leave() {
  Object().Destroy();
  // The callback is taken out before it is called, so a second Leave tells nobody.
  if (auto tell = std::exchange(onClosed, nullptr)) tell(hasWritten);
}
