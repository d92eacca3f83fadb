/*
 * Keeps texts under keys in one JSON object and writes it out as a whole. Set and Delete change
 * the object and mark it; at the end of a frame, a second or more after the first unsaved change,
 * a worker gets a snapshot to write, while Save writes on the calling thread. Saves are numbered,
 * so that a late worker can't replace newer content. The lock covers the writing only, not the
 * texts.
 */
#include "engine/files/Preferences.h"

#include <atomic>
#include <mutex>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/files/Files.h"
#include "engine/files/KeptFile.h"
#include "engine/scene/Frame.h"

namespace {

constexpr double secondsUntilSaved = 1;

Json::Object ReadTexts(const std::filesystem::path& file) {
  Json::Object texts;
  try {
    KeptFile::Read(file, [&texts](const std::string& text) {
      Json json = Json::Parse(text);
      auto* object = json.As<Json::Object>();
      // Throwing makes KeptFile::Read put this copy aside and try the one before.
      if (!object) throw DataError("", "is no object");
      texts = std::move(*object);
    });
  } catch (const std::exception& error) {
    Log::Error("The usual settings count: {}", error.what());
  }
  return texts;
}

class Store : public Living {
 public:
  Store() { Frame::At(Frame::Phase::End).On(this, &Store::SaveIfDue); }

  void Open(std::filesystem::path path) {
    // Changes still waiting belong to the old path, so they go out before it is replaced.
    Save();
    file = std::move(path);
    texts = ReadTexts(file);
  }

  void Change() {
    // Only the first change starts the clock. Changes at 10.0 and 10.9 are both saved at about
    // 11.0, and steady changes can't put the save off.
    if (!isChanged) changedAt = FrameTime::Unscaled();
    isChanged = true;
  }

  // The disk may be slow, so only the end of the game waits for it.
  void SaveIfDue() {
    if (!isChanged || file.empty() || FrameTime::Unscaled() - changedAt < secondsUntilSaved) return;
    isChanged = false;
    // The worker gets copies of path and text, so it never reads what the game goes on changing.
    // The number is drawn here, in the order of the changes.
    Workers::Run([this, number = ++lastSave, file = file, text = Json(texts).Write()] { Write(number, file, text); });
  }

  void Save() {
    // A worker's save may still be pending: with lastSave 5 and lastWritten 4, this writes number
    // 6 at once.
    if (file.empty() || (!isChanged && lastWritten == lastSave)) return;
    isChanged = false;
    Write(++lastSave, file, Json(texts).Write());
  }

  Json::Object texts;

 private:
  void Write(uint64_t number, const std::filesystem::path& file, const std::string& text) {
    std::lock_guard guard(writing);
    // If 6 was written first, 5 arrives here with older texts and is dropped.
    if (number < lastWritten) return;
    lastWritten = number;
    KeptFile::KeepBefore(file);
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
  // Never deleted, so the pointer that a worker holds stays good while the program ends.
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
  // Has is asked too, because Get also gives an empty text for a missing key, and setting an empty
  // text must create the key.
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
