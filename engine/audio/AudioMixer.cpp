/*
 * Works out how loud a group is at this moment. SetVolume and TransitionTo only note what is
 * wanted; Decibels then prefers a moved volume to a fade and a fade to the group's own volume, and
 * Gain adds these up along the way to the speakers. Nothing advances a fade: its level follows
 * from the unscaled time at each reading, so it also runs on while the game's scale is 0.
 */
#include "engine/audio/AudioMixer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"

const AudioMixer::Group* AudioMixer::Find(const std::string& name) const {
  auto found = std::ranges::find(groups, name, &Group::name);
  return found == groups.end() ? nullptr : &*found;
}

void AudioMixer::SetVolume(const std::string& exposedName, float decibels) {
  auto found = std::ranges::find(exposed, exposedName, &Exposed::name);
  if (found == exposed.end()) throw DataError("mixer", "no volume is exposed as \"" + exposedName + "\"");
  moved[found->group] = decibels;
}

void AudioMixer::TransitionTo(const std::string& name, double seconds) {
  auto snapshot = std::ranges::find(snapshots, name, &Snapshot::name);
  if (snapshot == snapshots.end()) throw DataError("mixer", "there is no snapshot \"" + name + "\"");
  // Every group gets a fade, named by the snapshot or not. It starts from the present level, so a
  // transition that cuts into another one makes no jump.
  for (auto& group : groups) {
    auto own = std::ranges::find(snapshot->volumes, group.name, &Volume::group);
    float to = own == snapshot->volumes.end() ? group.volume : own->volume;
    fades[group.name] = {Decibels(group.name), to, FrameTime::Unscaled(), seconds};
  }
}

float AudioMixer::Decibels(const std::string& name) const {
  if (auto set = moved.find(name); set != moved.end()) return set->second;
  auto fade = fades.find(name);
  if (fade == fades.end()) {
    auto* group = Find(name);
    return group ? group->volume : 0;
  }
  auto& [from, to, start, seconds] = fade->second;
  double passed = FrameTime::Unscaled() - start;
  // From -20 to 0 over 2 seconds, 0.5 seconds in: -20 + 20 * 0.25 = -15. With 0 seconds the first
  // test already holds, so nothing is divided by zero.
  return passed >= seconds ? to : from + (to - from) * float(passed / seconds);
}

float AudioMixer::Gain(const std::string& name) const {
  float decibels = 0;
  // A name that no group has skips the loop and gives the factor 1.
  auto* group = Find(name);
  // Groups that flow in a circle would never reach the speakers.
  for (size_t step = 0; group && step < groups.size(); ++step) {
    float own = Decibels(group->name);
    if (own <= Silence) return 0;
    decibels += own;
    group = Find(group->into);
  }
  // Decibels add where factors multiply: -6 and -14 make -20, which is a factor of 0.1.
  return std::pow(10.f, decibels / 20);
}
