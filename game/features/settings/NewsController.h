#pragma once
#include <optional>
#include <vector>

#include "engine/base/DescribeJson.h"
#include "engine/base/Streams.h"
#include "game/base/RequestResult.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/Resource.h"

// An update comes before all else, and opens the news by itself.
enum class NewsType { Update, Default };
constexpr auto NamesOf(NewsType) { return Names<NewsType>({{"Update", NewsType::Update}, {"Default", NewsType::Default}}); }

// Where the button of an item leads.
enum class NewsActionType { OpenCommunity, ShowEntity, StartTutorial };
constexpr auto NamesOf(NewsActionType) {
  using enum NewsActionType;
  return Names<NewsActionType>({{"OpenCommunity", OpenCommunity}, {"ShowEntity", ShowEntity}, {"StartTutorial", StartTutorial}});
}

struct NewsAction {
  struct Params {
    std::string Url;
    std::optional<int> EntityId;
    std::string Tutorial;

    template <class Fields>
    void Describe(Fields& f) {
      f("url", Url);
      f("entityId", EntityId);
      f("tutorial", Tutorial);
    }
  };

  NewsActionType Type = NewsActionType::OpenCommunity;
  NewsAction::Params Params;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", Type, Required);
    f("params", Params);
  }
};

struct NewsItemData {
  int Id = 0;
  NewsType Type = NewsType::Default;
  std::optional<std::vector<Resource>> Awards;  // also an empty list makes a gift of it
  std::string ImageUrl, MessageKey;
  std::optional<NewsAction> Action;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", Id, Required);
    f("type", Type, Required);
    f("awards", Awards);
    f("image", ImageUrl);
    f("message", MessageKey);
    f("action", Action);
  }
};

// What the server has to tell, what of it the player has read, and which gifts he has taken.
class NewsController : public OfPlayer<NewsController> {
 public:
  using Gifts = std::vector<Resource>;

  explicit NewsController(const Json::Object* saved);

  ReadOnlyRxProperty<int> UnreadCount() const { return unreadCount; }
  bool AnyUpdateUnread() const;
  bool HasNews(int id) const { return Find(id); }
  static void ShowWindow();

  std::vector<NewsItemData> GetNews() const;  // the next gift, then all that brings none
  std::optional<NewsItemData> GetFirstNewsWithAward() const;
  void ReadAll();
  std::optional<RequestResult<Gifts>> GiveAward(const NewsItemData& item);  // nothing if he has had it

 private:
  const NewsItemData* Find(int id) const;
  bool IsItemAwarded(const NewsItemData& item) const;
  bool IsItemUnread(const NewsItemData& item) const;

  std::vector<NewsItemData> items;  // the updates first
  std::vector<int> read, awarded;
  BehaviourSubject<int> unreadCount{0};
};
