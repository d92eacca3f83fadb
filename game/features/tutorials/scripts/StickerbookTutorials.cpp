/*
 * Plans the lessons of the sticker book and ties them to the events that offer them.
 * ArmLessonsOfStickerbook listens for new levels, opened pages and added stickers, and its
 * handlers offer a lesson under a one-shot key. The constructor of the lesson then reads the state
 * of the book and lays down its steps; if there is nothing to show, it adds none. The city page
 * lesson also reads such keys, to leave out what the player has been told before, and offers the
 * first sticker lesson when it ends.
 */
#include "game/features/tutorials/scripts/StickerbookTutorials.h"

#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/config/Localization.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/steps/StickerbookSteps.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

using enum AssistDataPosition;
using InTime = InTimeTutorialController;

// Compared for equality in OfferBook, so a player at level 4 whose book is still locked is not led
// to it.
constexpr int levelOfTheBook = 3;
// Spoken on the way to the book or, if that lesson was never completed, on the city page.
constexpr const char* INTRODUCTION = "#MOBILE_STICKERBOOK_TUTORIAL_5";

StickerbookController& Album() { return *StickerbookController::Current(); }
// A book still waiting in the queue counts as open, so no lesson leads the player to a window that
// is about to appear.
bool IsBookOpen() { return Windows().IsWindowInQueueOrOpen(StickerbookWindow::TEMPLATE_PATH); }

// Words spoken inside the book. They set the skip flag of a single step, while those of WayToBook
// set the one for the whole tutorial.
std::shared_ptr<TutorialAssistData> Alice(const char* key, HoleType hole = HoleType::Arrow) {
  auto words = Pieces::Words(key, Bottom, hole, "alice");
  words->AssistDataType = AssistDataType::Stickerbook;
  words->SkipStepEnabled = true;
  return words;
}

// A tap on the town hall opens the book, unless it has something else to say just now.
std::shared_ptr<TutorialStep> WayToBook(const char* words) {
  // Null if the city has no town hall or the entity is of another class; isHere is then false and
  // guards the later uses of the pointer.
  auto* townHall = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(EntityID::ADMINISTRATION, false));
  bool isHere = townHall && !townHall->Stored() && townHall->Location == MapController::Instance()->Map->CurrentLocation->id;
  std::shared_ptr<TutorialStep> tap;
  auto place = Top;
  // The test of isHere has to stay first. One failed condition is enough for the other way: a
  // finished town hall with a new skin offer sends the player to the HUD button.
  if (isHere && townHall->IsBuildingFinished() && townHall->Enabled() && !townHall->State() && !townHall->HaveNewSkinOffer) {
    tap = std::make_shared<TStepToClickBuilding>(EntityID::ADMINISTRATION, Vector2i(-6, -6));
  } else {
    auto button = [] { return UIController::Instance()->Hud()->Object().Child(HudBehaviour::STICKERBOOK_BUTTON_WAY); };
    tap = std::make_shared<HudTutorialStep>(button, -45.f);
    place = Bottom;  // the button is up there
  }
  tap->CanPass = false;
  tap->AssitData = Pieces::Words(words, place, HoleType::Arrow, "alice");
  tap->AssitData->SkipTutorialEnabled = true;
  return tap;
}

// Called through DescFunc and not in the constructor: the name is asked for one step earlier, so a
// text made with the lesson would miss it.
std::string Greeting() {
  Json::Object player;
  player["Username"] = Localization::Typed(ProfileController::Instance()->Name());
  return Localization::LocEx("#MOBILE_STICKERBOOK_TUTORIAL_7", std::move(player));
}

std::shared_ptr<StickerbookStep> Show(StickerbookHint hint) { return std::make_shared<StickerbookStep>(hint); }

// Hands over a factory instead of a finished lesson, because the constructors read the state of
// the book and should see it as it is when the lesson is made.
template <class T>
void Offer(const char* key, bool waitWindowClose = false) {
  InTime::TryStartOneShotTutorial(
      key, [] { return std::make_shared<T>(); }, waitWindowClose);
}

// Who has left the game on the way to the book is asked again.
void OfferBook() {
  if (Player::Level().Value() == levelOfTheBook && Album().IsLocked) Offer<StickerbookUnlockTutorial>(InTime::STICKERBOOK_UNLOCK, true);
}

// The pointer is kept as it is until the factory runs, so the collection has to live that long.
// Null leaves the choice to the constructor of the lesson.
void OfferFirstSticker(const StickerbookCollection* collection = nullptr, bool waitWindowClose = false) {
  auto make = [collection] { return std::make_shared<StickerbookFirstStickerTutorial>(collection); };
  InTime::TryStartOneShotTutorial(InTime::STICKERBOOK_FIRST_STICKER, make, waitWindowClose);
}

