/*
 * Fills a factory's window with a row for each production in its data and starts the one that is
 * chosen. A tap on a row raises OnChosen, which leads to Choose and on to the factory's
 * TryToStart; on success the window closes and feeding mode begins. The rows are kept under their
 * production's id, by which the tutorial finds the one to point at. The scroll position outlives
 * the window: it is stored by factory id on closing and put back by the next Init.
 */
#include "game/features/production/ProductionWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ResourceElement.h"
#include "game/rules/Ids.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageController.h"
#include "game/ui/ScrollRectExt.h"

namespace {

std::map<int, Vector2> lastPageVisited;  // how far each kind of factory was scrolled, until the game ends

AudioClipType OpenSoundOf(int factoryId, AudioClipType usual) {
  switch (factoryId) {
    case EntityID::TEXTILE_FACTORY_ID: return AudioClipType::FactoryTextileOpen;
    case EntityID::ELECTRONICS_PLANT_ID: return AudioClipType::ElectronicsPlantOpen;
    case EntityID::FARM_ID:
    case EntityID::FRUIT_FARM_ID: return AudioClipType::FruitFarmOpen;
    case EntityID::DAIRY_FARM_ID: return AudioClipType::DiaryFarmOpen;
    case EntityID::CANDY_FACTORY_ID: return AudioClipType::CandyFactoryOpen;
    case EntityID::CONSTRUCTION_FACTORY_ID: return AudioClipType::FactoryConstructionOpen;
    default: return usual;
  }
}

}  // namespace

void NamedYield::SetData(const ResourceRate& rate) {
  kind = rate.resourceType;
  BonusItemSpeedUp::SetData(rate);
}

void NamedYield::Tell() {
  auto& frame = *Object().Find<RectTransform>();
  // One frame height up from the centre, which at a scale of 1 is half a height beyond the edge: a
  // frame 40 high gets its message 40 from the centre, 20 clear of itself.
  Vector2 above = frame.WorldBounds().Center() + Vector2(0, frame.Size().y);
  MessageController::Instance()->DoCanvasMessage(above).SetText(Localization::GetResourceLoc(kind, 1), Color::White);
}

// Adds to the layouts without emptying them, so it is to be called once for a row.
void ProductionItem::Init(const Production& production) {
  IconsManager::SetItemIconToImage(image.Get(), production.icon);
  name->SetText(Localization::Loc(production.locKey));
  time->SetText(TimeFormatter::RunningTimeToString(std::chrono::duration_cast<Duration>(production.time), RunningTimeFormat::MMSS,
                                                   StaticTimeFormat::SHORT));
  auto& templates = *ResourcesManager::Instance();
  for (auto& rate : ProductionHelper::GetResourceRates(production.Outcoming())) {
    templates.InstantiateTemplate<NamedYield>("Prefabs/UI/Windows/ProductionWindow/Yield", yieldLayout.Get())->SetData(rate);
  }
  for (auto& price : production.incoming) {
    templates.InstantiateTemplate<NeedResourceElement>("Prefabs/UI/Windows/ProductionWindow/Price", priceLayout.Get())
        ->Init(price, ResourceElementType::price, false);
  }
  SetLocked(production.level);
}

// The required level itself is enough: for a production of level 5, a player of level 4 sees the
// overlay and one of level 5 the info. SetTutorial later reads the button's state to learn whether
// the row can be used.
void ProductionItem::SetLocked(int level) {
  bool isLocked = Player::Level().Value() < level;
  overlay->SetActive(isLocked);
  infoPanel->SetActive(!isLocked);
  Object().Find<Button>()->SetInteractable(!isLocked);
  levelField->SetText(Localization::LocEx("#NEED_LEVEL", level));
}

void ProductionWindow::Init(Ref<BuildingEntity> factory) {
  int factoryId = factory->Data->id;
  OpenSound = OpenSoundOf(factoryId, OpenSound);
  BaseWindow::Init();
  // Null for a building that produces nothing in this sense; OnClose and Choose test for it.
  productionEntity = dynamic_cast<ProductionEntity*>(factory.Get());
  caption->SetText(Localization::GetEntityName(factoryId));
  for (auto& [id, production] : factory->Data->buildingData->productions) {
    auto* row = ResourcesManager::Instance()->InstantiateTemplate<ProductionItem>(item, rows.Get());
    row->Init(production);
    // The row keeps a pointer into the building's data and no copy, so that data has to outlive
    // the window.
    row->OnChosen.On(this, [this, chosen = &production] { Choose(*chosen); });
    productionItems[id] = row;
  }
  // As high as its rows, up to what fits on the screen.
  constexpr float withoutRows = 232, gap = 16;
  // With rows 100 high, two give 232 + 2 * 116 = 464, while six count as four and give 696.
  // Without rows the map's begin() must not be read, hence the zero.
  size_t rowCount = std::min<size_t>(productionItems.size(), 4);
  float rowHeight = rowCount ? RectTransform::Of(productionItems.begin()->second->Object()).LocalRect().height + gap : 0;
  Object().Find<RectTransform>()->SetSize(Axis::Vertical, withoutRows + float(rowCount) * rowHeight);
  auto last = lastPageVisited.find(factoryId);
  // Comes after the rows and the height, since a normalized position is relative to how far the
  // content exceeds the view.
  if (last != lastPageVisited.end()) list->SetNormalizedPosition(last->second);
}

void ProductionWindow::OnClose() {
  if (productionEntity) lastPageVisited[productionEntity->Data->id] = list->NormalizedPosition();
}

void ProductionWindow::SetTutorial(IWindowStep& step, int productionId, TutorialStepInfo) {
  auto row = productionItems.find(productionId);
  bool canBeMade = row != productionItems.end() && row->second->Object().Find<Button>()->Interactable();
  // A row that is missing or locked could never be tapped, so the tutorial ends here and doesn't
  // wait for it.
  if (!canBeMade) return step.EndCurrentTutorial();
  SceneObject& element = row->second->Object();
  ScrollRectExt::ImmediateScrollTo(*list, RectTransform::Of(element));
  // The handler holds the step by reference, so its subscription is bound to the step's end and
  // not to the window.
  row->second->OnChosen.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.UnlockChildren({&element});
  step.PointAt(row->second->StartButton(), -90, &element);  // from below it would lie on the next row's button, and take its taps
}

void ProductionWindow::Choose(const Production& production) {
  if (!productionEntity) return;
  // The factory is captured on its own, so that what follows Close() doesn't read it through the
  // window. Any result but success leaves the window open for another choice.
  auto onStarted = [this, factory = productionEntity, &production](PayResult result) {
    if (result != PayResult::Success) return;
    Close();
    if (factory) TooltipController::Instance()->FeedingModeOn(*factory, production);
  };
  productionEntity->TryToStart(production, Callback<PayResult>(this, onStarted));
}
