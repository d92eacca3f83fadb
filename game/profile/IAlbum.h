#pragma once
#include "engine/base/Living.h"
#include "game/rules/Resource.h"

// Where stickers and points for the album go.
class IAlbum {
 public:
  // A sticker flies and lands like any award: as points of the album that bear its id.
  static Resource StickerAward(int stickerId) { return {ResourceType{AwardType::collection_score, stickerId}, 1}; }

  virtual void AddSticker(int stickerId) = 0;
  virtual void AddCollectionScore(int count) = 0;
  virtual Living::Handle GetHandle() const = 0;  // of who implements this

  static inline Ref<IAlbum> current;

 protected:
  ~IAlbum() = default;
};
