/*
 * Finds sprites through the provider and packs small bitmaps onto shared pages. Pack tries the
 * pages in turn and opens a new one when none has room. The sprites hold the texture, and a page
 * whose sprites are all gone is dropped when the next small picture is packed.
 */
#include "engine/draw/Pictures.h"

#include <set>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

#include "engine/base/Log.h"

namespace {

Pictures::Provider provider;

// A texture that small pictures share. It lives as long as one of them.
struct Page {
  static constexpr int size = 2048;
  static constexpr int gap = 8;  // outlines and smaller versions of the page reach this far

  // The packer keeps pointers into `nodes` and into `free` itself, so a page must not move; the
  // unique_ptr in Pages sees to that.
  Page() : nodes(size) { stbrp_init_target(&free, size, size, nodes.data(), size); }

  std::shared_ptr<Texture> texture;
  stbrp_context free;
  std::vector<stbrp_node> nodes;
};

std::vector<std::unique_ptr<Page>>& Pages() {
  static auto& pages = *new std::vector<std::unique_ptr<Page>>;
  return pages;
}

bool Place(Page& page, const Bitmap& bitmap, Rect& area) {
  // Half the gap lies on each side: a picture of 100 x 50 asks for 108 x 58, and its pixels begin
  // 4 further in.
  stbrp_rect rect{0, bitmap.width + Page::gap, bitmap.height + Page::gap, 0, 0, 0};
  if (!stbrp_pack_rects(&page.free, &rect, 1)) return false;
  int x = rect.x + Page::gap / 2, y = rect.y + Page::gap / 2;
  area = {float(x), float(y), float(bitmap.width), float(bitmap.height)};
  page.texture->Update(x, y, bitmap);
  return true;
}

}  // namespace

void Pictures::SetProvider(Provider to) { provider = std::move(to); }

std::shared_ptr<const Sprite> Pictures::Find(const std::string& path) {
  if (auto sprite = provider ? provider(path) : nullptr) return sprite;
  static std::set<std::string> reported;
  // Only the message is held back: the provider is asked each time, so a picture that turns up
  // later is still found.
  if (reported.insert(path).second) Log::Error("There is no picture \"{}\"", path);
  return Placeholder();
}

const std::shared_ptr<const Sprite>& Pictures::Placeholder() {
  static auto& sprite =
      *new std::shared_ptr<const Sprite>(Sprite::Whole(Texture::Make(Bitmap::Filled(32, 32, {0.55f, 0.58f, 0.64f, 0.6f})), "placeholder"));
  return sprite;
}

std::shared_ptr<Sprite> Pictures::Pack(const Bitmap& bitmap, std::string name) {
  if (bitmap.width > Page::size / 2 || bitmap.height > Page::size / 2) {
    return std::make_shared<Sprite>(*Sprite::Whole(Texture::Make(bitmap), std::move(name)));
  }
  auto& pages = Pages();
  // A count of 1 means that only the page itself still holds the texture.
  std::erase_if(pages, [](auto& page) { return page->texture.use_count() == 1; });
  auto sprite = std::make_shared<Sprite>();
  sprite->name = std::move(name);
  sprite->size = {bitmap.width, bitmap.height};
  for (auto& page : pages) {
    if (!Place(*page, bitmap, sprite->area)) continue;
    sprite->texture = page->texture;
    return sprite;
  }
  auto& page = *pages.emplace_back(std::make_unique<Page>());
  page.texture = Texture::Make(Bitmap::Filled(Page::size, Page::size, Color::Clear));
  // An empty page has room: at most 1024 and the gap go into 2048.
  Place(page, bitmap, sprite->area);
  sprite->texture = page.texture;
  return sprite;
}
