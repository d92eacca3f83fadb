/*
 * Each class fixes its route and packs its parameters in the constructor, so a caller supplies
 * only ids and, where the answer matters, a callback. The base tells what comes back: Request
 * takes no callback here, AwardsRequest hands over awards, and AnsweredRequest hands over the Json
 * object.
 */
#pragma once
#include "game/net/AnsweredRequests.h"

// What the server hears of the stickerbook.

class UnlockStickerbookRequest : public Request {
 public:
  UnlockStickerbookRequest() : Request(NetworkRequestStickerbook::UnlockStickerbook) {}
};

class LearnStickerRequest : public Request {
 public:
  explicit LearnStickerRequest(const std::vector<int>& stickerIds) : Request(NetworkRequestStickerbook::LearnSticker) {
    // The whole list goes into one parameter, so several stickers need only one request.
    Add("stickerIds", WriteJson(stickerIds));
  }
};

class SeeStickerRequest : public Request {
 public:
  explicit SeeStickerRequest(const std::vector<int>& stickerIds) : Request(NetworkRequestStickerbook::SeeSticker) {
    Add("stickerIds", WriteJson(stickerIds));
  }
};

class PasteStickerRequest : public AwardsRequest {
 public:
  PasteStickerRequest(int stickerId, OnAwards callback) : AwardsRequest(NetworkRequestStickerbook::PasteSticker, std::move(callback)) {
    Add("stickerId", stickerId);
  }
};

class FinishStageRequest : public AnsweredRequest {
 public:
  FinishStageRequest(int stageId, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestStickerbook::FinishStage, std::move(callback)) {
    // The stage goes by its id, not by its place or its target score.
    Add("stageId", stageId);
  }
};

class FinishCollectionRequest : public AnsweredRequest {
 public:
  FinishCollectionRequest(int collectionId, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestStickerbook::FinishCollection, std::move(callback)) {
    Add("collectionId", collectionId);
  }
};
