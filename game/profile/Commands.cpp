#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/profile/Energy.h"
#include "game/profile/ProfileController.h"

namespace {

std::string Build(const std::string& entityId) {
  BuildingEntity::CheatTryBuild(std::stoi(entityId));
  return "";
}

std::string SetEnergy(const std::string& count) {
  Energy::SetEnergyCount(std::stoi(count));
  return count;
}

std::string ShowAd(const std::string& name) {
  auto type = TryValueNamed<AwardType>(name);
  auto& energy = EnergyHelper::GetEnergy(Resource(type.value_or(AwardType::unknown), 1));
  if (!energy.IsCanSeeAd()) throw std::logic_error("that was enough for now");
  energy.ShowAd();
  return "";
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("build", "the next step of the first unfinished building of a kind: build 1", Build);
  DeveloperConsole::Register("energy", "so much of both energies: energy 20", SetEnergy);
  DeveloperConsole::Register("ad", "a film for some energy: ad energy, or ad expedition_energy", ShowAd);
});
