/*
 * Shows a leaderboard as a list with a podium, and puts the buttons that lead to it on the HUD.
 * LeaderboardWindow starts a refresh, hands the leaderboard to its panel and activates it; the
 * panel shows that it is loading until Refreshed is raised. UpdateView then builds all rows anew,
 * fills the podium and scrolls to the player's own row. LeaderboardButtons makes a button for each
 * group that has an expiry timer, both for those already there and for those added later.
 */
#include "game/features/social/LeaderboardWindow.h"

#include <algorithm>

#include "engine/ui/LayoutGroup.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/config/Localization.h"
#include "game/features/social/LeaderboardAwardHint.h"
#include "game/features/social/MakeFriendsWindow.h"
#include "game/features/social/SocialController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/IconsManager.h"
#include "game/ui/PagedTooltip.h"
#include "game/ui/PlainText.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"

namespace {

// The level is text because a stranger's is shown as a question mark.
struct Competitor {
  std::string name, level;
  std::shared_ptr<LoadableSprite> avatar;
};

// The player's own id is optional. While it is empty it equals no id, so no row counts as his own.
bool IsOwn(const PlayerScore& score) { return ProfileController::Instance()->PlayerId() == score.PlayerId; }

// Of whom the server has told nothing, only the score is known.
Competitor WhoHas(const PlayerScore& score) {
  auto& own = *ProfileController::Instance();
  if (IsOwn(score)) return {own.KnownAs(), std::to_string(Player::Level().Value()), own.Avatar()};
  auto* contact = SocialController::Current()->GetFriendById(score.PlayerId);
  if (!contact) return {Localization::Loc("#RACE_STRANGER"), "?", nullptr};
  return {contact->Name(), std::to_string(contact->Level), contact->Avatar};
}

template <class View>
void Show(const Competitor& who, View& avatar, Label& name, Label& level) {
  avatar.SetAvatar(who.avatar);
  SetPlainText(name, who.name);
  level.SetText(who.level);
}

}  // namespace

void LeaderboardItem::Init(LeaderboardPanel& panel, const std::string& scoreIcon, const PlayerScore& shown, const AwardTierData* tier) {
  // A rank from 1 to 3 isn't enough for the podium: with a score of 0 the row looks like the
  // others. Of the three backgrounds exactly one is on. The player's own row on the podium takes
  // the podium's, and only the arrow still marks it as his.
  bool isOwn = IsOwn(shown), isOnPodium = shown.Rank >= 1 && shown.Rank <= 3 && shown.Score > 0;
  Show(WhoHas(shown), *avatar, *name, *level);
  topBg->SetActive(isOnPodium);
  selfBg->SetActive(isOwn && !isOnPodium);
  defaultBg->SetActive(!isOwn && !isOnPodium);
  selfArrow->SetActive(isOwn);
  arrow->SetActive(!isOwn);
  rankIcon->Object().SetActive(isOnPodium);
  if (isOnPodium) IconsManager::SetIconToImage(rankIcon.Get(), fmt::format("Sprite/Windows/LeaderboardWindow/rank_{}", shown.Rank), false);
  rank->SetText(std::to_string(shown.Rank));
  score->SetText(ChangingCounter::Format(shown.Score));
  IconsManager::SetItemIconToImage(icon.Get(), scoreIcon);

  bool wins = tier && !tier->Resources.empty();
  chestButton->Object().SetActive(wins);
  if (wins) {
    IconsManager::SetItemIconToImage(chestIcon.Get(), tier->Icon);
    // The awards are copied, so that a later click doesn't depend on the tier, which belongs to
    // the leaderboard. The panel is held by reference, as the row hangs under its list.
    chestButton->OnClick.On(this, [this, &panel, awards = tier->Resources] { ShowAwards(panel, awards); });
  }
  // Only players whom SocialController knows have a card to open, and the player's own row leads
  // nowhere.
  playerButton->SetInteractable(!isOwn && SocialController::Current()->GetFriendById(shown.PlayerId));
  playerButton->OnClick.On(this, [id = shown.PlayerId] { Windows().Open<MakeFriendsWindow>(id); });
}

