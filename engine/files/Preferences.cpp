#include "engine/files/Preferences.h"

#include <atomic>
#include <mutex>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/files/Files.h"
#include "engine/scene/Frame.h"

namespace {

constexpr double secondsUntilSaved = 1;

std::optional<Json::Object> ReadTexts(const std::filesystem::path& file) {
  auto text = Files::Read(file);
  if (!text) return {};
  try {
    Json json = Json::Parse(*text);
    if (auto* object = json.As<Json::Object>()) return std::move(*object);
  } catch (const DataError&) {
  }
  Log::Error("{} is damaged and left out", file.filename().string());
  std::error_code ignored;
  remove(file, ignored);  // or it would take the place of the good copy with the next save
  return {};
}

class Store : public Living {
 public:
  Store() { Frame::At(Frame::Phase::End).On(this, &Store::SaveIfDue); }

  void Open(std::filesystem::path path) {
    Save();
    file = std::move(path);
    auto known = ReadTexts(file);
    if (!known) known = ReadTexts(Before(file));
    texts = known.value_or(Json::Object());
  }

  void Change() {
    if (!isChanged) changedAt = FrameTime::Unscaled();
    isChanged = true;
  }

  // The disk may be slow, so only the end of the game waits for it.
  void SaveIfDue() {
    if (!isChanged || file.empty() || FrameTime::Unscaled() - changedAt < secondsUntilSaved) return;
    isChanged = false;
    Workers::Run([this, number = ++lastSave, file = file, text = Json(texts).Write()] { Write(number, file, text); });
  }

  void Save() {
    if (file.empty() || (!isChanged && lastWritten == lastSave)) return;
    isChanged = false;
    Write(++lastSave, file, Json(texts).Write());
  }

  Json::Object texts;

 private:
  static std::filesystem::path Before(std::filesystem::path file) { return file += ".before"; }

  void Write(uint64_t number, const std::filesystem::path& file, const std::string& text) {
    std::lock_guard guard(writing);
    if (number < lastWritten) return;
    lastWritten = number;
    std::error_code ignored;
    rename(file, Before(file), ignored);
    Files::TryWrite(file, text, Files::For::OwnerOnly);
  }

  std::filesystem::path file;
  bool isChanged = false;
  double changedAt = 0;
  uint64_t lastSave = 0;

  std::mutex writing;
  std::atomic<uint64_t> lastWritten = 0;
};

Store& TheStore() {
  static auto& store = *new Store;
  return store;
}

}  // namespace

void Preferences::Open(std::filesystem::path file) { TheStore().Open(std::move(file)); }

bool Preferences::Has(const std::string& key) { return TheStore().texts.Find(key) != nullptr; }

std::string Preferences::Get(const std::string& key) {
  const Json* text = TheStore().texts.Find(key);
  return text && text->As<std::string>() ? *text->As<std::string>() : "";
}

void Preferences::Set(const std::string& key, std::string text) {
  if (Has(key) && Get(key) == text) return;
  TheStore().texts[key] = std::move(text);
  TheStore().Change();
}

void Preferences::Delete(const std::string& key) {
  if (!Has(key)) return;
  TheStore().texts.Remove(key);
  TheStore().Change();
}

void Preferences::Save() { TheStore().Save(); }
