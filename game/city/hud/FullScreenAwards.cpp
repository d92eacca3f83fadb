/*
 * Pays out awards one at a time, each shown large over the city first. AddAward puts an award into
 * the queue, one routine takes the front and builds a view for it, and the destruction of that
 * view is what hands the award over. Hiding therefore always ends in Destroy, whose event leads
 * the controller to GiveAward. GiveAll cuts this short when a journey starts or the player leaves:
 * it destroys the view on screen and pays the rest unseen. The flag isLocationLoading is shared by
 * all these paths, and while it is set nothing new is shown.
 */
#include "game/city/hud/FullScreenAwards.h"

#include "engine/scene/Template.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/SinkingAward.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/IAlbum.h"
#include "game/profile/ProfileController.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr Duration shownFor = std::chrono::seconds(2);

}  // namespace

// A sticker is first turned into a resource, so that both kinds take the same way. An instant
// award goes straight into the profile. Otherwise a count of 5 goes through GiveAwards, which is
// not told the place, and only a single one starts from the spot on the map that lies under its
// picture.
void FullScreenAward::Give(bool isInstant, std::optional<Vector2> onCanvas) const {
  auto* given = AsResource();
  Resource resource = given ? *given : IAlbum::StickerAward(std::get<int>(award));
  if (isInstant) return ProfileController::Instance()->AddResource(resource);
  if (resource.count > 1) return AwardController::GiveAwards(std::vector{resource});
  std::optional<Vector2> onMap;
  if (onCanvas) onMap = UIController::Instance()->MakeMapFromCanvas(*onCanvas);
  AwardController::GiveSingleAward(resource, onMap);
}

FullScreenAwardView& FullScreenAwardView::Create(const FullScreenAward& award, bool isFadeEnabled) {
  auto& view = Templates::Instantiate<FullScreenAwardView>(TEMPLATE_PATH, &UIController::Instance()->UI().Object());
  view.Init(award, isFadeEnabled);
  return view;
}

std::string FullScreenAwardView::GetResourceIconPath(const Resource& resource) {
  std::string name = resource.IsItem() ? IconsManager::GetItemIconName(*resource.id) : std::string(NameOf(resource.type));
  return "Sprite/Awards/FullScreen/" + name;
}

void FullScreenAwardView::Init(const FullScreenAward& award, bool isFadeEnabled) {
  button->OnClick.On(this, [this] {
    if (isReady) Hide();
  });
  fade->SetActive(isFadeEnabled);
  auto* resource = award.AsResource();
  // Energy shows its number even when it is 1; other resources only from 2 on, and a sticker
  // never.
  countTextField->Object().SetActive(resource && (resource->count > 1 || resource->type == AwardType::energy));
  Object().Child("Thanks")->SetActive(resource && resource->type == AwardType::energy && MapController::Instance()->Map->IsFriend);
  if (!resource) {
    int sticker = std::get<int>(award.award);
    Object().Find<SinkingAward>()->ShowSticker(sticker);
    return IconsManager::SetStickerIconToImage(iconImage.Get(), sticker, false);
  }
  countTextField->SetText("+" + ChangingCounter::Format(resource->count));
  std::string own = GetResourceIconPath(*resource);
  // A picture made for the full screen wins. Without one, an item or skin gets its ordinary icon
  // and the rest the big icon of their type.
  if (ResourcesManager::Instance()->IsAssetExist(own)) return IconsManager::SetIconToImage(iconImage.Get(), own, true);
  if (resource->Kind().IsItemOrSkin()) IconsManager::SetResourceToIcon(iconImage.Get(), *resource);
  else IconsManager::SetIconToImageBig(iconImage.Get(), resource->type);
}

void FullScreenAwardView::OnAnimReadyToHide() {
  // The two seconds count from the end of the entrance, not from the creation of the view. The
  // timer is kept so that an earlier tap can cancel it.
  timer = MainController::Instance()->TimerManager().MakeTimer(shownFor, {this, &FullScreenAwardView::Hide});
  isReady = true;
}

void FullScreenAwardView::Hide() {
  // A tap and the timer can both ask for this, and only the first may start the farewell.
  if (std::exchange(isHiding, true)) return;
  if (timer) timer->Cancel();
  // When nothing sinks, the animation takes over and reaches Destroy through OnAnimHideComplete.
  if (!Object().Find<SinkingAward>()->Sink([this] { Destroy(); })) Object().Find<AnimationStates>()->SetTrigger("hide");
}

