#include "engine/files/Preferences.h"

#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

namespace {

constexpr double secondsUntilSaved = 1;

class Store : public Living {
 public:
  Store() { Frame::At(Frame::Phase::End).On(this, &Store::SaveIfDue); }

  void Load() {
    texts = {};
    std::ifstream in(file, std::ios::binary);
    if (!in) return;
    try {
      Json json = Json::Parse(std::string(std::istreambuf_iterator<char>(in), {}));
      if (auto* object = json.As<Json::Object>()) texts = *object;
    } catch (const DataError& error) {
      Log::Error("The preferences can't be read and start anew: {}", error.what());
    }
  }

  void Change() {
    if (!isChanged) changedAt = FrameTime::Unscaled();
    isChanged = true;
  }

  void SaveIfDue() {
    if (isChanged && FrameTime::Unscaled() - changedAt >= secondsUntilSaved) Save();
  }

  void Save() {
    if (!std::exchange(isChanged, false) || file.empty()) return;
    auto fresh = file;
    fresh += ".new";
    std::error_code error;
    create_directories(file.parent_path(), error);
    std::ofstream out(fresh, std::ios::binary);
    out << Json(texts).Write();
    out.close();
    permissions(fresh, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, error);
    if (out) rename(fresh, file, error);
    if ((!out || error) && !std::exchange(hasFailed, true)) Log::Error("The preferences can't be saved");
  }

  std::filesystem::path file;
  Json::Object texts;

 private:
  bool isChanged = false;
  bool hasFailed = false;
  double changedAt = 0;
};

Store& TheStore() {
  static auto& store = *new Store;
  return store;
}

}  // namespace

void Preferences::Open(std::filesystem::path file) {
  TheStore().Save();
  TheStore().file = std::move(file);
  TheStore().Load();
}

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
