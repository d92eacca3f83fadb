/*
 * Sends the requests that bind the accounts of a conflict to one of the two cities, and gives back
 * routines that end when the answers are there.
 */
#include "game/features/social/SocialConflict.h"

#include <fmt/ranges.h>

#include "game/features/social/FriendCalls.h"

namespace {

RequestResult<> Attach(const ISocial& network, bool bindRemote, Json others) {
  RequestResult<> done;
  // An answer of whatever content ends the wait; what it says isn't looked at.
  auto onAnswer = [done](const Json::Object&) { done.OnResult(); };
  FriendCalls::AttachProfile(network.Social(), network.Id(), bindRemote, std::move(others), FriendCalls::OnAnswer::OfValues(onAnswer));
  return done;
}

}  // namespace

void SocialConflict::LogOut() {
  for (auto& network : Socials) network->LogOut();
}

Routine SocialConflict::AttachProfilesOurs() {
  std::vector<Pending> answers;
  // One request per account, sent without waiting for the one before.
  for (auto& network : Socials) answers.emplace_back(Attach(*network, false, nullptr));
  return AllOf(std::move(answers));
}

Routine SocialConflict::AttachProfilesTheirs() {
  Json::Array others;
  // A single request for the first account carries the others as pairs of network number and id,
  // or null if there are none. The first exists because the constructor puts it in.
  for (size_t i = 1; i < Socials.size(); ++i) others.push_back(Json::Array{int(Socials[i]->Social()), Socials[i]->Id()});
  std::vector<Pending> answers{Attach(*Socials.front(), true, others.empty() ? Json() : Json(std::move(others)))};
  return AllOf(std::move(answers));
}

std::string SocialConflict::ToString() const {
  std::vector<std::string> networks;
  for (auto& network : Socials) networks.push_back(fmt::format("{}:{}:{}", NameOf(network->Social()), network->Id(), network->Name()));
  return fmt::format("{}:[{}]", PlayerId, fmt::join(networks, ", "));
}
