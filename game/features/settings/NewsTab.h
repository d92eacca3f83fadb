#pragma once
#include "engine/ui/ScrollView.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/settings/NewsController.h"
#include "game/features/settings/SettingsWindow.h"
#include "game/ui/CachedImage.h"
#include "game/ui/ExtButton.h"

// What there is to read. Whoever opens it has read it all.
class NewsTab : public SettingsWindowTab {
 public:
  void Init() override;
  void OnUpdate() override;  // the last gift takes its row along

  template <class Fields>
  void Describe(Fields& f) {
    SettingsWindowTab::Describe(f);
    f("item", itemTemplate, Required);
    f("giftItem", awardItemTemplate, Required);
    f("list", itemsList, Required);
    f("noNews", noNewsContainer, Required);
    f("badge", notifierContainer, Required);
    f("count", notifierTextField, Required);
  }

 protected:
  void OnStateChanged(bool isShown) override;

 private:
  void ShowUnread(int count);

  std::string itemTemplate, awardItemTemplate;
  Ref<ScrollView> itemsList;
  Ref<SceneObject> noNewsContainer, notifierContainer;
  Ref<Label> notifierTextField;
};

// A picture, two lines, and a button that leads somewhere.
class NewsItem : public Component {
 public:
  void Init(const NewsItemData& data);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", cachedImage, Required);
    f("message", messageTextField, Required);
    f("button", actionButton, Required);
    f("buttonText", actionText, Required);
  }

 private:
  Ref<CachedImage> cachedImage;
  Ref<LocalizationComponent> messageTextField, actionText;
  Ref<ExtButton> actionButton;
};

// A gift. When it has been taken the next one takes its place.
class AwardNewsItem : public Component {
 public:
  void Init(const NewsItemData& data);

  template <class Fields>
  void Describe(Fields& f) {
    f("message", messageTextField, Required);
    f("title", titleTextField, Required);
    f("button", getAwardButton, Required);
    f("icon", iconImage, Required);
    f("count", countTextField, Required);
  }

 private:
  void Fill(const NewsItemData& shown);
  void FillNextNews();
  void Claim();
  static Routine GiveWhenAnswered(RequestResult<NewsController::Gifts> answer, Ref<AwardNewsItem> row);

  NewsItemData data;
  Ref<LocalizationComponent> messageTextField, titleTextField;
  Ref<Button> getAwardButton;
  Ref<Image> iconImage;
  SpriteHandle gems;  // as its template shows them
  Ref<Label> countTextField;
};

// The game's pages where players meet.
class CommunityTab : public SettingsWindowTab {
 public:
  void Init() override;

  template <class Fields>
  void Describe(Fields& f) {
    SettingsWindowTab::Describe(f);
    f("facebook", facebookButton, Required);
    f("instagram", instagramButton, Required);
    f("twitter", twitterButton, Required);
  }

 private:
  Ref<Button> facebookButton, instagramButton, twitterButton;
};
