#include "app/parts/Pilot.h"

#include <unistd.h>

#include <iostream>
#include <thread>

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/base/Workers.h"

namespace {

constexpr int framesPerSecond = 60;
const Moment beginning = std::chrono::sys_days(std::chrono::year(2024) / 6 / 1) + std::chrono::hours(10);

// Byte by byte: whatever follows the line stays in the file, for whoever reads on.
bool ReadLine(int file, std::string& line) {
  line.clear();
  char next;
  while (read(file, &next, 1) == 1) {
    if (next == '\n') return true;
    line += next;
  }
  return !line.empty();
}

std::string_view NameOf(const Pilot::Command& command) { return command.usage.substr(0, command.usage.find(' ')); }

}  // namespace

const std::vector<Pilot::Command>& Pilot::Commands() {
  static const std::vector<Command> commands = {
      {"run SECONDS", "time passes", &Pilot::RunCommand},
      {"picture FILE", "saves what the player sees now as a PNG", &Pilot::PictureCommand},
      {"show WHAT", "log", &Pilot::ShowCommand},
      {"clock +SECONDS", "moves the device's clock", &Pilot::ClockCommand},
  };
  return commands;
}

Pilot::Pilot(Game::Options given) : options(std::move(given)) {
  options.window.offScreen = true;
  Clock::Hold(beginning);
  Chance::Seed(1);
  Log::OnLine().On(this, [this](const LogLine& line) { log.push_back(line); });
  game = std::make_unique<Game>(options);
}

bool Pilot::Play(int file) {
  bool isGood = true;
  for (std::string line; ReadLine(file, line);) {
    if (line.find_first_not_of(" \t\r") == line.npos || line[0] == '#') continue;
    Json::Object answer;
    answer["ok"] = true;
    try {
      for (auto& [name, value] : Do(line)) answer[name] = value;
    } catch (const std::exception& error) {
      isGood = false;
      answer = {};
      answer["ok"] = false;
      answer["error"] = error.what();
    }
    std::cout << Json(std::move(answer)).Write() << std::endl;
  }
  return isGood;
}

Json::Object Pilot::Do(const std::string& line) {
  Words words(line);
  std::string name = words.Take("the command");
  for (auto& command : Commands()) {
    if (NameOf(command) != name) continue;
    auto answer = (this->*command.run)(words);
    if (!words.AreOver()) throw std::invalid_argument(fmt::format("\"{}\" is too much: {}", words.TakeRest(), command.usage));
    return answer;
  }
  throw std::invalid_argument("there is no command \"" + name + "\"");
}

void Pilot::Step() {
  while (Workers::CountUnderway() > 0) std::this_thread::sleep_for(std::chrono::microseconds(200));
  Clock::Move(Duration(1'000'000 / framesPerSecond));
  game->Step(1.0 / framesPerSecond);
}

void Pilot::Run(double seconds) {
  for (int left = int(std::lround(seconds * framesPerSecond)); left > 0; --left) Step();
}

Json::Object Pilot::RunCommand(Words& words) {
  Run(words.TakeNumber("SECONDS"));
  return {};
}

Json::Object Pilot::PictureCommand(Words& words) {
  Screen::Picture().SavePng(words.Take("FILE"));
  return {};
}

Json::Object Pilot::ShowCommand(Words& words) {
  std::string what = words.Take("WHAT");
  if (what != "log") throw std::invalid_argument("\"" + what + "\" can't be shown");
  static constexpr std::string_view kinds[] = {"info", "warning", "error", "assert", "exception"};
  Json::Array lines;
  for (auto& line : log) {
    Json::Object entry;
    entry["kind"] = kinds[size_t(line.kind)];
    entry["text"] = line.text;
    if (!line.stack.empty()) entry["stack"] = line.stack;
    lines.emplace_back(std::move(entry));
  }
  Json::Object answer;
  answer["log"] = std::move(lines);
  return answer;
}

Json::Object Pilot::ClockCommand(Words& words) {
  Clock::Move(Duration(int64_t(words.TakeNumber("SECONDS") * 1e6)));
  return {};
}
