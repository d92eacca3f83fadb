/*
 * Keeps the player's sticker album, from the first sticker to the awards for stages and pages.
 * Stickers for buildings, quests and finished pages all go through Give, which puts a new one on
 * three lists at once; See and Paste later take it off one list each. Stages are paid for with
 * points, which other code reaches through PointsOfAlbum, while pages ask for pasted stickers.
 * Begin has to set the first stage before FinishStage can pay anything.
 */
#include <algorithm>

#include "game/rules/records/DbStickerbook.h"
#include "game/rules/records/DbStickers.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

using Trigger = DbStickers::DbStickerTriggerType;

// In the form in which the game reads it.
struct Album {
  static constexpr const char* section = "stickerbook";
  bool isLocked = true;
  int stage = 0, score = 0;  // no stage: nobody has looked what stands in the city yet
  // `achieved` keeps every sticker that Give has added, while `unseen` and `unpasted` hold those
  // that still wait for the player. `learned` stands apart: it can name stickers that he doesn't
  // have.
  std::vector<int> awardedStages, awardedPages, learned, achieved, unseen, unpasted;

  template <class Fields>
  void Describe(Fields& f) {
    f("locked", isLocked);
    f("current_stage", stage);
    f("stage_score", score);
    f("awarded_stages", awardedStages);
    f("awarded_collections", awardedPages);
    f("learned_stickers", learned);
    f("achieved_stickers", achieved);
    f("unseen_stickers", unseen);
    f("unpasted_stickers", unpasted);
  }
};

Album& AlbumOf(Books& books) { return books.player.sections.Of<Album>(); }
const DbStickerbook& Book(const Books& books) { return books.tables.Of<DbStickerbook>(); }
bool Has(const std::vector<int>& list, int id) { return std::ranges::count(list, id); }
void AddOnce(std::vector<int>& list, int id) {
  if (!Has(list, id)) list.push_back(id);
}

const DbStickers::DbSticker& Sticker(const Books& books, int id) {
  auto& all = books.tables.Of<DbStickers>().stickers;
  auto found = std::ranges::find(all, id, &DbStickers::DbSticker::id);
  if (found == all.end()) throw Refusal("there is no such sticker");
  return *found;
}

// Whether it is new to the player.
bool Give(Books& books, int sticker) {
  auto& album = AlbumOf(books);
  // This check guards the other two lists as well: a sticker that was pasted long ago doesn't come
  // back as unpasted.
  if (Has(album.achieved, sticker)) return false;
  for (auto* list : {&album.achieved, &album.unseen, &album.unpasted}) list->push_back(sticker);
  return true;
}

// Knows two triggers, a finished quest and a finished building, and says no to the rest. A
// building counts if one of its kind is in the city and its scene id isn't among those not ready.
// The stickers that a page brings are handed out by FinishPage without asking here.
bool IsEarned(const Books& books, const DbStickers::DbSticker& sticker) {
  if (sticker.trigger == Trigger::CompleteQuest) return Has(books.player.quests.complete, sticker.questId);
  return sticker.trigger == Trigger::FinishBuilding && std::ranges::any_of(books.player.entities, [&](auto& entity) {
           return entity.entityId == sticker.entityId && !books.player.notReadyBuildings.contains(entity.sceneId);
         });
}

// A city that is older than its album gets the stickers of what stands there.
void Begin(Books& books) {
  auto& album = AlbumOf(books);
  // A stage other than 0 means that this has been done, so later starts change nothing. If the
  // book has no stages, the stage stays 0 and the next start tries again.
  if (album.stage != 0 || Book(books).stages.empty()) return;
  album.stage = Book(books).stages.front().id;
  for (auto& sticker : books.tables.Of<DbStickers>().stickers) {
    if (IsEarned(books, sticker)) Give(books, sticker.id);
  }
}

// What there is by now is no news to the player: only what a later version brings calls for him.
struct Unlock {
  void Do(Books& books) {
    auto& album = AlbumOf(books);
    album.isLocked = false;
    for (auto& sticker : books.tables.Of<DbStickers>().stickers) AddOnce(album.learned, sticker.id);
  }
};

struct OfStickers {
  std::vector<int> stickers;

  template <class Fields>
  void Describe(Fields& f) {
    f("stickerIds", stickers, Required);
  }
};

struct Learn : OfStickers {
  void Do(Books& books) {
    // Sticker refuses an id that the tables don't have, so no such id gets into the list.
    for (int id : stickers) AddOnce(AlbumOf(books).learned, Sticker(books, id).id);
  }
};

struct See : OfStickers {
  void Do(Books& books) {
    // An id that isn't on the list erases nothing, so seeing a sticker twice does no harm.
    for (int id : stickers) std::erase(AlbumOf(books).unseen, id);
  }
};

struct OfSticker {
  int stickerId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("stickerId", stickerId, Required);
  }
};

