/*
 * Holds the characters by id as CharacterData, made from the records when the table is loaded.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/RecordMap.h"
#include "game/rules/records/DbCharacters.h"

struct CharacterData {
  std::string id;
  std::string firstName;  // text keys
  std::string lastName;
  std::string photoIcon;
  int numId = -1;
  std::string questIcon;
  std::string questFailIcon;
  std::string pedestrianTemplateName;
  // DbInitialized uses the same 60 for a record without a pivot, so the two have to change
  // together.
  int tooltipPivot = 60;
};

class CharactersDB : public ConfigDbHandler<DbCharacters> {
 public:
  const RecordMap<std::string, CharacterData>& Data() const { return characters; }
  const CharacterData* GetCharacterData(const std::string& characterId) const { return characters.Find(characterId); }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<std::string, CharacterData> characters;
};
