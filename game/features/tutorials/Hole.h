#pragma once
#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/Shape.h"
#include "game/city/views/EntityHighlighter.h"
#include "game/features/tutorials/PlaceForEntityShow.h"
#include "game/features/tutorials/TutorialAssistData.h"
#include "game/features/tutorials/TutorialButtonShake.h"

class EntityBehaviour;

// The overlay of all tutorials: the city goes dark and takes no touch, but for an opening around what the player shall tap. A pointer
// stands beside it.
//
// It keeps to what it is aimed at when that moves. Places and sizes are those of the canvas, from its middle.
class Hole : public Component {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/UI/Windows/Tutorial/Hole";
  static constexpr float allowedOffScreenArrowPart = 0.4f;  // more, and the arrow comes from the other side
  static constexpr float MARGIN_VALUE = 10;                 // pixels that an opening over an entity leaves above and below

  std::optional<EntityHighlighter> EntityShowBorder;
  std::optional<::PlaceForEntityShow> PlaceForEntityShow;

  void Init();
  void Reuse();  // before it is aimed anew
  void Deactivate();

  ::HoleType HoleType() const { return holeType; }
  void SetHoleType(::HoleType to);

  // How to point at an element of the interface: the pointer's angle in degrees, whether a tap beside the opening skips the tutorial, and
  // whether the element wobbles. Without an area of its own the opening is twice as large as the element.
  struct Pointing {
    float side = 0;
    bool canPass = false, shakes = false;
    RectTransform* userAvailableArea = nullptr;
    EntityBehaviour* below = nullptr;      // what the element hangs over, which is lit with it
    RectTransform* panel = nullptr;        // and what it is a part of
    bool tapsBelow = false;                // a tap on that is one on the element
    RectTransform* alternative = nullptr;  // what may be tapped as well
  };
  void SetTo(SceneObject& element, const Pointing& pointing);
  void SetTo(EntityBehaviour& entity, float side, bool canPass);
  void SetToCells(Vector2i corner, Vector2i size, bool canPass);
  void SetHoleTo(Vector2 place, Vector2 size, float angle, bool canPass);
  void SetArrowHolderPos(const RectTransform& holder, Vector2 pivot);  // only the pointer, with its angle

  Vector2 Pointed() const { return shown ? shown->target : Vector2(0); }  // what the player shall tap

  void SkipByAnyClick(bool enable,
                      bool butOnLit = false);  // until it is aimed anew; what is bright may take the tap in place of the target
  void OnArrowClick();                         // a tap on the arrow is one on what it points at
  void OnClickOutside();

  // What covers the rest of a canvas: left, right, below and above the opening.
  static std::array<Rect, 4> SidesOf(Vector2 canvas, const Rect& opening);
  static Rect OpeningOver(const RectTransform& element);

  void OnLateUpdate() override;
  void OnDestroy() override { Deactivate(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("back", back, Required);
    f("sides", sides, Required);
    f("dark", dark, Required);
    f("glow", glow, Required);
    f("edge", edge, Required);
    f("holeView", HoleView, Required);
    f("arrow", Arrow, Required);
    f("hand", Hand, Required);
    f("handLongClick", HandLongClick, Required);
    f("pointers", pointers, Required);
  }

 private:
  // Where it is open, and where the pointer shows.
  struct View {
    Rect opening;
    Vector2 target{0};
    Vector2 targetSize{0};    // the arrow keeps clear of it
    std::optional<Rect> lit;  // what is bright, with some air around it; otherwise all that is open

    bool operator==(const View&) const = default;
  };

  void Aim(std::function<std::optional<View>()> finds, float side, bool canPass);
  void Show(const View& to);
  void DrawFrame(float spread);
  void SetPointer(const View& at);
  void SetAsArrow(Vector2 target, Vector2 size);
  void RotateAroundMirrorIfArrowOutOfScreen(Vector2 point);
  void Attach(EntityBehaviour& entity);
  bool IsLit(Vector2 screenPoint) const;
  void OnTapBeside(const PointerEvent& tap);
  void EnableArrowClickability(std::function<void()> action);

  ::HoleType holeType = ::HoleType::Arrow;
  std::function<std::optional<View>()> find;
  std::optional<View> shown;
  Vector2 canvasSize{0};  // on which it is shown
  float angle = 0;
  double openSince = 0;
  std::function<void()> onArrowClick;
  bool tapsLit = false;  // whatever is bright can be tapped in place of the target
  TutorialButtonShake tutorialButtonShake;
  Ref<EntityBehaviour> blinking;
  Tween closing;  // of the dark around a new opening

  Ref<Button> back;
  std::vector<Ref<Button>> sides, pointers;  // what is dark, and what can be tapped in place of the target
  Ref<Shape> dark, glow, edge;
  Ref<RectTransform> HoleView, Arrow, Hand, HandLongClick;
};
