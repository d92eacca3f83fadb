#pragma once
#include <map>
#include <memory>

#include "engine/base/Streams.h"
#include "game/assets/FileRequest.h"
#include "game/base/Singleton.h"

// The progress of all downloads together, for the loading screen. Files can be announced with their sizes before they are fetched,
// so that the total is right from the start.
class HaulProgressor : public SingletonBehaviour<HaulProgressor> {
 public:
  struct State {
    std::vector<std::string> Names;  // under way
    uint64_t TotalDownloadedBytes = 0;
    uint64_t TotalRequiredBytes = 0;

    std::string ToString() const;
  };

  // One attempt at a download. It counts until this is destroyed.
  class RequestItem {
   public:
    RequestItem(std::unique_ptr<FileRequest> request, std::string reqname, uint32_t length);
    ~RequestItem();
    RequestItem(const RequestItem&) = delete;

    FileRequest& Request() { return *request; }
    void Abort(const std::string& message);

   private:
    friend HaulProgressor;
    bool Succeeded() const;
    std::string DisplayName() const;

    std::unique_ptr<FileRequest> request;
    std::string reqname;
    uint32_t length;
    std::string errorMessage;
    int processedCount = 0;  // frames in which it was seen
  };

  void OnUpdate() override { Publish(); }
  void OnDestroy() override;

  // Each state while something is under way, and nothing once all is done.
  const Stream<std::optional<State>>& StateObservable() const { return stateSubject; }

  bool IsPreordered(const std::string& name) const { return preorderItems.contains(name); }
  void PreorderRequest(const std::string& name, uint32_t length);
  void StopPreorderRequest(const std::string& name);  // it won't come after all
  void CancelAllRequests();

 private:
  void Finish(RequestItem& item);
  void CompleteLoading();
  void Publish(const std::string& finishedName = {});

  std::map<std::string, uint32_t> preorderItems;  // sizes by name
  std::vector<RequestItem*> requestItems;
  uint32_t completedDownloadedBytes = 0;
  Subject<std::optional<State>> stateSubject;
};
