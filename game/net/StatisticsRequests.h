#pragma once
#include "game/net/Request.h"

enum class ClientEvent { no_active_quests, loading_tag, ufo_tutor_start, ufo_tutor_end, internet_reachability };
constexpr auto NamesOf(ClientEvent) {
  using enum ClientEvent;
  return Names<ClientEvent>({{"no_active_quests", no_active_quests}, {"loading_tag", loading_tag},
                             {"ufo_tutor_start", ufo_tutor_start}, {"ufo_tutor_end", ufo_tutor_end},
                             {"internet_reachability", internet_reachability}});
}

// It names the player itself, so it only travels in batches.
class ClientEventRequest : public Request {
 public:
  ClientEventRequest(int gameId, int level, ClientEvent event, const std::string& param)
      : Request(NetworkRequestStatistics::ClientEvent) {
    Add("game_id", gameId);
    Add("level", level);
    Add("name", NameOf(event));
    Add("param", param);
  }
};
