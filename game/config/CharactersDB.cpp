/*
 * Makes a CharacterData from each record once the table is read, and fills in a missing tooltip
 * pivot.
 */
#include "game/config/CharactersDB.h"

void CharactersDB::DbInitialized() {
  for (auto& record : db.characters) {
    characters.Add(record.id, {record.id, record.firstName, record.lastName, record.photoIcon, record.numId, record.questIcon,
                               record.questFailIcon, record.pedestrianTemplateName, record.tooltipPivot.value_or(60)});
  }
}
