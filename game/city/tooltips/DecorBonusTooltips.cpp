/*
 * Shows what a held piece of decor would bring to the houses around it, and lets entities blink
 * that stand too close to something with a forbidden zone. The controller listens to the start and
 * end of a move; in between, each change of position runs Update, which picks one of the two
 * displays. Signs are kept in a map by house and reused as the piece moves, while the blinking is
 * rebuilt at each step. A separate routine silences the tooltips of the buildings for as long as
 * something is selected.
 */
#include "game/city/tooltips/DecorBonusTooltips.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipBase.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/ui/UIController.h"

namespace {

Map& TheMap() { return *MapController::Instance()->Map; }

}  // namespace

std::string DecorBonusTooltip::TextOf(int bonus) { return Localization::Loc("#BONUS") + " " + Localization::LocEx("#PLUS_PERCENT", bonus); }

// A bonus of 0 blanks the label but keeps the object, so a house that gains nothing here can show
// its bonus again without a new sign.
void DecorBonusTooltip::Init(int bonus) { label->SetText(bonus > 0 ? TextOf(bonus) : ""); }

// Above the roof, which is only known once the picture has arrived, or else below the panel of what is in hand, which would hide it.
void DecorBonusTooltip::OnUpdate() {
  auto& view = Object().FindInParents<EntityBehaviour>()->EntityView;
  auto* outline = view ? view->Collider() : nullptr;
  if (!outline) return;
  Vector2 place(outline->Bounds().Center().x, outline->Bounds().Max().y);
  // Brought to the label's local scale, because it is compared below with the panel's area in map
  // coordinates.
  Vector2 size = Vector2(label->PreferredWidth(), label->PreferredHeight()) * Vector2(Object().transform.LocalScale());
  if (auto* panel = dynamic_cast<MapActionTooltip*>(TooltipController::Instance()->ActionTooltipController->Tooltip())) {
    auto& ui = *UIController::Instance();
    Rect area = panel->Area(), taken = Rect::Between(ui.MakeMapFromCanvas(area.Min()), ui.MakeMapFromCanvas(area.Max()));
    // The sign is centred on its place. With the panel's lower edge at 300 and a sign 40 high, the
    // centre goes to 280, so that its top just touches the panel.
    if (taken.Overlaps({place.x - size.x / 2, place.y - size.y / 2, size.x, size.y})) place.y = taken.y - size.y / 2;
  }
  Object().transform.SetPosition(place);
}

DecorBonusTooltipController::DecorBonusTooltipController() {
  auto& actions = *MapController::Instance()->EntityActionManager;
  actions.EntityStartMoveObservable().On(this, [this](const EntityMoveData& move) {
    // A routine still running from the piece before goes on, so a row of placements is silenced
    // once.
    if (!IsHandFull()) hushing = MapController::Instance()->Start(HushSigns());
    if (!move.IsContinuousSelecting) OnStart(*move.EntityBehaviour);
  });
  actions.EntityEndMoveObservable().On(this, &DecorBonusTooltipController::OnFinish);
  TheMap().EntityPlaceManager->OnEndBuildSequence.On(this, &DecorBonusTooltipController::ClearAll);
}

// In a row one piece follows the other.
Routine DecorBonusTooltipController::HushSigns() {
  constexpr double pause = 0.3;
  // The routine is started on the map controller, so it holds this object weakly: the tooltips can
  // be given their voice back even if the controller has gone.
  auto hush = [self = Ref(this)](bool on) {
    for (auto& entity : TheMap().Entities()) {
      if (entity->EntityBehaviour && entity->EntityBehaviour->Tooltip) entity->EntityBehaviour->Tooltip->SetQuiet(on);
    }
    if (self) self->OnSignsChanged.Raise();
  };
  // The selection is polled every 0.3 seconds. The signs come back up to that much later, and a
  // shorter gap between two pieces passes unnoticed.
  hush(true);
  while (MapController::Instance()->EntityActionManager->SelectedEntity) co_await Seconds(pause);
  hush(false);
}

void DecorBonusTooltipController::OnStart(EntityBehaviour& held) {
  Entity& entity = *held.Entity;
  // Ends the subscription to the piece before, so that its movements no longer redraw anything.
  moves.End();
  moves = entity.IsometricData->OnPositionChanged.On(this, [this, held = Ref(&entity)](bool) {
    if (held) Update(*held);
  });
  Update(entity);
}

// In a row of placements the labels stay until the last one.
void DecorBonusTooltipController::OnFinish() {
  moves.End();
  StopBlinking();
  if (!TheMap().EntityPlaceManager->IsNext) ClearAll();
}

void DecorBonusTooltipController::Update(Entity& held) {
  // Decor with a bonus takes the first branch even if it has a forbidden zone too, so nothing
  // blinks for it.
  auto* decor = dynamic_cast<DecorEntity*>(&held);
  if (decor && decor->Data->decorData->bonusData) UpdateAffectedBy(*decor);
  else if (held.Data->mapData.forbiddenZoneRadius) UpdateBlinking(held);
}

void DecorBonusTooltipController::UpdateAffectedBy(const DecorEntity& decor) {
  int percent = decor.Data->decorData->bonusData->percent;
  auto reached = TheMap().GetAffectedSimpleEntities(decor);
  // Drops the signs of houses that are out of reach now; the others stay and get their new text
  // below.
  std::erase_if(tooltipByEntity, [&](auto& shown) {
    if (std::ranges::find(reached, shown.first) != reached.end()) return false;
    if (shown.second) shown.second->Object().Destroy();
    return true;
  });
  for (auto* house : reached) {
    // A house within reach that fails both tests still gets a sign, but a blank one.
    bool counts = house->IsAffectedBy(decor) || house->CanGetBonusFromDecor();
    UpdateBonusTooltip(*house, counts ? percent : 0);
  }
}

void DecorBonusTooltipController::UpdateBonusTooltip(const SimpleEntity& house, int bonus) {
  if (!house.EntityBehaviour) return;
  // The lookup adds an empty entry for a new house. An entry whose sign was destroyed elsewhere is
  // empty as well, so both cases lead to a new sign, made under the house's object where OnUpdate
  // looks for its parent.
  auto& tooltip = tooltipByEntity[&house];
  if (!tooltip) {
    SceneObject* over = &house.EntityBehaviour->Object();
    tooltip = ResourcesManager::Instance()->InstantiateTemplate<DecorBonusTooltip>(DecorBonusTooltipPath, over);
  }
  tooltip->Init(bonus);
}

void DecorBonusTooltipController::UpdateBlinking(const Entity& held) {
  // Without this each step would add new tweens to those of the step before.
  StopBlinking();
  for (Entity* near : TheMap().Grid.CheckForbiddenZoneEntities(held)) {
    if (near != &held && near->EntityBehaviour) blinkingTweens.push_back(near->EntityBehaviour->EntityView->MakeExtraBlinking());
  }
}

void DecorBonusTooltipController::StopBlinking() {
  // The list is emptied before the tweens are killed, so a second call finds nothing to do.
  for (auto& tweens : std::exchange(blinkingTweens, {})) {
    for (auto& tween : *tweens) tween.Kill();
  }
}

void DecorBonusTooltipController::ClearAll() {
  StopBlinking();
  for (auto& [house, tooltip] : std::exchange(tooltipByEntity, {})) {
    if (tooltip) tooltip->Object().Destroy();
  }
}
