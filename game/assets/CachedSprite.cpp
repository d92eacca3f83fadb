/*
 * Gets a sprite from a picture cached under its id or else from the web, and stores what it
 * fetched for the next time. LoadSprite starts FindOrFetch, which tries the cached file first and
 * then goes through Fetch, with decoding done on a worker. If no picture can be had, StandIn takes
 * its place, so the callback is called in that case too.
 */
#include "game/assets/CachedSprite.h"

#include "engine/base/Digest.h"
#include "engine/base/Workers.h"
#include "engine/files/Files.h"
#include "engine/web/HttpClient.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"

namespace {

using Picture = std::shared_ptr<Bitmap>;  // null for bytes that are none

// Beside the game.
Result<Picture> Decode(std::function<std::string()> read) {
  // The bytes are also read on the worker, so a slow disk doesn't hold up the game. An exception
  // from reading or decoding becomes null.
  Result<Picture> result;
  auto decode = [read = std::move(read)]() -> Picture {
    try {
      std::string bytes = read();
      return std::make_shared<Bitmap>(Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
    } catch (const std::exception&) {
      return nullptr;
    }
  };
  Workers::Do(std::move(decode), [result](Picture picture) { result.Give(std::move(picture)); });
  return result;
}

RoutineOf<HttpAnswer> Download(std::string url) {
  HttpAnswer answer;
  if (!url.starts_with("http://") && !url.starts_with("https://")) {
    answer.networkError = "no address on the web";
    co_return answer;
  }
  HttpRequest request;
  request.url = std::move(url);
  auto exchange = HttpClient::Send(std::move(request));
  while (!exchange.IsOver() && exchange.DownloadedBytes() <= CachedSprite::greatestSize) co_await NextFrame();
  if (exchange.IsOver()) answer = co_await exchange;
  else exchange.Abort();
  // An exchange can pass the limit and end between two frames, so the size is judged once more
  // after the loop.
  if (exchange.DownloadedBytes() > CachedSprite::greatestSize) answer.networkError = "the picture is too large";
  co_return answer;
}

// A 404 without a network error gives "Finished; StatusCode: 404; Message: Not Found". Status 0
// means that there was none, and it is left out.
std::string StateOf(const HttpAnswer& answer) {
  std::string state = answer.networkError.empty() ? "Finished" : "Error; Exception: " + answer.networkError;
  return answer.status == 0 ? state : state + fmt::format("; StatusCode: {}; Message: {}", answer.status, answer.reason);
}

// Null if it can't be had. The log says why.
RoutineOf<Picture> Fetch(std::string url) {
  auto download = Download(url);
  HttpAnswer answer = co_await std::move(download);
  Picture picture;
  if (answer.IsGood()) {
    auto decoding = Decode([body = std::move(answer.body)] { return body; });
    picture = co_await decoding;
    // Set only so that StateOf can name the reason in the log.
    if (!picture) answer.networkError = "the answer is no picture";
  }
  if (!picture) Logger::LogError(LogType::Network, fmt::format("No texture loaded from {}; State: {}", url, StateOf(answer)));
  co_return picture;
}

// Stored as PNG whatever format came. The outcome of the writing is ignored: the picture is shown
// all the same and fetched again next time.
void Keep(const Bitmap& picture, const std::filesystem::path& path) {
  auto png = picture.EncodePng();
  Files::TryWrite(path, {reinterpret_cast<const char*>(png.data()), png.size()});
}

// Works on a copy, since the sprite may be shared with others that must keep its name.
LoadableSprite::SpritePtr Named(const Sprite& sprite, const std::string& name) {
  auto named = std::make_shared<Sprite>(sprite);
  named->name = name;
  return named;
}

// Anything but a plain name is replaced by its digest, so that no id can lead to another file.
std::string FileNameOf(const std::string& id) {
  // "hero_7" becomes "hero_7.png", while "a/b" becomes the 40 hex digits of its SHA-1 and ".png".
  // The test for 128 keeps letters of the current locale from counting as plain.
  bool isPlain = !id.empty() && id.size() <= 64 && std::ranges::all_of(id, [](unsigned char sign) {
    return sign < 128 && (std::isalnum(sign) || sign == '-' || sign == '_');
  });
  return (isPlain ? id : Digest::Hex(Digest::Sha1(id))) + ".png";
}

}  // namespace

CachedSprite::CachedSprite(SpriteCacheType cacheType, std::string cacheId, std::string url, std::string spriteName,
                           std::string missingSpritePath)
    : cacheType(cacheType),
      cacheId(std::move(cacheId)),
      url(std::move(url)),
      spriteName(std::move(spriteName)),
      missingSpritePath(std::move(missingSpritePath)) {}

std::filesystem::path CachedSprite::GetCachePath() const { return SpriteCache::GetDirPath(cacheType) / FileNameOf(cacheId); }

void CachedSprite::LoadSprite(Handler callback) {
  // The routine holds a shared pointer, so the object lives until the callback even if the caller
  // lets go of it. It therefore has to be owned by a shared_ptr already.
  MainController::Instance()->Start(FindOrFetch(std::static_pointer_cast<CachedSprite>(shared_from_this()), std::move(callback)));
}

Routine CachedSprite::FindOrFetch(std::shared_ptr<CachedSprite> picture, Handler callback) {
  auto path = picture->GetCachePath();
  Picture bitmap;
  if (std::filesystem::exists(path) && !picture->IsExpired(path)) {
    auto read = Decode([path] { return Files::Read(path).value_or(""); });
    bitmap = co_await read;
  }
  // A cached file that is missing, expired or not decodable ends up here, and a good download
  // overwrites it.
  if (!bitmap) {
    auto fetching = Fetch(picture->url);
    bitmap = co_await std::move(fetching);
    if (bitmap) Keep(*bitmap, path);
  }

  // Set before the callback, so that the listener can already ask for it.
  picture->isMissingSpriteLoaded = !bitmap;
  SpritePtr loaded = bitmap ? ::Sprite::Whole(Texture::Make(std::move(*bitmap))) : picture->StandIn();
  if (loaded && !picture->spriteName.empty()) loaded = Named(*loaded, picture->spriteName);
  callback(std::move(loaded));
}

LoadableSprite::SpritePtr CachedSprite::StandIn() const {
  return missingSpritePath.empty() ? ::Sprite::Whole(Texture::White()) : LoadSpriteAsset(missingSpritePath);
}
