#pragma once
#include <string>

#include "engine/base/Json.h"

class Loader;

class IDbHandler {
 public:
  virtual ~IDbHandler() = default;

  virtual void LoadViaLoader(Loader& loader) = 0;
  virtual std::string_view FileName() const = 0;
  virtual Json ToJson() const = 0;  // the records as they were read, for developers
};

// Gives the handlers the contents of their files.
class Loader {
 public:
  virtual ~Loader() = default;

  // Whatever goes wrong comes out as a ValidateException that names the handler, the file and the cause.
  void Process(IDbHandler& handler);

  std::string LoadContent(const std::string& path) {
    lastRequestedPath = path;
    return ReadFile(path);
  }

 protected:
  virtual std::string ReadFile(const std::string& path) = 0;

 private:
  std::string lastRequestedPath;
};
