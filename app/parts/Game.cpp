#include "app/parts/Game.h"

#include <iostream>

#include "engine/base/Workers.h"

Game::Game(const Options& options) : window(options.window) {
  Log::OnLine().On(this, &Game::PrintLog);
  window.OnQuitAsked.On(this, [this] { isOver = true; });
}

Game::~Game() { Workers::Stop(); }

void Game::PrintLog(const LogLine& line) {
  if (line.kind == LogKind::Info) return;
  std::cerr << line.text << '\n' << line.stack << std::flush;
}
