#pragma once
#include "engine/base/Streams.h"

// Managers that take part in the end of the start, when all of them are built. They register with the ProfileController.

class ISetDataObservable : public Living {
 public:
  virtual Stream<Unit> SetDataObservable() = 0;  // ends when its state has come from the server

 protected:
  ~ISetDataObservable() = default;
};

class IStart : public Living {
 public:
  virtual void StartExecuting() = 0;  // when those states are there

 protected:
  ~IStart() = default;
};
