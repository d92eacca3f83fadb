#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/profile/ResourceElement.h"

// Fills the counter beside it with one item.
class ItemResourceCounterSetup : public Component {
 public:
  void OnCreate() override { Object().Find<ResourceCounter>()->Init(ItemResourceType(itemId), showLimit); }

  template <class Fields>
  void Describe(Fields& f) {
    f("itemId", itemId, Required);
    f("showLimit", showLimit);
  }

 private:
  int itemId = 0;
  bool showLimit = false;
};

// What has to be paid to open something. Nobody asks for that yet.
class UnlockPriceItem : public Component {
 public:
  void Init(const Resource& resource, float brightness);
  void PlayAchieved();
  bool HaveResource() const { return haveResource; }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("have", haveIcon, Required);
  }

 private:
  Ref<Image> iconImage;
  Ref<SceneObject> haveIcon;
  bool haveResource = false;
};

// A button that leads to the first of several things that can be shown.
class EntityShowTutorialWidget : public Component {
 public:
  void OnStart() override { InitShowButton(); }
  void InitShowButton();
  void ShowTutor();

  template <class Fields>
  void Describe(Fields& f) {
    f("entitiesIds", entitiesIds);
    f("button", button, Required);
  }

 private:
  std::shared_ptr<BaseTutorial> Plan() const;  // null if none can be shown

  std::vector<int> entitiesIds;
  Ref<Button> button;
};

// Buttons that lead to an item. The first one also looks through the awards of quests.
class ResourceTutorialWidget : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("itemId", itemId, Required);
  }

 private:
  Ref<Button> button;
  int itemId = 0;
};

class ItemResourceTutorialWidget : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemId", itemId, Required);
  }

 private:
  int itemId = 0;
};
