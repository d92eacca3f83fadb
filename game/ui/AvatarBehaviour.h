#pragma once
#include "engine/ui/Image.h"
#include "game/assets/LoadableSprite.h"

// Shows the picture of a player, wherever one is seen. It stands on an image; `Parts/Avatar` has one in its `Icon`.
//
//   avatar->SetAvatar(contact.Avatar);
class AvatarBehaviour : public Component {
 public:
  void SetAvatar(std::shared_ptr<LoadableSprite> to);  // without a picture, the one before stays
  void OnEnable() override;

  template <class Fields>
  void Describe(Fields&) {}

 private:
  Routine LoadAvatarRoutine();

  std::shared_ptr<LoadableSprite> avatar;
};
