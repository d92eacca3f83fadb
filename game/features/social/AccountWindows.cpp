/*
 * Shows the player two profiles or two avatars side by side and passes on the choice between them.
 * In the profile window the left panel is filled from the running game and the right one from the
 * profile data of the conflict; AskOnceMore then puts a yes or no question before a decision is
 * answered. The avatar window answers at the first choice. Both hand their data to the base class
 * first and read it back from there. The block at the end registers the windows and their panels
 * by name at start.
 */
#include "game/features/social/AccountWindows.h"

#include <fmt/ranges.h>

#include "engine/base/JsonMembers.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/HtmlText.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/PlainText.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

std::string ChooseProfileItem::ToString() const {
  // Reads the labels and not the profile, so the panel must be filled first; the report then says
  // what the player saw.
  return fmt::format("game_id: {} level: {} city: {} name: {}", PlayerId, Level->GetText(), CityName->GetText(), Name->GetText());
}

void ChooseProfileWindow::Init(Data given) {
  AnsweringWindow::Init(std::move(given));
  ShowOwn();
  ShowOther(data.Conflict->ProfileData);
}

void ChooseProfileWindow::ShowOwn() {
  auto& own = *ProfileController::Instance();
  // A profile that has no id yet is shown with 0.
  LeftPanel->PlayerId = own.PlayerId().value_or(0);
  LeftPanel->TimeAgo->SetText(Localization::Loc("#ACTIVE_CITY"));
  SetPlainText(*LeftPanel->CityName, own.CityName());
  SetPlainText(*LeftPanel->Name, own.Name());
  LeftPanel->Level->SetText(std::to_string(Player::Level().Value()));
  LeftPanel->Avatar->SetAvatar(own.Avatar());
  CountOwn();
  Player::Currencies().OnCurrencyCountChanged.On(this, [this](AwardType, int, int) { CountOwn(); });  // something may still be on its way
}

// Counts all three again, whichever of them changed. ShowOther uses the same Format, so the
// amounts on both sides can be compared.
void ChooseProfileWindow::CountOwn() {
  auto count = [](AwardType type) { return ChangingCounter::Format(Player::Currencies().GetCurrencyCount(type)); };
  LeftPanel->Cash->SetText(count(AwardType::cash));
  LeftPanel->Coins->SetText(count(AwardType::money));
  LeftPanel->Goods->SetText(count(AwardType::material));
}

// Names are plain text, whatever they look like.
void ChooseProfileWindow::ShowOther(const Json::Object& profile) {
  // The names arrive encoded for HTML. They are decoded here and then set as plain text, so
  // anything in them that looks like markup is shown as it is.
  auto text = [&profile](const char* name) { return HtmlText::Decode(TextIn(profile, name)); };
  auto count = [&profile](const char* name) { return ChangingCounter::Format(Member<int>(profile, name)); };
  auto lastActivity = Member<std::optional<int64_t>>(profile, "lastActivity");
  auto* time = MainController::Instance()->TimeManager();
  RightPanel->PlayerId = Member<int>(profile, "player_id");
  // The server's timestamp is first converted to the client's time, so that both ends of the
  // subtraction are on one clock. Without a last activity the label stays empty.
  RightPanel->TimeAgo->SetText(lastActivity ? TimeAgo(Clock::Now() - time->ServerTimestampToClientTime(*lastActivity)) : "");
  SetPlainText(*RightPanel->CityName, text("city_name"));
  SetPlainText(*RightPanel->Name, text("name"));
  RightPanel->Level->SetText(std::to_string(Member<int>(profile, "level")));
  RightPanel->Cash->SetText(count("cash"));
  RightPanel->Coins->SetText(count("money"));
  RightPanel->Goods->SetText(count("material"));
  // Needs the PlayerId that was set above.
  RightPanel->Avatar->SetAvatar(Friend::ParseAvatar(profile, RightPanel->PlayerId));
}

