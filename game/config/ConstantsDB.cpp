/*
 * Logs an error when the loaded constants and the profile name different bundle versions; a
 * profile version of 0 isn't compared.
 */
#include "game/config/ConstantsDB.h"

#include "game/base/Logger.h"
#include "game/rules/OuterSite.h"

void ConstantsDB::DbInitialized() {
  int version = OuterSite::Instance().bundlesData.bundlesVersion;
  if (version == 0 || version == db.bundlesVersion) return;
  Logger::LogError(fmt::format("ConstantsDB: profile's bundle version ({}) != config's bundle version {}", version, db.bundlesVersion));
}
