/*
 * Declares the window for a completed quest and the data it is opened with. Callers go through
 * AddWindowToQueue; Init keeps the data and OnClose runs the callback in it.
 */
#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Image.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseWindow.h"

struct QuestCompleteWindowData {
  int questId = 0;
  // QuestManager gives the awards and looks for new quests in this callback, so both wait until it
  // has run.
  Callback<> onClose;
};

// Thanks the player and shows what he gets. That arrives when the window closes.
class QuestCompleteWindow : public DataWindow<QuestCompleteWindowData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/QuestCompleteWindow/QuestCompleteWindow";
  using Data = QuestCompleteWindowData;

  // Returns before the window is seen. What depends on the player having seen it belongs in
  // onClose, not after the call.
  static void AddWindowToQueue(const Data& data);

  void Init(Data given) override;
  // Uses the data that Init has stored, so Init has to come first.
  void OnClose() override { data.onClose(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("personage", personageImage, Required);
    f("name", questNameTextField, Required);
    f("text", questCompleteTextField, Required);
    f("awards", awardsLayout, Required);
    f("closeButton", closeButton, Required);
    f("buildButton", buildButton, Required);
    f("buildText", buildButtonTextFiled, Required);
  }

 private:
  Data data;
  Ref<Image> personageImage;
  Ref<LocalizationComponent> questNameTextField, questCompleteTextField, buildButtonTextFiled;
  Ref<SceneObject> awardsLayout;
  Ref<Button> closeButton, buildButton;
};
