#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"
#include "game/ui/TooltipPanel.h"

class ChangingCounter;

enum class ResourceElementType { big, small, mail, price, quest, questComplete };

// An icon with the count of a resource: "+5", or "5" as a price.
class ResourceElement : public Component {
 public:
  void Init(const Resource& value, ResourceElementType style);
  virtual void SetData(const Resource& value) { Init(value, ResourceElementType::small); }
  void SetCountAnimated(int value);  // rolls to it

  static ResourceElement& Create(const std::string& path, SceneObject& parent, const Resource& value, ResourceElementType style);
  static ResourceElement& Create(const ResourceRate& rate, const ResourceElement& element, SceneObject& parent);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", Image);
    f("count", Count, Required);
    f("plus", plusEnabled);
    f("glow", glow);
    f("unknown", unknownEnabled);
  }

 protected:
  Resource resource;
  Ref<::Image> Image;
  Ref<Label> Count;

 private:
  void SetIcon(ResourceElementType style);

  bool plusEnabled = true;
  Ref<SceneObject> glow;       // of a finished quest
  bool unknownEnabled = true;  // hides an item that would only be compensated
};

// A price or a requirement. Its count tells whether the player has enough.
class NeedResourceElement : public ResourceElement {
 public:
  static NeedResourceElement& Create(const Resource& value, SceneObject& layout, ResourceElementType style);
  static NeedResourceElement& Create(const NeedResourceElement& element, const Resource& value, SceneObject& layout,
                                     ResourceElementType style);

  void Init(const Resource& value, ResourceElementType style, bool isColored = false);  // awards stay white

 private:
  void UpdateColor();

  bool colorChangeEnabled = false;
  Subscription currencies, items;
};

// What a needed resource is and where it comes from.
class ResourceTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  virtual void Init(const Resource& needed, const std::vector<Button*>& openButtons) = 0;
};

// How much of a needed resource is there: "4/10", and a check mark when it is enough.
class NeedResourceWidget : public Component {
 public:
  void Init(const Resource& needed);
  void StopCounting() { counting.End(); }  // it is on its way already
  bool IsReady() const { return isReady; }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("count", countTextField, Required);
    f("checkMark", checkMark, Required);
    f("tooltip", tooltipTemplate);
    f("tooltipLayout", tooltipLayout);
    f("tooltipButton", tooltipButton, Required);
    f("helpSign", helpSign);
    f("enoughColor", enoughColor);
    f("noEnoughColor", noEnoughColor);
  }

 private:
  void Show(int have);
  void OnClickShowTooltip();

  Resource resource;
  Subscription counting;
  bool isReady = false;
  Ref<Image> iconImage;
  Ref<Label> countTextField;
  Ref<SceneObject> checkMark, helpSign;
  std::string tooltipTemplate;
  Ref<SceneObject> tooltipLayout;
  Ref<Button> tooltipButton;
  Color enoughColor{196 / 255.f, 229 / 255.f, 69 / 255.f, 1}, noEnoughColor{250 / 255.f, 194 / 255.f, 78 / 255.f, 1};
};

// The icon of a resource with how much of it the player has, always up to date.
class ResourceCounter : public Component {
 public:
  void Init(const std::optional<ResourceType>& shown, bool showLimit);
  const std::optional<ResourceType>& Kind() const { return kind; }
  Vector2 FlyTargetPosition() const;  // awards land here

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("plusButton", plusButton);
    f("counter", counter, Required);
  }

 private:
  void OnPlusClick();

  std::optional<ResourceType> kind;
  Ref<Image> image;
  Ref<Button> plusButton;
  Ref<ChangingCounter> counter;
  Subscription currencies, items;
};
