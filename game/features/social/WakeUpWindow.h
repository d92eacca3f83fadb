#pragma once
#include "engine/ui/Label.h"
#include "game/features/social/Friend.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseWindow.h"

// Asks whether to call friends who have been away for long: one by his name, or all of them.
class WakeUpWindow : public DataWindow<std::vector<Ref<Friend>>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/FriendWakeUp/FriendWakeUpWindow";

  using DataWindow::Init;
  void Init(Data given) override;
  void Call();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("text", text, Required);
    f("reward", reward, Required);
    f("layout", layout, Required);
    f("avatar", avatar, Required);
    f("avatarPanel", avatarPanel, Required);
  }

 private:
  Data friends;
  Ref<Label> title, text, reward;
  Ref<SceneObject> layout, avatarPanel;
  Ref<AvatarBehaviour> avatar;
};
