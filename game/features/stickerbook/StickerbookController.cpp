/*
 * Keeps the state of the player's album and answers what the pages and buttons ask about it. The
 * state is a handful of id lists read from the profile, and two more, newStickers and
 * canBeAwardedCollections, are worked out from them and the book. An action of the player changes
 * the lists first and then sends its request, so the screen doesn't wait for the server; only the
 * move to the next stage comes with the answer. Methods that change what NeedNotification() looks
 * at call UpdateNotification() after the change, and views listen to that.
 */
#include "game/features/stickerbook/StickerbookController.h"

#include "engine/base/JsonMembers.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/stickerbook/StickerbookRequests.h"
#include "game/net/Awards.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"

namespace {

// The album as the profile saves it. With no section these defaults stand: a locked book and
// nothing collected.
struct Section {
  bool locked = true;
  int currentStage = 0, stageScore = 0;
  std::vector<int> awardedStages, awardedCollections, learnedStickers, achievedStickers, unseenStickers, unpastedStickers;

  template <class Fields>
  void Describe(Fields& f) {
    f("locked", locked);
    f("current_stage", currentStage);
    f("stage_score", stageScore);
    f("awarded_stages", awardedStages);
    f("awarded_collections", awardedCollections);
    f("learned_stickers", learnedStickers);
    f("achieved_stickers", achievedStickers);
    f("unseen_stickers", unseenStickers);
    f("unpasted_stickers", unpastedStickers);
  }
};

bool Contains(const std::vector<int>& list, int id) { return std::ranges::count(list, id); }

// What the second list has of the first goes there.
std::vector<int> TakeOut(std::vector<int>& list, const std::vector<int>& wanted) {
  // With list {1, 2, 3} and wanted {2, 3, 9} it returns {2, 3} and leaves {1}. The copy has to
  // come first, because it looks into the list that the next step shortens.
  std::vector<int> taken;
  std::ranges::copy_if(wanted, std::back_inserter(taken), [&](int id) { return Contains(list, id); });
  std::erase_if(list, [&](int id) { return Contains(taken, id); });
  return taken;
}

}  // namespace

StickerbookController::StickerbookController(const Json::Object* section)
    : Stickers(DataBaseController::Instance().stickersDB->db), Book(DataBaseController::Instance().stickerbookData->db) {
  // currentStage points here until a real stage is found, so it can be read without a null check.
  // CanGetStageAward() turns it down by looking its id up in the book.
  static const StickerbookStage none;
  currentStage = &none;
  // Others reach the album through these pointers; a controller made later takes the place of this
  // one.
  IAlbum::current = this;
  IStickerbookNews::current = &news;
  Section saved;
  if (section) ReadJson(Json(*section), saved, Path{nullptr, "stickerbook"});
  IsLocked = saved.locked;
  collectionScore = saved.stageScore;
  // An empty section names no stage, and looking up the default 0 could only report an error.
  if (section && section->size() > 0) SetStage(saved.currentStage);
  awardedStages = saved.awardedStages;
  awardedCollections = saved.awardedCollections;
  achievedStickers = saved.achievedStickers;
  unseenStickers = saved.unseenStickers;
  unpastedStickers = saved.unpastedStickers;
  for (int id : Book.StickerIds) {
    // New means not yet learned, whether or not the player owns it: a book of {1, 2, 3} with {1,
    // 2} learned gives {3}. The last test keeps out an id that the book lists twice.
    if (!IsLocked && !Contains(saved.learnedStickers, id) && !Contains(newStickers, id)) newStickers.push_back(id);
  }
  // Not saved but worked out again. It needs the awarded, achieved and unpasted lists, so it has
  // to follow them.
  for (auto& collection : Book.Collections) {
    if (CanGetCollectionAward(collection)) canBeAwardedCollections.push_back(collection.Id);
  }
  UpdateNotification();
}

void StickerbookController::AddSticker(int stickerId) {
  if (!Stickers.ContainsSticker(stickerId)) return Report::Error(fmt::format("No sticker with id {}", stickerId));
  if (Contains(achievedStickers, stickerId)) return Report::Error(fmt::format("Sticker {} already achieved", stickerId));
  // A new sticker goes into all three: it leaves unseen when its page is viewed and unpasted when
  // it is pasted, and it stays in achieved.
  for (auto* list : {&achievedStickers, &unseenStickers, &unpastedStickers}) list->push_back(stickerId);
  UpdateNotification();
  OnAddSticker.Raise();
}

