/*
 * Fills a preview window in stages. Init puts up the loader, the opened event starts the Show
 * routine, and Show waits for the land and the ground, then makes the camera and wires the buttons
 * last. When the building is on the map that is already loaded, no copy is made and the camera
 * looks at the real place. Clear takes everything down again and is reached from several sides
 * (closing, destruction, travel, the start of a location load), so it has to bear running more
 * than once.
 */
#include "game/features/locations/LocationBuildingWindow.h"

#include "engine/ui/Image.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsHelper.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/warehouse/ReskinWindow.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"

namespace {

using enum LocationBuildingMode;

Map& TheMap() { return *MapController::Instance()->Map; }

// A hexagon that fills the picture.
bool IsSeen(Vector2i step) {
  // Within 19 steps each cell counts. From 20 to 29 only those count whose x and y do not have
  // opposite signs, which stretches the diamond into a hexagon along one diagonal. So (12, 12)
  // with far 24 is in, (12, -12) with the same far is out, and (25, 0) is in because its product
  // is 0.
  int far = std::abs(step.x) + std::abs(step.y);
  return far < 20 || (far < 30 && int64_t(step.x) * step.y >= 0);
}

}  // namespace

void LocationBuildingWindow::Init(Data given) {
  BaseWindow::Init();
  data = given;
  RenderImage->Object().SetActive(false);
  Arrow->SetActive(false);
  Loader->SetActive(true);
  WindowTitle->SetAsLangKey(Localization::GetLocationNameTag(data.Entity->Location));
  GoButtonText->SetAsLangKey(data.Mode == LocationBuildingMode::Quest ? "#START" : "#GO_TO_LOCATION");
  OnOpened.On(this, [this] { Start(Show()); });
  // Any location load ends the preview. Clear is called directly, so the copy is gone before Close
  // begins; when OnClose calls Clear again, nothing is left for it to remove.
  TheMap().OnLocationStartLoad.On(this, [this](const std::string&, bool) {
    Clear();
    Close();
  });
}

// A friend's map counts as elsewhere even if it has the same location id, because the neighbours
// shown here come from the player's own city.
bool LocationBuildingWindow::IsElsewhere() const { return TheMap().IsFriend || TheMap().CurrentLocation->id != data.Entity->Location; }

Routine LocationBuildingWindow::Show() {
  Vector2i centre = data.Entity->IsometricData->Position();
  // The square runs from -30 to 29 on both axes. IsSeen demands a sum below 30, so no cell of the
  // hexagon falls outside the loops.
  for (int y = -30; y < 30; ++y) {
    for (int x = -30; x < 30; ++x) {
      if (IsSeen({x, y})) cells.insert(centre + Vector2i(x, y));
    }
  }
  if (IsElsewhere()) {
    RequestResult<> isLandThere, isGroundThere;
    auto onLand = [isLandThere](const MapExpansionsData&) { isLandThere.OnResult(); };
    // The returned object is kept before the wait, so that Clear can remove it even when the
    // window closes while the land is still loading. The background below is kept in the same way.
    expansionGo = &ExpansionsHelper::CreateExpansions(data.Entity->Location, centre, {0, height}, {this, onLand});
    co_await isLandThere;  // and with it the bundle that the ground needs at once
    background = &TheMap().Background().LocationBuildingWindowLoadBackground(data.Entity->Location, {0, height}, cells,
                                                                             {this, [isGroundThere] { isGroundThere.OnResult(); }});
    // The neighbours are set up while the ground is still loading. The loader covers this until
    // both are there.
    ShowNeighbours();
    co_await isGroundThere;
  }
  // The camera has to come first, since it gives the image its texture; only then is the image
  // shown. The buttons get their handlers at the very end, and in Build mode this also holds back
  // TryBuild until there is a picture to watch.
  MakeCamera();
  Loader->SetActive(false);
  RenderImage->Object().SetActive(true);
  WireButtons();
}

void LocationBuildingWindow::ShowNeighbours() {
  auto& location = data.Entity->Location;
  auto neighbours = Player::City().EntitiesIn(location);
  std::erase_if(neighbours, [](Entity* entity) { return entity->Stored() || !EntityPlaceManager::CanShowEntity(*entity); });
  Grid grid;  // streets and fences join as they do there
  grid.Init(DataBaseController::Instance().GetLocationData(location));
  // All pieces go into the grid before the first view is made, those outside the visible cells
  // included. Otherwise a street at the edge, or one made early in the next loop, would not find
  // the pieces it joins.
  for (Entity* entity : neighbours) grid.SetOnMap(*entity, entity->IsometricData->Position());
  for (Entity* entity : neighbours) {
    // An entity that already has a behaviour is left alone. It must not get into the list, because
    // Clear destroys the view of each entity listed there.
    if (entity->EntityBehaviour || !cells.contains(entity->IsometricData->Position())) continue;
    auto& behaviour = TheMap().EntityPlaceManager->InitNewBehaviour(*entity);
    if (auto* piece = dynamic_cast<ConnectedDecorEntityView*>(behaviour.EntityView.get())) piece->UpdateView(grid);
    auto& place = behaviour.Object().transform;
    // Land, ground, neighbours and camera are all raised by the same height. Changing it for one
    // of them alone would tear the picture apart.
    place.SetLocalPosition(Vector2(place.LocalPosition()) + Vector2(0, height));
    behaviour.EntityView->StartAnimation(entity->State());
    TooltipController::Instance()->OnAdd(&behaviour);
    entities.emplace_back(entity);
  }
}

