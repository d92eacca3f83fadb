#pragma once
#include <gtest/gtest.h>

#include <mutex>
#include <thread>

#include "engine/base/Workers.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "engine/web/Reachability.h"
#include "game/base/MainController.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"
#include "game/start/Session.h"
#include "practice/PracticeServer.h"

// The real client against the practice server, frame by frame, with the clock in the test's hand.
class NetPlay : public testing::Test, public Living {
 protected:
  explicit NetPlay(practice::PracticeServer::Options given = {}) : options(std::move(given)) {
    Clock::Hold(Moment(std::chrono::sys_days(std::chrono::year(2024) / 6 / 1)));
    Network::Server = {.HostUrl = server.Url(), .ApplicationKey = key};
    Reachability::Pretend(true);
    auto& object = World::Add(std::make_unique<SceneObject>("Main"));
    main = &object.Add<MainController>();
    main->SetEnabled(false);                  // only its timers are wanted here
    object.Add<Session>().SetEnabled(false);  // makes what a session shares, and doesn't begin one
    net = &object.Add<NetworkController>();
  }
  ~NetPlay() override {
    net->Dispose();
    main->Object().DestroyNow();
    Frame::Step(0);
    Reachability::Pretend({});
    Clock::Release();
  }

  void Run(double seconds) {
    constexpr double frame = 1.0 / 20;
    for (double left = seconds; left > 1e-6; left -= frame) {
      auto isOnItsWay = [this] { return Workers::CountUnderway() > 0 || HttpClient::CountUnderway() > server.CountHeldBack(); };
      while (isOnItsWay()) std::this_thread::sleep_for(std::chrono::microseconds(100));
      Clock::Move(Duration(int64_t(frame * 1e6)));
      Frame::Step(frame);
      main->TimerManager().Update();
    }
  }

  void Open() {
    auto session = net->InitSession("a device");
    Run(0.2);
    ASSERT_TRUE(session.Done());
    TakeCalls();
  }

  // What the server has heard since the last time: "batch", then its calls by name.
  std::vector<std::string> TakeCalls() {
    std::lock_guard guard(lock);
    return std::exchange(calls, {});
  }

  void Hear(const std::string& line) {
    std::lock_guard guard(lock);
    size_t start = std::min(line.find_first_not_of(' '), line.size());
    lines.push_back(line.substr(start));
    calls.push_back(line.substr(start, line.find(' ', start) - start));
  }

  practice::PracticeServer::Options Completed(practice::PracticeServer::Options given) {
    given.applicationKey = key;
    given.print = [this](const std::string& line) { Hear(line); };
    return given;
  }

  static constexpr const char* key = "abcdefghij0123456789";
  std::mutex lock;
  std::vector<std::string> calls;  // names
  std::vector<std::string> lines;  // and all that the server prints of them
  practice::PracticeServer::Options options;
  practice::PracticeServer server{Completed(options)};
  MainController* main;
  NetworkController* net;
};
