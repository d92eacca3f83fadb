/*
 * Runs the panel as a cycle of Open, OnOpened, Close and OnClosed. Open and Close start the
 * movement and lock what was just pressed; the other two, registered as operations for the
 * animation to call, unlock what may be pressed next. Without those calls the panel stays locked.
 */
#include "game/unused/SearchPanel.h"

#include "game/base/AtStart.h"

void SearchPanel::OnCreate() {
  openButton->OnClick.On(this, &SearchPanel::Open);
  closeButton->OnClick.On(this, &SearchPanel::Close);
  sound.emplace(*field);
}

void SearchPanel::Open() {
  animator->SetBool("opened", true);
  openButton->SetInteractable(false);
}

void SearchPanel::OnOpened() {
  field->SetInteractable(true);
  closeButton->SetInteractable(true);
}

void SearchPanel::Close() {
  animator->SetBool("opened", false);
  closeButton->SetInteractable(false);
  field->SetInteractable(false);
  field->SetText("");
}

void SearchPanel::OnClosed() { openButton->SetInteractable(true); }

static const AtStart components([] {
  ComponentClass::Register<SearchPanel>("SearchPanel")
      .Operation("OnOpened", &SearchPanel::OnOpened)
      .Operation("OnClosed", &SearchPanel::OnClosed);
});
