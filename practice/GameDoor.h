#pragma once
#include <functional>
#include <optional>

#include "practice/Methods.h"
#include "practice/Players.h"
#include "practice/Web.h"

namespace practice {

class Tables;

// Where the game's calls come in. It checks the signature, the session and the count of the messages, and carries out each
// call, alone or in a batch. A message counts as a whole: if one call of it is refused, none of it has happened.
class GameDoor {
 public:
  using Print = std::function<void(const std::string&)>;

  GameDoor(std::string key, Players& players, const Tables& tables, Print print, bool forgives)
      : forgives(forgives), key(std::move(key)), players(players), tables(tables), print(std::move(print)) {}

  WebReply Answer(const WebRequest& request);

  // What the server adds to the profile when a session begins.
  std::function<void(Json::Object& answer)> onInitialize;
  // What a player hears without asking.
  std::function<void(int playerId, const Json& message)> onPush;

  void LetTimePass();                      // whatever has become due happens to those who have a session
  void Order(const std::string& command);  // to whoever has come last; the features know the words

  // What befalls the next message:
  std::optional<int> nextCode;          // a refusal with this code
  std::optional<std::string> nextBody;  // this answer, whatever was asked
  bool signsBadly = false;              // a wrong signature on the answer

  std::optional<std::string> refused;  // each call whose method has this in its name is refused
  bool forgives;                       // whoever was refused at the last start is let in now

 private:
  struct Session {
    std::string sid;
    int lastIndex = 0;
    int64_t begin = 0;  // Unix seconds
  };

  Json::Object Handle(const WebRequest& request);
  Json::Object Open(Json::Object data);
  Json::Object Serve(const std::string& action, Json::Object data);
  Json::Object AsAWhole(const std::string& platformId, const Session& session, const std::function<Json::Object(Player&)>& work);
  Json::Object Batch(Json::Object data, Session& session, Player& player);
  Json::Object Call(Json::Object data, Player& player);
  Json::Object CallOrPassOver(Json::Object data, const Session& session, Player& player);
  void NoteTrouble(const Session& session, const std::string& platformId);
  bool IsStarting(const Session& session) const;
  void Happen(const std::string& platformId, const std::function<bool(Books&)>& deed);
  void TellPushes(int playerId);
  Session& FindSession(const std::string& platformId, Json::Object& data);

  std::string key;
  Players& players;
  const Tables& tables;
  Print print;
  Methods methods;
  std::map<std::string, Session> sessions;  // by platform id
  std::string newest;                       // of them
  std::vector<Json> pushes;                 // go out as soon as all that a message asks is booked
  int64_t second = 0;                       // of the last look at what is due
};

}  // namespace practice
