#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/AwardsToCome.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseWindow.h"

// What a pack from the store has brought.
struct BingoShopPurchase : DefaultWindowInitializer<BingoShopPurchase> {
  std::string HeaderTag;
  std::vector<Resource> Resources;
  std::shared_ptr<AwardsToCome> ToCome;

  BingoShopPurchase(std::string templatePath, std::string headerTag, std::vector<Resource> awards)
      : DefaultWindowInitializer(std::move(templatePath)),
        HeaderTag(std::move(headerTag)),
        Resources(std::move(awards)),
        ToCome(std::make_shared<AwardsToCome>(Resources)) {}
};

// The awards count when the window closes.
class BingoShopPurchaseWindow : public DataWindow<BingoShopPurchase> {
 public:
  BingoShopPurchaseWindow() : data("", "", {}) {}

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("header", header, Required);
    f("awards", awards, Required);
  }

 private:
  Data data;
  Ref<LocalizationComponent> header;
  std::vector<Ref<ResourceElement>> awards;
};

// What was in a chest, or in a pack that the shop's currencies have bought.
struct BingoShopChestAwards : DefaultWindowInitializer<BingoShopChestAwards> {
  std::vector<Resource> Awards;
  std::shared_ptr<AwardsToCome> ToCome;
  std::vector<ResourceType> Resources;  // whose counters are shown
  std::function<void()> OnClose;

  BingoShopChestAwards(std::string templatePath, std::vector<Resource> awards, std::vector<ResourceType> resources)
      : DefaultWindowInitializer(std::move(templatePath)),
        Awards(std::move(awards)),
        ToCome(std::make_shared<AwardsToCome>(Awards)),
        Resources(std::move(resources)) {}
};

// The moment in the animation at which they leave the chest.
class BingoShopChestAwardAnim : public Component {
 public:
  Event<> OnStartFlying;

  void StartFlying() { OnStartFlying.Raise(); }
};

// The awards fly out of the chest to their counters, and the window closes behind them. They count then, flight or no flight.
class BingoShopChestAwardWindow : public DataWindow<BingoShopChestAwards> {
 public:
  BingoShopChestAwardWindow() : data("", {}, {}) {}

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("animation", anim, Required);
    f("awards", awards, Required);
    f("counters", counterLayout, Required);
    f("counter", counterSample, Required);
    f("flyDuration", flyDuration);
  }

 private:
  void ShowCounters();
  void FlyToCounters();
  Vector2 GetDestination(const Resource& award, const SceneObject& element) const;

  Data data;
  Ref<BingoShopChestAwardAnim> anim;
  std::vector<Ref<NeedResourceElement>> awards;
  Ref<SceneObject> counterLayout;
  Ref<ResourceCounter> counterSample;
  float flyDuration = 1;
  std::vector<Ref<ResourceCounter>> counters;
};
