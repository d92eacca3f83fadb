/*
 * Runs web requests on one background thread with libcurl's multi interface. Send wraps a request
 * in a Transfer and queues it under a lock; the thread takes it over, drives it and collects
 * headers and body through callbacks. The finished answer goes back through Workers::Enter. The
 * caller and the thread share an HttpExchange::State, whose atomics carry the progress one way and
 * the wish to abort the other. The count of open requests rises in Send and falls when a transfer
 * is finished or dropped.
 */
#include "engine/web/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <fstream>
#include <list>
#include <mutex>
#include <thread>

#include "engine/base/Trimmed.h"
#include "engine/base/Workers.h"

namespace {

bool IsOnThisMachine(std::string_view url) { return url.starts_with("http://127.0.0.1:") || url.starts_with("http://localhost:"); }

// One request as the web library sees it.
struct Transfer {
  // The library keeps pointers to this object and into its request, so a Transfer must stay where
  // it is; it is handed on by unique_ptr for that reason. The request has to be moved into its
  // member before the options are set.
  Transfer(HttpRequest asked, std::shared_ptr<HttpExchange::State> state)
      : request(std::move(asked)), state(std::move(state)), handle(curl_easy_init()) {
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    if (IsOnThisMachine(request.url)) curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");  // the system's proxy can't reach it
    // Without this the library may use signals for timeouts, which doesn't go with several
    // threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, 256L << 10);  // bundles are large
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Write);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &Transfer::ReadHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    headers = curl_slist_append(headers, "Expect:");  // the library would add this one by itself
    if (!request.parts.empty()) AddForm();
    else if (request.method == "POST") AddBody();
    else FollowRedirects();
    for (auto& [name, value] : request.headers) headers = curl_slist_append(headers, (name + ": " + value).c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
  }
  ~Transfer() {
    // The handle goes first, as it still refers to the headers and the form. Both of these may be
    // null. Forget has taken the handle out of the multi handle before.
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
    curl_mime_free(form);
  }

  void AddBody() {
    // On a connection that dies the library would quietly send a message once more.
    curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    // The library doesn't copy the body, it reads it from the request while sending. The size is
    // given separately, so zero bytes in it do no harm.
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
    headers = curl_slist_append(headers, "Content-Type:");  // nor does the library add its own
  }

  // Hosts move their files about. A message to the game's server must not end anywhere else.
  void FollowRedirects() {
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  }

  void AddForm() {
    form = curl_mime_init(handle);
    for (auto& part : request.parts) {
      curl_mimepart* field = curl_mime_addpart(form);
      curl_mime_filedata(field, part.file.c_str());
      curl_mime_name(field, part.name.c_str());
      // This has to come after curl_mime_filedata, which sets a name taken from the path. That one
      // stays if none is given.
      if (!part.fileName.empty()) curl_mime_filename(field, part.fileName.c_str());
      if (!part.type.empty()) curl_mime_type(field, part.type.c_str());
    }
    curl_easy_setopt(handle, CURLOPT_MIMEPOST, form);
  }

  static size_t Write(char* bytes, size_t, size_t count, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    constexpr uint64_t mostInAll = 256 << 20;  // nothing that the game asks for is near this
    // Answering with another number than count makes the library end the transfer with a write
    // error.
    if (self.state->downloadedBytes + count > mostInAll) return 0;
    if (!self.request.file.empty()) return self.WriteToFile(bytes, count);
    constexpr uint64_t mostAtOnce = 64 << 20;  // whatever the server promises
    if (self.answer.body.empty()) self.answer.body.reserve(std::min<uint64_t>(self.state->expectedBytes, mostAtOnce));
    self.answer.body.append(bytes, count);
    self.state->downloadedBytes += count;
    return count;
  }

  size_t WriteToFile(const char* bytes, size_t count) {
    // The file is opened with the first bytes, so an answer without a body leaves an existing one
    // alone.
    if (!file.is_open()) {
      std::error_code ignored;  // the file tells
      std::filesystem::create_directories(request.file.parent_path(), ignored);
      std::filesystem::remove(request.file, ignored);  // an aborted request may still write to the old one
      constexpr uint64_t roomForOthers = 4 << 20;      // who can't fetch again what they couldn't write
      // If the room can't be found out, space answers the largest number there is, and opening the
      // file decides.
      auto room = std::filesystem::space(request.file.parent_path(), ignored).available;
      if (room >= state->expectedBytes + roomForOthers) file.open(request.file, std::ios::binary);
    }
    // If the file wasn't opened, writing sets its fail bit. The 0 below then ends the transfer,
    // and Finish finds the same bit.
    file.write(bytes, std::streamsize(count));
    state->downloadedBytes += count;
    return file ? count : 0;
  }

  static size_t ReadHeader(char* bytes, size_t, size_t count, void* transfer) {
    std::string_view line(bytes, count);
    auto& self = *static_cast<Transfer*>(transfer);
    // "HTTP/1.1 404 Not Found". The answer before this one only led here.
    if (line.starts_with("HTTP/")) {
      // In the example the code starts at 9 and ends at 12, and what follows is the reason.
      // Without a second space there is none.
      size_t code = line.find(' ') + 1, end = line.find(' ', code);
      self.answer.reason = end == line.npos ? "" : Trimmed(line.substr(end));
      self.answer.headers.clear();
    }
    size_t colon = line.find(':');
    if (colon == std::string_view::npos) return count;
    std::string name(line.substr(0, colon));
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    std::string_view value = line.substr(colon + 1);
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    // For a value of nothing but blanks the search gives npos, and npos + 1 is 0, which leaves it
    // empty.
    value = value.substr(0, value.find_last_not_of(" \t\r\n") + 1);
    // If a name comes twice, the later value replaces the earlier one.
    self.answer.headers[name] = value;
    if (name == "content-length") self.state->expectedBytes = std::strtoull(std::string(value).c_str(), nullptr, 10);
    return count;
  }

