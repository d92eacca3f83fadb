#include "game/config/Loader.h"

#include <cxxabi.h>

#include "game/config/ConfigsException.h"
#include "game/shell/Logger.h"

namespace {

std::string ClassName(const IDbHandler& handler) {
  int status = 0;
  char* name = abi::__cxa_demangle(typeid(handler).name(), nullptr, nullptr, &status);
  std::string text = name ? name : typeid(handler).name();
  std::free(name);
  return text;
}

}  // namespace

void Loader::Process(IDbHandler& handler) {
  lastRequestedPath.clear();
  try {
    handler.LoadViaLoader(*this);
  } catch (std::exception& error) {
    std::string path = lastRequestedPath.empty() ? "" : "last path=" + lastRequestedPath + ": ";
    std::string message = fmt::format("TextLoader.LoadViaLoader({}) failed: {}{}", ClassName(handler), path, error.what());
    Logger::LogError(message);
    throw ValidateException(message);
  }
}
