#pragma once
#include "practice/ContentHost.h"
#include "practice/GameDoor.h"

namespace practice {

// The local game server that newcomers and tests play against. It speaks the real protocol, keeps its own books and refuses
// what they can't pay. It runs on a thread of its own and reads the device clock.
class PracticeServer {
 public:
  struct Options {
    std::filesystem::path content = "build/content";  // what the build has packed
    std::filesystem::path profile;                    // whom a new player starts as; the newcomer if it isn't said
    std::filesystem::path saves;                      // where players are kept; empty: not beyond this run
    std::string applicationKey;
    unsigned short port = 0;  // 0: any free one
    bool forgives = false;    // whoever was refused at the last start is let in now
    int luck = 0;             // of new players: the same brings the same
    GameDoor::Print print = [](const std::string&) {};
  };

  explicit PracticeServer(Options options);
  ~PracticeServer();

  // The base of the game's address.
  std::string Url() const { return web.Url(); }

  // What the network may do, as one line:
  //   fail      the next call gets an HTTP error       drop     ... no answer at all
  //   delay S   ... its answer S seconds late          badsign  ... a wrong signature
  //   code N    ... a refusal with this code
  //   answer TEXT ... this answer
  //   refuse [WORD]                                    each call with this in its method's name is refused, or every one
  //   forgive                                          whoever was refused at the last start is let in now, as in a window
  //   stop, start                                      nobody answers; somebody answers again
  //   push JSON                                        a message about friends arrives by itself
  //   neighbour juno befriend                          what the features bring (`Feature::orders`)
  //   mirror N fail|stall|garble|well                  how the content host N behaves
  void Control(const std::string& command);

  // Answers that wait because Control() said so.
  int CountHeldBack() const { return web.CountHeldBack(); }

  // What is due by the clock happens now. By itself the server looks at it some times a second.
  void LetTimePass() {
    web.Do([this] { door.LetTimePass(); });
  }

 private:
  struct Trouble {
    bool fails = false, drops = false;
    Duration delay{};
  };

  Json Dispatcher() const;
  WebReply Answer(const WebRequest& request);

  std::unique_ptr<const Tables> tables;
  Players players;
  GameDoor door;
  ContentHost contentHost;
  Trouble next;  // befalls the next call
  Web web;       // last: its thread uses the others
};

}  // namespace practice
