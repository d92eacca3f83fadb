#pragma once
#include <deque>
#include <variant>

#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/base/TimerManager.h"
#include "game/profile/Energy.h"

// One award, alone and large over the city.
struct FullScreenAward {
  std::variant<Resource, int> award;  // or the id of a sticker
  bool AllowOverWindow = false;
  std::function<void(bool)> OnComplete{};  // hears whether a journey has interrupted it
  EnergyToCome energy{};

  const ::Resource* AsResource() const { return std::get_if<::Resource>(&award); }
  void Give(bool isInstant, std::optional<Vector2> onCanvas) const;
};

// Its picture. The player taps it away, or it leaves by itself.
class FullScreenAwardView : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/FullScreenAwardView";

  Event<> OnDestroyed;

  static FullScreenAwardView& Create(const FullScreenAward& award, bool isFadeEnabled);
  static std::string GetResourceIconPath(const Resource& resource);

  void Hide();
  void Destroy();

  // Called by the animation.
  void OnAnimReadyToHide();
  void OnAnimHideComplete() { Destroy(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("count", countTextField, Required);
    f("button", button, Required);
    f("fade", fade, Required);
  }

 private:
  void Init(const FullScreenAward& award, bool isFadeEnabled);

  Ref<Image> iconImage;
  Ref<Label> countTextField;
  Ref<Button> button;
  Ref<SceneObject> fade;
  bool isReady = false, isHiding = false;  // it takes a tap in between, and looks the same all the time
  TimerPtr timer;
};

// Shows them one after the other, when whatever else the player is being shown has been seen: first those that may stand over a window.
// Who travels or leaves gets everything at once.
class FullScreenAwardController : public Living {
 public:
  FullScreenAwardController();

  void AddAward(FullScreenAward award);
  bool IsShowing() const { return currentView || !queue.empty(); }

 private:
  void GiveAll();
  bool MayShowNext() const;
  void TryShowNext();
  Routine ShowInTurn();
  void CreateView(FullScreenAward award);
  void OnViewDestroyed();
  void GiveAward(FullScreenAward award, std::optional<Vector2> onCanvas);

  std::deque<FullScreenAward> queue;
  std::optional<FullScreenAward> shown;
  Ref<FullScreenAwardView> currentView;
  bool isLocationLoading = false;
  RoutineHost routines;
};
