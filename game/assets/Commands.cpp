/*
 * Console commands for developers, set up by one static object at start. A handler gets the text
 * after the command as one string and returns the answer as text; an unknown asset, sound or
 * service ends in std::invalid_argument instead. The answers are ready when the handler returns,
 * except for the download command, which only starts a routine and leaves its outcome to the log.
 */
#include "engine/audio/AudioClip.h"
#include "game/assets/AudioController.h"
#include "game/assets/BundleManager.h"
#include "game/assets/HttpFileRequest.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/FileHelpers.h"
#include "game/base/MainController.h"
#include "game/rules/OuterSite.h"
#include "platform/SimulatedService.h"

namespace {

std::string ListBundles(const std::string& start) {
  std::string text;
  // An empty start fits every name, so the bare command lists all bundles.
  auto wanted = [&start](const BundleItem& item) { return item.Name().starts_with(start); };
  for (auto* item : BundleManager::Instance().GetBundleItemByPredicate(wanted)) {
    text += fmt::format("{}: {}{}, {}, {} assets\n", item->Name(), NameOf(item->State), item->Bundle ? " and open" : "",
                        FileSizeHelper::HumanReadableSize(item->description.size), item->description.addressNames.size());
  }
  return text;
}

template <class T>
bool Load(const std::string& path, std::string& text) {
  // Find comes first, so a type that has nothing under this path is turned down without an attempt
  // to load it. Only a success adds the type's name to the text.
  if (!AssetPlace::Find(path, AssetTypeOf<T>()) || !ResourcesManager::Instance()->TryLoadAsset<T>(path)) return false;
  text += std::string(AssetTypeOf<T>().name) + " ";
  return true;
}

std::string ClearCache(const std::string&) {
  BundleManager::Instance().ClearCache();
  return "the next start fetches all bundles anew";
}

// Whatever the path can be loaded as.
std::string LoadAsset(const std::string& path) {
  std::string text;
  // The single | is needed: || would stop at the first type that loads, and the answer would lack
  // the others. The language doesn't fix the order of the calls, so the names may come in another
  // order.
  bool isThere = Load<SceneObject>(path, text) | Load<Sprite>(path, text) | Load<Material>(path, text) | Load<AudioClip>(path, text) |
                 Load<Json>(path, text);
  if (!isThere) throw std::invalid_argument("there is no asset \"" + path + "\" in an open bundle");
  return text;
}

// Takes the name by value, because the routine goes on after StartFetch and its argument are gone.
Routine Fetch(std::string name) {
  auto roots = OuterSite::Instance().configsData.rootUrls;
  // With the dead host in front and a start index of 0, each round begins with a failure, which
  // exercises the step to the next mirror.
  roots.insert(roots.begin(), "http://127.0.0.1:1/");  // nobody answers there
  auto request = [name](const std::string& root) { return std::make_unique<HttpFileRequest>(root + name); };
  FileDownload::Mirrors mirrors{roots, 0, request};
  // Accepts an answer without network or HTTP error; no hash is compared and nothing is written to
  // the cache.
  auto getData = [](FileDownload& download, const FileRequest& answer) { return download.GetData(answer); };
  FileDownloadHelper<std::string> download(name, 0);
  co_await download.WaitRequest(mirrors, getData);
  // The number counts from one and includes the dead host: with two real hosts, an answer from the
  // first of them reads "host 2 of 3".
  if (download.result)
    Log::Info("{}: {} bytes from host {} of {}", name, download.result->size(), download.CurrentIndex() + 1, roots.size());
}

std::string StartFetch(const std::string& name) {
  MainController::Instance()->Start(Fetch(name));
  return "see the log";
}

std::string PlaySound(const std::string& name) {
  auto type = TryValueNamed<AudioClipType>(name);
  auto audio = AudioController::Instance();
  // An unknown name, a missing controller and a type without clips all come out as null here, and
  // so share one error.
  auto* clips = type && audio ? audio->GetAudioList(*type) : nullptr;
  if (!clips) throw std::invalid_argument("no sound: " + name);
  audio->PlaySoundForced(*type);
  return fmt::format("{}", fmt::join(clips->SoundNames(), ", "));
}

// "services" lists what all were told, "services Browser refusal" chooses an answer.
std::string Services(const std::string& argument) {
  size_t space = argument.find(' ');
  // Without a space nothing is changed and the whole list is returned. "Browser refusal" splits at
  // 7 into "Browser" and "refusal", and the new answer already shows in the list below.
  if (space != argument.npos) {
    auto* service = SimulatedService::Find(argument.substr(0, space));
    if (!service) throw std::invalid_argument("there is no service \"" + argument.substr(0, space) + "\"");
    service->answer = ValueNamed<ServiceAnswer>(argument.substr(space + 1), Path());
  }
  std::string text;
  for (auto* service : SimulatedService::All()) {
    text += fmt::format("{} ({})\n", service->Name(), NameOf(service->answer));
    for (auto& line : service->Record()) text += "  " + line + "\n";
  }
  return text;
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("bundles", "all bundles with state and size, or those that begin so: bundles windows/", ListBundles);
  DeveloperConsole::Register("clearcache", "deletes all downloaded bundles", ClearCache);
  DeveloperConsole::Register("asset", "loads an asset by its path: asset Sprite/Awards/Big/Coins", LoadAsset);
  DeveloperConsole::Register("fetch", "a configuration file, with a first host that is broken: fetch configs.db", StartFetch);
  DeveloperConsole::Register("sound", "one of the clips of a sound: sound LootMoney", PlaySound);
  DeveloperConsole::Register("services", "what the simulated services were told; services NAME success|refusal|late|never", Services);
});
