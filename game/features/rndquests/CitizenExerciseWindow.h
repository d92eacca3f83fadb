/*
 * Declares two windows around the quest of a slot: one shows its exercises, awards and thanks, the
 * other asks whether to drop it. Each receives its data struct through Init, and the first opens
 * the second from RemoveQuest. The promotion travels as a shared pointer, so it stays alive while
 * a window keeps that data.
 */
#pragma once
#include "game/features/rndquests/PromotionProgress.h"

class CitizenQuestPromotionWindow;

struct CitizenExerciseData {
  Ref<OrderSlot> questSlot;
  std::shared_ptr<RandomQuestPromotion> promotion;
  Ref<CitizenQuestPromotionWindow> parentWindow;  // none if it was opened on the map
};

// What a citizen asks for, in his words. When it is done he says thank you, and the window goes.
class CitizenExercisePromotionWindow : public DataWindow<CitizenExerciseData> {
 public:
  // The template path comes from the promotion, so this class has no TEMPLATE_PATH of its own.
  // Pass null as parent when there is no quest window behind.
  static void Open(RandomQuestPromotion& promotion, OrderSlot& slot, CitizenQuestPromotionWindow* parent);

  using DataWindow::Init;
  // The using line keeps the base class's other Init overloads visible, which this one would hide.
  void Init(CitizenExerciseData given) override;
  void RemoveQuest();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("progress", progress, Required);
    f("exercises", exerciseLayout, Required);
    f("exercise", exerciseOriginal, Required);
    f("shortExercise", exerciseOriginalShort, Required);
    f("avatar", avatarIcon, Required);
    f("name", avatarNameTextField, Required);
    f("message", message, Required);
    f("finishMessage", finishMessage, Required);
    f("spinner", exercisesSpinner, Required);
    f("remove", skipQuestButton, Required);
    f("animation", anim, Required);
    f("awardsPanel", awardsPanel, Required);
    f("awards", awardElements, Required);
    f("finalAwards", animAwardElements, Required);
  }

 private:
  using Elements = std::vector<Ref<ResourceElement>>;
  void InitQuest();
  static void InitAwardElements(const std::vector<Resource>& awards, const Elements& elements);
  void OnQuestFinished(const ProgressAwardPtr& award);
  Routine ThankAndClose(ProgressAwardPtr award);
  void ShowWhatIsNext();

  CitizenExerciseData data;
  // True from the end of the quest until ShowWhatIsNext has run once.
  bool isThanking = false;
  // Used only if the slot had no active quest at Init.
  Subscription waiting;
  Ref<PromotionProgress> progress;
  Ref<SceneObject> exerciseLayout, exercisesSpinner, awardsPanel;
  // Template names, not objects: each exercise is created from one of them.
  std::string exerciseOriginal, exerciseOriginalShort;  // the second for three tasks and more
  Ref<Image> avatarIcon;
  Ref<Label> avatarNameTextField;
  Ref<LocalizationComponent> message, finishMessage;
  Ref<Button> skipQuestButton;
  Ref<AnimationStates> anim;
  // Both lists get the same awards.
  Elements awardElements, animAwardElements;
};

struct CitizenQuestSkipData {
  std::shared_ptr<RandomQuestPromotion> promotion;
  Ref<OrderSlot> slot;
};

// Shall the citizen walk on? Somebody else takes his time.
class CitizenQuestSkipWindow : public DataWindow<CitizenQuestSkipData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Promotions/RandomQuest/CitizenQuestSkipWindow";

  using DataWindow::Init;
  void Init(CitizenQuestSkipData given) override;
  void SkipQuest();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("avatar", avatarIcon, Required);
    f("name", avatarNameTextField, Required);
    f("message", message, Required);
    f("time", time, Required);
  }

 private:
  // Shared, so SkipQuest can still ask it whether it is over after the slot has let it go.
  std::shared_ptr<RandomPromotionQuest> quest;
  Ref<Image> avatarIcon;
  Ref<Label> avatarNameTextField, time;
  Ref<LocalizationComponent> message;
};
