#pragma once
#include <coroutine>
#include <utility>

// What a unit does over many frames. The unit steps its tasks itself, so that it can drop those that wait for another one.
//
//   UnitTask PathMapAI::Despawn() {
//     UnitTask out = FadeOut();
//     co_await std::move(out);  // to its end
//     co_await NextStep();      // until the next frame
//   }
struct NextStep {};

class [[nodiscard]] UnitTask {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  UnitTask() = default;
  explicit UnitTask(Handle handle) : handle(handle) {}
  UnitTask(UnitTask&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
  UnitTask& operator=(UnitTask&& other) noexcept {
    std::swap(handle, other.handle);
    return *this;
  }
  ~UnitTask() {
    if (handle) handle.destroy();
  }

  explicit operator bool() const { return bool(handle); }
  Handle Frame() const { return handle; }
  Handle Release() { return std::exchange(handle, nullptr); }  // whoever takes it ends it

 private:
  Handle handle;
};

struct UnitTask::promise_type {
  Handle called;  // the task that it waits for, until the unit takes it

  UnitTask get_return_object() { return UnitTask(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { throw; }
  std::suspend_always await_transform(NextStep) { return {}; }
  std::suspend_always await_transform(UnitTask&& next) {
    called = next.Release();
    return {};
  }

  // Units begin something new every second, so that their frames are used again.
  static void* operator new(size_t size);
  static void operator delete(void* frame, size_t size);
};
