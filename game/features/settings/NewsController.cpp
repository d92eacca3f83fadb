/*
 * Holds the news of the player's profile and tells the server what he has read and which gifts he
 * takes. Read and awarded ids are noted locally at once, and the requests follow. On profile load
 * the controller is made and then old banners are deleted; at start-up an unread update opens the
 * news window.
 */
#include "game/features/settings/NewsController.h"

#include <algorithm>

#include "game/assets/SpriteCache.h"
#include "game/base/KnownRecords.h"
#include "game/base/StartUp.h"
#include "game/features/settings/NewsCachedSprite.h"
#include "game/features/settings/SettingsWindow.h"
#include "game/features/social/NewsRequests.h"
#include "game/net/Call.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/WindowManager.h"

NewsController::NewsController(const Json::Object* saved) {
  if (!saved) return;
  items = KnownRecords<NewsItemData>(*saved, "items");
  // Update comes first in the enum. The sort is stable, so items of one type keep their order:
  // Default 5, Update 3, Default 4 becomes 3, 5, 4.
  std::ranges::stable_sort(items, {}, &NewsItemData::Type);
  read = Member<std::vector<int>>(*saved, "read");
  awarded = Member<std::vector<int>>(*saved, "awarded");
  // Needs both items and read, so it comes after them.
  unreadCount.Next(int(std::ranges::count_if(items, [this](auto& item) { return IsItemUnread(item); })));
}

const NewsItemData* NewsController::Find(int id) const {
  auto found = std::ranges::find(items, id, &NewsItemData::Id);
  return found == items.end() ? nullptr : &*found;
}

bool NewsController::IsItemAwarded(const NewsItemData& item) const { return std::ranges::count(awarded, item.Id); }
bool NewsController::IsItemUnread(const NewsItemData& item) const { return !std::ranges::count(read, item.Id); }

bool NewsController::AnyUpdateUnread() const {
  return std::ranges::any_of(items, [this](auto& item) { return item.Type == NewsType::Update && IsItemUnread(item); });
}

void NewsController::ShowWindow() { Windows().Enqueue<SettingsWindow>(SettingsWindowTabType::News); }

// Of the gifts only the first one not yet taken is listed. With gift 1 taken, gift 2, plain item 3
// and gift 4, the result is 2, 3.
std::vector<NewsItemData> NewsController::GetNews() const {
  std::vector<NewsItemData> news;
  if (auto gift = GetFirstNewsWithAward()) news.push_back(*gift);
  std::ranges::copy_if(items, std::back_inserter(news), [](auto& item) { return !item.Awards; });
  return news;
}

std::optional<NewsItemData> NewsController::GetFirstNewsWithAward() const {
  auto found = std::ranges::find_if(items, [this](auto& item) { return item.Awards && !IsItemAwarded(item); });
  return found == items.end() ? std::nullopt : std::optional(*found);
}

void NewsController::ReadAll() {
  // Saves a request each time the tab is shown with nothing new.
  if (unreadCount.Value() == 0) return;
  for (auto& item : items) {
    if (IsItemUnread(item)) read.push_back(item.Id);
  }
  Send<MarkNewsReadRequest>();
  unreadCount.Next(0);
}

std::optional<RequestResult<NewsController::Gifts>> NewsController::GiveAward(const NewsItemData& item) {
  if (IsItemAwarded(item)) {
    Report::Error("Award already given!");
    return {};
  }
  // Noted before the answer comes, so a second call for the same item is refused even while the
  // first is under way.
  awarded.push_back(item.Id);
  RequestResult<Gifts> gifts;
  // The callback and the caller each hold a copy of gifts, and it is through this that the answer
  // reaches whoever awaits it.
  Send<GetNewsAwardRequest>(item.Id, GetNewsAwardRequest::OnAwards::OfValues([gifts](const Gifts& given) { gifts.OnResult(given); }));
  return gifts;
}

static const StepOf<ProfileLoad> load("news", [](ProfileLoad& load) {
  load.Make<NewsController>(ObjectIn(*load.profile, "news"));
  // Must follow Make: IsOfNoNews asks the current controller which items exist, and without one it
  // would count every banner as expired.
  SpriteCache::DeleteExpired(SpriteCacheType::News, NewsCachedSprite::IsOfNoNews);
});
static const StepOf<StartUp> show("NewsController.ShowWindow", [](StartUp&) {
  if (NewsController::Current()->AnyUpdateUnread()) NewsController::ShowWindow();
});
