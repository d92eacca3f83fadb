#pragma once
#include "game/base/RequestResult.h"
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/features/stickerbook/Stickers.h"
#include "game/profile/IAlbum.h"
#include "game/profile/OfPlayer.h"

class StickerbookPage;

enum class StickerState { UnAchieved, Achieved, Pasted };  // achieved: owned, and not pasted yet
enum class CollectionAwardState { NotAwarded, CanBeAwarded, Awarded };

// The player's stickerbook: what he owns, what is new to him, how many points he has and what they have paid.
class StickerbookController : public OfPlayer<StickerbookController>, public IAlbum {
 public:
  struct FinishCollectionResponse {
    std::vector<int> StickerIds;  // for the full page
    std::vector<Resource> Awards;
  };

  Event<> OnAddSticker, OnCollectionScoreChanged;
  Event<const StickerbookPage*> OnPageOpened;  // it lies before the player

  const StickersDB Stickers;
  const StickerbookData Book;

  explicit StickerbookController(const Json::Object* section);

  void AddSticker(int stickerId) override;
  void AddCollectionScore(int count) override;
  void SetCollectionViewed(const StickerbookCollection& collection);  // its stickers are no news any more
  bool TryPasteSticker(int collectionId, int stickerId);
  std::optional<RequestResult<FinishCollectionResponse>> GetCollectionAward(int collectionId);  // nothing if it has been given
  std::optional<RequestResult<std::vector<Resource>>> GetCurrentStageAward();
  void Unlock();
  void UpdateNotification() { news.haveNotification.Next(NeedNotification()); }

  bool IsLocked = true;
  const StickerbookStage& CurrentStage() const { return *currentStage; }
  int CollectionScore() const { return collectionScore; }
  bool HaveUnseenUnlockItems() const { return haveUnseenUnlockItems; }
  void SetHaveUnseenUnlockItems(bool to);
  Stream<bool> HaveNotification() const { return news.haveNotification; }

  bool CanGetStageAward() const;
  bool NeedNotification() const;
  bool IsAnyStickersAchieved() const { return !achievedStickers.empty(); }
  StickerState GetStickerState(int stickerId) const;
  CollectionAwardState GetCollectionAwardState(int collectionId) const;
  int GetStickersCount(const StickerbookCollection& collection, StickerState state) const;
  bool HaveUnpastedStickers(const StickerbookCollection& collection) const;
  const StickerbookCollection* FirstWithUnpastedStickers() const;  // or null
  bool HaveCollectionNotification(const StickerbookCollection& collection) const;
  bool CanGetCollectionAward(const StickerbookCollection& collection) const;
  const StickerData* NewStickerOf(int questId) const;  // null if the quest brings none, or the player has it
  static std::string GetStickerLocTag(const StickerData& sticker);

  Living::Handle GetHandle() const override { return Living::GetHandle(); }

 private:
  void SetCollectionScore(int to);
  void SetStage(int stageId);  // stays where it is if the configuration lacks that one

  const StickerbookStage* currentStage = nullptr;
  int collectionScore = 0;
  std::vector<int> awardedStages, awardedCollections, canBeAwardedCollections;
  std::vector<int> newStickers;  // which the player hasn't been shown yet
  std::vector<int> achievedStickers, unseenStickers, unpastedStickers;
  bool haveUnseenUnlockItems = false;
  struct News : IStickerbookNews {
    Stream<bool> HaveNotification() const override { return haveNotification; }
    BehaviourSubject<bool> haveNotification{false};
  } news;
};
