#pragma once
#include "engine/base/Living.h"

// An owner's part that is made later than the owner. Who asks for it before gets an exception, which reaches the log, in place of a crash.
//
//   Made<std::unique_ptr<Energy>> energy;
template <class Pointer>
class Made : public Pointer {
 public:
  using Pointer::Pointer;
  using Pointer::operator=;

  auto* operator->() const { return &**this; }
  auto& operator*() const {
    if (!*this) throw EmptyRef();
    return *this->get();
  }
};
