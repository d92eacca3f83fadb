/*
 * Draws the bingo card, the choice between cards and the flying ball. BingoTableObject builds cell
 * objects column by column from a BingoTable and later updates them in place, so Init has to come
 * before Refresh. FlyingBall::Play stores a target and a callback until the animation calls
 * OnPlayEnd, which starts the last flight. ChooseBingoTables likewise raises OnComplete once the
 * picked card reports that it is open.
 */
#include "game/features/bingo/BingoCard.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/config/Localization.h"
#include "game/features/bingo/BingoWindow.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

namespace {

constexpr float flightSeconds = 0.5f, turnSeconds = 0.35f, hitSize = 42, openSize = 50;

// Without that call the player would wait for ever.
void CheckCalls(const Component& component, const char* operation) {
  auto* animation = component.Object().Find<AnimationStates>();
  if (!animation || !animation->Graph() || !animation->Graph()->Calls(operation)) {
    Report::Error(fmt::format("the animation of {} never calls {}", component.Object().PathInScene(), operation));
  }
}

}  // namespace

void BingoCellObject::Init(const BingoCell& shown, bool withAnim) {
  // Compared with the cell shown so far, so it must come before the assignment below.
  bool isNew = shown.IsComplete() && !cell.IsComplete();
  cell = shown;
  // A number below 1 marks the middle cell, which shows a star in place of the number and the hit
  // mark.
  bool isMiddle = cell.Number < 1;
  Label->Object().SetActive(!isMiddle);
  Star->SetActive(isMiddle);
  Hit->SetActive(!isMiddle && cell.IsComplete());
  Cover->SetActive(!cell.IsComplete());
  Label->SetText(Localization::LocNumber(cell.Number));
  auto style = Label->Style();
  style.size = cell.IsComplete() ? hitSize : openSize;
  Label->SetStyle(style);
  if (withAnim && isNew) Tween::PunchScale(Object(), {0.3f, 0.3f}, 0.4f, 4);
}

void BingoCellObject::Fade() { Object().GetOrAdd<CanvasGroup>().SetAlpha(0.5f); }

void BingoCellObject::Await() {
  constexpr Color golden{1, 0.87f, 0.42f, 1};
  Tween::Tint(*Cover->Find<Graphic>(), golden, 0.2f);
}

// Rows count only children that are cells, so other children of a column don't shift them. Columns
// take their letter by index; more layouts than letters would make at() throw.
template <class Call>
void BingoTableObject::ForEachCell(Call call) const {
  for (size_t column = 0; column < Layouts.size(); ++column) {
    int row = 0;
    for (auto* child : Layouts[column]->ChildList()) {
      if (auto* cell = child->Find<BingoCellObject>()) call(*cell, BingoTable::letters.at(column), row++);
    }
  }
}

void BingoTableObject::Init(const BingoTable& table) {
  Object().SetActive(true);
  for (size_t column = 0; column < Layouts.size(); ++column) {
    Utils::DestroyAllChildren(*Layouts[column]);
    for (auto& cell : table.GetCellsByLetter(BingoTable::letters.at(column))) {
      ResourcesManager::Instance()->InstantiateTemplate<BingoCellObject>(bingoCellTemplate, Layouts[column].Get())->Init(cell, false);
    }
  }
}

void BingoTableObject::Refresh(const BingoTable& table) {
  // Expects the layout that Init built: a cell object whose row isn't in the table makes at()
  // throw.
  ForEachCell(
      [&table](BingoCellObject& cell, BingoLetter letter, int row) { cell.Init(table.GetCellsByLetter(letter).at(size_t(row)), true); });
}

Vector2 BingoTableObject::AwaitBall(int number, BingoLetter letter) {
  // The table's own position is the answer if no cell has this letter and number.
  Vector2 found(Place().Position());
  ForEachCell([&](BingoCellObject& cell, BingoLetter column, int) {
    if (column != letter || cell.Cell().Number != number) return;
    found = Vector2(cell.Place().Position());
    cell.Await();
  });
  return found;
}

