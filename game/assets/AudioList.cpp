/*
 * Keeps clip names with their volumes and draws one at random, avoiding the last one if there are
 * several. AddSound fills the list, UpdateEnabledList copies the names, and GetRandomSoundName
 * draws from that copy.
 */
#include "game/assets/AudioList.h"

#include <stdexcept>

#include "engine/base/Chance.h"

void AudioList::AddSound(const std::string& name, int volume) {
  for (auto& [known, percent] : volumesBySoundName) {
    // Volumes are looked up by name, so a second entry would be ambiguous.
    if (known == name) throw std::invalid_argument("the sound " + name + " is listed twice");
  }
  volumesBySoundName.emplace_back(name, volume);
}

void AudioList::SetVolume(const std::string& name, int volume) {
  for (auto& [known, percent] : volumesBySoundName) {
    if (known == name) percent = volume;
  }
}

int AudioList::GetRawVolume(const std::string& name) const {
  for (auto& [known, percent] : volumesBySoundName) {
    if (known == name) return percent;
  }
  return 0;
}

std::vector<std::string> AudioList::SoundNames() const {
  std::vector<std::string> names;
  for (auto& [name, volume] : volumesBySoundName) names.push_back(name);
  return names;
}

void AudioList::UpdateEnabledList() {
  enabledList = SoundNames();
  lastRandomIndex = 0;
}

const std::string& AudioList::GetRandomSoundName() {
  static const std::string none;
  if (enabledList.empty()) return none;
  if (enabledList.size() == 1) return enabledList.front();
  // Draws from one name fewer and steps over the last: of three names with 1 played last, 0 stays
  // 0 and 1 becomes 2.
  int index = Chance::Below(int(enabledList.size()) - 1);
  if (index >= lastRandomIndex) ++index;
  lastRandomIndex = index;
  return enabledList[size_t(index)];
}
