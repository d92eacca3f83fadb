/*
 * Runs one handler's load and logs a failure before passing it on.
 */
#include "game/config/Loader.h"

#include "engine/base/TypeName.h"
#include "game/base/Logger.h"
#include "game/config/ConfigsException.h"

void Loader::Process(IDbHandler& handler) {
  // Otherwise a failure before the first LoadContent would be blamed on the previous handler's
  // file.
  lastRequestedPath.clear();
  try {
    handler.LoadViaLoader(*this);
  } catch (std::exception& error) {
    std::string path = lastRequestedPath.empty() ? "" : "last path=" + lastRequestedPath + ": ";
    std::string message = fmt::format("TextLoader.LoadViaLoader({}) failed: {}{}", NameOfType(typeid(handler)), path, error.what());
    Logger::LogError(message);
    throw ValidateException(message);
  }
}
