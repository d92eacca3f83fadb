#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/features/events/Saucer.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/profile/OfPlayer.h"
#include "game/ui/BaseWindow.h"

// The saucer is over the city as long as its expedition runs, and also when the player has waved to it from the lab.
class SaucerController : public OfPlayer<SaucerController> {
 public:
  static constexpr const char *CLIENTVAR_UFO_NAME = "UfoSummon", *UFO_CAR_UNIT = "ufo_car";
  static constexpr int UFO_CAR_COUNT = 3;  // small ones that come along with the expedition

  void Init();       // the map is there
  void Check();      // whenever that may have changed
  void Introduce();  // it comes for the first time, when the player is at home and has time to look
  static bool IsExpeditionRunning();
  bool IsInvited() const;
  void Invite(const Entity& lab);
  void SayGoodbye();
  ::Saucer* Saucer() const { return saucer.Get(); }

 private:
  bool IsHome() const;
  void Appear();
  void ArriveWhenHandIsFree();
  void Arrive();

  Ref<::Saucer> saucer;
  bool isInited = false, isNew = false;
};

// The expedition that the visitors have brought.
class UFOExpedition : public CustomExpedition {
 public:
  using CustomExpedition::CustomExpedition;
  void Start(bool init) override;
  void Finish(bool init) override;
};

class CoralinesLabWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  void Init(Ref<BuildingEntity> building) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("message", message, Required);
    f("inviteButton", inviteButton, Required);
    f("goodbyeButton", goodbyeButton, Required);
  }

 private:
  Ref<LocalizationComponent> message;
  Ref<Button> inviteButton, goodbyeButton;
};
