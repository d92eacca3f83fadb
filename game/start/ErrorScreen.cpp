/*
 * Builds and runs the window shown when a session ends. The Builder creates it from a prefab,
 * hides it, fills it step by step and shows it in Build. OnCreate hides the optional parts, and
 * each Builder method turns its own part on, so OnCreate has to have run before them or it would
 * hide them again. The green button destroys the window and loads the main scene; the blue one
 * opens the support conversation.
 */
#include "game/start/ErrorScreen.h"

#include "engine/scene/Template.h"
#include "game/base/BuildConfig.h"
#include "game/base/ISupport.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/start/StartController.h"

void ErrorScreen::OnCreate() {
  Object().SurviveLoads();
  Templates::Instantiate("Prefabs/UI/Loaders/content/Preloader", preloaderPlaceHolder.Get());
  for (Component* hidden : std::initializer_list<Component*>{&*greenOkButton, &*blueOkButton, &*playerId, &*loadTag, &*debugDescription}) {
    hidden->Object().SetActive(false);
  }
  MainController::SetScreenSleepEnabled(true);
}

void ErrorScreen::Reload() {
  // The window survives scene loads, so it would stay over the new scene if it weren't destroyed
  // here.
  Object().Destroy();
  StartController::Instance()->LoadMainScene();
}

void ErrorScreen::SetButton(Button& button, const std::string& text) {
  button.Object().SetActive(true);
  button.Object().FindInChildren<Label>()->SetText(text);
}

void ErrorScreen::ContactUs() { ISupport::Current().OnShowConversationClick(); }

// The result of Find is dereferenced at once, so the prefab must hold an ErrorScreen. The title
// and button set below are defaults that later calls overwrite; the pictures stay as the prefab
// has them until Image is called.
ErrorScreen::Builder::Builder() : window(*Templates::Instantiate("Prefabs/UI/ErrorScreen").Find<ErrorScreen>()) {
  window.Object().SetActive(false);
  Title(Localization::Loc("#OOPS_HEADER"));
  ReloadButton(Localization::Loc("#OOPS_RELOAD_BUTTON"));
}

ErrorScreen::Builder& ErrorScreen::Builder::Title(const std::string& text) {
  window.title->SetText(text);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::Description(const std::string& text) {
  window.description->SetText(text);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::PlayerId(const std::string& id) {
  window.playerId->Object().SetActive(true);
  window.playerId->SetText("ID: " + id);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::LoadTag(const std::string& tag) {
  window.loadTag->Object().SetActive(true);
  window.loadTag->SetText(tag);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::DebugInformation(const std::string& text) {
  // Returns the builder even in a release build, so a chain of calls needs no condition of its
  // own.
  if (!BuildConfig::IsDebug) return *this;
  window.debugDescription->Object().SetActive(true);
  window.debugDescription->SetText(text);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::Image(NetStatus status) {
  using enum NetStatus;
  std::pair<Ref<SceneObject>, std::vector<NetStatus>> images[] = {{window.invalidSessionImage, {ErrorSession}},
                                                                  {window.bannedImage, {Banned}},
                                                                  {window.disconnectImage, {Disconnect, InitFail}},
                                                                  {window.downloadErrorImage, {DownloadError}}};
  bool isFound = false;
  // Every picture is set on or off, so a second call fully replaces the first. Disconnect and
  // InitFail share one picture; UnknownError is in no list, so isFound stays false and the system
  // error picture shows.
  for (auto& [image, statuses] : images) {
    bool fits = std::ranges::find(statuses, status) != statuses.end();
    image->SetActive(fits);
    isFound |= fits;
  }
  window.systemErrorImage->SetActive(!isFound);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::ReloadButton(const std::string& text) {
  SetButton(*window.greenOkButton, text);
  window.greenOkButton->OnClick.SetListener(&window, &ErrorScreen::Reload);
  return *this;
}

ErrorScreen::Builder& ErrorScreen::Builder::ContactUsButton() {
  SetButton(*window.blueOkButton, Localization::Loc("#MOBILE_CONTACT_US"));
  window.blueOkButton->OnClick.SetListener(&window, &ErrorScreen::ContactUs);
  return *this;
}

ErrorScreen& ErrorScreen::Builder::Build() {
  // A window whose Build is never called stays hidden, yet lives on through scene loads.
  window.Object().SetActive(true);
  return window;
}
