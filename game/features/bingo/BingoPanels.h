/*
 * Declares the components that explain bingo awards and the tooltip for removing a quest. Award
 * elements report taps to the panel that owns the list, which closes the other descriptions; the
 * bonus panel fills itself on creation, while the tooltips need Init with the buttons that open
 * them.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/features/bingo/BingoQuest.h"
#include "game/ui/TooltipPanel.h"

// One thing that a full card can bring. A tap tells its name.
class BingoAwardElement : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/BingoAwardElement";

  // Raised before the element shows its own text, so a listener may hide all texts first.
  Event<> OnClicked;

  static BingoAwardElement& Create(SceneObject& layout, const ResourceRate& award);
  void OnClick();
  void AnotherElementCick() { InfoObject->SetActive(false); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", Icon, Required);
    f("count", Count, Required);
    f("infoObject", InfoObject, Required);
    f("info", Info, Required);
  }

 private:
  Ref<Image> Icon;
  Ref<Label> Count, Info;
  Ref<SceneObject> InfoObject;
};

class BingoRewardHelpPanel : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/BingoRewardHelpPanel";

  void Init(const std::vector<Button*>& openButtons) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("layout", Layout, Required);
  }

 private:
  Ref<SceneObject> Layout;
  // Filled by Init, which appends an element for each award.
  std::vector<Ref<BingoAwardElement>> listAwards;
};

// What a quest brings, beside what the card brings of the same.
class HelpPanelWithBonus : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest", questAwardField, Required);
    f("card", tableAwardField, Required);
  }

 private:
  Ref<Label> questAwardField, tableAwardField;
};

// Another quest, after a longer wait?
class BingoRemoveQuestTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  // Also ties the tooltip to the controller's status: any change of it closes the tooltip.
  void Init(Button& openButton, const std::shared_ptr<BingoQuest>& quest);
  void OnClickRemove();
  void OnClickCancel() { Close(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("timer", timerTextField, Required);
  }

 private:
  Ref<Label> timerTextField;
  // Emptied when the drop is confirmed, so that it happens once.
  std::shared_ptr<BingoQuest> bingoQuest;
};
