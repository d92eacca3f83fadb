/*
 * Registers four console commands whose handlers turn typed words into resources or numbers and
 * pass them to the currencies, the profile or the energy. Bad input and refusals leave the
 * handlers as exceptions, while a handler that succeeds returns a string.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

namespace {

// "money 50", or "item 10179 3".
Resource ReadResource(const std::string& text) {
  std::istringstream words(text);
  std::string name;
  int first = 0, count = 0;
  words >> name >> first;
  auto type = TryValueNamed<AwardType>(name);
  if (!type) throw std::invalid_argument("no such resource: " + name);
  // The meaning of the first number hangs on a second one: in "item 10179 3" it is the id and 3
  // the count, while in "money 50" the last read fails and 50 is the count.
  return words >> count ? Resource({*type, first}, count) : Resource(*type, first);
}

// As a building would: with all questions, but nothing is given for it.
std::string Pay(const std::string& price) {
  Player::Currencies().TryToUseResources(ReadResource(price));
  return price;
}

std::string Give(const std::string& award) {
  ProfileController::Instance()->AddResource(ReadResource(award));
  return award;
}

std::string SetEnergy(const std::string& count) {
  // Text that doesn't start with a number makes stoi throw before anything is set.
  Energy::SetEnergyCount(std::stoi(count));
  return count;
}

std::string ShowAd(const std::string& name) {
  auto type = TryValueNamed<AwardType>(name);
  // Unlike in ReadResource, a name that isn't known doesn't throw here but goes on as
  // AwardType::unknown.
  auto& energy = EnergyHelper::GetEnergy(Resource(type.value_or(AwardType::unknown), 1));
  if (!energy.IsCanSeeAd()) throw std::logic_error("that was enough for now");
  energy.ShowAd();
  return "";
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("pay", "pays for nothing: pay money 50, or pay item 10179 3", Pay);
  DeveloperConsole::Register("give", "a gain that the server doesn't know of: give experience 100", Give);
  DeveloperConsole::Register("energy", "so much of both energies: energy 20", SetEnergy);
  DeveloperConsole::Register("ad", "a film for some energy: ad energy, or ad expedition_energy", ShowAd);
});