void OnPageOpened(const StickerbookPage* page) {
  if (page->Type() == StickerbookPageType::CityInfo) Offer<StickerbookCityInfoTutorial>(InTime::STICKERBOOK_CITY_INFO);
  auto* stickers = dynamic_cast<const CollectionPage*>(page);
  // The sticker lesson turns pages itself, and without this check each collection page it opens
  // could offer a lesson in the middle of a running one.
  if (!stickers || TutorialController::Instance()->IsActive()) return;
  auto& shown = stickers->Shown();
  // If the collection on view has nothing to paste, null is passed and the lesson may lead to
  // another collection that has.
  OfferFirstSticker(Album().HaveUnpastedStickers(shown) ? &shown : nullptr);
}

}  // namespace

// With the book open or already unlocked the lesson stays empty.
StickerbookUnlockTutorial::StickerbookUnlockTutorial() {
  if (!IsBookOpen() && Album().IsLocked) Step(WayToBook(INTRODUCTION));
}

// Who has been led here has heard the first words, and who has had a name for his city for long needs no lesson about names.
StickerbookCityInfoTutorial::StickerbookCityInfoTutorial() {
  using enum StickerbookHint;
  // The steps point at a page of the open book, so the windows must stay.
  CloseWindowsAutomaticly = false;
  // Either key is enough. Such a player gets one step; the others get four, or three if the unlock
  // lesson is completed.
  if (InTime::IsCompleted(InTime::CHANGE_NAME) || InTime::IsCompleted(InTime::CITY_RENAME)) {
    Step(Show(Page), Alice("#MOBILE_STICKERBOOK_TUTORIAL_5_OLD"));
    return;
  }
  if (!InTime::IsCompleted(InTime::STICKERBOOK_UNLOCK)) Step(Show(Page), Alice(INTRODUCTION));
  Step(Show(Name), Alice("#MOBILE_STICKERBOOK_TUTORIAL_6", HoleType::Hand));
  auto& greeting = Step(Show(Page), Alice("#MOBILE_STICKERBOOK_TUTORIAL_7"));
  greeting.AssitData->DescFunc = &Greeting;
  // The name is looked at when the step starts, as the step before may just have set it. With an
  // empty name the greeting ends at once and the next words follow.
  greeting.OnStart.On(&greeting, [&greeting] {
    if (ProfileController::Instance()->Name().empty()) greeting.Finish();
  });  // he has kept it to himself
  Step(Show(Page), Alice("#MOBILE_STICKERBOOK_TUTORIAL_8"));
}

// Subscribes at the start, so a lesson that is only built leaves no handler behind. The flag is
// read at the end, when Skip has had its chance to set it.
void StickerbookCityInfoTutorial::OnStart() {
  TutorialController::Instance()->OnTutorialFinished.On(this, [this] {
    if (!isSkipped) OfferFirstSticker();
  });
}

// Takes the given collection or the first with something to paste, and stays empty if there is
// none. A closed book makes nine steps, an open one eight.
StickerbookFirstStickerTutorial::StickerbookFirstStickerTutorial(const StickerbookCollection* collection) {
  using enum StickerbookHint;
  if (!collection) collection = Album().FirstWithUnpastedStickers();
  if (!collection) return;
  // Read once, since three choices must agree: whether windows are closed, whether the way to the
  // book is shown, and where the news is told, so that it is heard exactly once.
  bool isOpen = IsBookOpen();
  CloseWindowsAutomaticly = !isOpen;
  const char* news = "#MOBILE_STICKERBOOK_TUTORIAL_9";
  if (!isOpen) {
    Step(WayToBook(news));
    Step(std::make_shared<WaitWindowOpen>(StickerbookWindow::TEMPLATE_PATH));
  }
  // Needed with an open book too, as it may show another page than the one of this collection.
  Step(std::make_shared<OpenStickerbookPageStep>(StickerbookPageType::Collection, collection));
  if (isOpen) Step(Show(Page), Alice(news));
  Step(Show(NewSticker), Alice("#MOBILE_STICKERBOOK_TUTORIAL_9_1", HoleType::Hand));
  Step(Show(Gaps), Alice("#MOBILE_STICKERBOOK_TUTORIAL_10"));
  Step(Show(Award), Alice("#MOBILE_STICKERBOOK_TUTORIAL_11"));
  // The page has to turn before the next step: it uses the same Award hint, but speaks of the
  // categories.
  Step(std::make_shared<OpenStickerbookPageStep>(StickerbookPageType::Categories));
  Step(Show(Award), Alice("#MOBILE_STICKERBOOK_TUTORIAL_12"));
  Step(Show(Page), Alice("#MOBILE_STICKERBOOK_TUTORIAL_13"));
}

void ArmLessonsOfStickerbook(InTimeTutorialController& controller) {
  // The arguments are ignored, as OfferBook reads the current level itself. It can therefore serve
  // the loading of the game below as well, where no level changes.
  Player::Level().OnLevelChanged.On(&controller, [](int, int) { OfferBook(); });
  Album().OnPageOpened.On(&controller, OnPageOpened);
  Album().OnAddSticker.On(&controller, [] {
    // Stickers that come while the book is locked offer nothing. Otherwise the lesson waits for
    // windows to close, since a sticker can arrive while one is open.
    if (!Album().IsLocked) OfferFirstSticker(nullptr, true);
  });
  MainController::Instance()->GameFullyLoadedObservable().First().On(&controller, OfferBook);  // after the scene in which Alice tells of it
}
