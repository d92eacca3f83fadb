/*
 * Lets a test send JSON requests to the practice server and see how they change one player.
 * Requests work on the same Player, so their effects add up from call to call, while the clock
 * stands still except when Wait moves it.
 */
#pragma once
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/base/JsonMembers.h"
#include "practice/Books.h"

using namespace practice;

// A player's day with the server's books.
class Bookkeeping : public testing::Test {
 protected:
  Bookkeeping() {
    Clock::Hold(Moment(std::chrono::hours(1'000'000)));
    player.info.money = 1000;
    player.info.cash = 20;
    player.info.material = 100;
  }
  ~Bookkeeping() override { Clock::Release(); }

  Json::Object Ask(const std::string& method, const std::string& data) {
    Books books(player, tables);
    return methods.Call(method, *Json::Parse(data).As<Json::Object>(), books);
  }
  // The reason, or nothing if the server agreed.
  std::string Refused(const std::string& method, const std::string& data) {
    // Keeps a copy because a request may have changed the player before it was refused. A Refusal
    // brings the copy back; after a DataError the player stays as the request left him.
    Player before = player;
    try {
      Ask(method, data);
      return "";
    } catch (const Refusal& refusal) {
      player = before;
      return refusal.what();
    } catch (const DataError& error) {
      return error.what();
    }
  }
  void Wait(int seconds) { Clock::Move(std::chrono::seconds(seconds)); }

  static constexpr const char* cottage =
      R"({"entityId": 1, "sceneId": 7, "x": 50, "y": 94, "dir": "se", "stored": false, "enable": true, "location": "def"})";

  Tables tables{"build/content"};
  Methods methods;
  Player player;
};
