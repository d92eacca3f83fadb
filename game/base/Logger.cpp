/*
 * Passes the game's lines to the engine's log and, in the object that listens there, keeps what
 * the log reports for the console and for log files. The static methods that log end in Write; the
 * object takes lines back through ConsoleMessageReceived, whoever wrote them. The console's text
 * is a cache over the kept lines: new lines extend it while it exists, and a changed filter drops
 * it. Log files ignore the filters and hold all kept lines in full.
 */
#include "game/base/Logger.h"

#include "engine/base/Trimmed.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/web/HttpClient.h"
#include "game/base/ExceptionText.h"
#include "game/base/Exceptions.h"
#include "game/base/LocalTime.h"

namespace {

// Hours of play. Older lines go.
constexpr size_t memoryLimit = 32 << 20;

std::string Categorised(LogType type, const std::string& message) { return fmt::format("[{}] {}", NameOf(type), message); }

// "[Map] no cell" gives "Map". "[Map]" alone gives nothing, since no message follows the bracket.
std::optional<std::string> CategoryOf(const std::string& message) {
  if (message.size() <= 4 || message[0] != '[') return {};
  size_t end = message.find(']', 1);
  if (end == message.npos || end + 1 == message.size()) return {};
  return message.substr(1, end - 1);
}

std::optional<LogType> TypeNamed(std::string_view text) {
  for (auto& [name, type] : NamesOf(LogType())) {
    // The number serves as well as the name: "[3]" counts as EntityView.
    if (name == text || fmt::to_string(int(type)) == text) return type;
  }
  return {};
}

const char* NameOf(LogKind kind) {
  switch (kind) {
    case LogKind::Error: return "ERROR";
    case LogKind::Assert: return "ASSERT";
    case LogKind::Warning: return "WARNING";
    case LogKind::Exception: return "EXCEPTION";
    case LogKind::Info: break;
  }
  return "LOG";
}

// At most this many bytes, without half a character at the end.
std::string Clamped(const std::string& text, size_t length) {
  if (text.size() <= length) return text;
  while (length > 0 && (text[length] & 0xC0) == 0x80) --length;
  // Here text[length] begins a UTF-8 character. If a character of three bytes starts at 1023 and
  // the limit is 1024, 1023 bytes stay. The dots come on top of the limit.
  return text.substr(0, length) + "...";
}

}  // namespace

void Logger::Write(LogKind kind, const std::string& message) {
  // The former value comes back, not false: if a listener logs during a Write, the mark still
  // holds for the rest of the outer one.
  bool before = std::exchange(isLoggingToDevice, true);
  ::Log::Write(kind, message);
  isLoggingToDevice = before;
}

void Logger::LogError(const std::string& message) { Write(LogKind::Error, message); }
void Logger::LogError(LogType type, const std::string& message) { LogError(Categorised(type, message)); }
void Logger::LogError(const std::exception_ptr& exception, const std::string& message) {
  LogError("Error: " + message + " exception: " + ExceptionText::Full(exception));
}
void Logger::LogCritical(const std::exception_ptr& exception, const std::string& message) {
  LogError("Critical: " + message + " exception: " + ExceptionText::Full(exception));
}
void Logger::ErrorIf(bool condition, const std::string& message) {
  if (condition) LogError(message);
}
void Logger::Log(const std::string& message, LogLevel level) { ErrorIf(level == LogLevel::error, message); }

void Logger::Verbose(const std::string& message) {
  if (IsVerbose) Log("Verbose: " + message);
}
void Logger::Log(const std::string& message) {
  if (BuildConfig::IsDebug) Write(LogKind::Info, message);
}
void Logger::Log(LogType type, const std::string& message) { Log(Categorised(type, message)); }
void Logger::LogWarning(const std::string& message) {
  if (BuildConfig::IsDebug) Write(LogKind::Warning, message);
}
void Logger::LogWarning(LogType type, const std::string& message) { LogWarning(Categorised(type, message)); }
void Logger::Assert(bool condition, const std::string& message) {
  // In release builds a failed assertion neither writes nor throws, whatever AssertThrows says.
  if (condition || !BuildConfig::IsDebug) return;
  LogError("Logger: Assert: " + message);
  if (AssertThrows) throw AssertionException(message);
}

void Logger::OnCreate() {
  SingletonBehaviour::OnCreate();
  ::Log::OnLine().On(this, &Logger::ConsoleMessageReceived);
}

