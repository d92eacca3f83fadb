/*
 * Puts characters into quest slots, picks their lines, and sends units for them into the city.
 * Init restores saved characters first, then fills the remaining slots from the current stage,
 * reports the result through the api and creates units. Later timer and map events repeat the
 * reporting and the unit setup. Slots hold bare pointers into the controller's stage lists, so
 * those lists must not be resized or replaced while slots use them.
 */
#include "game/features/rndquests/Characters.h"

#include "engine/base/Chance.h"
#include "engine/base/EndAll.h"
#include "engine/base/JsonMembers.h"
#include "game/base/Report.h"
#include "game/city/map/MapController.h"
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/city/units/UnitsManager.h"
#include "game/config/CharactersDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/rules/records/DbLocations.h"

namespace {

// The first one that fits, from a random place on.
template <class Test>
PromotionCharacter* AnyFitting(std::vector<PromotionCharacter>& characters, Test fits) {
  // With 5 characters and a start of 3 the order is 3, 4, 0, 1, 2, so nobody is tested twice. An
  // empty list never asks for a random number and ends in null.
  int count = int(characters.size()), start = count ? Chance::Below(count) : 0;
  for (int i = 0; i < count; ++i) {
    auto& one = characters[size_t((start + i) % count)];
    if (fits(one)) return &one;
  }
  return nullptr;
}

bool IsResting(const OrderSlot& slot) { return slot.Timer() && slot.Timer()->IsActive(); }

}  // namespace

int PromotionCharacter::RandomMessageIndex() {
  int count = int(messages.size());
  if (count == 0) return 0;
  // A negative index means that nothing was said yet. With 3 messages, a random first 1 is
  // followed by 2, then 0.
  return messageIndex = messageIndex < 0 ? Chance::Below(count) : (messageIndex + 1) % count;
}

void CharacterSlot::SetCharacter(PromotionCharacter& to, int stage, int message, bool walks) {
  character = &to;
  promotionStage = stage;
  showCivilian = walks;
  data = DataBaseController::Instance().charactersDB->GetCharacterData(to.id);
  // A negative message asks for the next in turn. A saved one is written back to the character, so
  // that the turns go on from there; if the list has become shorter, it falls back to 0.
  if (message < 0) messageIndex = to.RandomMessageIndex();
  else messageIndex = to.messageIndex = message < int(to.messages.size()) ? message : 0;
}

std::string CharacterSlot::Name() const { return data ? Localization::Loc(data->firstName) : ""; }

const PromotionCharacter::Message* CharacterSlot::Message() const {
  // Null when the character has no messages, so callers must test the result.
  return messageIndex < int(character->messages.size()) ? &character->messages[size_t(messageIndex)] : nullptr;
}

void CharacterSlot::CreateUnit() {
  if (!showCivilian) return;
  // The former unit goes before the checks below, so a slot never has two, and a failed creation
  // leaves none.
  DestroyUnit(true);
  if (!data) return Report::Error("No character data for " + Id());
  if (data->pedestrianTemplateName.empty()) return Report::Error("No prefab name for character " + Id());
  unit = UnitsManager::Instance()->CreateUnit(data->pedestrianTemplateName, false);
  auto* mind = unit ? dynamic_cast<PathMapAIPedestrian*>(unit->AI()) : nullptr;
  if (mind) mind->allowEnteringBuildings = false;  // he wants to be found
}

void CharacterSlot::DestroyUnit(bool fadeOut) {
  // The member is emptied first, so a second call finds nothing to do. A unit without AI cannot
  // walk off and is despawned even when a fade was asked for.
  auto leaving = std::exchange(unit, nullptr);
  if (!leaving) return;
  if (fadeOut && leaving->AI()) leaving->AI()->SendAway();
  else leaving->Despawn();
}

std::optional<CharactersController::Data> CharactersController::Data::CreateIfSpecified(const Json::Object& parameters,
                                                                                        const std::string& saved) {
  auto* messages = parameters.Find("characterMessages");
  if (!messages || !messages->As<Json::Array>()) return {};
  Data data{.charactersAtStages = NeededMember<std::vector<StageCharacters>>(parameters, "characterMessages")};
  if (!saved.empty()) ReadJson(Json::Parse(saved), data.savedCharacters);
  // Without this list each known location is allowed, so IsCreateUnitAllowed needs no special
  // case.
  if (parameters.Find("showCharactersOnlyInLocations")) {
    data.allowedLocations = NeededMember<std::vector<std::string>>(parameters, "showCharactersOnlyInLocations");
  } else {
    for (auto& location : DataBaseController::Instance().locationsDB->db.locations) data.allowedLocations.push_back(location.id);
  }
  return data;
}

CharactersController::CharactersController(Data data, std::shared_ptr<ICharactersApi> api, bool showCivilian)
    : data(std::move(data)), api(std::move(api)), showCivilian(showCivilian) {}

std::vector<PromotionCharacter>* CharactersController::CharactersOf(int stage) {
  // A missing stage and an empty one are both reported and give null. A caller that gets a list
  // can therefore count on at least one character in it.
  auto found = std::ranges::find(data.charactersAtStages, stage, &StageCharacters::stage);
  if (found != data.charactersAtStages.end() && !found->characters.empty()) return &found->characters;
  Report::Error(fmt::format("no characters defined for stage {}", stage));
  return nullptr;
}

