#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins ghosts({.methods = [](Methods& methods) {
  methods.AddNote("Expedition\\Shoot", "sceneId:number locationName:text activeQuestId:number");
  methods.AddNote("Expedition\\Respawn", "timestamp:number sceneId:number locationName:text");
  methods.AddNote("Expedition\\WasSeen", "sceneIds:list locationName:text");
}});

}  // namespace practice
