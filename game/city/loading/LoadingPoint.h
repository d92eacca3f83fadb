#pragma once

// The kinds of loading screens, and the stages that move their bar.
enum class LoaderType { LoadGame, ToFriend, Home };

enum class LoadingPoint {
  LoadFriendStart,
  MainController1,
  MainController2,
  BundlesForProfile,
  Background,
  BundlesForEntities,
  VisibleEntity,
  InvisibleEntity,
  EditModeEntity,
  MainController3,
  None
};
