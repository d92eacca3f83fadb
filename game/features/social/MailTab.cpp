/*
 * Shows the letters of both managers as one sorted list of reusable rows, with a header for gifts
 * and one for requests. The list view draws from a copy, which Refill builds and OnNew and
 * OnRemoved then change one by one, telling the saver the same index. The first OnOpen subscribes
 * to the managers for good, while OnClose only detaches the view, so the copy stays current behind
 * a closed tab. A row's button merely acts on its letter; what comes of it returns through the
 * events.
 */
#include "game/features/social/MailTab.h"

#include "engine/base/JsonMembers.h"
#include "game/base/AtStart.h"
#include "game/base/Pref.h"
#include "game/config/Localization.h"
#include "game/features/social/SocialController.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/PlainText.h"

namespace {

// Numbers used as flags: 1 shows the kind, which is also the default, and a toggle stores 1 or 0.
Pref<int> giftsShown("GIFTS_SHOWN", 1), requestsShown("REQUESTS_SHOWN", 1);

std::string Counted(const char* someKey, const char* noneKey, int count) {
  if (count == 0) return Localization::Loc(noneKey);
  return Localization::LocEx(someKey, MakeObject({{"count", count}}));
}

}  // namespace

// The row may still show another letter, so each part is set both ways, on as well as off.
void MailRow::Reuse(std::shared_ptr<MailMessage> shown) {
  // Ended first, or the letter shown before could still change the buttons of this one.
  stateChanges.End();
  message = std::move(shown);
  auto look = message->GetLook();
  auto* contact = look.playerId ? SocialController::Current()->GetFriendById(*look.playerId) : nullptr;
  auto* gift = dynamic_cast<IGiftMessage*>(message.get());
  bool isLine = look.text.empty();
  parcel->SetActive(!contact);
  avatar->Object().Parent()->SetActive(contact);
  if (contact) avatar->SetAvatar(contact->Avatar);
  // Three layouts: with a text, title and text show and the timer doesn't; without one, a gift
  // that runs out has title and timer; what remains has the single line.
  bool hasEnd = isLine && gift && gift->ExpireTimer();
  title->Object().SetActive(!isLine || hasEnd);
  text->Object().SetActive(!isLine);
  line->Object().SetActive(isLine && !hasEnd);
  for (auto& label : {title, line}) SetPlainText(*label, look.title);  // who has written
  text->SetText(look.text);
  timer->Object().Parent()->SetActive(hasEnd);
  if (hasEnd) timer->SetTimer(gift->ExpireTimer());

  // What the last letter held would otherwise stay beside the new things.
  for (SceneObject* old : awards->ChildList()) old->Destroy();
  for (auto& thing : look.things) {
    if (gift) NeedResourceElement::Create(thing, *awards, ResourceElementType::mail);
    else ResourceElement::Create("Prefabs/UI/Windows/SocialWindow/Mail/MailWish", *awards, thing, ResourceElementType::mail);
  }

  whiteBackground->SetActive(!gift);
  takeButton.button->Object().SetActive(gift);
  helpButton.button->Object().SetActive(!gift);
  (gift ? takeButton : helpButton).text->Find<Label>()->SetText(Localization::Loc(look.buttonKey));
  // The event tells only of changes, so a gift that is already waiting has to be drawn as such
  // here. A request resets the buttons to usable.
  ShowState(gift ? gift->State() : GiftMessageState::CanReceive);
  if (gift) stateChanges = gift->OnStateChanged.On(this, &MailRow::ShowState);
}

void MailRow::ShowState(GiftMessageState state) {
  // After a final state the provider removes the letter, and its row goes with it.
  if (state != GiftMessageState::CanReceive && state != GiftMessageState::WaitingForResponse) return;
  bool isWaiting = state == GiftMessageState::WaitingForResponse;
  for (auto* choice : {&takeButton, &helpButton}) {
    choice->button->SetInteractable(!isWaiting);
    choice->text->SetActive(!isWaiting);
    choice->loader->SetActive(isWaiting);
  }
}

void MailRow::OnButton() {
  // The copy keeps the letter alive through the call, even if the row gets another one meanwhile.
  if (auto kept = message) kept->OnButton();
}

// The kind decides first, by its place in the enum, then the later date. A gift of 12:00 stands
// before one of 10:00, and both before any request.
bool MailTab::ComesBefore(const Item& first, const Item& second) {
  if (first->MessageType() != second->MessageType()) return first->MessageType() < second->MessageType();
  return first->ReceiveDate > second->ReceiveDate;
}

