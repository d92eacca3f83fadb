/*
 * Shows what the player has got from the shop and credits it on closing. The purchase window
 * merely lists its resources. The chest window also waits for its animation, flies each shown
 * award to a counter of its own or to the HUD, and then closes itself. In both windows OnClose
 * takes the awards out of ToCome, so closing early loses nothing.
 */
#include "game/features/bingo/BingoShopAwards.h"

#include <numbers>

#include "engine/animate/Tween.h"
#include "engine/ui/LayoutGroup.h"
#include "game/base/AtStart.h"
#include "game/city/hud/AwardController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/ProfileController.h"
#include "game/ui/RegisterWindow.h"

namespace {

// Elements without an award are hidden. Awards beyond the last element aren't shown, but they
// still count, since ToCome was made from the full list.
template <class Element>
void Show(const std::vector<Resource>& given, const std::vector<Ref<Element>>& elements) {
  for (size_t i = 0; i < elements.size(); ++i) {
    elements[i]->Object().SetActive(i < given.size());
    if (i < given.size()) elements[i]->Init(given[i], ResourceElementType::small);
  }
}

}  // namespace

void BingoShopPurchaseWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  header->SetAsLangKey(data.HeaderTag);
  Show(data.Resources, awards);
}

void BingoShopPurchaseWindow::OnClose() { ProfileController::Instance()->AddResources(data.ToCome->Take()); }

void BingoShopChestAwardWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  Show(data.Awards, awards);
  ShowCounters();
  anim->OnStartFlying.On(this, &BingoShopChestAwardWindow::FlyToCounters);
}

// Gems have theirs in the HUD.
void BingoShopChestAwardWindow::ShowCounters() {
  // Counters appear only if at least one award is an item among the shop's currencies. Otherwise
  // the list stays empty and GetDestination sends everything to the HUD.
  bool isAnyOfShop =
      std::ranges::any_of(data.Awards, [this](auto& award) { return award.IsItem() && std::ranges::count(data.Resources, award.Kind()); });
  if (!isAnyOfShop) return;
  for (auto& kind : data.Resources) {
    if (kind.type == AwardType::cash) continue;
    auto& counter = *counterSample->Object().CloneInto(counterLayout.Get()).Find<ResourceCounter>();
    counter.Object().SetActive(true);
    counter.Init(kind, false);
    counters.push_back(&counter);
  }
}

Vector2 BingoShopChestAwardWindow::GetDestination(const Resource& award, const SceneObject& element) const {
  auto counter = std::ranges::find_if(counters, [&award](auto& one) { return one->Kind() == award.Kind(); });
  if (counter != counters.end()) return (*counter)->FlyTargetPosition();
  Vector2 hud = AwardController::GetDestination(award.Kind());
  Vector2 way = hud - Vector2(element.transform.Position());
  // The target lies 10 units past the HUD position on the same line. For a way of (300, 400),
  // whose length is 500, that adds (6, 8). The floor of 1 avoids dividing by zero when the element
  // is already there.
  return hud + way * (10 / std::max(1.f, glm::length(way)));  // just beyond it
}

// They leave at their own height and fall into the counter, smaller and smaller.
void BingoShopChestAwardWindow::FlyToCounters() {
  size_t count = std::min(data.Awards.size(), awards.size());
  // With nothing to fly no tween would ever close the window, so it closes here.
  if (count == 0) return Close();
  // An active layout group could put the elements back in their row while they fly.
  if (auto* layout = awards.front()->Object().Parent()->Find<HorizontalLayoutGroup>()) layout->SetEnabled(false);
  for (size_t i = 0; i < count; ++i) {
    auto& element = awards[i]->Object();
    Vector2 start(element.transform.Position()), end = GetDestination(data.Awards[i], element);
    auto move = [flying = Ref(&element), start, end](float part) {
      if (!flying) return;
      // The sine goes from 1 at part 0 to 0 at part 1. With start.y 400 and end.y 100, part 0.5
      // gives about 0.71 * 300, so the height is about 312: the fall is slow at first and steeper
      // towards the end.
      float fall = std::sin((part * 0.5f + 0.5f) * std::numbers::pi_v<float>) * (start.y - end.y);
      flying->transform.SetPosition(Vector2(start.x + (end.x - start.x) * part, end.y + fall));
      flying->transform.SetLocalScale(1 - part);
    };
    auto flight = Tween::Value<float>(0, 1, flyDuration, move).SetEase(Ease::InQuad).BindTo(this);
    // All flights start together and last equally long, so the end of the first one stands for
    // all.
    if (i == 0) flight.OnComplete([this] { Close(); });
  }
}

void BingoShopChestAwardWindow::OnClose() {
  ProfileController::Instance()->AddResources(data.ToCome->Take());
  if (data.OnClose) data.OnClose();
}

static const AtStart components([] {
  ComponentClass::Register<BingoShopChestAwardAnim>("BingoShopChestAwardAnim")
      .Operation("StartFlying", &BingoShopChestAwardAnim::StartFlying)
      .NeedsCall("StartFlying");
  RegisterWindow<BingoShopPurchaseWindow>("BingoShopPurchaseWindow");
  RegisterWindow<BingoShopChestAwardWindow>("BingoShopChestAwardWindow");
});
