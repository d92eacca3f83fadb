/*
 * Fills the news and community tabs of the settings. NewsTab makes a row for each item from
 * GetNews, and showing the tab marks everything as read. A plain row turns its item's action into
 * a function through RunOf, and hides its button if there is none. A gift row asks the controller
 * for the award, waits for the answer in a routine, gives the awards and then either fills itself
 * with the next gift or destroys itself.
 */
#include "game/features/settings/NewsTab.h"

#include "engine/files/Settings.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/placement/Guide.h"
#include "game/config/Localization.h"
#include "game/config/TextTemplate.h"
#include "game/features/settings/NewsCachedSprite.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/HandlingTutorials.h"
#include "game/profile/ProfileController.h"
#include "game/rules/OuterSite.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "platform/Browser.h"

namespace {

NewsController& News() { return *NewsController::Current(); }

// Serves both the community tab and news items that name no address of their own.
std::string CommunityPage() { return Settings::Get("communityPage", "https://brimstead.example/community"); }

// A picture without a host of its own lies with the configuration.
std::string AddressOf(const std::string& picture) {
  if (picture.find("://") != picture.npos) return picture;
  auto& hosts = OuterSite::Instance().configsData.rootUrls;
  // The two are joined with nothing between them, so a slash must come from one of them: "root/"
  // and "news/7.png" give "root/news/7.png". With no root the picture's address stays as it is.
  return hosts.empty() ? picture : hosts.front() + picture;
}

using Script = std::shared_ptr<BaseTutorial>;

SceneObject* OnHud(const char* way) { return UIController::Instance()->Hud()->Object().Child(way); }

Script HideWalls() {
  // This runs on the click, when the script is made, and not while the row is being filled. The
  // tutorial counts as completed from then on, even before it has started.
  InTimeTutorialController::SetCompleted(InTimeTutorialController::ACTIVATE_HIDE_WALLS_MODE);
  return std::make_shared<ActivateHideWallsModeTutorial>();
}

Script ShowStickerbook() {
  // The button is looked up when the script asks for it, not when the script is made.
  return std::make_shared<ButtonHudClickTutorial>([] { return OnHud(HudBehaviour::STICKERBOOK_BUTTON_WAY); }, -45.f);
}

struct Lesson {
  const char* button;  // where it begins; an expedition hasn't got them all
  Script (*make)();
};
const std::map<std::string, Lesson> lessons{{"ActivateHideWallsModeTutorial", {HudBehaviour::EDIT_MODE_BUTTON, HideWalls}},
                                            {"ShowStickerbookTutorial", {HudBehaviour::STICKERBOOK_BUTTON_WAY, ShowStickerbook}}};

// Null if it leads nowhere.
std::function<void()> RunOf(const NewsAction& action) {
  switch (action.Type) {
    case NewsActionType::OpenCommunity:
      if (Localization::IsChinaDevice) return nullptr;
      return [url = action.Params.Url.empty() ? CommunityPage() : action.Params.Url] { Browser::Instance().Open(url); };
    case NewsActionType::ShowEntity: return action.Params.EntityId ? Guide::Way({HelpTopic::Building, *action.Params.EntityId}) : nullptr;
    case NewsActionType::StartTutorial:
      if (auto lesson = lessons.find(action.Params.Tutorial); lesson != lessons.end()) {
        auto& [button, make] = lesson->second;
        // A known lesson whose button isn't on this HUD is no error and gives null quietly; only
        // an unknown name reaches the report below.
        if (!OnHud(button)) return nullptr;
        return [make] { TutorialController::Instance()->StartTutorial(make()); };
      }
      break;
  }
  Report::Error("Unsupported tutorial " + action.Params.Tutorial);
  return nullptr;
}

const char* TextOf(NewsActionType type) { return type == NewsActionType::OpenCommunity ? "#NEWS_READ_ON" : "#NEWS_SHOW"; }

}  // namespace

void NewsTab::Init() {
  SettingsWindowTab::Init();
  // GetNews puts at most one gift in the list, and puts it first, so there is one gift row and it
  // stands at the top.
  for (auto& item : News().GetNews()) {
    auto& place = itemsList->Content()->Object();
    if (item.Awards) ResourcesManager::Instance()->InstantiateTemplate<AwardNewsItem>(awardItemTemplate, &place)->Init(item);
    else ResourcesManager::Instance()->InstantiateTemplate<NewsItem>(itemTemplate, &place)->Init(item);
  }
  News().UnreadCount().On(this, &NewsTab::ShowUnread);
  // Sets the "no news" sign right away for the rows just made.
  OnUpdate();
}

