/*
 * Carries a component through its life, from creation through switching on and off to its end.
 * Refresh compares what should be on with isOn and runs the matching hook; creation and
 * destruction set their flag first, so a hook that calls back in doesn't run them twice.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/base/Retire.h"
#include "engine/scene/World.h"

Transform& Component::Place() const { return object->transform; }

const std::string& Component::Name() const { return object->name; }

void Component::Report(std::exception_ptr escaped) const { Log::Exception(escaped, object->PathInScene()); }

void Component::SetEnabled(bool enabled) {
  isEnabled = enabled;
  Refresh();
}

Running Component::Start(Routine routine) {
  if (object->IsActiveInTree()) return routines.Start(std::move(routine));
  Log::Error("A routine was not started: {} is inactive", object->PathInScene());
  return {};
}

void Component::Create() {
  if (isCreated || isDestroyed || object->isDestroyed) return;  // a hook before may have created or ended it
  isCreated = true;
  Run(&Component::OnCreate);
}

void Component::Refresh() {
  bool on = isEnabled && isCreated && !isDestroyed && object->isOn;
  if (on != isOn) {
    // Set before the hook runs, so a nested Refresh sees no difference unless something has
    // changed.
    isOn = on;
    if (on && !isStarted) World::starting.push_back(this);
    Run(on ? &Component::OnEnable : &Component::OnDisable);
  }
  if (routines.IsBusy() && !object->IsActiveInTree()) routines.StopAll();
}

void Component::RunDestroyHooks() {
  if (std::exchange(isDestroyed, true)) return;
  // With isDestroyed set, this switches the component off, so OnDisable comes before OnDestroy.
  Refresh();
  routines.StopAll();
  if (isCreated) Run(&Component::OnDestroy);
}

void Component::Destroy() { World::ending.push_back({nullptr, this}); }

void Component::DestroyNow() {
  if (isDestroyed) return;
  RunDestroyHooks();
  EndLife();
  auto& all = object->components;
  // Searched only after the hooks, which may have changed the list.
  auto place = std::find_if(all.begin(), all.end(), [this](auto& one) { return one.get() == this; });
  Retire(std::move(*place));
  all.erase(place);
}