void MailTab::OnOpen(SocialWindow&) {
  Follow();
  for (auto [header, shown] : {std::pair(&gifts, &giftsShown), {&requests, &requestsShown}}) {
    // Without the event, as opening the tab is no choice of the player's and needn't be saved.
    header->shown->SetWithoutEvent(shown->Get() == 1);
    header->toggles = header->shown->OnValueChanged.On(this, [this, shown = shown](bool isOn) {
      shown->Set(isOn);
      Preferences::Save();
      Refill();
      listView->SetContentDirty();
    });
  }
  UpdatePanels();
  // Only the first time: from then on OnNew and OnRemoved keep the items right, and a saver that
  // exists means that they are filled.
  if (!saver) {
    Refill();
    saver.emplace(*this, *listView);
  }
  saver->ApplyStateAndAttachToListView();
}

void MailTab::OnClose() {
  // Must come before Clear, while the list still has a place to save.
  saver->SaveStateAndDetachFromListView();
  listView->Clear();
  for (auto* header : {&gifts, &requests}) header->toggles.End();
}

// Also while another tab is open: what has come meanwhile is there, and the list has kept its place.
void MailTab::Follow() {
  // A second round of subscriptions would put each new letter into the list twice.
  if (std::exchange(isFollowing, true)) return;
  auto& giftMail = *GiftMessagesManager::Current();
  auto& requestMail = *RequestMessagesManager::Current();
  giftMail.OnNewMessage.On(this, [this](const auto& message) { OnNew(message, gifts); });
  requestMail.OnNewMessage.On(this, [this](const auto& message) { OnNew(message, requests); });
  giftMail.OnMessageRemoved.On(this, [this](const auto& message) { OnRemoved(message); });
  requestMail.OnMessageRemoved.On(this, [this](const auto& message) { OnRemoved(message); });
  giftMail.OnGiftStateChanged.On(this, [this](const auto&) { UpdatePanels(); });
}

void MailTab::Refill() {
  items.clear();
  if (giftsShown.Get() == 1) std::ranges::copy(GiftMessagesManager::Current()->Messages(), std::back_inserter(items));
  if (requestsShown.Get() == 1) std::ranges::copy(RequestMessagesManager::Current()->Messages(), std::back_inserter(items));
  // Stable, so letters of the same kind and date stay in the order of their providers.
  std::ranges::stable_sort(items, ComesBefore);
}

void MailTab::OnNew(const Item& message, const Header& header) {
  UpdatePanels();
  // The numbers above also count hidden letters, so they are renewed before this return.
  if (!saver || !header.shown->IsToggledOn()) return;
  // Needs the items sorted by the same rule. Between gifts of 12:00 and 10:00 one of 11:00 gets
  // index 1.
  auto place = std::ranges::lower_bound(items, message, ComesBefore);
  // Taken before the insertion, which makes the iterator invalid.
  int index = int(place - items.begin());
  items.insert(place, message);
  saver->NotifyItemAdded(index);
}

void MailTab::OnRemoved(const Item& message) {
  UpdatePanels();
  auto place = std::ranges::find(items, message);
  // A letter of a hidden kind isn't among the items, and there is no row to remove.
  if (place == items.end()) return;
  int index = int(place - items.begin());
  items.erase(place);
  saver->NotifyItemRemoved(index);
}

void MailTab::UpdatePanels() {
  int giftCount = GiftMessagesManager::Current()->MessagesCount(), requestCount = RequestMessagesManager::Current()->MessagesCount();
  gifts.count->SetText(Counted("#NEWS_GIFTS", "#NO_GIFTS", giftCount));
  requests.count->SetText(Counted("#NEWS_COUNT", "#NO_REQUESTS", requestCount));
  // With 2 gifts and no request both panels stay, but the one for requests has only its text,
  // without toggle and button. With neither, the empty panel replaces both.
  bool isEmpty = giftCount + requestCount == 0;
  for (auto [header, count] : {std::pair(&gifts, giftCount), {&requests, requestCount}}) {
    header->panel->SetActive(!isEmpty);
    header->shown->Object().SetActive(count > 0);
    header->all->SetActive(count > 0);
  }
  emptyPanel->SetActive(isEmpty);
}

void MailTab::TakeAll() {
  // Goes through a copy, since an answer may take letters off the list during the loop. Receive
  // skips those already asked for.
  for (auto& gift : GiftMessagesManager::Current()->Messages()) gift->Receive();
}

void MailTab::HelpAll() {
  for (auto& request : RequestMessagesManager::Current()->Messages()) request->Accept();
}

SceneObject& MailTab::GetView(int index, SceneObject* viewToRecycle) {
  SceneObject& view = viewToRecycle ? *viewToRecycle : sample->Object().CloneInto(&listView->Content()->Object());
  view.Find<MailRow>()->Reuse(items[index]);
  return view;
}

static const AtStart components([] {
  ComponentClass::Register<MailRow>("MailRow").Operation("OnButton", &MailRow::OnButton);
  ComponentClass::Register<MailTab>("MailTab")
      .Extends<SocialTab>()
      .Operation("TakeAll", &MailTab::TakeAll)
      .Operation("HelpAll", &MailTab::HelpAll);
});
