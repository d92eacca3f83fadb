/*
 * Measures the whole game with a large city, off screen: processor time until it has loaded, time
 * per frame at rest and under a moving finger, and memory. A Pilot starts the game, but the
 * measured frames call Frame::Step directly, so the waiting and the clock of Pilot::Step stay out
 * of the numbers.
 */
#include "app/parts/CityBench.h"

#include <unistd.h>

#include <fstream>

#include "app/parts/Pilot.h"
#include "engine/input/Input.h"

namespace {

// Odd, so the median is a frame that was really measured: the 61st of 121 in order.
constexpr int frames = 121;

double ResidentMegabytes() {
  std::ifstream file("/proc/self/statm");
  // The first two numbers of statm count pages, hence the page size below.
  double total = 0, resident = 0;
  file >> total >> resident;
  return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double EmptyWindow() {
  Window window({.offScreen = true});
  Frame::Step(1.0 / 60);
  // Read while the window still exists; it closes after the value is taken.
  return ResidentMegabytes();
}

double FrameMilliseconds(const std::function<void(int)>& before) {
  std::vector<double> times;
  for (int i = 0; i < frames; ++i) {
    // Moving the finger happens before the clock is read, so only the frame's reaction to it
    // counts.
    before(i);
    double begin = MainThreadMilliseconds();
    Frame::Step(1.0 / 60);
    times.push_back(MainThreadMilliseconds() - begin);
  }
  return Median(times);
}

}  // namespace

std::vector<Measure> MeasureCity() {
  double empty = EmptyWindow();
  double begin = MainThreadMilliseconds(), beginOfAll = ProcessMilliseconds();
  Pilot pilot({});
  if (pilot.Do("start metropolis quiet").Find("screen")) throw std::runtime_error("the city has not loaded");
  double start = MainThreadMilliseconds() - begin, startOfAll = ProcessMilliseconds() - beginOfAll;
  pilot.Do("run 2");

  double idle = FrameMilliseconds([](int) {});
  Vector2 middle = Screen::Area().Center();
  Input::TouchDown(0, middle);
  // Sweeps from 300 left of the middle to 290 right of it, and from -100 to 95 in height. The two
  // cycles, 60 and 40 frames, differ, so the path is no straight line back and forth.
  double dragged = FrameMilliseconds([middle](int i) { Input::TouchMove(0, middle + Vector2(i % 60 * 10 - 300, i % 40 * 5 - 100)); });
  Input::TouchUp(0, middle);

  return {{"start to the loaded city, main thread", start, "ms", 1000},
          {"start to the loaded city, whole process", startOfAll, "ms", 2000},
          {"idle frame of the city", idle, "ms", 2},
          {"dragged frame of the city", dragged, "ms", 4},
          {"memory above an empty window", ResidentMegabytes() - empty, "MB", 200}};
}
