#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/shop/ShopEntries.h"
#include "game/profile/PayData.h"
#include "game/profile/PriceTag.h"

// The card of a thing in the shop: what it is, what it costs, and the one thing that the player can do about it.
class BaseEntityItem : public Component {
 public:
  virtual void Init(const EntityData& entity);

  void Tap();  // anywhere on the card: the one thing that can be done, if it costs nothing yet
  void Buy();
  void Unlock();
  void Show();                   // where the player can do something about it
  void ShowHint();               // why it can't stand here
  void ShowStored();             // takes one out of the warehouse
  Button* BuyingButton() const;  // null if it isn't for sale now

  template <class Fields>
  void Describe(Fields& f) {
    f("name", ItemName, Required);
    f("icon", Icon, Required);
    f("new", PopularBackground, Required);
    f("overlay", Overlay, Required);
    f("lock", LockIcon, Required);
    f("facts", facts, Required);
    f("need", need, Required);
    f("needText", NeedInfo, Required);
    f("stored", stored, Required);
    f("storedCount", StoredCount, Required);
    f("unlock", UnlockButton, Required);
    f("unlockCost", UnlockCost, Required);
    f("buy", BuyButton, Required);
    f("buyForCash", buyForCashButton, Required);
    f("resting", restingButton, Required);
    f("show", ShowButton, Required);
    f("showText", showText, Required);
    f("takeOut", ShowStoredButton, Required);
    f("hint", unlockHintButton, Required);
  }

 protected:
  const EntityData* entityData = nullptr;

 private:
  void SetPrice();
  void ShowState();
  std::optional<std::string> WayOn() const;

  ShopEntryState state = ShopEntryState::ForSale;
  Ref<LocalizationComponent> showText;
  Ref<Label> ItemName, NeedInfo, StoredCount;
  Ref<PriceTag> UnlockCost;
  Ref<Image> Icon;
  Ref<SceneObject> PopularBackground, Overlay, LockIcon, facts, need, stored;
  Ref<Button> UnlockButton, BuyButton, buyForCashButton, ShowButton, ShowStoredButton, unlockHintButton;
  Ref<SceneObject> restingButton;  // keeps its price, but can't be pressed
};

// Of a building: who lives there, for how many more people it makes room, and what it earns; or else a word on its use.
class EntityItem : public BaseEntityItem {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/EntityItem";
  static constexpr const char* BONUS_PATH = "Prefabs/UI/Windows/ShopWindow/BonusItem";
  static constexpr size_t MAX_BONUS_ITEMS_COUNT = 6;

  void Init(const EntityData& entity) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseEntityItem::Describe(f);
    f("population", Population, Required);
    f("populationLimit", PopulationLimit, Required);
    f("toStart", resourcesToStart, Required);
    f("toStartIcon", resourceToStartIcon, Required);
    f("time", Time, Required);
    f("bonuses", BonusLayout, Required);
    f("life", life, Required);
    f("use", use, Required);
  }

 private:
  void ShowFact(Label& fact, const std::string& text);

  Ref<Label> Population, PopulationLimit, resourcesToStart;  // each stands in a group with its sign
  Ref<LocalizationComponent> Time;                           // so does this
  Ref<Label> use;
  Ref<Image> resourceToStartIcon;
  Ref<SceneObject> BonusLayout, life;
};

// One thing that a building earns.
class ShopBonusItem : public Component {
 public:
  void Init(const ResourceRate& earned);

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("count", count, Required);
  }

 private:
  Ref<Image> icon;
  Ref<Label> count;
};

// Of a piece of decor: what it does for the houses around it.
class DecorEntityItem : public BaseEntityItem {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/DecorEntityItem";

  void Init(const EntityData& entity) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseEntityItem::Describe(f);
    f("bonus", DecorBonusText, Required);
  }

 private:
  Ref<Label> DecorBonusText;
};