void StickerbookController::AddCollectionScore(int count) {
  SetCollectionScore(collectionScore + count);
  UpdateNotification();
}

void StickerbookController::SetCollectionScore(int to) {
  if (std::exchange(collectionScore, to) != to) OnCollectionScoreChanged.Raise();
}

void StickerbookController::SetStage(int stageId) {
  // An unknown id leaves the current stage as it was.
  if (auto* stage = Book.TryGetStage(stageId)) currentStage = stage;
  else Report::Error(fmt::format("the stickerbook has no stage {}", stageId));
}

void StickerbookController::SetCollectionViewed(const StickerbookCollection& collection) {
  // Only ids that were still in the list are sent, so looking at the page again sends nothing.
  // Unseen stickers below have no part in the notification, which is why only this branch updates
  // it.
  if (auto learned = TakeOut(newStickers, collection.StickerIds); !learned.empty()) {
    UpdateNotification();
    Send<LearnStickerRequest>(learned);
  }
  if (auto seen = TakeOut(unseenStickers, collection.StickerIds); !seen.empty()) Send<SeeStickerRequest>(seen);
}

bool StickerbookController::TryPasteSticker(int collectionId, int stickerId) {
  // The count of erased ids is the guard: a sticker that isn't owned or is pasted already gives 0,
  // and nothing is sent.
  if (!std::erase(unpastedStickers, stickerId)) return false;
  auto* collection = Book.TryGetCollection(collectionId);
  // Has to follow the erase, which is what makes the sticker count as pasted. With 5 stickers on
  // the page, the fifth paste makes 5 == 5 and the award can be taken.
  if (collection && CanGetCollectionAward(*collection)) canBeAwardedCollections.push_back(collectionId);
  UpdateNotification();
  Send<PasteStickerRequest>(stickerId, PasteStickerRequest::OnAwards());
  return true;
}

std::optional<RequestResult<StickerbookController::FinishCollectionResponse>> StickerbookController::GetCollectionAward(int collectionId) {
  if (Contains(awardedCollections, collectionId)) {
    Report::Error("Award already given");
    return {};
  }
  // At once: while a slow answer is awaited, nobody may ask again.
  awardedCollections.push_back(collectionId);
  std::erase(canBeAwardedCollections, collectionId);
  UpdateNotification();
  RequestResult<FinishCollectionResponse> result;
  // The lambda keeps its own copy of result, since the answer comes after this method has
  // returned; the caller waits on the other copy.
  auto onAnswer = [result](const Json::Object& answer) {
    result.OnResult({Member<std::vector<int>>(answer, "stickers"), Awards::Read(answer)});
  };
  Send<FinishCollectionRequest>(collectionId, Callback<Json::Object>(this, onAnswer));
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
  return result;
}

std::optional<RequestResult<std::vector<Resource>>> StickerbookController::GetCurrentStageAward() {
  int stageId = currentStage->Id;
  if (Contains(awardedStages, stageId)) {
    Report::Error("Award already given");
    return {};
  }
  // Marked before the request, as with collections, so a second call during the wait gets an empty
  // optional.
  awardedStages.push_back(stageId);
  UpdateNotification();
  RequestResult<std::vector<Resource>> result;
  auto onAnswer = [this, result](const Json::Object& answer) {
    // Still completes the result, with no awards, so that the routine waiting for it can go on.
    // Score and stage stay as they are.
    if (IsPassedOver(answer)) return result.OnResult({});
    // Must come before SetStage, while currentStage is still the finished one. A score of 130 with
    // a target of 100 leaves 30 for the next stage.
    SetCollectionScore(collectionScore - currentStage->TargetScore);  // what was pasted meanwhile may be unknown to the server
    SetStage(Member<int>(answer, "newStageId"));
    // The points left over may already be enough for the new stage.
    UpdateNotification();
    result.OnResult(Awards::Read(answer));
  };
  Send<FinishStageRequest>(stageId, Callback<Json::Object>(this, onAnswer));
  NetworkController::Instance()->SendCurrentBatch();
  return result;
}

