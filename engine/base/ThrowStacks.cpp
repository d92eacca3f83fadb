#include "engine/base/ThrowStacks.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <array>
#include <cstring>
#include <memory>
#include <mutex>

namespace {

// C++ exceptions don't remember where they come from. So every throw notes its stack as bare addresses, which takes
// microseconds; names are looked up only for those that reach the log.
struct Throw {
  void* exception = nullptr;
  std::array<void*, 32> frames;
  int depth = 0;
};

std::mutex lock;
std::array<Throw, 16> latest;
size_t count = 0;

std::string NameOfFunction(void* address) {
  Dl_info info;
  if (!dladdr(address, &info)) return fmt::format("{}", address);
  if (info.dli_sname) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), free);
    return status == 0 ? name.get() : info.dli_sname;
  }
  const char* file = strrchr(info.dli_fname, '/');
  return fmt::format("{}+{:#x}", file ? file + 1 : info.dli_fname, size_t(address) - size_t(info.dli_fbase));
}

// How the standard library calls what it was given.
bool IsPlumbing(std::string_view name) {
  for (std::string_view part : {"std::__invoke", "std::_Function_handler", "std::function<", "std::enable_if"}) {
    if (name.substr(0, name.find('(')).find(part) != name.npos) return true;
  }
  return false;
}

}  // namespace

// Takes the place of the runtime's own, whose declaration no two compilers share.
[[noreturn]] void NoteAndThrow(void* exception, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void NoteAndThrow(void* exception, void* type, void (*destroy)(void*)) {
  {
    std::lock_guard guard(lock);
    Throw& note = latest[count++ % latest.size()];
    note.exception = exception;
    note.depth = backtrace(note.frames.data(), int(note.frames.size()));
  }
  static auto original = reinterpret_cast<void (*)(void*, void*, void (*)(void*))>(dlsym(RTLD_NEXT, "__cxa_throw"));
  original(exception, type, destroy);
  abort();
}

std::string StackOfThrow(const std::exception_ptr& thrown) {
  void* exception = nullptr;
  static_assert(sizeof thrown == sizeof exception);  // it holds nothing but the address of the exception
  memcpy(&exception, &thrown, sizeof exception);

  std::lock_guard guard(lock);
  for (size_t i = 1; exception && i <= std::min(count, latest.size()); ++i) {
    const Throw& note = latest[(count - i) % latest.size()];
    if (note.exception != exception) continue;
    std::string stack;
    for (int frame = 1; frame < note.depth; ++frame) {
      std::string name = NameOfFunction(note.frames[frame]);
      if (!IsPlumbing(name)) stack += name + "\n";
    }
    return stack;
  }
  return {};
}