void BingoTableObject::SetLineComplete(const BingoTable& table) {
  auto line = table.FindLine();
  if (line.empty()) return;
  ForEachCell([&line](BingoCellObject& cell, BingoLetter letter, int) {
    bool isInLine = std::ranges::any_of(line, [&](auto& one) { return one.Letter == letter && one.Number == cell.Cell().Number; });
    if (!isInLine) cell.Fade();
  });
}

void BingoTableObject::TurnUp(Vector2 from) {
  Object().SetAsLastSibling();  // in front of the quests on its way
  // Read before the card is moved to `from`, since this is the place it glides back to.
  Vector2 home = RectTransform::Of(Object()).AnchoredPosition();
  Place().SetPosition(from);
  Place().SetLocalScale({0, 1, 1});
  Tween::Move(Object(), home, turnSeconds).SetEase(Ease::OutCubic);
  Tween::Scale(Object(), 1, turnSeconds).SetEase(Ease::OutBack);
}

void BingoTableSet::OnCreate() { CheckCalls(*this, "ChooseEnd"); }

void ChooseBingoTables::Init(BingoWindow& owner) {
  window = &owner;
  Object().SetActive(true);
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->Object().Find<Button>()->OnClick.SetListener(this, [this, i] { OnChooseClick(i); });
  }
}

// The others make room, each to its own side if the middle one is chosen.
void ChooseBingoTables::OnChooseClick(size_t picked) {
  // All buttons are locked first, so a second card can't be picked while the first one opens.
  for (auto& card : cards) card->Object().Find<Button>()->SetInteractable(false);
  cards[picked]->OnOpened.On(this, [this, picked] { OnComplete.Raise(Vector2(cards[picked]->Place().Position())); });
  cards[picked]->SetAnimator(OPEN);
  cards[picked]->Object().SetAsLastSibling();
  for (size_t i = 0; i < cards.size(); ++i) {
    // Of three cards, picking number 1 sends 0 left and 2 right; picking 0 sends both others
    // right.
    if (i != picked) cards[i]->SetAnimator(i < picked ? LEFT : RIGHT);
  }
  AudioController::TryPlaySound(AudioClipType::GenericClick);
  // The window hears of the choice at once; the position follows through OnComplete when the card
  // is open.
  window->OnChooseTable();
}

void FlyingBall::OnCreate() {
  CheckCalls(*this, "OnPlayEnd");
  numberImage->Object().SetActive(false);
}

void FlyingBall::SetIcon(BingoLetter letter) {
  IconsManager::SetIconToImage(letterImage.Get(), LETTERS_WAY + std::string(NameOf(letter)), false);
}

void FlyingBall::Play(int number, Vector2 target, Callback<> onArrival, Vector2 middle) {
  endPosition = target;
  callback = std::move(onArrival);
  if (number > 0) IconsManager::SetIconToImage(numberImage.Get(), NUMBER_WAY + std::to_string(number), false);
  // The ball waits out ROTATION_TIME_MS, turned into seconds, before it moves to the middle.
  Tween::MoveInWorld(Object(), middle, flightSeconds).SetDelay(float(ROTATION_TIME_MS) / 1000);
  Object().Find<AnimationStates>()->SetTrigger("LaunchBall");
  AudioController::TryPlaySound(AudioClipType::BingoBallAppear);
}

void FlyingBall::OnPlayEnd() {
  // Switched off so that the tweens alone shrink and move the ball from here on.
  Object().Find<AnimationStates>()->SetEnabled(false);
  Tween::Scale(Object(), 0.2f, flightSeconds).SetEase(Ease::InCubic);
  Tween::MoveInWorld(Object(), endPosition, flightSeconds).SetEase(Ease::InCubic).OnComplete(this, [](FlyingBall* ball) {
    // Called before Destroy, because the callback is a member of the ball.
    ball->callback();
    ball->Object().Destroy();
  });
  AudioController::TryPlaySound(AudioClipType::BingoBallDisappear);
}
