/*
 * Gives this installation a lasting random id and answers a few questions about the system through
 * SDL. The id is read from a file in the data folder, or made if none can be read there, and then
 * held in memory until that folder changes. Reading it also writes the file again when one of its
 * two copies is gone. What only a phone could tell comes from a simulated service.
 */
#include "platform/Device.h"

#include <SDL.h>
#include <openssl/rand.h>

#include <stdexcept>

#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/files/AppFolders.h"
#include "engine/files/KeptFile.h"
#include "platform/SimulatedService.h"

namespace {

// The 16 bytes of MakeId make 32 hex digits, so any other length is refused, and so are capital
// letters.
bool IsId(const std::string& text) { return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos; }

std::string MakeId() {
  unsigned char bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("this machine offers no chance to make an id from");
  return Digest::Hex({reinterpret_cast<char*>(bytes), sizeof bytes});
}

std::filesystem::path IdFile() { return AppFolders::Data() / "device"; }

// Without it the city would lie on the disk under a name that nobody knows, so there are two copies from the first day on.
void Keep(const std::string& id) {
  try {
    // One missing copy is enough to write both again.
    if (exists(IdFile()) && exists(KeptFile::Before(IdFile()))) return;
    for (int copy = 0; copy < 2; ++copy) KeptFile::Write(IdFile(), id);
  } catch (const std::exception&) {
    // The failure goes no further, since the id still serves for this run from memory.
    Log::Error("The device's id can't be kept: the next start may begin a new game");
  }
}

std::string ReadOrMakeId() {
  std::string id;
  bool isKnown = KeptFile::Read(IdFile(), [&id](const std::string& text) {
    // Thrown before the assignment, so a text that is no id never gets into it.
    if (!IsId(text)) throw std::runtime_error("it holds no id");
    id = text;
  });
  if (!isKnown) id = MakeId();
  Keep(id);
  return id;
}

}  // namespace

const std::string& Device::Id() {
  static std::string id;
  static std::filesystem::path keptIn;  // a script may play several devices
  if (id.empty() || keptIn != AppFolders::Data()) id = ReadOrMakeId();
  // Set only when the id is there: if making one throws, the next call tries again instead of
  // handing out the id of the former folder.
  keptIn = AppFolders::Data();
  return id;
}

void Device::KeepId() { Keep(Id()); }

std::string Device::ShortId() { return Id().substr(0, 6) + "..."; }

std::string Device::Model() { return SDL_GetPlatform(); }

std::string Device::Language() {
  SDL_Locale* preferred = SDL_GetPreferredLocales();
  std::string language = preferred && preferred->language ? preferred->language : "";
  if (!language.empty() && preferred->country) language += std::string("_") + preferred->country;
  // The strings lie inside the list, so it is freed only after they have been copied.
  SDL_free(preferred);
  return language;
}

int Device::MemoryMegabytes() { return SDL_GetSystemRAM(); }

void Device::KeepScreenOn(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

namespace {

class SimulatedSystemInfo : public SystemInfo, public SimulatedService {
 public:
  SimulatedSystemInfo() : SimulatedService("SystemInfo") {}

  bool IsGooglePlayServicesAvailable() override {
    Note("asked for the play services");
    // There is no way to wait here, so a late answer counts as a no, just as a refusal does.
    return answer == ServiceAnswer::Success;
  }
  int GetApiLevel() override {
    Note("asked for the API level");
    return 33;
  }
};

}  // namespace

SystemInfo& SystemInfo::Instance() {
  static auto& instance = *new SimulatedSystemInfo;
  return instance;
}
