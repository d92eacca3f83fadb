/*
 * Takes a signed message through to the methods and signs what comes back. Answer turns refusals
 * into an "exception", Handle sorts out what needs no session, and Serve and Open run the rest
 * inside AsAWhole, which saves the player or puts him back as he was. Pushes gather in one list
 * meanwhile and are told only after saving. LetTimePass and Order change players without a
 * message, by way of Happen.
 */
#include "practice/GameDoor.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

#include "engine/base/Digest.h"
#include "engine/base/JsonMembers.h"
#include "practice/Books.h"
#include "practice/Feature.h"

namespace practice {

namespace {

constexpr int64_t secondsOfBan = 3 * day;
constexpr int secondsOfStart = 60;  // whatever the game sends by itself has gone out by then

// Removes the key as well as reading it. Methods refuse keys that they don't know, so the
// envelope's own keys must be gone before a call gets to them.
template <class T>
T Take(Json::Object& data, std::string_view key) {
  const Json* found = data.Find(key);
  if (!found) throw Refusal(fmt::format("the message lacks \"{}\"", key), Refusal::wrongData);
  T value;
  ReadJson(*found, value, Path{nullptr, key});
  data.Remove(key);
  return value;
}

void CheckIndex(int index, int& last) {
  if (index != last + 1) throw Refusal(fmt::format("message {} came after message {}", index, last), Refusal::wrongIndex);
  last = index;
}

Json WriteRefusal(const Refusal& refusal) {
  Json::Object exception = MakeObject({{"code", refusal.code}, {"message", refusal.what()}});
  Json::Object data;
  // Only these two codes carry "data"; with any other code the function returns before it is
  // attached.
  if (refusal.code == Refusal::banned) data["date"] = UnixTime() + secondsOfBan;
  else if (refusal.code == Refusal::notKept) data["text"] = "#DISK_ERROR_DESC";
  else return exception;
  exception["data"] = std::move(data);
  return exception;
}

// Who knows a device's id can play as that player, so a record has only its end.
Json::Object WithShortId(Json::Object data) {
  const Json* id = data.Find("deviceId");
  const std::string* text = id ? id->As<std::string>() : nullptr;
  // "abcdef12" becomes "ef12", and an id of four characters or fewer stays whole. The object is a
  // copy, so the method still gets the full id.
  if (text) data["deviceId"] = std::string(text->end() - std::min<ptrdiff_t>(ptrdiff_t(text->size()), 4), text->end());
  return data;
}

}  // namespace

WebReply GameDoor::Answer(const WebRequest& request) {
  Json::Object answer;
  auto refuse = [&](const Refusal& refusal) {
    print(fmt::format("  refused with code {}: {}", refusal.code, refusal.what()));
    answer = {};
    answer["exception"] = WriteRefusal(refusal);
  };
  try {
    // The exchange uses the code up, so just one message is refused. It comes before Handle: the
    // message isn't carried out and its index isn't counted.
    if (auto code = std::exchange(nextCode, std::nullopt)) throw Refusal("as ordered", *code);
    answer["response"] = Handle(request);
  } catch (const Refusal& refusal) {
    refuse(refusal);
  } catch (const DataError& error) {
    refuse(Refusal(error.what(), Refusal::wrongData));
  }
  WebReply reply;
  // An ordered body replaces the answer only here, after the message has been carried out and
  // booked. The signature below is made from whatever body goes out.
  reply.body = nextBody ? *std::exchange(nextBody, std::nullopt) : Json(std::move(answer)).Write();
  std::string signature = Digest::HmacMd5(key, reply.body);
  if (std::exchange(signsBadly, false)) signature.assign(signature.size(), '0');
  reply.headers = {{"Content-Type", "application/json"}, {"BRM-Body-Signature", signature}};
  return reply;
}

Json::Object GameDoor::Handle(const WebRequest& request) {
  // The signature covers the body exactly as it came, so it is checked before parsing; JSON
  // written anew could differ in its bytes.
  if (request.signature != Digest::HmacMd5(key, request.body)) throw Refusal("the signature is wrong", Refusal::wrongSignature);
  Json message = Json::Parse(request.body);
  auto* envelope = message.As<Json::Object>();
  if (!envelope) throw Refusal("the message is no object", Refusal::wrongData);
  auto action = Take<std::string>(*envelope, "action");
  auto data = Take<Json::Object>(*envelope, "data");

  auto* method = data.Find("method");
  auto* name = method ? method->As<std::string>() : nullptr;
  // Initialize makes the session, so it can't be asked for one. The method is only looked at here,
  // since Call takes it out later.
  if (action == "execute" && name && *name == "Initialize") return Open(std::move(data));
  // The records of what went wrong on the client come in at any time, also before a session and after its end.
  if (action == "execute" && name && *name == "Log" && !data.Find("msgidx")) {
    data.Remove("platform_id");  // who knows it can play as that player
    print("Log " + Json(data).Write());
    return {};
  }

  return Serve(action, std::move(data));
}

Json::Object GameDoor::Serve(const std::string& action, Json::Object data) {
  auto platformId = Take<std::string>(data, "platform_id");
  // FindSession also takes "sid" and "game_id" out of the data, which therefore has to be passed
  // on after this.
  Session& session = FindSession(platformId, data);
  Json::Object answer = AsAWhole(platformId, session, [&](Player& player) {
    if (action == "executeBatch") return Batch(std::move(data), session, player);
    if (action != "execute") throw Refusal("there is no action \"" + action + "\"", Refusal::wrongData);
    CheckIndex(Take<int>(data, "msgidx"), session.lastIndex);
    return CallOrPassOver(std::move(data), session, player);
  });
  TellPushes(players.Of(platformId).info.playerId);
  return answer;
}

Json::Object GameDoor::AsAWhole(const std::string& platformId, const Session& session, const std::function<Json::Object(Player&)>& work) {
  Player& player = players.Of(platformId);
  // This copy is what makes a message count as a whole. Saving is inside the try too, so a player
  // who couldn't be saved is also put back. The session's index isn't part of the copy and stays
  // where the message moved it.
  Player before = player;
  try {
    Json::Object answer = work(player);
    players.Save(platformId);
    return answer;
  } catch (...) {
    // The player goes back first and the trouble is noted after that; the other way round, the old
    // copy would wipe out the note.
    player = std::move(before);
    NoteTrouble(session, platformId);
    pushes.clear();
    throw;
  }
}

void GameDoor::TellPushes(int playerId) {
  // The list is emptied before the first push is told, and without a listener the pushes are
  // dropped.
  for (auto& message : std::exchange(pushes, {})) {
    if (onPush) onPush(playerId, message);
  }
}

// Something that no call has asked for.
void GameDoor::Happen(const std::string& platformId, const std::function<bool(Books&)>& deed) {
  Player& player = players.Of(platformId);
  Books books(player, tables);
  // A deed has to answer true if it changed anything: the player is changed in place, and after
  // false he is neither saved nor are pushes told.
  if (!deed(books)) return;
  players.Save(platformId);
  pushes = std::move(books.pushes);
  TellPushes(player.info.playerId);
}

void GameDoor::LetTimePass() {
  int64_t now = UnixTime();
  // Runs at most once in a second. Seconds without a look aren't made up for, so a feature must
  // judge by the time in its books and not by how often it is asked.
  if (std::exchange(second, now) == now) return;
  for (auto& [platformId, session] : sessions) {
    for (auto& feature : Joins::All()) {
      if (feature.onSecond) Happen(platformId, feature.onSecond);
    }
  }
}

void GameDoor::Order(const std::string& command) {
  std::istringstream words(command);
  std::string first;
  words >> first;
  for (auto& feature : Joins::All()) {
    auto order = feature.orders.find(first);
    if (order == feature.orders.end()) continue;
    if (newest.empty()) throw std::logic_error("nobody plays yet");
    return Happen(newest, [&](Books& books) {
      // The stream has already given up its first word, so the order reads on from the second.
      order->second(books, words);
      return true;
    });
  }
  throw std::invalid_argument("the server knows no \"" + first + "\"");
}

Json::Object GameDoor::Open(Json::Object data) {
  auto platformId = Take<std::string>(data, "platform_id");
  // The last index begins at 1, so Initialize must carry msgidx 2 and the call after it 3.
  Session session{Digest::Hex(Digest::Sha1(platformId + std::to_string(UnixTime()))), 1, UnixTime()};
  CheckIndex(Take<int>(data, "msgidx"), session.lastIndex);
  Player& player = players.Of(platformId);
  auto testDate = Member<int64_t>(data, "test_date");
  player.clockAhead = testDate > 0 ? testDate - UnixTime() : 0;  // developers try out another day
  // Trouble noted during the last start becomes "before" for this one. It happens ahead of
  // AsAWhole, whose copy then holds it already, so a refusal doesn't bring the old state back.
  player.startTrouble = {.before = player.startTrouble.now && forgives};
  Json::Object answer = AsAWhole(platformId, session, [&](Player& own) {
    Json::Object profile = Call(std::move(data), own);
    profile["sid"] = session.sid;
    if (onInitialize) onInitialize(profile);
    return profile;
  });
  // Only a start that went through gets here. A refused one leaves an earlier session as it was,
  // while a new one replaces it and its sid.
  sessions[platformId] = session;
  newest = platformId;
  pushes.clear();  // the profile holds it all
  return answer;
}

// A call that the game sends at each start would lock the player out for good if it were refused each time. So once is enough: from the
// next start on, the game goes on without it.
Json::Object GameDoor::CallOrPassOver(Json::Object data, const Session& session, Player& player) {
  if (!player.startTrouble.before || !IsStarting(session)) return Call(std::move(data), player);
  // A copy of its own, because the one in AsAWhole would also undo the calls of the batch that
  // went well before this one.
  Player before = player;
  Json::Object answer;
  try {
    return Call(std::move(data), player);
  } catch (const Refusal& refusal) {
    answer["exception"] = WriteRefusal(refusal);
  } catch (const std::exception& error) {
    answer["exception"] = WriteRefusal(Refusal(error.what(), Refusal::wrongData));
  }
  player = std::move(before);
  // Noted again after the player is put back, so that the next start passes over such a call too
  // and doesn't refuse it afresh.
  player.startTrouble.now = true;
  print("  passed over: " + answer.Find("exception")->Write());
  return answer;
}

void GameDoor::NoteTrouble(const Session& session, const std::string& platformId) {
  if (!forgives || !IsStarting(session)) return;
  players.Of(platformId).startTrouble.now = true;
  try {
    players.Save(platformId);
  } catch (const Refusal&) {
    // the disk is the trouble then
  }
}

bool GameDoor::IsStarting(const Session& session) const { return UnixTime() - session.begin < secondsOfStart; }

GameDoor::Session& GameDoor::FindSession(const std::string& platformId, Json::Object& data) {
  auto sid = Take<std::string>(data, "sid");
  auto player = Take<int>(data, "game_id");
  auto session = sessions.find(platformId);
  // An unknown player, an old sid and a wrong game id all get the same refusal. The reference
  // returned points into the map, so counting an index through it lasts.
  if (session == sessions.end() || session->second.sid != sid || players.Of(platformId).info.playerId != player) {
    throw Refusal("there is no such session", Refusal::noSession);
  }
  return session->second;
}

Json::Object GameDoor::Batch(Json::Object data, Session& session, Player& player) {
  Json::Array answers;
  print("batch");
  for (auto& call : Take<std::vector<Json::Object>>(data, "batchlist")) {
    // Each call has its own index and the batch comes last: after message 4, a batch of two calls
    // carries 5 and 6, and 7 for itself.
    CheckIndex(Take<int>(call, "msgidx"), session.lastIndex);
    answers.push_back(CallOrPassOver(std::move(call), session, player));
  }
  CheckIndex(Take<int>(data, "msgidx"), session.lastIndex);
  return MakeObject({{"batchResponse", std::move(answers)}});
}

Json::Object GameDoor::Call(Json::Object data, Player& player) {
  auto method = Take<std::string>(data, "method");
  bool isSecret = method.starts_with("Payment\\") || method == "Statistics\\LogProcessPayment";  // receipts are money
  print("  " + method + (isSecret ? "" : " " + Json(WithShortId(data)).Write()));
  // Initialize is left out, so that a session can still begin whatever part of a name is being
  // refused.
  if (refused && method != "Initialize" && method.find(*refused) != method.npos) throw Refusal("as ordered");
  Books books(player, tables);
  Json::Object answer = methods.Call(method, data, books);
  for (auto& note : books.notes) print("  note: " + note);
  // Reached only if the method didn't throw, so a call that is passed over leaves no pushes
  // behind.
  std::ranges::move(books.pushes, std::back_inserter(pushes));
  return answer;
}

}  // namespace practice
