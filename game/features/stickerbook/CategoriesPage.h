/*
 * Declares the button of a sticker category and the page that holds these buttons next to the
 * stage progress. The page clones its buttons from one sample, and a button hands back the
 * collection to open through its event. Both get their visible parts through Describe, so the
 * parts must be there before Init or OnInit runs.
 */
#pragma once
#include "engine/ui/Slider.h"
#include "game/features/stickerbook/StickerbookAwards.h"

// Leads to the page of a category that has most to offer.
class CategoryButton : public Component {
 public:
  // Raised with a collection that is not null.
  Event<const StickerbookCollection*> OnClick;

  // Goes before UpdateView, which counts over the collections gathered here.
  void Init(StickerbookCategoryType category);
  void UpdateView();

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("name", nameTextField, Required);
    f("all", countAllTextField, Required);
    f("pasted", countPastedTextField, Required);
    f("notifier", notifierContainer, Required);
  }

 private:
  Ref<Button> button;
  Ref<Image> iconImage;
  Ref<LocalizationComponent> nameTextField;
  Ref<Label> countAllTextField, countPastedTextField;
  Ref<SceneObject> notifierContainer;
  // Borrowed from the album's book, not owned.
  std::vector<const StickerbookCollection*> collections;
  // Chosen by UpdateView; null before that and in an empty category.
  const StickerbookCollection* collectionToOpen = nullptr;
};

// The points on their way to the next present, and the categories of stickers.
class CategoriesPage : public StickerbookPage {
 public:
  static constexpr float STAGE_PROGRESS_ANIM_DURATION = 1, CATEGORIES_MAX_SCALE = 1.2f;

  StickerbookPageType Type() const override { return StickerbookPageType::Categories; }
  void OnInit() override;
  void OnPageOpen() override;
  // The count starts when the opening is complete, so that its animation can be seen.
  void OnOpenComplete() override { UpdateStageView(); }
  void PointOut(IWindowStep& step, StickerbookHint hint) override;
  void StopPointing(StickerbookHint hint) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("sample", categoryButtonTemplate, Required);
    f("layout", categoriesLayout, Required);
    f("stage", stageContainer, Required);
    f("award", stageAwardButton, Required);
    f("progress", stageProgressSlider, Required);
    f("progressText", stageProgressTextField, Required);
    f("score", collectionScoreButton, Required);
  }

 private:
  void UpdateStageView();
  void SetScoreValue(float score);
  void OpenStageAward();

  Ref<CategoryButton> categoryButtonTemplate;
  Ref<SceneObject> categoriesLayout, stageContainer;
  Ref<StageAwardButton> stageAwardButton;
  Ref<Slider> stageProgressSlider;
  Ref<Label> stageProgressTextField;
  Ref<Button> collectionScoreButton;
  float currentCollectionScore = 0;  // on show
  std::vector<Ref<CategoryButton>> buttons;
  // Killed before a new count starts, so one at most writes the score.
  Tween counting;
};
