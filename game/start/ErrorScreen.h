#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "game/base/NetStatus.h"

// Tells the player why the session has ended, and offers a way on. It outlives the main scene and ends with its reload button.
//
//   ErrorScreen::Builder().Title("Oops!").Description("...").Image(status).Build();
class ErrorScreen : public Component {
 public:
  class Builder {
   public:
    Builder();  // with the general title, picture and reload button; hidden until Build()

    Builder& Title(const std::string& text);
    Builder& Description(const std::string& text);
    Builder& PlayerId(const std::string& id);
    Builder& LoadTag(const std::string& tag);
    Builder& DebugInformation(const std::string& text);  // for developers only
    Builder& Image(NetStatus status);
    Builder& ReloadButton(const std::string& text);
    Builder& ContactUsButton();
    ErrorScreen& Build();

   private:
    ErrorScreen& window;
  };

  void Reload();
  void ContactUs();

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("title", title, Required);
    f("description", description, Required);
    f("debugDescription", debugDescription, Required);
    f("greenOkButton", greenOkButton, Required);
    f("blueOkButton", blueOkButton, Required);
    f("disconnectImage", disconnectImage, Required);
    f("systemErrorImage", systemErrorImage, Required);
    f("invalidSessionImage", invalidSessionImage, Required);
    f("downloadErrorImage", downloadErrorImage, Required);
    f("bannedImage", bannedImage, Required);
    f("preloaderPlaceHolder", preloaderPlaceHolder, Required);
    f("playerId", playerId, Required);
    f("loadTag", loadTag, Required);
  }

 private:
  static void SetButton(Button& button, const std::string& text);

  Ref<Label> title, description, playerId, loadTag;
  Ref<InputField> debugDescription;
  Ref<Button> greenOkButton, blueOkButton;
  Ref<SceneObject> disconnectImage, systemErrorImage, invalidSessionImage, downloadErrorImage, bannedImage;
  Ref<SceneObject> preloaderPlaceHolder;
};
