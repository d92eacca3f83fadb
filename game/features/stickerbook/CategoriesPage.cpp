/*
 * Fills the stickerbook's page of categories and its progress towards the next stage award. OnInit
 * clones a button for each category and links its click to the window; OnPageOpen refreshes the
 * counts and decides where a click leads. The score is written by SetScoreValue, at first directly
 * and later from a tween that UpdateStageView starts when the page has opened or the score
 * changes.
 */
#include "game/features/stickerbook/CategoriesPage.h"

#include "game/config/Localization.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"

namespace {

StickerbookController& Album() { return *StickerbookController::Current(); }

std::string UpperCase(std::string_view name) {
  std::string upper;
  // A negative char would be undefined for toupper, hence the cast.
  for (char letter : name) upper += char(std::toupper(static_cast<unsigned char>(letter)));
  return upper;
}

}  // namespace

void CategoryButton::Init(StickerbookCategoryType category) {
  collections = Album().Book.GetCollections(category);
  button = Object().Find<Button>();
  nameTextField->SetAsLangKey("#STICKERBOOK_CATEGORY_" + UpperCase(NameOf(category)));
  IconsManager::SetStickerbookCategoryIconToImage(iconImage.Get(), std::string(NameOf(category)));
  button->OnClick.On(this, [this] {
    // Until UpdateView has run, or in a category without collections, there is nothing to open and
    // the click is dropped.
    if (collectionToOpen) OnClick.Raise(collectionToOpen);
  });
}

// News first, then what still has gaps.
void CategoryButton::UpdateView() {
  size_t all = 0;
  int pasted = 0;
  const StickerbookCollection *news = nullptr, *open = nullptr;
  for (auto* collection : collections) {
    all += collection->Elements.size();
    pasted += Album().GetStickersCount(*collection, StickerState::Pasted);
    // The first match in book order wins, for news and for gaps alike.
    if (!news && Album().HaveCollectionNotification(*collection)) news = collection;
    if (!open && Album().GetStickersCount(*collection, StickerState::UnAchieved) > 0) open = collection;
  }
  // With no news and no gaps the first collection is opened; an empty category gives null.
  collectionToOpen = news ? news : open ? open : collections.empty() ? nullptr : collections.front();
  notifierContainer->SetActive(news);
  countAllTextField->SetText(fmt::format("/{}", all));
  countPastedTextField->SetText(std::to_string(pasted));
}

void CategoriesPage::OnInit() {
  for (auto category : Album().Book.CategoryTypes) {
    auto& button = *categoryButtonTemplate->Object().CloneInto(categoriesLayout.Get()).Find<CategoryButton>();
    // The clone is switched on explicitly, whatever the state of the sample it comes from.
    button.Object().SetActive(true);
    button.Init(category);
    button.OnClick.On(this, [this](const StickerbookCollection* collection) { window->OpenCollection(*collection); });
    buttons.push_back(&button);
  }
  SetScoreValue(float(Album().CollectionScore()));
  stageAwardButton->Init();
  stageAwardButton->OnGetAward.On(this, &CategoriesPage::OpenStageAward);
  // A goal needs at least one achieved sticker and a stage before the last. Without it the stage
  // panel is hidden and the categories grow to 1.2.
  bool hasGoal = Album().IsAnyStickersAchieved() && Album().CurrentStage().Id != Album().Book.LastStageId;
  stageContainer->SetActive(hasGoal);
  categoriesLayout->transform.SetLocalScale(Vector3(hasGoal ? 1 : CATEGORIES_MAX_SCALE));
  collectionScoreButton->OnClick.On(this, [this] {
    HintPanel::CreateHint(*collectionScoreButton, Localization::Loc("#MOBILE_COLLECTION_SCORE"), HintPanel::EXERCISE_TEMPLATE_PATH);
  });
  Album().OnCollectionScoreChanged.On(this, &CategoriesPage::UpdateStageView);
}

void CategoriesPage::OnPageOpen() {
  for (auto& button : buttons) button->UpdateView();
}

void CategoriesPage::PointOut(IWindowStep&, StickerbookHint hint) {
  if (hint == StickerbookHint::Award) stageAwardButton->ShowOff();
}

void CategoriesPage::StopPointing(StickerbookHint hint) {
  if (hint == StickerbookHint::Award) stageAwardButton->UpdateView();
}

void CategoriesPage::OpenStageAward() {
  // The callback holds its own reference to the window and tests it, since the book may be gone
  // when the award window calls back.
  auto closeBook = [book = window] {
    if (book) book->Close();
  };
  Windows().Open<StickerbookAwardWindow>({StickerbookAwardType::Stage, closeBook});
}

void CategoriesPage::SetScoreValue(float score) {
  // Stored on each step of the count, so an interrupted count goes on from the number on show.
  currentCollectionScore = score;
  int target = Album().CurrentStage().TargetScore;
  // A target of 0 is divided as 1. A score of 150 with a target of 100 fills the bar, while the
  // text still says 150/100.
  stageProgressSlider->SetNormalizedValue(std::clamp(score / float(std::max(target, 1)), 0.f, 1.f));
  stageProgressTextField->SetText(fmt::format("{}/{}", int(score), target));
}

void CategoriesPage::UpdateStageView() {
  // Changes on a closed page are skipped here; OnOpenComplete catches up with them.
  if (!IsOpened) return;
  // Two counts would write the same bar. One stopped at 40 lets the next run from 40 to the new
  // target.
  counting.Kill();
  float target = float(Album().CollectionScore());
  // Even with nothing to count a tween is made, because the award button is refreshed on its
  // completion.
  float seconds = target == currentCollectionScore ? 0 : STAGE_PROGRESS_ANIM_DURATION;
  std::function<void(float)> show = [this](float score) { SetScoreValue(score); };
  counting = Tween::Value(currentCollectionScore, target, seconds, show).BindTo(this).OnComplete(this, [](CategoriesPage* page) {
    // The page may have been hidden during the count.
    if (page->Object().IsActiveInTree()) page->stageAwardButton->UpdateView();
  });
}
