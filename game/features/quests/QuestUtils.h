/*
 * Joins a quest's id and a fixed suffix into a text key: quest 12 gives "#QUEST_12_NAME", and an
 * id below zero keeps its minus sign, as in "#QUEST_-5_NAME".
 */
#pragma once
#include "game/config/QuestDescription.h"

// The keys of a quest's texts.
struct QuestUtils {
  static std::string GetNameTag(int id) { return Tag(id, "_NAME"); }
  static std::string GetTextTag(int id) { return Tag(id, "_TEXT"); }
  static std::string GetDialogTag(int id) { return Tag(id, "_DIALOG"); }
  static std::string GetCompleteTag(int id) { return Tag(id, "_COMPLETE"); }
  static std::string GetExpiredTag(int id) { return Tag(id, "_EXPIRED"); }

 private:
  static std::string Tag(int id, const char* suffix) { return "#QUEST_" + std::to_string(id) + suffix; }
};