PromotionCharacter* CharactersController::GetFreeCharacter(std::vector<PromotionCharacter>& characters) const {
  auto isIn = [this](const PromotionCharacter& one, auto counts) {
    return std::ranges::any_of(slots->Slots(),
                               [&](auto& slot) { return slot->Character && slot->Character->Id() == one.id && counts(*slot); });
  };
  // First choice is somebody who stands in no slot, then somebody in a resting slot. With A
  // resting and B busy, and nobody else, the answer is A; with both busy it is null.
  auto* free = AnyFitting(characters, [&](auto& one) { return !isIn(one, [](auto&) { return true; }); });
  return free ? free : AnyFitting(characters, [&](auto& one) { return isIn(one, IsResting); });
}

void CharactersController::SetCharacter(OrderSlot& slot, PromotionCharacter& character, int stage, int messageIndex) {
  if (!slot.Character) slot.Character = std::make_shared<CharacterSlot>();
  slot.Character->SetCharacter(character, stage, messageIndex, showCivilian);
}

void CharactersController::Init(Slots& questSlots, int stage, bool populateFreeSlots) {
  slots = &questSlots;
  currentStage = stage;
  // The saved list and the slots may differ in length. A saved character is looked up in its own
  // stage, not the current one, so it survives a change of stage. If it is no longer defined, the
  // slot stays empty for the next loop.
  for (size_t i = 0; i < std::min(data.savedCharacters.size(), slots->Slots().size()); ++i) {
    auto& saved = data.savedCharacters[i];
    auto* known = saved ? CharactersOf(saved->stage) : nullptr;
    auto* character = known ? AnyFitting(*known, [&](auto& one) { return one.id == saved->id; }) : nullptr;
    if (character) SetCharacter(*slots->Slots()[i], *character, saved->stage, saved->messageIndex);
  }
  auto* characters = CharactersOf(stage);
  bool isAnyNew = false;
  for (auto& slot : slots->Slots()) {
    if (!characters || slot->Character || (slot->IsFree() && !populateFreeSlots)) continue;
    auto* character = GetFreeCharacter(*characters);
    // Each choice is set at once, so the next search sees it. With 2 characters and 3 busy slots
    // the third slot repeats one of them.
    SetCharacter(*slot, character ? *character : *AnyFitting(*characters, [](auto&) { return true; }), stage, -1);
    isAnyNew = true;
  }
  if (isAnyNew) UpdateCharacters();
  SetupUnits();
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  subscriptions = {slots->OnTimerSet.On(this, [this](OrderSlot*) { UpdateCharacters(); })};
  if (!map) return;
  subscriptions.push_back(map->OnLocationLoaded.On(this, [this](const std::string&, bool) { SetupUnits(); }));
  // Units go at once when a location starts to load; OnLocationLoaded creates them again where
  // they are allowed.
  subscriptions.push_back(map->OnLocationStartLoad.On(this, [this](const std::string&, bool) { DestroyUnits(false); }));
}

// Whoever has nobody to change with goes on walking.
void CharactersController::CreateNewCharacter(int slotIndex) {
  auto* characters = CharactersOf(currentStage);
  if (!characters || !slots) return;
  auto& slot = slots->GetSlot(slotIndex);
  auto* character = GetFreeCharacter(*characters);
  bool isNew = character;
  // With nobody free the slot keeps its character and moves to the next message. isNew stays
  // false, so the unit walking about is not replaced. The fallback below serves an empty slot, or
  // a character that the current stage does not have.
  if (!character && slot.Character) character = AnyFitting(*characters, [&](auto& one) { return one.id == slot.Character->Id(); });
  if (!character) {
    character = AnyFitting(*characters, [](auto&) { return true; });
    isNew = true;
  }
  SetCharacter(slot, *character, currentStage, -1);
  UpdateCharacters();
  if (!IsCreateUnitAllowed()) return;
  if (isNew) slot.Character->CreateUnit();
  OnCanShowTooltip.Raise(&slot);
}

void CharactersController::UpdateCharacters() {
  // Indexed by slot id, so ids must lie between 0 and the slot count less one. If slot 1 of 3
  // rests, entries 0 and 2 are filled and 1 stays empty; Init gives such a slot somebody new.
  std::vector<std::optional<SavedCharacter>> standing(slots->Slots().size());
  for (auto& slot : slots->Slots()) {
    if (slot->Character && !IsResting(*slot)) standing[size_t(slot->Id())] = slot->Character->GetVars();
  }
  api->SetCharacters(WriteJson(standing).Write());
}

bool CharactersController::IsCreateUnitAllowed() const {
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  return map && UnitsManager::Instance() && map->IsLoaded && !map->IsFriend && map->CurrentLocation &&
         std::ranges::count(data.allowedLocations, map->CurrentLocation->id);
}

void CharactersController::SetupUnits() {
  if (!slots || !IsCreateUnitAllowed()) return;
  for (auto& slot : slots->Slots()) {
    if (!slot->Character) continue;
    slot->Character->CreateUnit();
    // A resting slot gets its unit too, but does not announce a tooltip.
    if (!IsResting(*slot)) OnCanShowTooltip.Raise(slot.get());
  }
}

void CharactersController::DestroyUnits(bool fadeOut) {
  if (!slots) return;
  for (auto& slot : slots->Slots()) {
    if (slot->Character) slot->Character->DestroyUnit(fadeOut);
  }
}

void CharactersController::DestroyCharacters() {
  // Subscriptions end first, so that a map event cannot bring back the units being sent away.
  EndAll(subscriptions);
  DestroyUnits(true);
}
