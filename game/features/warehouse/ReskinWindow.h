/*
 * Declares the card for one look and the window that lets the player pick among such cards. A card
 * reports its tap through OnSelected and knows nothing of the others; the window holds the
 * selection and marks the cards by it. In both, a null skin means the building's own look.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"

class BuildingEntity;
struct DbSkin;

// One look of a building: a skin, or its own.
class ReskinItem : public Component {
 public:
  Event<> OnSelected;

  void Init(const BuildingEntity& building, const DbSkin* skin);
  // Shows or hides the mark only; the window calls it for all its cards, so that one selection
  // replaces another.
  void Select(bool isSelected) { selected->SetActive(isSelected); }
  void OnClick() { OnSelected.Raise(); }
  const DbSkin* SkinData() const { return skinData; }

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("title", title, Required);
    f("selected", selected, Required);
  }

 private:
  const DbSkin* skinData = nullptr;  // null for its own look
  Ref<Image> image;
  Ref<Label> title;
  Ref<SceneObject> selected;
};

// The player chooses the look of one building.
class ReskinWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ReskinWindow/ReskinWindow";

  using DataWindow::Init;
  void Init(Ref<BuildingEntity> building) override;
  void Choose();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("titleText", titleText, Required);
    f("descrText", descrText, Required);
    f("layout", layout, Required);
    f("item", item, Required);
  }

 private:
  void OnSkinSelected(const DbSkin* skin);

  Ref<BuildingEntity> entity;
  // What Choose will apply; null takes the skin off.
  const DbSkin* selectedSkinData = nullptr;
  std::vector<Ref<ReskinItem>> reskinItemList;
  Ref<Label> titleText, descrText;
  Ref<SceneObject> layout;
  std::string item;  // the template of a look
};
