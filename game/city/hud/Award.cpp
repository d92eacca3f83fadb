/*
 * Pays out a list of resources as pictures that fly to their counters, and credits a part to the
 * profile when it is collected, unless the release is a fake. ReleaseNextPart sends off one part,
 * whose element calls back for the next, and Collect books what has landed. If the award comes
 * from a window, its closing cuts the flight short, otherwise the opening of a window does;
 * CompleteRelease then collects the rest at once. Callbacks may destroy the award on the way, so
 * the code checks a Ref to itself before it goes on.
 */
#include "game/city/hud/Award.h"

#include "engine/base/Chance.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/AwardDivision.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

constexpr float beyondTheIcon = 10;  // so that what comes out of a window flies through it
constexpr size_t rows = 8;           // the amounts stand one under the other, or nobody could read them

float RowHeight() { return 48 * WindowPlace::ScaleOfPanels(); }

// Tickets go where they are used, not to a counter.
bool Flies(const Resource& resource) {
  auto* item = resource.IsItem() ? DataBaseController::Instance().GetItemData(*resource.id) : nullptr;
  return !item || item->source != ItemSource::Ticket;
}

// What only newer tables know has no picture, no name and no place in the inventory yet.
bool IsKnown(const Resource& award) {
  // Add leaves out what fails this check and reports it. AddSingle doesn't ask.
  auto& tables = DataBaseController::Instance();
  bool isKnown = true;
  if (award.IsItem()) isKnown = tables.GetItemData(*award.id);
  else if (award.type == AwardType::skin) isKnown = tables.GetSkinDataBySkinId(award.id.value_or(0));
  if (!isKnown) Report::Error("the tables don't know an award: " + award.ToString());
  return isKnown;
}

}  // namespace

void Award::Add(const std::vector<Resource>& awards) {
  for (auto& part : AwardDivision::Divide(awards, parts.size())) {
    if (IsKnown(part)) parts.push_back({.resource = part, .energy = EnergyToCome({part})});
  }
}

void Award::AddSingle(const Resource& resource) { parts.push_back({resource, true, EnergyToCome({resource})}); }

void Award::Release(Callback<> callback) {
  isReleased = true;
  if (parts.empty()) {
    // With no parts nothing will ever land, so both callbacks are due at once.
    std::exchange(start.onLanded, nullptr)();
    return callback();
  }
  if (!start.window && AwardController::AddWaitingAward(*this)) return;
  onAllPartsReleased = std::move(callback);
  StartRelease();
  bool isPresent = bool(start.window);  // what buildings pay is heard every minute
  AudioController::TryPlaySound(isPresent ? AudioClipType::GenericAwardLoot : AudioClipType::PopupAwards);
}

// Shows the flight without paying: isFake makes Collect stop before the profile is touched. The
// callback comes with the first part, not after the last.
void Award::FakeRelease(Callback<> callback) {
  isReleased = isFake = true;
  for (auto& part : parts) part.energy.Land();
  if (parts.empty()) return callback();
  onFirstPartReleased = std::move(callback);
  StartRelease();
}

double Award::SecondsToStart() const { return double(parts.size()) * AwardElement::WaitSeconds; }

void Award::StartRelease() {
  if (start.window) interruption = start.window->OnStartClose.On(this, &Award::CompleteRelease);
  else interruption = Windows().OnWindowOpeningStart.On(this, [this](BaseWindow*) { CompleteRelease(); });
  // Copies of pictures already on show are made together, before the first one leaves. Other
  // elements are made when their turn comes.
  if (start.picture) {
    for (size_t i = 0; i < parts.size(); ++i) InitElement(i);
  }
  ReleaseNextPart();
}

void Award::ReleaseNextPart() {
  if (next == parts.size()) {
    // The exchange empties the callback, so it can't be called a second time if CompleteRelease
    // gets here too.
    std::exchange(onAllPartsReleased, nullptr)();
    return;
  }
  // Moved on before anything else happens, since the calls below may come back into this method.
  size_t index = next++;
  if (!parts[index].element) InitElement(index);
  Part& part = parts[index];
  if (!part.element || !Flies(part.resource)) {
    // A part without a picture, or a ticket, is collected on the spot. Collecting may run
    // callbacks that destroy this award, hence the Ref.
    Ref<Award> self = this;
    Collect(index);
    if (self) self->ReleaseNextPart();
    return;
  }
  Vector2 from = part.element->Spot();
  part.element->StartRelease(
      [self = Ref(this), resource = part.resource, from] { return self ? self->DestinationOf(resource, from) : from; },
      {this, &Award::ReleaseNextPart}, {this, [this, index] { Collect(index); }});
}

