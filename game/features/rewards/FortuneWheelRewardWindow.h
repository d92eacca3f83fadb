#pragma once
#include "game/city/hud/RewardWindow.h"

struct FortuneWheelRewardData : RewardWindowData {
  static constexpr const char* PATH_TEMPLATE = "Prefabs/UI/Windows/FortuneWheelWindow/FortuneWheelAward";

  bool NeedTutorial = false;  // the player is led to the wheel

  FortuneWheelRewardData(Awards awards, bool needTutorial, std::string header, std::string desc,
                         std::function<void(const Awards&)> callback);
  void Init(BaseWindow& window) const override;
  bool IsTicket() const;  // and nothing else
};

// Prizes of the wheel that no turn has brought. A ticket for it leads there.
class FortuneWheelRewardWindow : public RewardWindow {
 public:
  void OkButton();

  template <class Fields>
  void Describe(Fields& f) {
    RewardWindow::Describe(f);
    f("coupon", couponImage, Required);
    f("yourAward", yourAwardText, Required);
  }

 protected:
  void LoadTemplates() override;

 private:
  friend FortuneWheelRewardData;

  Ref<SceneObject> couponImage, yourAwardText;
  bool isTicket = false, needTutorial = false;
};