void StickerbookController::Unlock() {
  IsLocked = false;
  Send<UnlockStickerbookRequest>();
}

void StickerbookController::SetHaveUnseenUnlockItems(bool to) {
  haveUnseenUnlockItems = to;
  UpdateNotification();
}

bool StickerbookController::CanGetStageAward() const {
  // Three things rule a stage out: it isn't in the book, like the placeholder from the
  // constructor; its award has been asked for; or it is the last one.
  bool isOpen = Book.TryGetStage(currentStage->Id) && !Contains(awardedStages, currentStage->Id) && currentStage->Id != Book.LastStageId;
  return isOpen && collectionScore >= currentStage->TargetScore;
}

bool StickerbookController::NeedNotification() const {
  // While the book is locked, stickers and awards make no news; only the unseen unlock items do.
  if (IsLocked) return haveUnseenUnlockItems;
  return !newStickers.empty() || !unpastedStickers.empty() || !canBeAwardedCollections.empty() || CanGetStageAward();
}

StickerState StickerbookController::GetStickerState(int stickerId) const {
  // The state isn't stored but follows from two lists: in neither is UnAchieved, in both is
  // Achieved, in achieved alone is Pasted.
  if (!Contains(achievedStickers, stickerId)) return StickerState::UnAchieved;
  return Contains(unpastedStickers, stickerId) ? StickerState::Achieved : StickerState::Pasted;
}

CollectionAwardState StickerbookController::GetCollectionAwardState(int collectionId) const {
  if (Contains(awardedCollections, collectionId)) return CollectionAwardState::Awarded;
  return Contains(canBeAwardedCollections, collectionId) ? CollectionAwardState::CanBeAwarded : CollectionAwardState::NotAwarded;
}

int StickerbookController::GetStickersCount(const StickerbookCollection& collection, StickerState state) const {
  return int(std::ranges::count_if(collection.StickerIds, [&](int id) { return GetStickerState(id) == state; }));
}

bool StickerbookController::HaveUnpastedStickers(const StickerbookCollection& collection) const {
  return GetStickersCount(collection, StickerState::Achieved) > 0;
}

const StickerbookCollection* StickerbookController::FirstWithUnpastedStickers() const {
  // The first in the order of the book. The pointer leads into Book, so it is good as long as the
  // controller lives.
  auto found = std::ranges::find_if(Book.Collections, [this](auto& collection) { return HaveUnpastedStickers(collection); });
  return found == Book.Collections.end() ? nullptr : &*found;
}

bool StickerbookController::HaveCollectionNotification(const StickerbookCollection& collection) const {
  // The same news as in NeedNotification(), narrowed to one page; the stage award belongs to no
  // page and is left out.
  auto isNews = [this](int id) { return Contains(newStickers, id) || Contains(unpastedStickers, id); };
  return Contains(canBeAwardedCollections, collection.Id) || std::ranges::any_of(collection.StickerIds, isNews);
}

bool StickerbookController::CanGetCollectionAward(const StickerbookCollection& collection) const {
  // A collection without stickers would pass the count as 0 == 0, so CanBeFinished is what holds
  // such a one back.
  return collection.CanBeFinished && !Contains(awardedCollections, collection.Id) &&
         GetStickersCount(collection, StickerState::Pasted) == int(collection.StickerIds.size());
}

const StickerData* StickerbookController::NewStickerOf(int questId) const {
  auto* sticker = Stickers.TryGetStickerForQuest(questId);
  // Null has two meanings here: the quest gives no sticker, or the player has it already.
  return sticker && GetStickerState(sticker->Id) == StickerState::UnAchieved ? sticker : nullptr;
}

std::string StickerbookController::GetStickerLocTag(const StickerData& sticker) {
  bool isEntity = sticker.Type == DbStickers::DbStickerType::Entity;
  // An entity sticker must have its EntityId, since value() throws without one. Others are named
  // by their own id: 12 gives #MOBILE_STICKER_NAME_12.
  return isEntity ? Localization::GetEntityNameTag(sticker.EntityId.value()) : fmt::format("#MOBILE_STICKER_NAME_{}", sticker.Id);
}
