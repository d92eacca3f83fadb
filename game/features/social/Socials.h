#pragma once
#include "engine/base/Describe.h"

// The networks in which a player may have an account. Their numbers travel to the server.
enum class Socials { Facebook, GameCenter, GooglePlayGameServices, Default };  // the last one is the game's own network
constexpr auto NamesOf(Socials) {
  using enum Socials;
  return Names<Socials>(
      {{"Facebook", Facebook}, {"GameCenter", GameCenter}, {"GooglePlayGameServices", GooglePlayGameServices}, {"Default", Default}});
}

enum class SocialStatus { None, LoggingIn, LoggedIn };
