/*
 * Declares a row that shows one letter and the tab that lists them. The tab is the adapter of its
 * list view, which asks it for the length, the size of a row and the view at an index; GetView
 * fills a row through Reuse. The references to scene objects come in through Describe.
 */
#pragma once
#include "game/features/social/Mail.h"
#include "game/features/social/SocialWindow.h"
#include "game/ui/BaseTimer.h"

// One letter.
class MailRow : public Component {
 public:
  // Can be called again and again on the same row, each time with another letter.
  void Reuse(std::shared_ptr<MailMessage> shown);
  // Does nothing before the first Reuse.
  void OnButton();

  template <class Fields>
  void Describe(Fields& f) {
    f("parcel", parcel, Required);
    f("avatar", avatar, Required);
    f("title", title, Required);
    f("text", text, Required);
    f("line", line, Required);
    f("timer", timer, Required);
    f("awards", awards, Required);
    f("take", takeButton, Required);
    f("help", helpButton, Required);
    f("white", whiteBackground, Required);
  }

 private:
  // Green: it is for the player. Blue: somebody needs him.
  struct Choice {
    Ref<Button> button;
    Ref<SceneObject> text, loader;

    template <class Fields>
    void Describe(Fields& f) {
      f("button", button, Required);
      f("text", text, Required);
      f("loader", loader, Required);
    }
  };

  // Sets both buttons alike, whichever of them is visible.
  void ShowState(GiftMessageState state);

  // Shared, so the letter outlives its removal from the provider for as long as the row shows it.
  std::shared_ptr<MailMessage> message;
  // Belongs to the gift shown now; a request leaves it ended.
  Subscription stateChanges;
  Ref<AvatarBehaviour> avatar;
  Ref<Label> title, text, line;
  Ref<BaseTimer> timer;
  Ref<SceneObject> parcel, awards, whiteBackground;
  Choice takeButton, helpButton;
};

// All letters, by their kind and the newest first. Above them stand their numbers, and what does everything at once.
class MailTab : public SocialTab, public IListAdapter {
 public:
  void OnOpen(SocialWindow& window) override;
  void OnClose() override;
  void TakeAll();
  void HelpAll();

  int Length() const override { return int(items.size()); }
  // The sample is also what new rows are cloned from, so one size holds for the whole list.
  Vector2 ItemSize() const override { return RectTransform::Of(sample->Object()).Size(); }
  SceneObject& GetView(int index, SceneObject* viewToRecycle) override;
  void ReleaseView(SceneObject& view) override { view.Destroy(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("list", listView, Required);
    f("row", sample, Required);
    f("empty", emptyPanel, Required);
    f("gifts", gifts, Required);
    f("requests", requests, Required);
  }

 private:
  using Item = std::shared_ptr<MailMessage>;

  // What is said and done about all letters of one sort.
  struct Header {
    Ref<SceneObject> panel;
    Ref<Label> count;
    Ref<Toggle> shown;
    Ref<SceneObject> all;
    // Lives from OnOpen to OnClose.
    Subscription toggles;

    template <class Fields>
    void Describe(Fields& f) {
      f("panel", panel, Required);
      f("count", count, Required);
      f("shown", shown, Required);
      f("all", all, Required);
    }
  };

  // Both the full sort and the search for a new letter's place go by it, so they can't disagree.
  static bool ComesBefore(const Item& first, const Item& second);
  void Follow();
  void Refill();
  void OnNew(const Item& message, const Header& header);
  void OnRemoved(const Item& message);
  void UpdatePanels();

  // Sorted by ComesBefore, and only of the kinds switched on. An index here is the index of the
  // row.
  std::vector<Item> items;
  // Empty until the first opening, and OnNew leaves the items alone until then.
  std::optional<SmartScrollSaver> saver;
  // Never goes back to false, as the subscriptions outlast the closing of the tab.
  bool isFollowing = false;
  Ref<ExtListView> listView;
  Ref<MailRow> sample;
  Ref<SceneObject> emptyPanel;
  Header gifts, requests;
};
