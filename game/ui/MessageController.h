#pragma once
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"
#include "game/shell/Singleton.h"

// The colours in which an amount of something is written.
struct AwardColor {
  AwardType awardType = AwardType::unknown;
  Color colorText, colorOutLine, colorShadow;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", awardType, Required);
    f("text", colorText, Required);
    f("outline", colorOutLine);
    f("shadow", colorShadow);
  }
};

// A gain or a loss that rises from where it happened and fades.
class PictureMessage : public Component {
 public:
  void SetInfo(const std::string& text, const Resource& resource, const AwardColor* color);
  void SetPlace(Vector2 to, bool onMap);
  void MoveDown(float by) { offset -= by; }
  Moment AppearanceTime() const { return appearanceTime; }
  float Height() const;

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("label", label, Required);
    f("image", image, Required);
    f("duration", Duration);
    f("upSpeed", UpSpeed);
  }

 private:
  Ref<Label> label;
  Ref<Image> image;
  float Duration = 3, UpSpeed = 50;
  float currentLifeTime = 0, offset = 0;
  Vector2 place{0};
  bool isOnMap = false;
  Moment appearanceTime;
};

// Short messages over the city and the interface. Those that come together stand one under the other.
class MessageController : public SingletonBehaviour<MessageController> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Messages/withPicture";

  void ShowGain(const Resource& resource, Vector2 place, bool isOnMap);
  void ShowSpent(const Resource& resource, std::optional<Vector2> mapPixels = {});  // at the finger, if no place is given

  const AwardColor* GetColorByType(AwardType type) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("awardColors", awardColors);
  }

 private:
  void Show(const std::string& text, const Resource& resource, Vector2 place, bool isOnMap);

  std::vector<AwardColor> awardColors;
  std::vector<Ref<PictureMessage>> currentMessages;  // the oldest first
};
