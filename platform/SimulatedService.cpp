/*
 * Keeps the list of the living simulated services, the last lines that each was told, and the way
 * from a chosen answer to a result. The constructor enters a service in the list and the
 * destructor strikes it out, so All and Find meet only living ones.
 */
#include "platform/SimulatedService.h"

#include <strings.h>

#include "platform/Device.h"

SimulatedService::SimulatedService(std::string name) : name(std::move(name)) { Known().push_back(this); }
SimulatedService::~SimulatedService() { std::erase(Known(), this); }

std::vector<SimulatedService*>& SimulatedService::Known() {
  // Never deleted, so that it outlives every service that strikes itself out.
  static auto& known = *new std::vector<SimulatedService*>;
  return known;
}
const std::vector<SimulatedService*>& SimulatedService::All() { return Known(); }

SimulatedService* SimulatedService::Find(std::string_view name) {
  for (auto* service : Known()) {
    if (strcasecmp(service->name.c_str(), std::string(name).c_str()) == 0) return service;
  }
  return nullptr;
}

void SimulatedService::Write(std::string line) {
  // Services are told the whole id; whoever reads the record needs only to recognise it.
  const std::string& id = Device::Id();
  // Each replacement makes the line shorter, so the loop comes to an end.
  for (size_t at; (at = line.find(id)) != line.npos;) line.replace(at, id.size(), Device::ShortId());
  record.push_back(std::move(line));
  if (record.size() > MostLines) record.pop_front();
}

Result<bool> SimulatedService::Decide() {
  Result<bool> decision;
  if (answer == ServiceAnswer::Success) decision.Give(true);
  if (answer == ServiceAnswer::Refusal) decision.Give(false);
  // For Never no branch applies, and the result stays open.
  if (answer == ServiceAnswer::Late) routines.Start(DecideLater(decision));
  return decision;
}

Routine SimulatedService::DecideLater(Result<bool> decision) {
  // Late is always a success in the end, even if another answer is chosen during the wait.
  co_await RealSeconds(LateSeconds);
  decision.Give(true);
}