// Over the window, or over the map alone. Without a picture the part counts all the same.
void Award::InitElement(size_t index) {
  Part& part = parts[index];
  auto& ui = *UIController::Instance();
  SceneObject& layer = (start.window ? ui.LoadingScreen() : ui.OverMap()).Object();
  // A picture may be supplied for some resources only; without one the template is used. A copied
  // picture shows no amount, as Tell is not reached.
  if (SceneObject* shown = start.picture ? start.picture(part.resource) : nullptr) {
    part.element = &AwardElement::MakeCopyOf(*shown, layer);
    return;
  }
  auto* copy = ResourcesManager::Instance()->TryInstantiateTemplate(AwardElement::TEMPLATE_PATH, &layer);
  part.element = copy ? copy->Find<AwardElement>() : nullptr;
  // The part stays without an element, and ReleaseNextPart then collects it without a flight.
  if (!part.element) return Report::Error(std::string("an award can't fly without ") + AwardElement::TEMPLATE_PATH);
  Vector2 place = PlaceOf(index);
  part.element->Init(part.resource, place, !start.window);
  if (!start.window) copy->SetAsFirstSibling();  // under the amounts
  Tell(part);
}

// One line for each kind, with all that comes of it.
void Award::Tell(const Part& part) {
  ResourceType kind = part.resource.Kind();
  if (kind.type == AwardType::collection_score && kind.id) return;  // a sticker speaks for itself
  // Parts of 3, 3 and 4 of one kind make a single line of 10 when the first appears, and the other
  // two stay silent. An exact part shows its own count.
  if (!part.isExact && std::ranges::find(told, kind) != told.end()) return;
  int count = part.resource.count;
  if (!part.isExact) {
    count = 0;
    for (auto& one : parts) count += one.resource.Kind() == kind && !one.isExact ? one.resource.count : 0;
  }
  // The ninth line starts again at the top, as 8 % 8 is 0.
  ShowMessage({kind, count}, float(told.size() % rows) * RowHeight());
  told.push_back(kind);
}

void Award::ShowMessage(const Resource& resource, float below) const {
  auto messages = MessageController::Instance();
  if (!messages) return;
  if (start.window) {
    auto& message = PictureMessage::CreateResourseMsg(resource, true, start.place - Vector2(0, below));
    return messages->MoveUnderOthers(message, RowHeight(), rows * RowHeight());
  }
  std::string text = "+" + ChangingCounter::Format(resource.count);
  // One item reads "+1" and its name, several take the form with the count behind the name.
  if (resource.IsItem() && resource.count > 1) text = "+ " + Localization::LocItem(resource);  // "+ Nail × 2" needs no plural
  else if (resource.Kind().IsItemOrSkin()) text += " " + Localization::GetResourceLoc(resource.Kind(), 1);
  auto& message = messages->DoMessage<PictureMessage>(start.place, below);
  message.SetInfo(text, resource);
  messages->MoveUnderOthers(message, RowHeight(), rows * RowHeight());
}

// In a loose row to the right of the start. On the map it stands above the amounts.
Vector2 Award::PlaceOf(size_t index) const {
  if (parts[index].isExact) return start.place;
  float spread = start.window ? 5 : 50, above = start.window ? 0 : 100;
  // On the map, with a Fraction of 0.5, the part with index 2 stands 75 to the right and between
  // 50 and 150 above the start.
  return start.place + Vector2((float(index) - float(Chance::Fraction())) * spread, above + Chance::Between(-spread, spread));
}

Vector2 Award::DestinationOf(const Resource& resource, Vector2 from) const {
  auto wanted = start.destination ? start.destination(resource) : std::nullopt;
  if (wanted) return *wanted;
  Vector2 icon = AwardController::GetDestination(resource.Kind());
  // Without a distance there is no direction, and normalizing a zero vector would give no usable
  // numbers.
  if (!start.window || icon == from) return icon;
  // From (0, 0) to an icon at (30, 40) the direction is (0.6, 0.8), so the flight ends at (36,
  // 48).
  return icon + glm::normalize(icon - from) * beyondTheIcon;
}

void Award::Collect(size_t index) {
  Part& part = parts[index];
  // The end of a flight and CompleteRelease can both ask for the same part, but it may be paid
  // only once.
  if (std::exchange(part.isCollected, true)) return;
  // A copy, because the callback below may destroy the award and its parts while the sound still
  // needs the resource.
  Resource resource = part.resource;
  // Once all is collected, a window that closes or opens has nothing left to cut short.
  if (++collected == parts.size()) interruption.End();
  if (part.element) part.element->Object().Destroy();
  if (index == 0) std::exchange(onFirstPartReleased, nullptr)();
  if (isFake) return;
  part.energy.Land();
  // Taken out of the award before the last resource is added, so that from there on only local
  // values are used.
  auto onLanded = collected == parts.size() ? std::exchange(start.onLanded, nullptr) : Callback<>();
  ProfileController::Instance()->AddResource(resource);
  onLanded();
  if (Player::Currencies().Handles(resource.type)) return;  // which is heard wherever it changes
  if (auto audio = AudioController::Instance()) audio->CollectItem(resource.type, resource.id.value_or(0));
}

void Award::CompleteRelease() {
  Ref<Award> self = this;
  interruption.End();
  // A late call for the next part then finds none left to send off.
  next = parts.size();
  // Parts that have landed already are skipped inside Collect. The Ref is checked before each one,
  // as any of them may end the award.
  for (size_t i = 0; self && i < parts.size(); ++i) Collect(i);
  if (!self) return;
  std::exchange(onAllPartsReleased, nullptr)();
}
