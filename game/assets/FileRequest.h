#pragma once
#include <cstdint>
#include <string>

// One attempt to fetch a file from one address. Destroying it ends the connection.
class FileRequest {
 public:
  virtual ~FileRequest() = default;

  virtual void Send() = 0;
  virtual void Abort() = 0;

  virtual const std::string& Url() const = 0;
  virtual bool IsDone() const = 0;
  virtual uint64_t DownloadedBytes() const = 0;
  virtual float Progress() const = 0;  // 0 while the length is unknown, 1 at the end

  virtual bool IsNetworkError() const = 0;
  virtual bool IsHttpError() const = 0;
  virtual std::string Error() const = 0;
  virtual const std::string& Data() const = 0;
};