  void Finish(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
    if (code != CURLE_OK) answer.networkError = curl_easy_strerror(code);  // its longer texts name the host
    // Closing writes out what is still buffered, so a full disk may show only here. Hence the
    // check comes afterwards.
    if (file.is_open()) file.close();
    // A stream that was never used counts as good, so requests without a file leave here too. A
    // failed one replaces the library's write error with the real cause.
    if (file) return;
    answer.isRefusedByDisk = true;
    answer.networkError = "the disk refuses the answer";
    std::error_code ignored;
    std::filesystem::remove(request.file, ignored);
  }

  HttpRequest request;
  std::shared_ptr<HttpExchange::State> state;
  HttpAnswer answer;
  std::ofstream file;
  CURL* handle;
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
};

class Web {
 public:
  Web() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }

  void Add(std::unique_ptr<Transfer> transfer) {
    std::lock_guard guard(lock);
    fresh.push_back(std::move(transfer));
    // The thread starts with the first request. After Stop has joined it, another request would
    // start a new one.
    if (!thread.joinable()) {
      stopping = false;
      thread = std::thread([this] { Live(); });
    }
    curl_multi_wakeup(multi);
  }

  void Wake() { curl_multi_wakeup(multi); }

  void Stop() {
    {
      std::lock_guard guard(lock);
      stopping = true;
    }
    Wake();
    if (thread.joinable()) thread.join();
  }

  std::atomic<int> open = 0;

 private:
  using Transfers = std::list<std::unique_ptr<Transfer>>;

  // Each round takes in new requests, moves the data, hands over what is done and drops what was
  // aborted. Then it sleeps for up to a second unless there is traffic or a wake-up. A wake-up
  // that comes before the poll ends that poll at once, so none gets lost.
  void Live() {
    while (TakeFresh()) {
      int running = 0;
      curl_multi_perform(multi, &running);
      int left = 0;
      while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
        // Both values are passed on as copies, because the message is no longer valid once Finish
        // removes the handle.
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
      }
      DropAborted();
      curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    while (!transfers.empty()) Drop(transfers.begin());
  }

  bool TakeFresh() {
    std::lock_guard guard(lock);
    // New requests are taken over even when stopping, so that Live drops them with the others and
    // the count comes out right.
    for (auto& transfer : fresh) {
      curl_multi_add_handle(multi, transfer->handle);
      transfers.push_back(std::move(transfer));
    }
    fresh.clear();
    return !stopping;
  }

  void Finish(CURL* handle, CURLcode code) {
    auto transfer = std::ranges::find_if(transfers, [&](auto& other) { return other->handle == handle; });
    (*transfer)->Finish(code);
    // State and answer must be moved out before Forget destroys the transfer.
    auto state = std::move((*transfer)->state);
    auto answer = std::make_shared<HttpAnswer>(std::move((*transfer)->answer));
    Forget(transfer);
    Workers::Enter([state = std::move(state), answer = std::move(answer)] {
      // The abort may have come after the transfer was done, while the answer waited to enter.
      if (!state->isAborted) state->answer.Give(answer);
    });
    --open;
  }

  void DropAborted() {
    for (auto transfer = transfers.begin(); transfer != transfers.end();) {
      transfer = (*transfer)->state->isAborted ? Drop(transfer) : std::next(transfer);
    }
  }

  Transfers::iterator Drop(Transfers::iterator transfer) {
    // The empty function merely carries the state over, so that this thread doesn't release the
    // last reference to it.
    Workers::Enter([state = std::move((*transfer)->state)] {});
    --open;
    return Forget(transfer);
  }

  // Its state has gone by now: what waits for an answer belongs to the game's thread, also in its end.
  Transfers::iterator Forget(Transfers::iterator transfer) {
    // The library wants a handle removed from the multi handle before it is cleaned up, which
    // erasing the transfer does.
    curl_multi_remove_handle(multi, (*transfer)->handle);
    return transfers.erase(transfer);
  }

  CURLM* multi;
  std::mutex lock;
  std::vector<std::unique_ptr<Transfer>> fresh;
  Transfers transfers;  // only its thread touches these
  bool stopping = false;
  std::thread thread;
};

Web& TheWeb() {
  // It is never destroyed: a std::thread that is still joinable in its destructor would terminate
  // the program.
  static auto& web = *new Web;
  return web;
}

}  // namespace

void HttpExchange::Abort() {
  // This just sets a flag. The thread drops the transfer in its next round, which the wake-up
  // brings on.
  state->isAborted = true;
  TheWeb().Wake();
}

HttpExchange HttpClient::Send(HttpRequest request) {
  auto state = std::make_shared<HttpExchange::State>();
  // Counted before it is added, else the thread could finish it first and take the count below
  // zero.
  ++TheWeb().open;
  TheWeb().Add(std::make_unique<Transfer>(std::move(request), state));
  return HttpExchange(state);
}

int HttpClient::CountUnderway() { return TheWeb().open; }
void HttpClient::Stop() { TheWeb().Stop(); }
