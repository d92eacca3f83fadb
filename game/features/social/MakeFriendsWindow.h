#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/features/social/Friend.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseWindow.h"

// The card of one player, with a way to his city and to his friendship. It is opened with his id; the player's own works, too.
class MakeFriendsWindow : public DataWindow<int> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MakeFriendsWindow";

  using DataWindow::Init;
  void Init(int playerId) override;
  void Visit();
  void OnMakeFriends();  // what the large button says

  // A full address book keeps the request from the server. True if that was so and the player has been told.
  static bool TellIfFull(const Friend::RequestAnswer& answer);

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("avatar", avatar, Required);
    f("name", nameField, Required);
    f("city", cityNameField, Required);
    f("level", levelField, Required);
    f("description", descriptionField, Required);
    f("visit", visitButton, Required);
    f("makeFriends", makeFriendsButton, Required);
    f("makeFriendsLabel", makeFriendsLabel, Required);
    f("loader", loader, Required);
  }

 private:
  void Show(const std::string& name, const std::string& city, int level, std::shared_ptr<LoadableSprite> picture);
  void UpdateState();
  void Say(const std::string& text);
  void Offer(const std::string& labelKey, std::function<void()> onClick);
  Routine MakeFriendsRoutine(RequestResult<Friend::RequestAnswer> result);

  Ref<Friend> contact;
  bool isPlayer = false;
  std::function<void()> action;
  Ref<AvatarBehaviour> avatar;
  Ref<Label> nameField, cityNameField, levelField, descriptionField, makeFriendsLabel;
  Ref<Button> visitButton, makeFriendsButton;
  Ref<SceneObject> loader;
};
