/*
 * These widgets show one task of a quest, offer to skip it, and ask how the skip is paid. Each
 * choice of payment ends in IExerciseSkip::Skip, where an empty boosterId stands for Brimbucks and
 * a filled one for that booster. The row answers this call through its Skipper member, which
 * passes it on to the private QuestExerciseElement::Skip. Neither the button nor the tooltip
 * therefore needs to know the row. The Describe templates give each widget's parts their names and
 * mark them as Required.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/quests/exercises/Exercise.h"
#include "game/profile/PriceTag.h"
#include "game/ui/TooltipPanel.h"

void SetIconByExerciseDescription(Image& image, const ExerciseDescription& exercise);

// Whoever owns an exercise and can skip it.
class IExerciseSkip : public Living {
 public:
  virtual ~IExerciseSkip() = default;
  virtual void Skip(std::optional<int> boosterId) = 0;  // nothing pays with Brimbucks
};

// Brimbucks or a booster?
class ExerciseBoosterTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  // The using declaration above is needed because this overload would otherwise hide the Init that
  // comes from TooltipPanel.
  void Init(Button& openButton, Ref<IExerciseSkip> exerciseSkip, int cashPrice, int boosterId, int boosterCount);

  template <class Fields>
  void Describe(Fields& f) {
    f("boosterCount", boosterCountTextField, Required);
    f("cashPrice", cashPriceTag, Required);
    f("boosterPrice", boosterPriceTextField, Required);
    f("boosterIcon", boosterIconImage, Required);
    f("cashButton", cashButton, Required);
    f("boosterButton", boosterButton, Required);
  }

 private:
  Ref<Label> boosterCountTextField, boosterPriceTextField;
  Ref<PriceTag> cashPriceTag;
  Ref<Image> boosterIconImage;
  Ref<Button> cashButton, boosterButton;
};

// Ends a task at once. Who has a booster is asked how to pay.
class ExerciseSkipButton : public Component {
 public:
  static constexpr const char* TOOLTIP_PATH = "Prefabs/UI/Windows/QuestsWindow/ExerciseBoosterTooltip";

  using TooltipHandler = std::function<void(std::function<TooltipPanel*()> ask)>;  // decides when the player is asked

  // The handler may be left empty. Calling an empty std::function throws std::bad_function_call,
  // so it has to be tested before use.
  void Init(Ref<IExerciseSkip> owner, TooltipHandler handler = {});
  void UpdatePrice(int price, bool disableBooster);
  void Subscribe();
  // Ends the item subscription and nothing else; owner, handler and price stay as they were set.
  void Unsubscribe() { items.End(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("cashPrice", cashPriceTag, Required);
    f("boosterLayout", boosterLayout, Required);
    f("boosterCount", boosterCountTextField, Required);
    f("tooltipLayout", tooltipLayout, Required);
  }

 private:
  void OnClickSkip();
  // Has the signature of the ask function that a TooltipHandler receives, so it can be handed over
  // as that.
  TooltipPanel* AskHowToPay();

  Ref<IExerciseSkip> exerciseSkip;
  TooltipHandler tooltipHandler;
  int cashPrice = 0;
  bool isBoosterForbidden = false;
  std::optional<int> boosterItem;
  Subscription items;
  Ref<PriceTag> cashPriceTag;
  Ref<Label> boosterCountTextField;
  Ref<SceneObject> boosterLayout, tooltipLayout;
};

// One task of a quest: what is asked for, how far it has come, and the one thing to do about it.
class QuestExerciseElement : public Component {
 public:
  void Reuse(Exercise& shown);
  void ReuseFailed(const ExerciseDescription& description, const Exercise* failedExercise);
  void ReuseQuestHolder(const ExerciseRecord& description, int entityId);
  void Unsubscribe();
  void Remove();  // hands it in
  void ShowHelp(std::function<std::string()> label, std::function<void()> action);
  // Dereferences the Ref without a test, as Use() does, so both may be called only once the
  // described parts are in place.
  Button& Help() const { return *HelpButton; }
  Button& Use() const { return *UseButton; }

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", Icon, Required);
    f("text", DescText, Required);
    f("count", CountField, Required);
    f("countChip", countChip, Required);
    f("done", IsOkImage, Required);
    f("finished", FinishedBg, Required);
    f("buttons", ButtonsLayout, Required);
    f("hint", HintButton, Required);
    f("skip", skipButton, Required);
    f("help", HelpButton, Required);
    f("helpText", HelpButtonText, Required);
    f("use", UseButton, Required);
    f("group", CanvasGroup, Required);
  }

 private:
  // Lets the row act as an IExerciseSkip without deriving from it, which keeps its own Skip
  // private. The row pointer starts as null and is used untested, so it must be set before the
  // skipper is given to anyone.
  struct Skipper : IExerciseSkip {
    QuestExerciseElement* row = nullptr;
    void Skip(std::optional<int> boosterId) override { row->Skip(boosterId); }
  };

  void Skip(std::optional<int> boosterId);
  void Fill();
  void ShowWaysOn();
  void ShowSkipPrice();
  void ShowContent(const ExerciseDescription& description);
  void ShowCount(const Exercise& shown);
  void AddHintButton(const ExerciseRecord& description, const char* helpKey = "#SHOW");

  Ref<Exercise> exercise;
  std::vector<Subscription> subscriptions;  // payments that aren't over yet, too
  Skipper skipper;

  Ref<Image> Icon;
  Ref<LocalizationComponent> DescText, HelpButtonText;
  Ref<Label> CountField;
  Ref<SceneObject> countChip, IsOkImage, FinishedBg, ButtonsLayout;
  Ref<Button> HintButton, HelpButton, UseButton;
  Ref<ExerciseSkipButton> skipButton;
  // The leading colons are needed: inside the class the plain name means this member, not the
  // type.
  Ref<::CanvasGroup> CanvasGroup;
};
