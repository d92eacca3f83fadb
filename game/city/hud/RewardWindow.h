#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Image.h"
#include "game/city/hud/AwardElement.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/AwardsToCome.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

struct RewardWindowData : DefaultWindowInitializer<RewardWindowData> {
  using Awards = std::vector<Resource>;

  Awards Resources;
  std::shared_ptr<AwardsToCome> ToCome;
  std::string Header;
  std::optional<std::string> Desc, IconPath;
  std::function<void(const Awards&)> Callback;  // gives them, once the window has closed
  std::function<std::string()> SubtitleTextGetter, OkTextGetter;
  bool ShowPiggy = false;

  explicit RewardWindowData(std::string templatePath, Awards awards)
      : DefaultWindowInitializer(std::move(templatePath)),
        Resources(std::move(awards)),
        ToCome(std::make_shared<AwardsToCome>(Resources)) {}
};

// Lists what the player has got, and hands it out when it closes.
class RewardWindow : public DataWindow<RewardWindowData> {
 public:
  using Awards = RewardWindowData::Awards;
  using Initializer = std::shared_ptr<RewardWindowData>;

  // Its template depends on what there is to show. A single award with an icon has a window of its own.
  static Initializer ForPromotion(const Awards& awards, std::optional<std::string> iconPath = {});
  static Initializer ForPurchase(const Awards& awards);
  static Initializer ForBingo(const Awards& awards, const std::string& templatePath = "Prefabs/UI/Windows/Bingo/BingoAwardWindow");

  static void DropOnMapCallback(const Awards& awards);     // they fly from the middle of the map
  static void AddResourcesCallback(const Awards& awards);  // they count at once
  static std::string GetLocalizationRewardText(int itemId);

  RewardWindow() : data("", {}) {}

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("header", header, Required);
    f("description", descText);
    f("layout", Layout);
    f("portrait", portraitImage);
    f("subtitle", subtitleText);
    f("okText", okText);
    f("piggy", piggy);
    f("elements", rewardTemplateType);
  }

 protected:
  virtual void LoadTemplates();  // shows each award

  Data data;
  Ref<SceneObject> Layout;

 private:
  void FitAwards();

  Ref<Label> header, descText;
  Ref<Image> portraitImage;
  Ref<LocalizationComponent> subtitleText, okText;
  Ref<SceneObject> piggy;
  RewardTemplateType rewardTemplateType = RewardTemplateType::Promotion;
};

// Pictures and counts for a certain number of awards.
struct AwardWindowPrize {
  Ref<SceneObject> parent;
  std::vector<Ref<Image>> images;
  std::vector<Ref<Label>> counts;  // may be fewer

  size_t DataCount() const { return images.size(); }
  // A single thing can be shown large instead.
  void Init(const std::vector<Resource>& awards, SpriteHandle bigImage = {});

  template <class Fields>
  void Describe(Fields& f) {
    f("parent", parent, Required);
    f("images", images, Required);
    f("counts", counts);
  }
};

// What the animation of a box says as it goes.
class AnimationEvents : public Component {
 public:
  Event<> OnShowed, OnOpened, OnHidden;

  void OnShowedEvent() { OnShowed.Raise(); }
  void OnOpenedEvent() { OnOpened.Raise(); }
  void OnHiddenEvent() { OnHidden.Raise(); }
};

struct UnknownRewardData : DefaultWindowInitializer<UnknownRewardData> {
  using OnAwards = Callback<std::vector<Resource>>;

  std::function<void(OnAwards)> FetchAwards;  // asks for what is in the box

  UnknownRewardData(const std::string& box, std::function<void(OnAwards)> fetch)
      : DefaultWindowInitializer("Prefabs/UI/Windows/UnknownAwardWindow/" + box), FetchAwards(std::move(fetch)) {}
};

// A closed box. Nobody knows its content before the player has tapped it; from then on it is given exactly once, whatever happens to
// the window.
class UnknownRewardWindow : public DataWindow<UnknownRewardData> {
 public:
  UnknownRewardWindow() : data("", {}) {}

  void Init(Data given) override;
  void OnClose() override { Give(); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("button", button, Required);
    f("spinner", spinner, Required);
    f("buttonText", buttonText, Required);
    f("box", animationEvents, Required);
    f("prizes", prizes, Required);
  }

 private:
  void Fetch();
  void Open(const std::vector<Resource>& awards);
  void Take();
  void Give();
  void Tell(const char* trigger);

  Data data;
  Ref<Button> button;
  Ref<WaitingSpinner> spinner;
  Ref<Label> buttonText;
  Ref<AnimationEvents> animationEvents;
  std::vector<AwardWindowPrize> prizes;
  std::unique_ptr<AwardsToCome> content;  // of the open box
};