// Over all rows, also those below.
void LeaderboardItem::ShowAwards(LeaderboardPanel& panel, const std::vector<Resource>& awards) {
  auto& hint = *ResourcesManager::Instance()->InstantiateTemplate<LeaderboardAwardHint>(awardHintTemplate, &chestButton->Object());
  hint.Object().SetParent(&panel.Object());
  hint.Init(awards, {chestButton.Get()});
}

// The podium's items are kept and filled again at each update, unlike the rows, so everything
// shown has to be set here.
void TopItem::Reset(const std::string& scoreIcon, const PlayerScore& shown) {
  Show(WhoHas(shown), *avatar, *name, *level);
  score->SetText(ChangingCounter::Format(shown.Score));
  IconsManager::SetItemIconToImage(icon.Get(), scoreIcon);
}

// Has to come before the panel is enabled, as OnEnable does nothing without a leaderboard.
// Clearing refreshTime makes the next OnEnable draw the list even if its scores are old.
void LeaderboardPanel::Init(LeaderboardPtr shown, bool showRules) {
  leaderboard = std::move(shown);
  refreshTime.reset();
  rulesButton->Object().SetActive(showRules);
  rulesButton->OnClick.On(this, &LeaderboardPanel::OpenRules);
}

// A list that is known already stays as it is until there is a newer one.
void LeaderboardPanel::OnEnable() {
  if (!leaderboard) return;
  if (leaderboard->IsRefreshing()) {
    for (auto& part : {loaded, empty}) part->SetActive(false);
    loading->SetActive(true);
    // OnDisable ends this subscription. An answer that comes while the panel is hidden is caught
    // up with by the comparison of times at the next OnEnable.
    refreshed = leaderboard->Refreshed.On(this, &LeaderboardPanel::UpdateView);
  } else if (!refreshTime || *refreshTime < leaderboard->RefreshTime()) {
    // Drawn at 10:00 and refreshed at 10:05 while hidden, the list is built again. With equal
    // times it is left alone and keeps its scroll position.
    UpdateView();
  }
}

void LeaderboardPanel::UpdateView() {
  refreshTime = leaderboard->RefreshTime();
  auto& scores = leaderboard->Scores();
  loading->SetActive(false);
  loaded->SetActive(!scores.empty());
  empty->SetActive(scores.empty());
  auto& layout = scrollRect->Content()->Object();
  Utils::DestroyAllChildren(layout);
  for (auto& score : scores) {
    ResourcesManager::Instance()
        ->InstantiateTemplate<LeaderboardItem>(itemTemplate, &layout)
        ->Init(*this, leaderboard->ScoreIcon(), score, leaderboard->GetTierByRank(score.Rank));
  }
  // The podium goes by the order of the scores, not by their Rank. With three places and the
  // scores 10 and 0, only the first place is shown.
  for (size_t i = 0; i < top.size(); ++i) {
    bool isWon = i < scores.size() && scores[i].Score > 0;  // at first everybody has nothing
    top[i]->Object().SetActive(isWon);
    if (isWon) top[i]->Reset(leaderboard->ScoreIcon(), scores[i]);
  }
  // Comes after the rows are built, because the height of a row is measured on the first of them.
  ScrollToOwn();
}

// Twenty rows of 100 with a spacing of 10 and no padding are 2190 high. In a view of 500, index 10
// gives 110 * 10 - 200 = 900. Index 0 would give -200 and is held at 0; index 19 would give 1890
// and is held at 1690, where the list ends.
float LeaderboardPanel::OffsetOf(int index, int count, float row, float spacing, float top, float bottom, float view) {
  float whole = row * float(count) + spacing * float(count - 1) + top + bottom;
  // A list that fits isn't moved. This also keeps the upper bound of the clamp above its lower
  // one.
  if (whole <= view) return 0;
  return std::clamp((row + spacing) * float(index) + top - (view - row) / 2, 0.0f, whole - view);
}

