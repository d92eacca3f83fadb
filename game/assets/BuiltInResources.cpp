#include "game/assets/BuiltInResources.h"

#include "engine/draw/Pictures.h"
#include "engine/draw/SpriteFile.h"
#include "engine/files/Bundle.h"
#include "engine/files/Files.h"
#include "engine/scene/Template.h"

namespace {

std::unique_ptr<Bundle> bundle;

Bitmap DecodePage(const std::string& address) {
  std::string_view file = bundle->Find(address);
  return Bitmap::Decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
}

std::shared_ptr<Texture> PageAt(const std::string& address) {
  static auto& pages = *new std::map<std::string, std::weak_ptr<Texture>>;
  auto page = pages[address].lock();
  if (!page) pages[address] = page = Texture::Make(DecodePage(address), [address] { return DecodePage(address); });
  return page;
}

}  // namespace

void BuiltInResources::Open(const std::string& file) {
  auto bytes = Files::Read(file);
  if (!bytes) throw std::runtime_error(file + " is missing: the program was not built whole");
  bundle = std::make_unique<Bundle>(std::move(*bytes));
  Templates::source = FindTemplate;
  Pictures::SetProvider(FindSprite);
}

std::string_view BuiltInResources::Find(const std::string& name) {
  std::string address = "assets/resources/" + name;
  std::ranges::transform(address, address.begin(), [](unsigned char c) { return std::tolower(c); });
  return bundle ? bundle->Find(address) : std::string_view();
}

std::optional<Json> BuiltInResources::FindTemplate(const std::string& path) {
  auto text = Find(path + ".prefab");
  return text.empty() ? std::nullopt : std::optional(Json::Parse(text));
}

std::shared_ptr<const Sprite> BuiltInResources::FindSprite(const std::string& path) {
  auto text = Find(path + ".png");
  if (text.empty()) return nullptr;
  SpriteFile file;
  ReadJson(Json::Parse(text), file);
  auto sprite = std::make_shared<Sprite>();
  *sprite = {path, PageAt(file.page), nullptr, file.area, file.size, file.pivot, file.border};
  return sprite;
}
