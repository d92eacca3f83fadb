/*
 * Gives the HUD buttons of a craft chain one life cycle and two destinations. The base decides
 * when a button exists; a derived class says which template it has, what it listens to and what a
 * click opens. While promotion is null there is nothing to show, and both versions of HaveProgress
 * answer false.
 */
#pragma once
#include "game/city/hud/AbstractProgressView.h"
#include "game/features/rndquests/CraftChainPromotion.h"

struct CraftData;

// A button of the HUD that is there as long as a craft chain runs. Its picture comes with the chain.
class AdditionalPromotionButton : public AbstractProgressView {
 public:
  void OnStart() override;
  void UpdateState() override;

  template <class Fields>
  void Describe(Fields& f) {
    AbstractProgressView::Describe(f);
    f("layout", buttonLayout, Required);
  }

 protected:
  virtual void Subscribe() = 0;
  // An override has to call this one too, as CraftButton does, or its handlers would stay
  // subscribed after the promotion is dropped.
  virtual void Unsubscribe();
  virtual void OpenWindow() = 0;
  virtual std::string TemplatePath(const std::string& prefix) const = 0;

  std::shared_ptr<CraftChainPromotion> promotion;
  std::vector<Subscription> subscriptions;

 private:
  void Bind();

  // The layout comes with the view; the button is put into it by Bind and destroyed when the
  // promotion is over.
  Ref<SceneObject> buttonLayout, shownButton;
};

// To the workshop of the chain. It tells when something that is wanted can be made.
class CraftButton : public AdditionalPromotionButton {
 public:
  // Static, so that the promotion can list the asset in its bundles before there is a button.
  static std::string GetTemplatePath(const std::string& prefix) { return "Prefabs/UI/HUD/CraftButtons/" + prefix + "CraftButton"; }

  bool HaveProgress() const override { return promotion && haveProgress; }
  bool IsWindowInQueueOrOpen() const override;

 protected:
  void Subscribe() override;
  void Unsubscribe() override;
  void OpenWindow() override;
  std::string TemplatePath(const std::string& prefix) const override { return GetTemplatePath(prefix); }

 private:
  void Check(bool isStartOfStage);
  bool IsWanted(const CraftData& recipe) const;

  // Set along with the message and cleared by a click or by the workshop's window opening, so news
  // isn't repeated meanwhile.
  bool haveProgress = false;
  Ref<Entity> entity;
  // By recipe id: whether the last check found all the ingredients.
  std::map<int, bool> craftsHaveAllById;
};

class OrderboardButton : public AdditionalPromotionButton {
 public:
  static std::string GetTemplatePath(const std::string& prefix) {
    return "Prefabs/UI/HUD/OrderboardButtons/" + prefix + "OrderboardButton";
  }

  bool HaveProgress() const override { return promotion && promotion->OrdersManager().IsAnyQuestProgressUnviewed(); }
  bool IsWindowInQueueOrOpen() const override;

 protected:
  void Subscribe() override;
  void OpenWindow() override;
  std::string TemplatePath(const std::string& prefix) const override { return GetTemplatePath(prefix); }
};
