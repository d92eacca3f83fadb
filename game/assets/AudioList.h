#pragma once
#include <string>
#include <utility>
#include <vector>

// The clips of one sound type. No clip plays twice in a row.
class AudioList {
 public:
  int distance = 0;  // how far it is heard; 0: as far as the source says

  void AddSound(const std::string& name, int volume);  // in percent
  void SetVolume(const std::string& name, int volume);
  float GetVolume(const std::string& name) const { return float(GetRawVolume(name)) / 100; }
  int GetRawVolume(const std::string& name) const;  // 0 for an unknown one

  std::vector<std::string> SoundNames() const;
  void UpdateEnabledList();
  const std::string& GetRandomSoundName();  // empty without clips

 private:
  std::vector<std::pair<std::string, int>> volumesBySoundName;
  std::vector<std::string> enabledList;
  int lastRandomIndex = 0;
};
