/*
 * Takes loads from a waiting list, decodes them on workers and finishes them in the game's thread.
 * Start queues a load, StartNext picks those that may run, and Run notes what is missing, sends
 * Decode away and handles its answer. The lists and the bundles' memory are touched only in the
 * game's thread, which is why Decode works from notes made beforehand.
 */
#include "game/assets/AssetLoads.h"

#include <algorithm>

#include "engine/base/Workers.h"
#include "game/base/Report.h"

AssetLoadRequest AssetLoads::Start(AssetPlace place, std::string path, const AssetType& type) {
  // This must precede the next line, which moves `place` away.
  auto pages = type.finish ? place.Pages() : std::set<AssetPlace>();  // texts, sounds and the like need none
  auto load = std::make_shared<Load>(Load{std::move(place), AssetLoadRequest(std::move(path), type), std::move(pages)});
  // The load owns the request, and the request keeps this function; a strong pointer would make a
  // cycle.
  load->request.PassPriorityTo([weak = std::weak_ptr(load)](Priority priority) {
    if (auto load = weak.lock()) load->priority = priority;
  });
  waiting.push_back(load);
  StartNext();
  return load->request;
}

bool AssetLoads::IsInMemory(const AssetPlace& page) { return page.bundle->Find(page.address, AssetTypeOf<Texture>()) != nullptr; }

bool AssetLoads::IsBeingDecoded(const AssetPlace& page) {
  return std::ranges::any_of(running, [&](auto& load) { return std::ranges::count(load->decoding, page) > 0; });
}

// Those that have all their pages wait for nobody. Of the others only a few decode at a time.
bool AssetLoads::CanStart(const Load& load) {
  constexpr ptrdiff_t atATime[] = {1, 2, 4};
  // This also holds for a load without pages, so such loads are not limited in number.
  if (std::ranges::all_of(load.pages, IsInMemory)) return true;
  auto decoding = std::ranges::count_if(running, [](auto& other) { return !other->decoding.empty(); });
  // The limit counts loads, not pages: 1, 2 or 4 for Low, Normal or High. A load whose missing
  // page is already being decoded waits, so that the work isn't done twice.
  return decoding < atATime[int(backgroundLoadingPriority)] && std::ranges::none_of(load.pages, IsBeingDecoded);
}

void AssetLoads::StartNext() {
  while (true) {
    auto next = waiting.end();
    for (auto load = waiting.begin(); load != waiting.end(); ++load) {
      // The strict comparison lets the earliest win among equals. An urgent load that can't start
      // yet doesn't hold up the others.
      bool isMoreUrgent = next == waiting.end() || (*load)->priority > (*next)->priority;
      if (isMoreUrgent && CanStart(**load)) next = load;
    }
    if (next == waiting.end()) return;
    auto load = *next;
    waiting.erase(next);
    running.push_back(load);
    Run(std::move(load));
  }
}

void AssetLoads::Run(std::shared_ptr<Load> load) {
  std::ranges::copy_if(load->pages, std::back_inserter(load->decoding), std::not_fn(IsInMemory));
  // Besides sparing the decoding, this hold keeps UnloadUnused from dropping the asset meanwhile.
  load->known = load->place.bundle->Find(load->place.address, load->request.Type());
  // The answer keeps the load, so that it ends in the game's thread.
  Workers::Do([&load = *load] { return Decode(load); },
              [load](Decoded decoded) {
                // The load leaves `running` to free its place, and its pages are finished before
                // StartNext looks for them. Handlers run last, when the lists are in order again.
                std::erase(running, load);
                auto asset = Finish(*load, std::move(decoded));
                StartNext();
                load->request.Complete(std::move(asset));
              });
}

// What can't be decoded stays null, and is tried and reported once more in the game's thread.
AssetLoads::Decoded AssetLoads::Decode(const Load& load) {
  Decoded decoded;
  auto decode = [&decoded](const AssetPlace& place, const AssetType& type) {
    // The slot is added before decoding, so a failure leaves a null and the indices still match
    // `decoding`.
    auto& asset = decoded.emplace_back();
    try {
      if (type.Fits(place.address)) asset = type.decode(place.address, place.bundle->File()->Find(place.address));
    } catch (const std::exception&) {
    }
  };
  auto& texture = AssetTypeOf<Texture>();
  for (auto& page : load.decoding) decode(page, texture);
  if (load.known || &load.request.Type() == &texture) decoded.emplace_back();  // a texture is its own page
  else decode(load.place, load.request.Type());
  return decoded;
}

std::shared_ptr<void> AssetLoads::Finish(const Load& load, Decoded decoded) {
  auto finish = [](const AssetPlace& place, const AssetType& type, std::shared_ptr<void> decoded) {
    return decoded ? place.bundle->Finish(place.address, type, std::move(decoded)) : place.bundle->Load(place.address, type);
  };
  try {
    // Pages go first, so that the asset finds them in memory. For a sprite with one missing page,
    // `decoded` holds two entries: the page, then the sprite.
    for (size_t i = 0; i < load.decoding.size(); ++i) finish(load.decoding[i], AssetTypeOf<Texture>(), decoded[i]);
    return finish(load.place, load.request.Type(), decoded.back());
  } catch (const std::exception& error) {
    Report::Error(fmt::format("AssetLoads: \"{}\" can't be read: {}", load.request.Path(), error.what()));
    return nullptr;
  }
}