void NewsTab::OnUpdate() { noNewsContainer->SetActive(itemsList->Content()->Object().Children().empty()); }

void NewsTab::OnStateChanged(bool isShown) {
  if (!isShown) return;
  itemsList->SetNormalizedPosition({0, 1});
  // This brings the unread count to 0, which reaches ShowUnread and hides the badge.
  News().ReadAll();
}

void NewsTab::ShowUnread(int count) {
  notifierContainer->SetActive(count > 0);
  notifierTextField->SetText(std::to_string(count));
}

void NewsItem::Init(const NewsItemData& data) {
  cachedImage->Object().SetActive(!data.ImageUrl.empty());
  // IsOfNoNews reads a cached file's stem as an item id, so the cache id has to be the bare
  // number: item 12 gives "12".
  if (!data.ImageUrl.empty()) cachedImage->Init(std::make_shared<NewsCachedSprite>(std::to_string(data.Id), AddressOf(data.ImageUrl)));
  messageTextField->SetAsLangKey(data.MessageKey);
  auto run = data.Action ? RunOf(*data.Action) : nullptr;
  actionButton->Object().SetActive(bool(run));
  if (!run) return;
  actionText->SetAsLangKey(TextOf(data.Action->Type));
  actionButton->AnalyticsPayload = std::to_string(data.Id);
  actionButton->OnClick.On(this, run);
}

void AwardNewsItem::Init(const NewsItemData& data) {
  // Must be kept before Fill, which may replace the template's picture with that of another
  // resource.
  gems = iconImage->GetSprite();
  Fill(data);
  getAwardButton->OnClick.On(this, &AwardNewsItem::Claim);
}

void AwardNewsItem::Fill(const NewsItemData& shown) {
  data = shown;
  // Ends the wait that Claim began, as the same row is used again for the next gift.
  getAwardButton->Object().Find<WaitingSpinner>()->SetWaiting(false);
  messageTextField->SetAsLangKey(data.MessageKey);
  // An award list may be present but empty; such a gift has no title and keeps the gems picture.
  // Of a longer list only the first resource is shown, though all that the server answers is
  // given.
  bool isEmpty = !data.Awards || data.Awards->empty();
  Resource gift = isEmpty ? Resource() : data.Awards->front();
  if (!isEmpty && gift.type != AwardType::cash) IconsManager::SetResourceToIcon(iconImage.Get(), gift);
  else iconImage->SetSprite(gems);  // another gift may have been here
  countTextField->SetText("+" + GroupDigits(gift.count));
  titleTextField->SetAsFunc([gift, isEmpty] {
    if (isEmpty) return std::string();
    return gift.type == AwardType::cash ? Localization::LocEx("#NEWS_GEMS", gift.count)
                                        : Localization::GetResourceLoc(gift.Kind(), gift.count);
  });
}

void AwardNewsItem::Claim() {
  auto answer = News().GiveAward(data);
  // There is no answer if the gift has been taken already, so the spinner isn't started.
  if (!answer) return;
  getAwardButton->Object().Find<WaitingSpinner>()->SetWaiting(true);
  ProfileController::Instance()->Start(GiveWhenAnswered(*answer, this));  // also if the player closes the window meanwhile
}

Routine AwardNewsItem::GiveWhenAnswered(RequestResult<NewsController::Gifts> answer, Ref<AwardNewsItem> row) {
  auto gifts = co_await answer;
  // The row may be gone after the wait. The awards are still given, only without a window and a
  // place on the screen.
  if (!row) {
    AwardController::GiveAwards(gifts);
    co_return;
  }
  // Comes before FillNextNews, which may destroy the row whose window and button position are
  // needed here.
  AwardController::GiveAwards(gifts, *row->Object().FindInParents<BaseWindow>(),
                              Vector2(row->getAwardButton->Object().transform.Position()));
  row->FillNextNews();
}

void AwardNewsItem::FillNextNews() {
  // GiveAward has already marked the taken item, so this finds a different one. Without any the
  // row goes, and NewsTab's OnUpdate then notices an empty list.
  if (auto next = News().GetFirstNewsWithAward()) Fill(*next);
  else Object().Destroy();
}

void CommunityTab::Init() {
  SettingsWindowTab::Init();
  // The page is copied into the click handler, since the parameter is gone when lead returns.
  auto lead = [this](Button& button, std::string page) { button.OnClick.On(this, [page] { Browser::Instance().Open(page); }); };
  lead(*facebookButton, CommunityPage());
  lead(*instagramButton, Settings::Get("instagramPage", "https://brimstead.example/pictures"));
  lead(*twitterButton, Settings::Get("twitterPage", "https://brimstead.example/voices"));
}