void Logger::ConsoleMessageReceived(const LogLine& line) {
  std::string stack(line.kind == LogKind::Info ? "" : Trimmed(line.stack));
  msgs.push_back({Clock::Now(), line.kind, CategoryOf(line.text), line.text, std::move(stack)});
  // A kept message is not changed afterwards, so the same size is subtracted when it goes and the
  // sum stays right.
  msgsSize += msgs.back().Size();
  // The newest line stays even if it alone exceeds the limit; msgs.back() is read below.
  while (msgsSize > memoryLimit && msgs.size() > 1) {
    msgsSize -= msgs.front().Size();
    msgs.pop_front();
  }
  // Without a cached text nobody is told of new lines. A listener has to call GetFilteredMessages
  // after each reset to hear of the next.
  if (filteredMessages && AddToFiltered(msgs.back())) OnFilteredMessage.Raise();
}

void Logger::EnableLog(LogType type, bool enable) {
  if (enable) enabledTypes.insert(type);
  else enabledTypes.erase(type);
  InvalidateFilteredMessages();
}

// Has to be called after DisableCommonLogs or DisableWarningLogs is changed, because those plain
// fields leave the cached text as it was.
void Logger::InvalidateFilteredMessages() {
  filteredMessages.reset();
  OnFilteredMessage.Raise();
}

const std::string& Logger::GetFilteredMessages() {
  if (!filteredMessages) {
    // The empty text must exist before the loop, as AddToFiltered appends through the optional
    // without looking.
    filteredMessages.emplace();
    for (const Msg& msg : msgs) AddToFiltered(msg);
  }
  return *filteredMessages;
}

bool Logger::AddToFiltered(const Msg& msg) {
  if (msg.kind == LogKind::Info && DisableCommonLogs) return false;
  if (msg.kind == LogKind::Warning && DisableWarningLogs) return false;
  // A line without a category, or with one that is no LogType, passes whatever categories are
  // switched off.
  auto type = msg.category ? TypeNamed(*msg.category) : std::nullopt;
  if (type && !IsLogEnabled(*type)) return false;

  std::string line = msg.BeautifulString(true) + "\n";
  *filteredMessages += line;
  // An overflow starts the text over with this line: 8000 bytes and a line of 300 exceed 8192, so
  // only the 300 remain.
  if (filteredMessages->size() > MaxFilteredMessagesLen) *filteredMessages = line;
  return true;
}

std::string Logger::Msg::BeautifulString(bool clamp) const {
  LocalTime local(time);
  std::string line = fmt::format("[{:%H:%M:%S}.{:03}]: ", local.date, local.millis);
  if (kind != LogKind::Info) line += fmt::format("****{}****: ", NameOf(kind));
  if (!category) line += "[|] ";
  line += clamp ? Clamped(message, MaxConsoleMessageLen) : message;
  if (!stacktrace.empty()) line += "\n" + stacktrace;
  return line;
}

Logger::LogFile Logger::PrepareLogFile() {
  LocalTime now(Clock::Now());
  std::string header = fmt::format("---- {:%Y-%m-%dT%H:%M:%S} v{} ----\n", now.date, BuildConfig::Version);
  LogFile file{fmt::format("log__{:%Y_%m_%d__%H_%M_%S}__{:03}.log", now.date, now.millis), header};
  // Without the object the file still gets its header, at both ends.
  if (Logger* logger = Instance()) {
    for (const Msg& msg : logger->msgs) file.text += msg.BeautifulString(false) + "\n";
  }
  file.text += header;
  return file;
}

std::string Logger::LogToFile() {
  LogFile file = PrepareLogFile();
  auto path = AppFolders::Cache() / file.fileName;
  Files::Write(path, file.text);
  return path.string();
}

std::string Logger::LogToSlack() {
  std::string url = Settings::Get("logUploadUrl");
  if (url.empty()) return "the setting logUploadUrl doesn't say where to";
  Instance()->Start(Upload(url, LogToFile()));
  return "sending";
}

// The address holds a token, so it stands in no line.
Routine Logger::Upload(std::string url, std::string path) {
  // Both texts are taken by value, because the routine goes on after LogToSlack has returned and
  // its own strings are gone.
  HttpRequest request{.url = url, .method = "POST"};
  request.parts.push_back({"file", std::filesystem::path(path).filename().string(), "multipart/form-data", path});
  auto exchange = HttpClient::Send(std::move(request));
  HttpAnswer answer = co_await exchange;
  if (answer.IsGood()) ::Log::Info("SendLogToSlack: {}", answer.body);
  else LogError("SendLogToSlack: failed response");
}
