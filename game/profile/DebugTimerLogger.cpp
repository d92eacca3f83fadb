/*
 * Collects log text per tag while a timer runs, and sends it to the server if the timer ends
 * before AbortTimer is called. Starting a tag again drops its earlier text unsent.
 */
#include "game/profile/DebugTimerLogger.h"

#include "game/net/NetworkController.h"
#include "game/profile/Player.h"

static constexpr auto NamesOf(DebugTimerLogger::Tags) {
  return Names<DebugTimerLogger::Tags>({{"billing", DebugTimerLogger::Tags::billing}});
}

void DebugTimerLogger::StartTimer(Tags tag, Moment time) {
  AbortTimer(tag, false);
  flows[tag] = {Player::Timers().MakeTimer(time, {this, [this, tag] { AbortTimer(tag, true); }}), ""};
}

void DebugTimerLogger::AddLog(Tags tag, const std::string& text) {
  auto flow = flows.find(tag);
  if (flow != flows.end()) flow->second.text += text;
}

void DebugTimerLogger::AbortTimer(Tags tag, bool shallFire) {
  // Taken out of the map first, so a repeated abort finds nothing and cannot send twice.
  auto flow = flows.extract(tag);
  if (!flow) return;
  flow.mapped().timer->Cancel();
  if (shallFire) NetworkController::Instance()->Request().SendLog(fmt::format("{} {}", NameOf(tag), flow.mapped().text));
}
