#pragma once
#include <map>
#include <string>

#include "engine/base/Describe.h"

// The ways of the sounds to the speakers: groups within groups, each with its volume in decibels. A snapshot sets several volumes
// at once, over some time. A volume that is exposed under a name of its own is moved by the game and by no snapshot.
class AudioMixer {
 public:
  static constexpr float Silence = -80;  // and all below it

  struct Group {
    std::string name;
    std::string into;  // the group it flows into; empty for the speakers
    float volume = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name, Required);
      f("into", into);
      f("volume", volume);
    }
  };
  struct Volume {
    std::string group;
    float volume = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("group", group, Required);
      f("volume", volume);
    }
  };
  struct Snapshot {
    std::string name;
    std::vector<Volume> volumes;  // the groups it leaves out go back to their own volume

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name, Required);
      f("volumes", volumes);
    }
  };
  struct Exposed {
    std::string name;
    std::string group;

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name, Required);
      f("group", group, Required);
    }
  };

  std::vector<Group> groups;
  std::vector<Exposed> exposed;
  std::vector<Snapshot> snapshots;

  template <class Fields>
  void Describe(Fields& f) {
    f("groups", groups);
    f("exposed", exposed);
    f("snapshots", snapshots);
  }

  void SetVolume(const std::string& exposedName, float decibels);
  void TransitionTo(const std::string& snapshot, double seconds);

  float Decibels(const std::string& group) const;  // of this group alone
  float Gain(const std::string& group) const;      // down to the speakers, as a factor

 private:
  struct Fade {
    float from = 0, to = 0;
    double start = 0, seconds = 0;
  };

  const Group* Find(const std::string& name) const;

  std::map<std::string, Fade> fades;   // by group
  std::map<std::string, float> moved;  // by group, what was set under an exposed name
};