// Who isn't on the list sees its beginning.
void LeaderboardPanel::ScrollToOwn() {
  auto& scores = leaderboard->Scores();
  auto own = std::ranges::find_if(scores, IsOwn);
  // An empty list ends here as well, so the first child is only asked for when there are rows.
  if (own == scores.end()) return scrollRect->SetNormalizedPosition({0, 1});
  auto& content = *scrollRect->Content();
  auto& group = *content.Object().Find<VerticalLayoutGroup>();
  float row = RectTransform::Of(*content.Object().Children().front()).Size().y;
  auto padding = group.GetPadding();
  float offset = OffsetOf(int(own - scores.begin()), int(scores.size()), row, group.Spacing(), padding.top, padding.bottom,
                          scrollRect->ViewRect().Size().y);
  RectTransform::Put(content.Object(), {0, offset});
}

void LeaderboardPanel::OpenRules() {
  // The tooltip hangs under the window and not under the panel, so the panel has to stand inside a
  // BaseWindow.
  auto& window = Object().FindInParents<BaseWindow>()->Object();
  ResourcesManager::Instance()->InstantiateTemplate<PagedTooltip>(rulesTooltipTemplate, &window)->Init(*rulesButton);
}

void LeaderboardWindow::Init(Data data) {
  BaseWindow::Init();
  // The order matters: the refresh is under way and the leaderboard is set before the panel is
  // activated. Otherwise OnEnable would find nothing to show, or draw the old scores first.
  data.Leaderboard->Refresh();
  panel->Init(data.Leaderboard, data.ShowRules);
  panel->Object().SetActive(true);
  if (auto expiry = data.Leaderboard->ExpireTimer()) expiry->OnTimer.On(this, [this] { Close(); });
}

void AwardHintWindow::Init(Data data) {
  BaseWindow::Init();
  IconsManager::SetItemIconToImage(icon.Get(), data.Icon);
  for (auto& gift : data.Resources) ResourceElement::Create(itemTemplate, *layout, gift, ResourceElementType::small);
}

void OpenLeaderboardHUDButton::Init(LeaderboardPtr group) {
  leaderboard = std::move(group);
  // The window's data is made anew at each click, while the leaderboard in it is the shared one.
  button->OnClick.On(this, [this] { Windows().OpenWindowOnTop(leaderboard->Window()); });
  if (auto award = leaderboard->AwardTimer()) award->OnTimer.On(this, &OpenLeaderboardHUDButton::ShowTime);
  if (auto expiry = leaderboard->ExpireTimer()) expiry->OnTimer.On(this, [this] { Object().Destroy(); });
  ShowTime();
}

// Until the box, and then until the list goes.
void OpenLeaderboardHUDButton::ShowTime() {
  auto award = leaderboard->AwardTimer();
  timer->SetTimer(award ? award : leaderboard->ExpireTimer());
}

void LeaderboardButtons::OnStart() {
  auto controller = LeaderboardsController::Current();
  if (!controller) return;
  // Groups already known are added first, and later ones come through the event. Both ways go
  // through Add and so obey the same condition.
  for (auto& [id, group] : controller->Leaderboards()) Add(group);
  controller->OnLeaderboardAdded.On(this, &LeaderboardButtons::Add);
}

void LeaderboardButtons::Add(const LeaderboardPtr& group) {
  // A group without an expiry timer gets no button, so ShowTime has a timer to fall back on when
  // there is none for the award.
  if (group->ExpireTimer()) group->CreateButton(Object());
}

static const AtStart components([] {
  RegisterWindow<LeaderboardWindow>("LeaderboardWindow");
  RegisterWindow<AwardHintWindow>("AwardHintWindow");
  ComponentClass::Register<LeaderboardPanel>("LeaderboardPanel");
  ComponentClass::Register<LeaderboardItem>("LeaderboardItem");
  ComponentClass::Register<TopItem>("TopItem");
  ComponentClass::Register<OpenLeaderboardHUDButton>("OpenLeaderboardHUDButton");
  ComponentClass::Register<LeaderboardButtons>("LeaderboardButtons");
});
