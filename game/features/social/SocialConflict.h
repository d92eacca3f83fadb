#pragma once
#include "game/features/social/ISocial.h"

// An account that belongs to another city already, so that the player has to choose one of the two.
class SocialConflict {
 public:
  SocialConflict(int playerId, Json::Object profile, std::shared_ptr<ISocial> network)
      : PlayerId(playerId), ProfileData(std::move(profile)), Socials{std::move(network)} {}

  const int PlayerId;                             // of the other city
  const Json::Object ProfileData;                 // that city: name, level, money and so on, as the server tells it
  std::vector<std::shared_ptr<ISocial>> Socials;  // all that lead there; the first one has found it

  bool IsOf(::Socials network) const { return std::ranges::find(Socials, network, &ISocial::Social) != Socials.end(); }
  void Merge(const SocialConflict& other) { Socials.insert(Socials.end(), other.Socials.begin(), other.Socials.end()); }
  void LogOut();  // of the networks, on this device

  // Which city the accounts shall lead to from now on: the one on this device, or the other one.
  Routine AttachProfilesOurs();
  Routine AttachProfilesTheirs();

  std::string ToString() const;
};

enum class PlayerDecision { Left, Right, Nothing };

// What the windows are opened with that ask about an account. They answer once, also when they are closed.
struct ChooseProfileData {
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ChooseProfile/ProfileWindow";

  std::shared_ptr<const SocialConflict> Conflict;
  std::function<void(PlayerDecision)> OnResult;  // left: the city on this device
};
struct ChooseAvatarData {
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ChooseAvatarWindow";

  std::shared_ptr<ISocial> Network;
  std::function<void(PlayerDecision)> OnResult;  // left: the face that the player has, right: the one from the network
};
