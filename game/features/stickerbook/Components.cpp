/*
 * Connects the stickerbook to the rest of the game. When a profile is loaded, a load step makes
 * the StickerbookController from the profile's section; at start, the windows and components are
 * registered under their string names. The button that leads to the book is defined here as well,
 * and it relies on that controller being there by the time it starts.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/stickerbook/CategoriesPage.h"
#include "game/features/stickerbook/CityInfoPage.h"
#include "game/features/stickerbook/CollectionPage.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The way to the book. Its mark tells of news in it.
class StickerbookButton : public Component {
 public:
  void OnStart() override {
    Object().Find<Button>()->OnClick.On(this, [] { StickerbookWindow::Open(StickerbookPageType::Categories); });
    auto album = StickerbookController::Current();
    // Without an album the button hides, and the return below keeps the subscriptions from going
    // through a null pointer.
    Object().SetActive(album);
    if (!album) return;
    album->HaveNotification().On(this, [this](bool isNews) { badge->SetActive(isNews); });
    album->OnAddSticker.On(this, &StickerbookButton::Shake);
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("badge", badge, Required);
  }

 private:
  void Shake() {
    // A second sticker may come while the button still shakes. The old tween is killed and the
    // scale put back to 1, or the new punch would start from a half-grown button.
    shake.Kill();
    Object().transform.SetLocalScale(Vector3(1));
    shake = Tween::PunchScale(Object(), Vector2(0.3f), 1);
  }

  Ref<SceneObject> badge;
  Tween shake;
};

}  // namespace

static const StepOf<ProfileLoad> load("stickerbook", [](ProfileLoad& load) {
  const Json* section = load.profile->Find("stickerbook");
  // A profile without the section still gets a controller: it is given null and starts locked,
  // with empty lists.
  load.Make<StickerbookController>(section ? section->As<Json::Object>() : nullptr);
});

static const AtStart components([] {
  RegisterWindow<StickerbookWindow>("StickerbookWindow");
  RegisterWindow<StickerbookAwardWindow>("StickerbookAwardWindow");
  ComponentClass::Register<StickerbookButton>("StickerbookButton");
  ComponentClass::Register<PagesAnimationController>("StickerbookPages");
  ComponentClass::Register<StickerbookPage>("StickerbookPage");
  ComponentClass::Register<CityInfoPage>("CityInfoPage").Extends<StickerbookPage>();
  ComponentClass::Register<CategoriesPage>("CategoriesPage").Extends<StickerbookPage>();
  ComponentClass::Register<CollectionPage>("CollectionPage").Extends<StickerbookPage>();
  ComponentClass::Register<CategoryButton>("CategoryButton");
  ComponentClass::Register<CollectionLayout>("CollectionLayout");
  ComponentClass::Register<CollectionElementItem>("CollectionElementItem");
  ComponentClass::Register<CollectionTab>("CollectionTab");
  // The animation calls the method by this string, so the name here and the one in the animation
  // must change together.
  ComponentClass::Register<CollectionTabsLayout>("CollectionTabsLayout")
      .Operation("OnAnimViewHided", &CollectionTabsLayout::OnAnimViewHided);
  ComponentClass::Register<StageAwardButton>("StageAwardButton");
  ComponentClass::Register<CollectionAwardButton>("CollectionAwardButton");
  ComponentClass::Register<AvatarsTooltip>("AvatarsTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<StickerbookAwardTooltip>("StickerbookAwardTooltip").Extends<TooltipPanel>();
});
