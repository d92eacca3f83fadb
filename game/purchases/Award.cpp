/*
 * Sends the parts of an award off one by one and credits each when it lands. Release starts the
 * first; each element's start of flight calls ReleaseNextPart for the next, and its end calls
 * Collect. An interruption goes through CompleteRelease, which collects whatever is left.
 */
#include "game/purchases/Award.h"

#include "engine/base/Chance.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/profile/ProfileController.h"
#include "game/purchases/AwardController.h"
#include "game/shell/Report.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

Award::Award(const std::vector<Resource>& divided, Start start) : start(std::move(start)) {
  for (auto& resource : divided) parts.push_back({resource, {}});
}

void Award::Release(std::function<void()> callback) {
  if (!HaveParts()) {
    if (callback) callback();
    return;
  }
  onAllPartsReleased = std::move(callback);
  // An award from a window is cut short when that window begins to close, one on the map when some
  // window begins to open.
  if (start.window) interruption = start.window->OnStartClose.On(this, &Award::CompleteRelease);
  else interruption = UIController::Instance()->WindowManager().OnWindowOpeningStart.On(this, [this](BaseWindow*) { CompleteRelease(); });
  ReleaseNextPart();
  if (auto* audio = AudioController::Instance()) audio->PlaySound(AudioClipType::PopupAwards);
}

void Award::ReleaseNextPart() {
  if (next == parts.size()) {
    if (auto call = std::exchange(onAllPartsReleased, nullptr)) call();
    return;
  }
  // The counter moves on before the element starts, so the next call takes the next part.
  size_t index = next++;
  Part& part = parts[index];
  auto& ui = *UIController::Instance();
  auto* layer = start.window ? &ui.LoadingScreen() : &ui.ActionTooltips();  // over the window, or over the map alone
  auto* copy = ResourcesManager::Instance()->TryInstantiateTemplate(AwardElement::TEMPLATE_PATH, &layer->Object());
  auto* element = copy ? copy->Find<AwardElement>() : nullptr;
  if (!element) {
    Report::Error(std::string("an award can't fly without ") + AwardElement::TEMPLATE_PATH);
    // Without a picture the part is credited at once, and the row goes on.
    Collect(index);
    return ReleaseNextPart();
  }
  part.element = element;
  Vector2 place = PlaceOf(index);
  element->Init(part.resource, place, !start.window);
  if (auto* messages = MessageController::Instance()) messages->ShowGain(part.resource, place, !start.window);
  element->StartRelease([resource = part.resource] { return AwardController::GetDestination(resource.Kind()); },
                        [self = Ref(this)] { if (self) self->ReleaseNextPart(); },
                        [self = Ref(this), index] { if (self) self->Collect(index); });
}

// In a loose row to the right of the start.
Vector2 Award::PlaceOf(size_t index) const {
  // With a fraction of 0.25, part 2 on the map starts (2 - 0.25) * 50 = 87.5 to the right; out of
  // a window it would be 8.75.
  if (start.isExact) return start.place;
  float spread = start.window ? 5 : 50;
  return start.place + Vector2((float(index) - float(Chance::Fraction())) * spread, Chance::Between(-spread, spread));
}

void Award::Collect(size_t index) {
  Part& part = parts[index];
  // Marked before anything is credited, so a landing after an interruption, or a call from within
  // AddResource, adds nothing twice.
  if (std::exchange(part.isCollected, true)) return;
  if (++collected == parts.size()) interruption.End();
  if (part.element) part.element->Object().Destroy();
  ProfileController::Instance()->AddResource(part.resource);
  if (auto* audio = AudioController::Instance()) audio->CollectItem(part.resource.type, part.resource.id.value_or(0));
}

void Award::CompleteRelease() {
  // Crediting runs outside code that may destroy this award, hence the check before each part and
  // before the callback.
  Ref<Award> self = this;
  interruption.End();
  // Elements that still report their start of flight now find no part left to release.
  next = parts.size();
  for (size_t i = 0; self && i < parts.size(); ++i) Collect(i);
  if (!self) return;
  if (auto call = std::exchange(onAllPartsReleased, nullptr)) call();
}
