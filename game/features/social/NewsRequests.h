/*
 * Builds the server calls for news and leaderboard groups; what each one sends is fixed in its
 * constructor. The two award calls leave their answer to AwardsRequest, and the group info goes to
 * the caller as a JSON object. GetGroupScoresRequest differs: it parses the answer itself into
 * PlayerScore entries and calls its own callback.
 */
#pragma once
#include "game/net/AnsweredRequests.h"

// What the server hears of the news and the leaderboards.

class MarkNewsReadRequest : public Request {
 public:
  MarkNewsReadRequest() : Request(NetworkRequestNews::MarkRead) {}
};

class GetNewsAwardRequest : public AwardsRequest {
 public:
  GetNewsAwardRequest(int articleId, OnAwards callback) : AwardsRequest(NetworkRequestNews::GetAward, std::move(callback)) {
    Add("article_id", articleId);
  }
};

class GetGroupInfoRequest : public AnsweredRequest {
 public:
  GetGroupInfoRequest(int groupId, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestLeaderboards::GetGroupInfo, std::move(callback)) {
    Add("group_id", groupId);
  }
};

struct PlayerScore {
  int PlayerId = 0, Rank = 0, Score = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("playerId", PlayerId, Required);
    f("rank", Rank, Required);
    f("score", Score, Required);
  }
};

class GetGroupScoresRequest : public AnsweredRequest {
 public:
  using OnScores = Callback<std::optional<std::vector<PlayerScore>>>;  // nothing, if the call was passed over

  // The base gets an empty callback because ProcessResponse below delivers the parsed list through
  // the member instead.
  GetGroupScoresRequest(int groupId, OnScores callback)
      : AnsweredRequest(NetworkRequestLeaderboards::GetGroupScores, {}), callback(std::move(callback)) {
    Add("group_id", groupId);
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    // The comma runs the callback first and then returns nullptr, so a call passed over counts as
    // no error.
    if (IsPassedOver(answer)) return callback({}), nullptr;
    auto* list = Needed(answer, "scores").As<Json::Array>();
    if (!list) throw DataError("scores", "expected a list");
    std::vector<PlayerScore> scores;
    for (auto& json : *list) {
      // Entries that are no objects are skipped: two objects and a number give two scores.
      if (json.As<Json::Object>()) ReadJson(json, scores.emplace_back());
    }
    callback(scores);
    return nullptr;
  }

 private:
  OnScores callback;
};

class GetLeaderboardAwardRequest : public AwardsRequest {
 public:
  GetLeaderboardAwardRequest(int groupId, OnAwards callback) : AwardsRequest(NetworkRequestLeaderboards::GetAward, std::move(callback)) {
    Add("group_id", groupId);
  }
};