// Renders into a texture of the size of the image's frame. Half of the frame's height serves as
// orthographic size, so a frame 400 high gives 200. The camera is a child of the map and not of
// the window, hence it does not go when the window goes and Clear has to destroy it.
void LocationBuildingWindow::MakeCamera() {
  Vector2 size = RenderImage->Frame().Size();
  auto texture = Texture::MakeTarget(int(size.x), int(size.y));
  auto& object = TheMap().Object().AddChild("PreviewCamera");
  Vector2 building(MapUtils::MakePixelsFromIsometric(data.Entity->IsometricData->Position()));
  object.transform.SetLocalPosition(building + Vector2(0, IsElsewhere() ? height : 0));
  Camera = &object.Add<::Camera>();
  Camera->SetOrthographicSize(size.y / 2);
  Camera->SetTarget(texture);
  RenderImage->SetSprite(Sprite::Whole(texture));
}

void LocationBuildingWindow::WireButtons() {
  switch (data.Mode) {
    case Build:
      GoButton->OnClick.On(this, &LocationBuildingWindow::Travel);
      // The subscription stands before TryBuild is called, so that a step finishing at once is not
      // missed. It ends itself at the first finished step.
      buildStep = data.Entity->OnBuildStepFinished.On(this, [this] {
        buildStep.End();
        if (data.Entity->EntityBehaviour) data.Entity->EntityBehaviour->EntityView->SetVisible(true);
      });
      return data.Entity->TryBuild();
    case LocationBuildingMode::Quest:
      PointAtBuilding();
      GoButton->OnClick.On(this, &LocationBuildingWindow::StartQuestHolder);
      BuildingButton->OnClick.On(this, &LocationBuildingWindow::StartQuestHolder);
      return;
    case NewSkin:
      PointAtBuilding();
      GoButton->OnClick.On(this, &LocationBuildingWindow::Travel);
      BuildingButton->OnClick.On(this, &LocationBuildingWindow::ShowSkins);
      return;
  }
  throw std::out_of_range("a mode that no preview has");
}

void LocationBuildingWindow::PointAtBuilding() {
  // The arrow appears even if the building has no view; the blinking and the tooltip need one.
  Arrow->SetActive(true);
  auto& behaviour = data.Entity->EntityBehaviour;
  if (!behaviour) return;
  behaviour->EntityView->MakeBlinking();
  if (IsElsewhere()) TooltipController::HideTooltip(*behaviour, true);  // the arrow stands in its place
}

// The journey closes it. Before that, the next window would open and go with it, unseen.
void LocationBuildingWindow::Travel() {
  // The window stays open until the load begins and the handler from Init closes it. With the
  // button still live, a second click could start another journey.
  GoButton->SetInteractable(false);
  std::string location = data.Entity->Location;
  Clear();
  if (TheMap().IsFriend) FriendProfileController::Instance()->LeaveFriendCity();
  else MainController::Instance()->LoaderManager().LoadLocationAsync(location, false);
}

void LocationBuildingWindow::StartQuestHolder() {
  // The building is held in a local before Close, so that what follows does not depend on the
  // window's own data.
  auto building = data.Entity;
  Close();
  QuestManager::Current()->StartEntityQuestHolder(building->Data->id);
  // Only an unfinished building is asked for its build step; for a finished one the quest window
  // opens without a particular quest.
  QuestsWindow::OpenWindow(building->IsBuildingFinished() ? std::nullopt : building->BuildStep().questId);
}

void LocationBuildingWindow::ShowSkins() {
  Arrow->SetActive(false);
  if (data.Entity->EntityBehaviour) data.Entity->EntityBehaviour->EntityView->StopBlinking();
  auto& windows = Windows();
  // The skin window opens without closing the preview from here. An unfinished building gets a
  // message instead, and answering it closes the preview.
  if (data.Entity->IsBuildingFinished()) return windows.Open<ReskinWindow>(data.Entity);
  MessageWindow::MakeOkMessage(Localization::Loc("#SKIN_TUTOR_GUIDE_3_MOBILE"), {this, [this] { Close(); }});
}

void LocationBuildingWindow::OnDestroy() {
  Clear();
  BaseWindow::OnDestroy();
}

// Nothing of the preview may stay: its buildings would seem to stand on the map already.
void LocationBuildingWindow::Clear() {
  // The routine is stopped first. If Show were still waiting for land or ground, it could
  // otherwise go on afterwards and create a camera and views that nobody removes.
  StopRoutines();
  buildStep.End();
  if (RenderImage) RenderImage->Object().SetActive(false);
  if (Camera) Camera->Object().Destroy();
  // The list is emptied before the loop starts, so a call that came back into Clear would find no
  // entity to destroy twice.
  for (auto& entity : std::exchange(entities, {})) {
    if (entity) entity->DestroyView();
  }
  if (expansionGo) Expansions::CloseLocationBuildingWindow(*expansionGo);
  if (background) TheMap().Background().CloseLocationBuildingWindow(*background);
  // With these references empty, the next run of Clear skips the steps above.
  Camera = nullptr;
  expansionGo = background = nullptr;
}
