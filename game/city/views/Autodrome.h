#pragma once
#include "engine/draw/SpriteRenderer.h"

// A place on a race track, in cells from its middle, and where a car may go on from it.
struct AutodromePoint {
  Vector2 place{0};
  bool isSmooth = false;  // cars take a wide bend from one such point to the next
  std::vector<int> neighbours;
  int carIndex = -1;  // who holds it, or is on the way

  template <class Fields>
  void Describe(Fields& f) {
    f("at", place, Required);
    f("smooth", isSmooth);
    f("to", neighbours, Required);
  }
};

struct AutodromeCar {
  static constexpr int none = -1;

  Vector2 place{0}, heading{1, 0};  // cells
  float speed = 0;
  int last = 0, current = 0, next = none;  // points
  bool isWaiting = false;                  // for a free one
  bool isStuck = false;                    // has waited twice, and may turn back
  bool isCrushed = false;                  // rolls back after a crash
  std::vector<int> touched;                // other cars

  void Wait() { isStuck |= isWaiting, isWaiting = true; }
  void Crash();
};

// Small cars drive on a network of points, never two of them to the same one.
class AutodromeController : public Component {
 public:
  const std::vector<AutodromePoint>& Points() const { return points; }
  const std::vector<AutodromeCar>& Cars() const { return cars; }

  void OnCreate() override;
  void OnUpdate() override;
  void Step();  // a sixtieth of a second

  template <class Fields>
  void Describe(Fields& f) {
    f("points", points, Required);
    f("cars", looks, Required);
    f("scale", scale);
  }

 private:
  void NextPoint(AutodromeCar& car);
  void SetDestination(AutodromeCar& car, int point);
  void Drive(AutodromeCar& car);
  void MoveNextPoint(AutodromeCar& car);
  void CheckCrashes();
  void Show();
  int IndexOf(const AutodromeCar& car) const { return int(&car - cars.data()); }

  std::vector<AutodromePoint> points;
  std::vector<std::string> looks;
  float scale = 1;
  std::vector<AutodromeCar> cars;
  std::vector<Ref<SpriteRenderer>> pictures;
  float unplayed = 0;  // seconds
};
