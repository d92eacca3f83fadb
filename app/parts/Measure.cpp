/*
 * Reads the processor time of the calling thread or of the whole process, and picks medians for
 * the benches.
 */
#include "app/parts/Measure.h"

#include <algorithm>
#include <ctime>

static double MillisecondsOf(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

double MainThreadMilliseconds() { return MillisecondsOf(CLOCK_THREAD_CPUTIME_ID); }
double ProcessMilliseconds() { return MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID); }

double Median(std::vector<double> values) {
  // Sorts only as far as needed. Needs at least one value; of an even number it takes the upper
  // middle one.
  std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
  return values[values.size() / 2];
}