std::string ChooseProfileWindow::TimeAgo(Duration since) {
  // Rounded down to whole seconds, and never below 0: if the clocks disagree and the activity
  // seems to lie 3 seconds ahead, it counts as 0 seconds ago.
  auto seconds = std::max<int64_t>(std::chrono::floor<std::chrono::seconds>(since).count(), 0);
  constexpr std::pair<const char*, int64_t> units[] = {
      {"#WEEKS", 7 * 86400}, {"#DAYS", 86400}, {"#HOURS", 3600}, {"#MINUTES", 60}, {"#SECONDS", 1}};
  std::string text;
  int parts = 0;
  for (auto& [key, length] : units) {
    int64_t count = seconds / length;
    seconds %= length;
    // Keeps at most two units and leaves out those that are zero. 93784 seconds give 1 day and 2
    // hours, and the 3 minutes left are dropped; 86700 give 1 day and 5 minutes, without the
    // hours. Seconds may be zero if nothing came before them, so the text always has a number.
    if (parts == 2 || (count == 0 && (parts > 0 || length > 1))) continue;
    text += Localization::LocEx(key, int(count)) + " ";
    ++parts;
  }
  return text + Localization::Loc("#AGO");
}

void ChooseProfileWindow::AskOnceMore(PlayerDecision decision, const ChooseProfileItem& chosen) {
  Json::Object values;
  values["name"] = Localization::Typed(chosen.CityName->GetText());
  MessageWindowData question{.LabelText = Localization::LocEx("#MOBILE_DEVICES_WARNING_DESC", values), .Buttons = MessageButtons::YES_NO};
  // Runs when the player replies, long after this method has returned, so the decision is captured
  // by value and the chosen panel isn't captured at all. A no just returns, and this window still
  // waits for an answer.
  auto onResult = [this, decision](bool isSure) {
    if (!isSure) return;
    std::vector<std::string_view> networks;
    for (auto& network : data.Conflict->Socials) networks.push_back(NameOf(network->Social()));
    // Written before Answer, while both panels and the conflict are still there to be read.
    Report::Warn(fmt::format("ChooseProfileWindow: user selected to {}\nCurrentProfile: {}\nSocialProfile: {}\n{}",
                             ToDecisionString(decision), LeftPanel->ToString(), RightPanel->ToString(), fmt::join(networks, ", ")));
    Answer(decision);
  };
  question.OnResult = {this, onResult};
  Windows().OpenWindowOnTop(std::string(TEMPLATE_PATH_ARE_YOU_SURE), std::move(question));
}

std::string ChooseProfileWindow::ToDecisionString(PlayerDecision decision) {
  // Indexed by the value of the enum, so the names must stand in the order of PlayerDecision, and
  // a new decision needs its name at the same position.
  constexpr const char* names[] = {"attach current", "attach from social", "not attach"};
  return names[size_t(decision)];
}

void AvatarPanel::Show(std::shared_ptr<LoadableSprite> picture, const std::string& name) {
  avatarBehaviour->SetAvatar(std::move(picture));
  SetPlainText(*nameField, name);
}

void ChooseAvatarWindow::Init(Data given) {
  // The given data is moved away here; from now on only the member data may be read.
  AnsweringWindow::Init(std::move(given));
  auto& own = *ProfileController::Instance();
  leftPanel->Show(own.Avatar(), own.KnownAs());
  rightPanel->Show(data.Network->Avatar(), data.Network->Name());
  // There is no second question as in AskOnceMore: the first choice is final.
  leftPanel->OnChosen().On(this, [this] { Answer(PlayerDecision::Left); });
  rightPanel->OnChosen().On(this, [this] { Answer(PlayerDecision::Right); });
}

// A static object, so the registration needs no call from elsewhere. The strings are the names
// that the classes and operations are registered under, so renaming a method in C++ doesn't change
// them.
static const AtStart components([] {
  RegisterWindow<ChooseProfileWindow>("ChooseProfileWindow")
      .Operation("SelectLeft", &ChooseProfileWindow::SelectLeft)
      .Operation("SelectRight", &ChooseProfileWindow::SelectRight)
      .Operation("DoNothing", &ChooseProfileWindow::DoNothing);
  ComponentClass::Register<ChooseProfileItem>("ChooseProfileItem");
  RegisterWindow<ChooseAvatarWindow>("ChooseAvatarWindow");
  ComponentClass::Register<AvatarPanel>("AvatarPanel");
});
