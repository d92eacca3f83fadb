/*
 * Sorts the game's HTTP requests: a GET is served by the content host, apart from the lookup of
 * the address, and a POST to the game's path goes to the door. Control prepares troubles for later
 * calls and passes orders it doesn't know on to the door. What touches the door or the troubles
 * from outside goes through web.Do, because the web server's thread uses them too.
 */
#include "practice/PracticeServer.h"

#include <sstream>

#include "engine/base/JsonMembers.h"
#include "practice/Tables.h"

namespace practice {

PracticeServer::PracticeServer(Options options)
    : tables(std::make_unique<Tables>(options.content)),
      players(options.saves, options.profile.empty() ? options.content / "profiles/newcomer.json" : options.profile, options.luck),
      door(options.applicationKey, players, *tables, options.print, options.forgives),
      contentHost(options.content),
      web(options.port, [this](const WebRequest& request) { return Answer(request); }) {
  // Set only here, because these callbacks need the web server, which is built after the door.
  web.Do([this] {
    door.onInitialize = [this](Json::Object& answer) {
      answer["outerSite"] = contentHost.OuterSite(Url());
      answer["dispatcher"] = Dispatcher();
    };
    door.onPush = [this](int playerId, const Json& message) { web.Push(message, playerId); };
    web.Watch([this] { door.LetTimePass(); });
  });
}

// Tables is a complete type here, as the unique_ptr needs in order to delete it.
PracticeServer::~PracticeServer() = default;

// Where the game asks for the way to the push messages.
Json PracticeServer::Dispatcher() const {
  std::string url = Url(), scheme = "http://";
  // Cuts the scheme in front and the one slash behind: with host:80 the address has 15 characters,
  // and 15 - 7 - 1 leaves the 7 of the host.
  return MakeObject({{"token", "practice"}, {"platform", "desktop"}, {"host", url.substr(scheme.size(), url.size() - scheme.size() - 1)}});
}

WebReply PracticeServer::Answer(const WebRequest& request) {
  if (request.method == "GET" && request.path == "/lookup") {
    return {.body = Json(MakeObject({{"url", Url().substr(0, Url().size() - 1)}})).Write()};
  }
  bool isFace = request.path.starts_with("/graph/");  // of whoever has an account at the simulated network
  if (request.method == "GET") return contentHost.Answer(isFace ? "/mirror1/configs/portraits/profile_avatar_05.png" : request.path);
  if (request.method != "POST" || request.path != "/game.php") return {.status = 404};
  // Taken out and reset at once, so it befalls a single call; the requests answered above don't
  // use it up. A failing call never reaches the door, while a dropped one is carried out there and
  // only its answer gets lost.
  Trouble trouble = std::exchange(next, {});
  if (trouble.fails) return {.status = 500};
  WebReply reply = door.Answer(request);
  reply.isLost = trouble.drops;
  if (trouble.delay.count() > 0) reply.notBefore = Clock::Now() + trouble.delay;
  return reply;
}

void PracticeServer::Control(const std::string& command) {
  std::istringstream words(command);
  std::string what, how;
  double number = 0;
  // If the second word is no number, number becomes 0 and how stays empty. Orders that carry text
  // therefore cut it out of the whole command.
  words >> what >> number >> how;
  if (what == "stop") return web.Close();
  if (what == "start") return web.Open();
  // The lambda refers to local variables, so it has to be done before Do returns.
  web.Do([&] {
    if (what == "push") return web.Push(Json::Parse(command.substr(command.find(' ') + 1)));
    if (what == "fail") next.fails = true;
    else if (what == "drop") next.drops = true;
    else if (what == "delay") next.delay = Duration(int64_t(number * 1e6));
    else if (what == "badsign") door.signsBadly = true;
    else if (what == "code") door.nextCode = int(number);
    else if (what == "answer") door.nextBody = command.substr(command.find(' ') + 1);
    else if (what == "refuse") door.refused = command.substr(std::min(command.size(), what.size() + 1));
    else if (what == "forgive") door.forgives = true;
    else if (what == "mirror") contentHost.SetMood(int(number), how);
    else door.Order(command);
  });
}

}  // namespace practice
