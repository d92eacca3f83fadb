/*
 * Reads progress and answer of one HTTP exchange, where an abort outranks the exchange's own
 * result.
 */
#include "game/assets/HttpFileRequest.h"

void HttpFileRequest::Abort() {
  // An answer that is complete stays readable after a late abort.
  if (IsDone()) return;
  isAborted = true;
  exchange.Abort();
}

float HttpFileRequest::Progress() const {
  if (IsDone()) return 1;
  uint64_t expected = exchange.ExpectedBytes();
  return expected ? float(double(DownloadedBytes()) / double(expected)) : 0;
}

const HttpAnswer& HttpFileRequest::Answer() const {
  static const HttpAnswer aborted{"aborted"}, none;
  if (isAborted) return aborted;
  if (!exchange.IsOver()) return none;
  // Taken from the exchange once and kept for later calls.
  if (!answer) answer = exchange.await_resume();
  return *answer;
}