void FullScreenAwardView::Destroy() {
  if (timer) std::exchange(timer, nullptr)->Cancel();
  // Listeners must hear this before the object goes, because the controller still reads the
  // position of the view.
  OnDestroyed.Raise();
  Object().Destroy();
}

FullScreenAwardController::FullScreenAwardController() {
  Windows().OnLastWindowClosed.On(this, &FullScreenAwardController::TryShowNext);
  auto& map = *MapController::Instance()->Map;
  map.OnLocationStartLoad.On(this, [this](const std::string&, bool) { GiveAll(); });
  map.OnLocationLoaded.On(this, [this](const std::string&, bool) { isLocationLoading = false; });
  if (auto friends = FriendProfileController::Instance()) friends->OnLoadingStarted.On(this, &FullScreenAwardController::GiveAll);
  NetworkController::Instance()->OnLeaving.On(this, &FullScreenAwardController::GiveAll);
  Windows().OnWindowOpeningStart.On(this, [this](BaseWindow*) {
    // A window that opens ends the show early, but the award is still paid through OnDestroyed.
    if (currentView) currentView->Destroy();
  });
}

bool FullScreenAwardController::MayShowNext() const {
  if (isLocationLoading || queue.empty()) return false;
  // Looking at the front is enough: awards that may stand over a window are queued before all
  // others, so if the front has to wait, the rest must too.
  return queue.front().AllowOverWindow || !Windows().IsAnyWindowInQueueOrOpen();
}

void FullScreenAwardController::AddAward(FullScreenAward award) {
  if (isLocationLoading) return GiveAward(std::move(award), {});
  // The energy is announced while the award still waits in the queue, and GiveAward lands it.
  if (auto* resource = award.AsResource()) award.energy = EnergyToCome({*resource});
  // The place is before the first award that may not stand over a window. With A (may) and B (may
  // not) waiting, a new C that may gives A, C, B, so equals keep their order.
  auto place = award.AllowOverWindow ? std::ranges::find(queue, false, &FullScreenAward::AllowOverWindow) : queue.end();
  queue.insert(place, std::move(award));
  TryShowNext();
}

void FullScreenAwardController::TryShowNext() {
  // The check for a busy host keeps it to one routine, and so to one view at a time.
  if (!routines.IsBusy() && MayShowNext()) routines.Start(ShowInTurn());
}

// Whoever has a window open holds nothing, and sees nothing of the city that he could miss.
Routine FullScreenAwardController::ShowInTurn() {
  GreatMoment moment;
  while (currentView || MayShowNext()) {
    bool isFree = moment.IsAlone() && !MapController::Instance()->EntityActionManager->SelectedEntity;
    if (!currentView && (isFree || Windows().IsAnyWindowOpen())) {
      // The queue can't be empty here: without a current view, the loop was entered only because
      // MayShowNext found a front.
      auto next = std::move(queue.front());
      queue.pop_front();
      CreateView(std::move(next));
    }
    co_await NextFrame();
  }
}

void FullScreenAwardController::CreateView(FullScreenAward award) {
  shown = std::move(award);
  currentView = &FullScreenAwardView::Create(*shown, true);
  currentView->OnDestroyed.On(this, &FullScreenAwardController::OnViewDestroyed);
}

void FullScreenAwardController::OnViewDestroyed() {
  // Both the view and the award are cleared before the award is given, so that OnComplete may
  // already add another one.
  Vector2 place(std::exchange(currentView, nullptr)->Place().Position());
  GiveAward(*std::exchange(shown, std::nullopt), place);
}

void FullScreenAwardController::GiveAward(FullScreenAward award, std::optional<Vector2> onCanvas) {
  award.energy.Land();
  award.Give(isLocationLoading || Windows().IsAnyWindowOpen(), onCanvas);
  if (award.OnComplete) award.OnComplete(isLocationLoading);
}

void FullScreenAwardController::GiveAll() {
  // The flag has to be set first: destroying the view calls GiveAward, which reads it to pay
  // instantly and to tell OnComplete of the interruption. Awards that a callback adds meanwhile
  // are paid at once and don't enter the queue.
  isLocationLoading = true;
  if (currentView) currentView->Destroy();
  for (auto& award : std::exchange(queue, {})) GiveAward(std::move(award), {});
}
