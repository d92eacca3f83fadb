/*
 * Adds up running, announced and finished downloads into one state for those who watch. Request
 * items enter themselves when made and leave when destroyed, and a state goes out once a frame and
 * after a success. An announcement counts with its full size until its file has arrived or is
 * given up. When nothing is left, the sum returns to zero and an empty state tells the watchers
 * that it is over.
 */
#include "game/assets/HaulProgressor.h"

#include "engine/base/Log.h"
#include "game/base/FileHelpers.h"

std::string HaulProgressor::State::ToString() const {
  return fmt::format("{} / {} [{}]", FileSizeHelper::HumanReadableSize(int64_t(TotalDownloadedBytes)),
                     FileSizeHelper::HumanReadableSize(int64_t(TotalRequiredBytes)), fmt::join(Names, ", "));
}

HaulProgressor::RequestItem::RequestItem(std::unique_ptr<FileRequest> request, std::string reqname, uint32_t length)
    : request(std::move(request)), reqname(std::move(reqname)), length(length) {
  // The list holds plain pointers and owns nothing; the destructor has to take the item out again.
  if (auto progressor = Instance()) progressor->requestItems.push_back(this);
}

HaulProgressor::RequestItem::~RequestItem() {
  // Finish calls the watchers, which may throw, and an exception that leaves a destructor ends the
  // program.
  try {
    if (auto progressor = Instance()) progressor->Finish(*this);
  } catch (...) {  // of those who show the progress
    Log::Exception(std::current_exception(), "the download progress");
  }
}

void HaulProgressor::RequestItem::Abort(const std::string& message) {
  errorMessage = message;
  request->Abort();
}

bool HaulProgressor::RequestItem::Succeeded() const {
  return errorMessage.empty() && !request->IsNetworkError() && !request->IsHttpError() && request->Error().empty();
}

// The part after the last '=', or else after the last '/': both "get?file=a.db" and "files/a.db"
// give "a.db". With neither, npos + 1 wraps to 0 and the whole address remains.
std::string HaulProgressor::RequestItem::DisplayName() const {
  if (!reqname.empty()) return reqname;
  const std::string& url = request->Url();
  size_t equals = url.rfind('=');
  return url.substr((equals != url.npos ? equals : url.rfind('/')) + 1);
}

void HaulProgressor::PreorderRequest(const std::string& name, uint32_t length) {
  if (!preorderItems.try_emplace(name, length).second) throw std::invalid_argument(name + " is announced already");
}

void HaulProgressor::StopPreorderRequest(const std::string& name) {
  if (preorderItems.erase(name) > 0 && preorderItems.empty() && requestItems.empty()) CompleteLoading();
}

void HaulProgressor::Finish(RequestItem& item) {
  auto found = std::find(requestItems.begin(), requestItems.end(), &item);
  // CancelAllRequests has emptied the list by the time a cancelled item is destroyed, so there is
  // nothing to do.
  if (found == requestItems.end()) return;
  requestItems.erase(found);

  // A failed attempt keeps its announcement: the file is still to come.
  if (item.Succeeded()) {
    auto announced = preorderItems.find(item.reqname);
    // The announced size goes before the received one: what leaves the announcements then equals
    // what joins the finished bytes, and the total doesn't jump.
    uint32_t bytes = announced != preorderItems.end() ? announced->second : uint32_t(item.request->DownloadedBytes());
    if (announced != preorderItems.end()) preorderItems.erase(announced);
    completedDownloadedBytes += bytes;
    if (bytes != 0) Publish(item.DisplayName());
  }
  if (completedDownloadedBytes != 0 && preorderItems.empty() && requestItems.empty()) CompleteLoading();
}

void HaulProgressor::CompleteLoading() {
  completedDownloadedBytes = 0;
  stateSubject.Next({});
}

void HaulProgressor::CancelAllRequests() {
  // The list is emptied before the first abort. The items still belong to their downloads.
  for (auto* item : std::exchange(requestItems, {})) item->request->Abort();
  preorderItems.clear();
  CompleteLoading();
}

void HaulProgressor::OnDestroy() { CancelAllRequests(); }

// Once a frame, and whenever a download has finished.
void HaulProgressor::Publish(const std::string& finishedName) {
  if (completedDownloadedBytes == 0 && preorderItems.empty() && requestItems.empty()) return;

  // Finished bytes count on both sides, so the share never falls back when a file is done.
  State state{{}, completedDownloadedBytes, completedDownloadedBytes};
  for (auto& [name, length] : preorderItems) state.TotalRequiredBytes += length;
  for (auto* item : requestItems) {
    float progress = item->request->Progress();
    uint64_t bytes = item->request->DownloadedBytes();
    state.TotalDownloadedBytes += bytes;
    if (progress >= 1 && bytes == 0) continue;
    // Only the calls once a frame count, not those after a finished download. An item without
    // bytes is left out of names and total in its first frame.
    if (finishedName.empty()) ++item->processedCount;
    if (bytes == 0 && item->processedCount <= 1) continue;
    // An announced file is in the total already, and adding it here would count it twice.
    if (!IsPreordered(item->reqname)) {
      // An unknown length is estimated from the share: 300 bytes at 0.25 make 1200.
      if (item->length != 0) state.TotalRequiredBytes += item->length;
      else if (progress > 0) state.TotalRequiredBytes += uint64_t(double(bytes) / progress);
    }
    state.Names.push_back(item->DisplayName());
  }

  // Nothing to measure against, or all there: the end is told by CompleteLoading, not by a full
  // state.
  if (state.TotalRequiredBytes == 0 || state.TotalDownloadedBytes == state.TotalRequiredBytes) return;
  if (state.TotalDownloadedBytes == 0 && preorderItems.empty() && state.Names.empty()) return;
  // The finished item has left the list already, so its name is added here.
  bool isNamed = finishedName.empty() || std::find(state.Names.begin(), state.Names.end(), finishedName) != state.Names.end();
  if (!isNamed) state.Names.push_back(finishedName);
  stateSubject.Next(state);
}
