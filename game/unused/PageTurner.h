#pragma once
#include "engine/input/PointerHandlers.h"
#include "engine/ui/RectTransform.h"
#include "game/ui/HudAnimElement.h"
#include "game/ui/ScrollEdges.h"

enum class DragVersion {
  Nearest,   // to the page beside which it was let go
  OneByOne,  // one on, however far the finger went
  Long,      // a quick drag skips several
  Inertial   // a quick drag glides on
};

// Turns the pages of a strip that lies behind a mask, its parent. Whoever knows the sizes of the elements calls Init().
//
// Each page has two places: with its first element at the start of the view, and with its last one at the end. The last page takes the
// second, so that the strip ends where the view does.
class PageTurner : public Component, public DragHandler {
 public:
  Event<> OnRecalculated;
  Event<int, bool> OnGoToPage;  // the page, and whether at once
  Event<int> OnGoImaginary;     // the page that a drag is at

  void Init(float widthInElement, int elementsCount, Axis moveAxis, float offset);
  void Init(std::vector<float> widthInElements, Axis moveAxis, std::vector<float> offsets, float spacing, int stepsCount);
  void RemoveAndAddPage(size_t index, float width, float offset);  // only among elements of different sizes
  void RecalcPage();

  int PagesCount() const { return stepsCount; }
  int CurrentPage() const { return curStep; }
  void MoveToPage(int page, std::function<void()> onMoveEnd = {}, bool immediately = false, bool resetHold = false);
  bool ToLeft();  // false at the end
  bool ToRight();
  void Clear();
  void StopElastic() { elasticRoutine.Stop(); }
  void DoInertialScroll(float power) { curPower = power; }
  void CheckIfOutOfBorder() { MoveToPage(Nearest()); }

  void OnUpdate() override;
  bool FollowsWay(Vector2 way) const override { return (std::abs(way.x) > std::abs(way.y)) == (axis == Axis::Horizontal); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("dragVersion", verisonOfDrag);
    f("dragEndPower", DragEndPowerCoef);
    f("dragEndMaxTime", DragEndMaxTime);
    f("pixelsToStep", PixesDeltaToStep);
    f("friction", friction);
    f("active", active);
    f("cantSetLastHolder", cantSetLastHolder);
    f("fades", fadeContainer);
  }

 private:
  // How long the elements are, and by how much each is longer than the view.
  struct PagingBaseInfo {
    bool IsDiffElements = false;
    std::vector<float> WidthInElements, Offsets;
    float Spacing = 0;
  };
  using Places = std::vector<float>;  // of the strip on its axis

  void Recalculate(PagingBaseInfo info, Axis moveAxis, int pages);
  const Places& Pages() const { return pages[int(curHoldPosition)]; }
  float GetPosByIndex(int index) const;
  int FindClosestPageBy(float value) const;
  int Nearest() const;
  float Way() const { return axis == Axis::Horizontal ? -1 : 1; }  // in which the strip moves towards later pages
  float UnitsPerPixel() const;
  float Banded(float delta) const;
  void CheckHold(bool immediately);
  void MoveTo(float target, std::function<void()> onMoveEnd, bool immediately);
  Routine Glide(float target, std::function<void()> onMoveEnd);
  float Place() const;
  void Put(float place);

  DragVersion verisonOfDrag = DragVersion::Nearest;
  int DragEndPowerCoef = 800;
  float DragEndMaxTime = 0.75f, PixesDeltaToStep = 50;
  float friction = 0.98f;  // what is left of the speed after a sixtieth of a second
  bool active = true, cantSetLastHolder = false;
  Ref<FadeContainer> fadeContainer;

  Axis axis = Axis::Horizontal;
  PagingBaseInfo pagingBaseInfo;
  std::optional<Vector2> start;  // where the strip stands on its first page
  int stepsCount = 0;
  Places pages[2];  // by hold position
  int curStep = 0;
  HoldPosition curHoldPosition = HoldPosition::First;
  std::function<void()> afterRecalculation;

  float startPoint = 0;
  double startDragTime = 0;
  float realDelta = 0;       // of the finger, in pixels
  float deltaMove = 0;       // of the strip, in pixels, since the finger last turned back
  float imaginaryDelta = 0;  // of the strip, in its own units
  float curPower = 0;        // of a fling, in units a sixtieth of a second
  Running elasticRoutine;
};
constexpr auto NamesOf(DragVersion) {
  using enum DragVersion;
  return Names<DragVersion>({{"nearest", Nearest}, {"oneByOne", OneByOne}, {"long", Long}, {"inertial", Inertial}});
}

// A page that slides in or out at a constant speed.
class PageSide : public Component {
 public:
  void Init(float toSpeed, float toWidth);
  void ToLeft(std::function<void(PageSide&)> onMoveEnd) { Move(Side2Move::left, std::move(onMoveEnd)); }
  void ToRight(std::function<void(PageSide&)> onMoveEnd) { Move(Side2Move::right, std::move(onMoveEnd)); }

  void OnUpdate() override;

 private:
  void Move(Side2Move to, std::function<void(PageSide&)> onMoveEnd);

  std::function<void(PageSide&)> OnMoveEnd;
  Side2Move side = Side2Move::no;
  float speed = 1, width = 50;
  Vector2 endPoint{0};
};

// Whole pages that two buttons push through a window.
class PageContainer : public Component {
 public:
  void OnLeftClick();
  void OnRightClick();

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("speed", speed);
    f("width", width);
  }

 private:
  void Turn(int by);

  std::vector<Ref<PageSide>> pages;
  int currentPage = 0;
  float speed = 1, width = 50;
  bool isAnimating = false;
};