// A quest has brought one. The game says so once the player has closed its window; it is his even if he leaves before.
struct Achieve : OfSticker {
  void Do(Books& books) {
    if (!IsEarned(books, Sticker(books, stickerId))) throw Refusal("that sticker isn't earned yet");
    // The sticker may be his already, through GiveStickersOfQuest for one. Then nothing changes,
    // and the call succeeds all the same.
    Give(books, stickerId);
  }
};

struct Paste : OfSticker {
  Json::Object Do(Books& books) {
    auto& sticker = Sticker(books, stickerId);
    // The erase returns how many it removed. Zero means that he never had the sticker or has
    // pasted it before, so its awards are paid once.
    if (!std::erase(AlbumOf(books).unpasted, stickerId)) throw Refusal("that sticker can't be pasted");
    return books.Award(Resource::CreateAll(sticker.awards));
  }
};

struct FinishStage {
  int stageId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("stageId", stageId, Required);
  }

  Json::Object Do(Books& books) {
    auto& album = AlbumOf(books);
    auto& stages = Book(books).stages;
    auto stage = std::ranges::find(stages, album.stage, &DbStickerbook::DbStage::id);
    // Only the current stage can be finished, so a call that comes twice is refused once the stage
    // has moved on. The last stage never pays, as there is none to go on to.
    if (stage == stages.end() || stageId != album.stage || stage + 1 == stages.end()) throw Refusal("that stage pays nothing");
    if (album.score < stage->targetScore) throw Refusal("there are too few points");
    // What is left over counts for the next stage: 130 points against a target of 100 leave 30.
    album.score -= stage->targetScore;
    album.awardedStages.push_back(album.stage);
    album.stage = (stage + 1)->id;
    // `stage` still points to the finished stage in the tables, though the album is already at the
    // next one. The score in the answer is read after this, so it includes any points that the
    // awards bring.
    auto answer = books.Award(Resource::CreateAll(stage->awards));
    answer["newStageId"] = album.stage;
    answer["remainingScore"] = album.score;
    return answer;
  }
};

struct FinishPage {
  int pageId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("collectionId", pageId, Required);
  }

  Json::Object Do(Books& books) {
    auto& album = AlbumOf(books);
    auto& pages = Book(books).collections;
    auto page = std::ranges::find(pages, pageId, &DbStickerbook::DbCollection::id);
    if (page == pages.end() || Has(album.awardedPages, pageId)) throw Refusal("that page pays nothing more");
    // Pasted means that he has the sticker and it no longer waits in `unpasted`. An element that
    // is still to come keeps the whole page open.
    auto isPasted = [&](auto& element) {
      return !element.isComingSoon && Has(album.achieved, element.stickerId) && !Has(album.unpasted, element.stickerId);
    };
    if (!std::ranges::all_of(page->elements, isPasted)) throw Refusal("that page has gaps");
    album.awardedPages.push_back(pageId);
    std::vector<int> brought;
    for (auto& sticker : books.tables.Of<DbStickers>().stickers) {
      bool isOfPage = sticker.trigger == Trigger::CompleteCollection && sticker.collectionId == pageId;
      // The order matters: Give changes the album, so it may run only for stickers of this page.
      // Those he had before are left out of the answer.
      if (isOfPage && Give(books, sticker.id)) brought.push_back(sticker.id);
    }
    auto answer = books.Award(Resource::CreateAll(page->awards));
    answer["stickers"] = WriteJson(brought);
    return answer;
  }
};

}  // namespace

// A reference, so that a caller can add points in place. FinishStage takes them off again.
int& PointsOfAlbum(Books& books) { return AlbumOf(books).score; }

// Returns only what is new to him: a second building of the same kind brings an empty list.
std::vector<int> StickersForBuilding(Books& books, int entityId) {
  std::vector<int> brought;
  for (auto& sticker : books.tables.Of<DbStickers>().stickers) {
    if (sticker.trigger == Trigger::FinishBuilding && sticker.entityId == entityId && Give(books, sticker.id))
      brought.push_back(sticker.id);
  }
  return brought;
}

// Works whether or not the quest is in the list of complete ones yet, since it doesn't ask
// IsEarned.
void GiveStickersOfQuest(Books& books, int questId) {
  for (auto& sticker : books.tables.Of<DbStickers>().stickers) {
    if (sticker.trigger == Trigger::CompleteQuest && sticker.questId == questId) Give(books, sticker.id);
  }
}

static const Joins stickerbook({
    .methods =
        [](Methods& methods) {
          methods.Add<Unlock>("Stickerbook\\UnlockStickerbook");
          methods.Add<Learn>("Stickerbook\\LearnSticker");
          methods.Add<See>("Stickerbook\\SeeSticker");
          methods.Add<Achieve>("Stickerbook\\AchieveSticker");
          methods.Add<Paste>("Stickerbook\\PasteSticker");
          methods.Add<FinishStage>("Stickerbook\\FinishStage");
          methods.Add<FinishPage>("Stickerbook\\FinishCollection");
        },
    .onStart = Begin,
    .sections = R"({"stickerbook": {}})",
});

}  // namespace practice
