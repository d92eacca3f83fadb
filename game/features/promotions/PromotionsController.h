#pragma once
#include "game/config/IPromotions.h"
#include "game/features/promotions/Promotion.h"
#include "game/profile/OfPlayer.h"

class BaseTutorial;
struct Loot;

// A promotion that sells an entity, or items that can be had by a tutorial of its own.
class IPromotionWithEntityOffer {
 public:
  virtual bool HasEntityOffer(int entityId) const = 0;

 protected:
  ~IPromotionWithEntityOffer() = default;
};
class IPromotionWithCurrency {
 public:
  virtual bool HaveCurrencyTutorial(const std::vector<int>& itemIds) const = 0;
  virtual std::shared_ptr<BaseTutorial> GetCurrencyTutorial(int itemId) = 0;

 protected:
  ~IPromotionWithCurrency() = default;
};

// A promotion whose goal is reached bit by bit, which its button tells.
class IPromotionProgress {
 public:
  Event<> OnProgress, OnNewQuest;
  Event<> OnProgressViewed;  // the player has looked at it

 protected:
  ~IPromotionProgress() = default;
};

// The player's promotions, in the server's order. Those that are over leave.
class PromotionsController : public OfPlayer<PromotionsController>, public IPromotions {
 public:
  using Promotions = std::vector<PromotionPtr>;

  Event<PromotionPtr> OnPromotionStatusChanged;

  explicit PromotionsController(const Json::Object& promotionsData);

  void StartTracking();                // once the player has loaded
  void ShowWindows(bool onlySetFlag);  // once the game has: the first window that has something to tell
  bool IsInitialized() const { return isInitialized; }

  const Promotions& All() const { return promotions; }
  Promotions ActivePromotions() const;
  bool IsPromotionFinished(int id) const { return std::ranges::count(finishedPromotions, id); }
  bool HaveActivePromotionWithType(PromotionType type) const;  // or one that has at least been offered
  Promotion* GetPromotionWithType(PromotionType type) const;
  Promotion* GetPromotionById(int id) const;
  Promotion* GetPromotionByTemplatesPrefix(const std::string& prefix) const;
  Promotions GetActivePromotionsFrom(const std::vector<int>& ids) const;
  std::optional<Moment> EndOf(const Loot& loot) const;  // of what comes only for a while; the last of its promotions counts
  bool IsAnyActive(const std::vector<int>& ids) const override { return !GetActivePromotionsFrom(ids).empty(); }
  bool IsCraftUnlocked(int craftId) const override;
  bool Introduce(int id) const override;
  Living::Handle GetHandle() const override { return Living::GetHandle(); }
  Promotion* GetActivePromotionWithEntityOffer(int entityId) const;
  IPromotionWithCurrency* GetActivePromotionWithCurrencyTutorial(const std::vector<int>& itemIds) const;

  // The first one of a class, if `holds`.
  template <class T>
  T* GetPromotion(const std::function<bool(const T&)>& holds = {}) const {
    for (auto& promotion : promotions) {
      if (auto* found = dynamic_cast<T*>(promotion.get()); found && (!holds || holds(*found))) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetActivePromotionInCurrentLocation() const {
    return GetPromotion<T>([](const T& promotion) { return promotion.IsAvailableInCurrentLocation() && promotion.IsActive(); });
  }

 private:
  void ParseAvailablePromotions(const Json::Object& promotionsData);
  void RegisterPromotion(PromotionPtr promotion);
  void PromotionStatusChanged(const PromotionPtr& promotion);
  void TryToStartPromotionsFromBacklog();
  Promotion* GetNextPromotionFromBacklog(const std::vector<Promotion*>& refused) const;
  Promotion* Find(const std::function<bool(Promotion&)>& isWanted) const;

  Promotions promotions;
  std::vector<int> finishedPromotions;
  Moment lastTimeQuestPromotionFinished;
  Duration questPromotionDelay{};
  int activePromotionsLimit = 0, questPromotionsLimit = 0;
  bool isInitialized = false, windowsShowed = false;
};
