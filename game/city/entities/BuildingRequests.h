#pragma once
#include "game/net/Awards.h"
#include "game/net/Request.h"

class Entity;
enum class FriendHelpType;

// What the player does with the city's buildings and other things. Answers that bring awards hand them to the callback.

class BuildBuildingRequest : public Request {
 public:
  using OnResponse = Callback<std::vector<Resource>>;
  BuildBuildingRequest(int sceneId, bool isCooldownCompletion, OnResponse callback);

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  OnResponse callback;
};

class FinishBuildingRequest : public Request {
 public:
  using OnResponse = Callback<std::vector<Resource>, std::vector<int>>;  // awards and stickers
  FinishBuildingRequest(int sceneId, OnResponse callback);

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  OnResponse callback;
};

class UpgradeBuildingRequest : public Request {
 public:
  UpgradeBuildingRequest(int sceneId, int entityId);
};

class BuyProductionSlotRequest : public Request {
 public:
  explicit BuyProductionSlotRequest(int sceneId);
};

class BuyEntityRequest : public Request {
 public:
  using OnResponse = Callback<int, std::optional<std::vector<Resource>>>;  // the scene id, and awards if there are any
  BuyEntityRequest(const Entity& entity, OnResponse callback, std::optional<int> promotionId = {});

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  int sceneId;
  OnResponse callback;
};

// Where it stands now.
class SaveEntityRequest : public Request {
 public:
  explicit SaveEntityRequest(const Entity& entity);
};

class SellEntityRequest : public Request {
 public:
  using OnResponse = Callback<std::vector<Resource>>;
  SellEntityRequest(int sceneId, OnResponse callback);

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  OnResponse callback;
};

// A friend has helped with one of the player's buildings.
class UseAssistanceRequest : public Request {
 public:
  using OnResponse = Callback<bool>;  // whether he has collected there; else he has only saved time
  UseAssistanceRequest(int entityId, int sceneId, FriendHelpType type, const std::string& assistKey, OnResponse callback);

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  int sceneId;
  OnResponse callback;
};

class DamageEntityRequest : public Request {
 public:
  struct Response {
    std::vector<Resource> awards, awardsLeft;
  };
  using OnResponse = Callback<Response>;
  DamageEntityRequest(int sceneId, const std::optional<Resource>& energy, const std::string& locationName, int activeQuestId,
                      OnResponse callback);

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  OnResponse callback;
};

class CraftItemRequest : public Request {
 public:
  CraftItemRequest(int sceneId, int craftId);
};

class CraftAwardRequest : public Request {
 public:
  CraftAwardRequest(int sceneId, int slotIndex);
};

enum class FlushTimerType { Production, Craft, Event, BuildStep };

// Brimbucks end a timer at once.
class FlushTimerRequest : public Request {
 public:
  FlushTimerRequest(FlushTimerType type, int sceneId, int cash, std::optional<int> eventId, bool isFree);
};

// What quests or buildings still need, for the drops that the server rolls.
class SaveNeedItemsRequest : public Request {
 public:
  enum class Category { quest, entity };
  SaveNeedItemsRequest(Category category, const std::vector<Resource>& items);
};

class BuySkinRequest : public Request {
 public:
  BuySkinRequest(int skinId, int promotionId);
};

class RemoveFlagNewRequest : public Request {
 public:
  explicit RemoveFlagNewRequest(int skinId);
};

class SetSkinRequest : public Request {
 public:
  SetSkinRequest(int sceneId, std::optional<int> skinId);  // none takes it off
};
