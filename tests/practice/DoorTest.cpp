/*
 * Sends signed messages straight to GameDoor and checks when a refused call ends the session and
 * when the game may go on. Start makes the session and keeps the ids from its answer; Call adds
 * them to each later message, and Send numbers and signs it. An exception at the top of an answer
 * is a refusal that counts, while one inside the response is only told.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/base/Digest.h"
#include "practice/GameDoor.h"
#include "practice/Tables.h"

using namespace practice;

// A game that talks to the server by hand, message by message.
class DoorTest : public testing::Test {
 protected:
  DoorTest() { Clock::Hold(Moment(std::chrono::hours(1'000'000))); }
  ~DoorTest() override {
    Clock::Release();
    std::filesystem::remove_all(folder);
  }

  // The door is given the players, so they are declared, and thus made, before it.
  struct Server {
    Players players;
    GameDoor door;

    Server(const std::filesystem::path& saves, const Tables& tables, bool forgives)
        : players(saves, "build/content/profiles/level12.json"),
          door(
              key, players, tables, [](auto&) {}, forgives) {}
  };

  Json::Object Send(Server& server, const char* action, Json::Object data) {
    data["platform_id"] = "a device";
    // The index rises before it is sent: Start sets it to 1, so Initialize goes out as 2 and the
    // next call as 3.
    data["msgidx"] = ++index;
    Json::Object message;
    message["action"] = action;
    message["data"] = data;
    WebRequest request{.method = "POST", .path = "/game.php", .body = Json(message).Write()};
    // The signature covers the very text that is sent, so the body is written first and not
    // changed afterwards.
    request.signature = Digest::HmacMd5(key, request.body);
    return *Json::Parse(server.door.Answer(request).body).As<Json::Object>();
  }

  Json::Object Start(Server& server) {
    index = 1;
    auto data = *Json::Parse(R"({"method": "Initialize", "first_init": "1", "version": "1", "device_type": 1, "device_model": "x",
                                 "social_data": {"timezone": 0, "language": "en"}})")
                     .As<Json::Object>();
    auto answer = Send(server, "execute", data);
    // A refused start has no response, and then the session keeps what it had.
    auto* profile = answer.Find("response") ? answer.Find("response")->As<Json::Object>() : nullptr;
    if (profile) {
      session["sid"] = *profile->Find("sid");
      session["game_id"] = *profile->Find("player")->As<Json::Object>()->Find("player_id");
    }
    return answer;
  }

  Json::Object Call(Server& server, const char* method, const char* keys) {
    Json::Object data = session;
    data["method"] = method;
    // Kept in a variable, since the loop below walks through an object inside it.
    Json more = Json::Parse(keys);
    for (auto& [key, value] : *more.As<Json::Object>()) data[key] = value;
    return Send(server, "execute", data);
  }
  Json::Object SellWhatIsntThere(Server& server) { return Call(server, "Entity\\SellEntity", R"({"sceneId": 99999})"); }

  static constexpr const char* key = "key";
  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("brimstead_door_" + std::to_string(getpid()));
  Tables tables{"build/content"};
  Json::Object session;
  int index = 1;
};

TEST_F(DoorTest, WhoWasRefusedAtTheStartIsLetInTheNextTime) {
  // Each server has a folder of its own, so what one has noted about the player doesn't reach the
  // other.
  Server kind(folder / "kind", tables, true), strict(folder / "strict", tables, false);
  for (auto* server : {&kind, &strict}) {
    Start(*server);
    EXPECT_TRUE(SellWhatIsntThere(*server).Find("exception"));
  }
  // After the refusal above, both further starts must get past the same call, so letting him in
  // isn't used up by the first.
  for (int start = 0; start < 2; ++start) {
    Start(kind);
    auto answer = SellWhatIsntThere(kind);
    ASSERT_TRUE(answer.Find("response")) << start;
    EXPECT_TRUE(answer.Find("response")->As<Json::Object>()->Find("exception")) << "the game hears which call it goes on without";
    EXPECT_TRUE(Call(kind, "Ping", "{}").Find("response"));
  }
  // Two minutes after the start the same call is refused in earnest again.
  Clock::Move(std::chrono::minutes(2));
  EXPECT_TRUE(SellWhatIsntThere(kind).Find("exception")) << "the player is in";
  Start(strict);
  EXPECT_TRUE(SellWhatIsntThere(strict).Find("exception")) << "in tests every refusal counts";
}

TEST_F(DoorTest, NoAnswerPromisesWhatIsntKept) {
  Server server(folder / "saves", tables, true);
  Start(server);
  std::filesystem::remove_all(folder);
  // A plain file now stands where the folder was, so nothing can be saved below it.
  std::ofstream(folder) << "no folder any more";
  auto refused = Call(server, "SetCityName", R"({"name": "Brimless"})");
  ASSERT_TRUE(refused.Find("exception"));
  EXPECT_TRUE(refused.Find("exception")->As<Json::Object>()->Find("data")) << "the player reads why";
  // The name must not stay in memory either, once the player has read that it wasn't kept.
  EXPECT_NE(server.players.Of("a device").info.cityName, "Brimless");
}
