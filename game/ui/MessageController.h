#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/base/Singleton.h"
#include "game/rules/Resource.h"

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

// A few words that float for a moment, over a point of the map or somewhere on the interface.
class MessageBase : public Component {
 public:
  struct Spot {
    Vector2 place{0};  // in map pixels, or on the canvas
    bool isOnMap = false;
    float below = 0;  // how far under the place, on the canvas
  };

  void PlayClose();  // one without an animation goes on by itself
  void OnAnimationEnd() { Object().Destroy(); }

  const Spot& GetSpot() const { return spot; }
  void SetSpot(Spot to);
  Moment AppearanceTime() const { return appearanceTime; }
  float Height() const { return Object().Find<RectTransform>()->Size().y * Object().transform.LocalScale().y; }

  void OnCreate() override;
  void OnLateUpdate() override { Follow(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("label", label, Required);
  }

 protected:
  virtual float Rise() const { return 0; }
  virtual float Width() const;  // of its words
  void Follow();

  Ref<Label> label;

 private:
  Spot spot;
  Moment appearanceTime;
};

// A line of text.
class SimpleMessage : public MessageBase {
 public:
  static SimpleMessage& Create(const Transform& over, const std::string& text, Color color);

  void SetText(const std::string& text, Color color, std::optional<int> size = {});
  void AddOutline(int distance, Color color);
  void SetWrapping(bool to);  // into several lines

  void OnCreate() override;
};

// A gain or a loss, which rises from where it happened and fades.
class PictureMessage : public MessageBase {
 public:
  // What the player gained or spent, at a place of the canvas or else at the finger.
  static PictureMessage& CreateResourseMsg(const Resource& resource, bool add, std::optional<Vector2> onCanvas = {});

  void SetInfo(const std::string& text, const Resource& resource);
  void SetAmount(const Resource& resource, bool add);  // gained or else spent

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    MessageBase::Describe(f);
    f("image", img, Required);
    f("duration", Duration);
    f("upSpeed", UpSpeed);
  }

 private:
  float Rise() const override { return UpSpeed * currentLifeTime; }
  float Width() const override { return MessageBase::Width() + img->Frame().Size().x; }

  Ref<Image> img;
  float Duration = 3, UpSpeed = 50;
  float currentLifeTime = 0;
};

// Shows the floating messages. A new one closes those before it, but messages that come together stand one under the other.
class MessageController : public SingletonBehaviour<MessageController> {
 public:
  static constexpr std::string_view Prefabs_Messages = "Prefabs/Messages/";

  // Over a point of the map, in map pixels: a SimpleMessage or a PictureMessage.
  template <class T>
  T& DoMessage(Vector2 mapPixels, float below = 0) {
    return Make<T>(std::is_same_v<T, PictureMessage> ? "withPicture" : "simple", {mapPixels, true, below});
  }
  SimpleMessage& DoCanvasOneLineMessage(Vector2 mapPixels) { return Make<SimpleMessage>("simpleCanvas", {mapPixels, true}); }
  SimpleMessage& DoCanvasMessage(Vector2 onCanvas);  // of several lines; it stays over what is there on the map
  PictureMessage& DoCanvasPictureMessage(Vector2 onCanvas) { return Make<PictureMessage>("withCanvasPicture", {onCanvas}); }

  void MoveUnderOthers(PictureMessage& amount, float rowHeight, float lowest);  // that can still be read at its place
  void PlayCloseAllMessages();
  void EndMessagesOverWindows();                           // at once: they would cover one that opens
  const AwardColor* GetColorByType(AwardType type) const;  // null if it has none

  template <class Fields>
  void Describe(Fields& f) {
    f("awardColors", awardColors);
  }

 private:
  template <class T>
  T& Make(std::string_view name, MessageBase::Spot spot) {
    return dynamic_cast<T&>(Make(name, spot));
  }
  MessageBase& Make(std::string_view name, MessageBase::Spot spot);

  std::vector<AwardColor> awardColors;
  std::vector<Ref<MessageBase>> currentMessages;  // the oldest first
};
