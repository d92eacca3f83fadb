#pragma once
#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/city/map/Culling.h"
#include "game/city/tooltips/TooltipType.h"

class EntityBehaviour;

// A sign over an entity: what it offers, or what it waits for. It stands on the roof, and bounces as long as the camera sees it.
// A tap on it is a tap on its entity.
class TooltipBase : public Component, public ICullable {
 public:
  static TooltipBase* Make(EntityBehaviour& over, TooltipType kind);  // null if its template is missing
  void Init(EntityBehaviour& over, TooltipType kind);
  virtual void Prepare() {}  // what this kind shows of its entity

  TooltipType Type() const { return type; }
  bool Contains(Vector2 world) const;
  void ShowTooltip(bool show) { Switch(isShown, show); }  // fades it out, or in again
  void SetQuiet(bool to) { Switch(isQuiet, to); }         // the same, for other reasons
  void SetUnderButton(bool to) { Switch(isUnderButton, to); }
  bool IsUnderButton() const { return isUnderButton; }
  bool IsInView() const { return isInView; }

  Rect CullingBounds() const override;
  void OnCullingVisible(bool visible) override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon);
  }

 protected:
  virtual Tween CreateTween();                             // runs while it is in view
  static void ShowItem(SpriteRenderer& icon, int itemId);  // fitted into the sign, like every icon
  static void ShowPicture(SpriteRenderer& icon, const std::string& path);
  EntityBehaviour& Holder() const { return *holder; }

  Ref<SpriteRenderer> icon;

 private:
  void Place();
  bool MayBeSeen() const { return isShown && !isQuiet && !isUnderButton; }
  void Switch(bool& reason, bool isOn);
  void CheckVisibility();
  void FadeTo(float alpha);

  Ref<EntityBehaviour> holder;
  TooltipType type{};
  Vector2 overRoof{0};  // as its template stands
  Tween bounce, fade;
  float alpha = 1;
  bool isShown = true, isQuiet = false, isUnderButton = false;
  bool isInView = false;
};
