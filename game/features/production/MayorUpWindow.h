/*
 * Declares the window that sets the mayor's house beside its next stage, and the element that
 * shows one stage. The window holds two such elements and a lock part whose pieces are switched by
 * ShowLock().
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/profile/PayData.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

class BuildingEntity;
struct EntityData;

// One stage of the mayor's house, and what it earns in which time.
class MayorHouseElement : public Component {
 public:
  void Init(const EntityData& stage);

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name, Required);
    f("image", image, Required);
    f("time", time, Required);
    f("income", income, Required);
    f("incomeItem", incomeItem, Required);
  }

 private:
  Ref<Label> name, time;
  Ref<Image> image;
  Ref<SceneObject> income;
  std::string incomeItem;  // the template of one thing that it earns
};

// The mayor's house beside the one that it can become.
class MayorUpWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MayorWindow";

  using DataWindow::Init;
  void Init(Ref<BuildingEntity> house) override;
  void OnClickUpgrade();
  void OnClickUnlockUpgrade();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("curElement", curElement, Required);
    f("nextElement", nextElement, Required);
    // The string is a name of its own: it differs from the member in its first letter and does not
    // follow when the member is renamed.
    f("lockGroup", LockGroup, Required);
    f("nextLevelField", nextLevelField, Required);
    f("unlockPrice", unlockPrice, Required);
    f("buttonCash", ButtonCash, Required);
    f("buttonUpgrade", ButtonUpgrade, Required);
  }

 private:
  void ShowLock();

  Ref<BuildingEntity> entity;
  // Null until Init() has found the next stage; the window does not own it.
  const EntityData* next = nullptr;
  Ref<MayorHouseElement> curElement, nextElement;
  Ref<Label> nextLevelField;
  Ref<PriceTag> unlockPrice;
  // ButtonUpgrade shows exactly when LockGroup does not. ButtonCash shows with the lock, if
  // unlocking has a cost.
  Ref<SceneObject> LockGroup, ButtonCash, ButtonUpgrade;
};
