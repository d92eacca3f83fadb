/*
 * Takes bundles from registration through preparation and loading to clearing the disk cache,
 * using a temporary folder, a local server and downloads answered by hand. The fixture gathers
 * each log line that is not Info in errors, so a test can demand silence or look for a certain
 * complaint. Loads that are not answered at once move on with the frames, which is why the tests
 * step them through PlayUntil. The manager is one for the whole process, so the fixture disposes
 * of it after each test; a test that downloads sets the site's data itself, before it loads.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Workers.h"
#include "engine/draw/Sprite.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/assets/SpriteCache.h"
#include "game/rules/OuterSite.h"
#include "tests/engine/web/support/RawServer.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

BundleManager& Manager() { return BundleManager::Instance(); }

// The needs are entered as both the direct and the full dependencies, so a chain longer than one
// link has to be spelled out by the caller. The hash stays unset; tests in which bundles are read
// from disk or server fill it in.
BundleDescr Describe(const std::string& name, std::vector<std::string> assets, std::vector<std::string> needs = {}) {
  BundleDescr bundle;
  bundle.name = name;
  bundle.addressNames = std::move(assets);
  bundle.directDeps = bundle.allDeps = std::move(needs);
  return bundle;
}

// Each lasts until the test gives its answer.
struct HeldDownloads : Living {
  // A name enters the map as soon as its preparation begins, so the size tells how many have
  // started.
  std::map<std::string, Result<int>> downloads;

  // The routine waits on its own copy of the result, and Give on the entry in the map wakes it,
  // since both stand for one answer.
  Routine Prepare(Ref<BundleItem> item) {
    Result<int> download = downloads[item->Name()];
    co_await download;
  }
};

class Assets : public testing::Test, public Living {
 protected:
  Assets() {
    AppFolders::Use(disk);
    // Warnings are kept as well as errors, so an empty string at the end of a test means that
    // neither was logged.
    Log::OnLine().On(this, [this](const LogLine& line) {
      if (line.kind != LogKind::Info) errors += line.text + "\n";
    });
    AssetPlace::ServeEngine();
  }
  // The manager and the objects go first, and only then the folder from which they read.
  ~Assets() override {
    Manager().Dispose();
    root.DestroyNow();
    Frame::Step(0);
    AppFolders::Use("");
    std::filesystem::remove_all(disk);
  }

  // Puts the contents straight into the item, so that loading needs no download. The name must
  // have been registered before, since the item found is used at once.
  static void Open(const std::string& name, std::vector<Bundle::Asset> assets) {
    Manager().FindBundleItem(name)->Bundle = std::make_shared<AssetBundle>(std::make_shared<Bundle>(Bundle::Write(assets)));
  }

  // Sleeps a millisecond between frames so that other threads get on with their work. It gives up
  // after 5000 rounds, at least five real seconds, and fails the test instead of hanging. The
  // condition is asked once more at the end, so it must bear being repeated.
  template <class IsOver>
  static void PlayUntil(IsOver isOver) {
    for (int i = 0; i < 5000 && !isOver(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Frame::Step(0.001);
    }
    EXPECT_TRUE(isOver());
  }

  // Plays a new start of the program: Dispose drops what the manager held in memory, while the
  // folder on disk stays and can answer a second start. An asset that could not be loaded comes
  // back as an empty text. The host of the routine has to live until the start is over.
  std::string StartAndLoad(const std::string& path) {
    Manager().Dispose();
    RoutineHost routines;
    auto init = routines.Start(Manager().InitResources([&](const std::string& why) { errors += why; }));
    PlayUntil([&] { return init.IsOver(); });
    auto text = resources.LoadAssetAsync<std::string>(path);
    PlayUntil([&] { return text.IsOver(); });
    return text.Get() ? *text.Get() : "";
  }

  // The process id keeps runs that go on side by side out of each other's folders.
  std::filesystem::path disk = std::filesystem::temp_directory_path() / ("brimstead_assets_" + std::to_string(getpid()));
  // Has to stay ahead of resources, whose initialiser already adds a component to it.
  SceneObject& root = World::Add("root");
  ResourcesManager& resources = root.Add<ResourcesManager>();
  std::string errors;
};

TEST_F(Assets, KeysLeadToWhatTheyStandForAlone) {
  Manager().Register({{Describe("icons/common.ubndl", {"assets/resources/sprite/icons/x.png", "assets/resources/sprite/icons/both.png",
                                                       "assets/resources/sprite/icons/both.prefab"}),
                       Describe("windows/shop.ubndl", {"assets/resources/windows/shop/shop.prefab", "assets/resources/windows/twice.json"}),
                       Describe("windows/bank.ubndl", {"assets/resources/windows/twice.json"})}});
  struct Case {
    const char* name;
    const char* address;  // empty: several assets
    const char* bundle;   // null: several bundles
  };
  // A key may be the full address or leave out the leading folders and the extension, and its case
  // does not matter. A folder leads to the file that bears its own name, as windows/shop does to
  // shop.prefab. Two files that differ only in extension leave the address open but not the
  // bundle; twice.json lies in two bundles, so there even the bundle stays open.
  for (auto [name, address, bundle] : {
           Case{"Sprite/Icons/X", "assets/resources/sprite/icons/x.png", "icons/common.ubndl"},
           {"Assets/Resources/Sprite/Icons/x.png", "assets/resources/sprite/icons/x.png", "icons/common.ubndl"},
           {"sprite/icons", "", "icons/common.ubndl"},
           {"sprite/icons/both", "", "icons/common.ubndl"},
           {"windows/shop", "assets/resources/windows/shop/shop.prefab", "windows/shop.ubndl"},
           {"windows/twice", "", nullptr},
           {"windows", "", nullptr},
       }) {
    auto* asset = Manager().FindAssetItem(name);
    ASSERT_TRUE(asset) << name;
    EXPECT_EQ(asset->AddressName, address) << name;
    EXPECT_EQ(asset->BundleItem ? asset->BundleItem->Name() : "", bundle ? bundle : "") << name;
  }
  EXPECT_FALSE(Manager().FindAssetItem("sprite/icons/y"));
  // A bundle may not need one that nobody has described.
  EXPECT_THROW(Manager().Register({{Describe("a", {}, {"nowhere"})}}), DataError);
}

TEST_F(Assets, BundlesArePreparedAFewAtATimeInOrder) {
  HeldDownloads web;
  auto& downloads = web.downloads;
  BundlePreparer preparer([&web](Ref<BundleItem> item) { return web.Prepare(item); });
  preparer.Init({.maxParallels = 2});
  BundleItem a(Describe("a", {})), b(Describe("b", {})), c(Describe("c", {}));
  std::vector<size_t> left;
  // The second b joins the first, so three bundles are counted and not four.
  for (auto* item : {&a, &b, &b, &c}) preparer.EnqueuePrepareBundle(*item);
  preparer.WaitWithProgress([&](size_t count) { left.push_back(count); });
  EXPECT_EQ(downloads.size(), 2u);
  // Two places are taken by a and b. When b ends before a, its place goes to c at once, within the
  // call to Give, which is why the map then holds three names.
  downloads["b"].Give(1);
  EXPECT_EQ(downloads.size(), 3u);
  downloads["a"].Give(1);
  EXPECT_FALSE(preparer.IsOver());
  downloads["c"].Give(1);
  EXPECT_TRUE(preparer.IsOver());
  EXPECT_THAT(left, ElementsAre(3, 2, 1, 0));
}

TEST_F(Assets, WhoeverHearsOfABundleMayCallTheOthersOff) {
  HeldDownloads web;
  BundlePreparer preparer([&web](Ref<BundleItem> item) { return web.Prepare(item); });
  preparer.Init({.maxParallels = 1});
  BundleItem a(Describe("a", {})), b(Describe("b", {})), c(Describe("c", {}));
  // This runs while the preparer is still announcing a. It empties the queue, in which c already
  // waits, and fills it anew, so the preparer must not go on with what it knew before the call.
  a.OnSelfPrepared.push_back([&] {
    preparer.Clear();
    for (auto* item : {&b, &c}) preparer.EnqueuePrepareBundle(*item);
  });
  for (auto* item : {&a, &c}) preparer.EnqueuePrepareBundle(*item);
  // Each bundle is answered only after the preparer has been seen still at work, so neither b nor
  // c may be lost to the Clear, and c's answer ends it.
  for (auto name : {"a", "b", "c"}) {
    EXPECT_FALSE(preparer.IsOver());
    web.downloads[name].Give(1);
  }
  EXPECT_TRUE(preparer.IsOver());
}

TEST_F(Assets, BundlesAreFetchedOnceAndOnlyAsTheMapDescribesThem) {
  std::map<std::string, std::string> files{{"base", Bundle::Write({{"assets/resources/base.json", "1"}})},
                                           {"top", Bundle::Write({{"assets/resources/top.json", "2"}})}};
  std::vector<BundleDescr> bundles{Describe("base", {"assets/resources/base.json"}),
                                   Describe("top", {"assets/resources/top.json"}, {"base"}),
                                   Describe("forged", {"assets/resources/forged.json"})};
  // Nothing has been written for forged yet, so its digest does not fit the bundle it gets on the
  // next line. The other two match.
  for (auto& bundle : bundles) bundle.hash = Bundle::HashOf(files[bundle.name]);
  files["forged"] = Bundle::Write({{"assets/resources/forged.json", "evil"}});
  files["boot/assetsmap.ubndl"] = Bundle::Write({{BundlesAssetsMap::Address, WriteJson(BundlesAssetsMap{bundles}).Write()}});
  std::string asked;
  RawServer host([&](int connection, const std::string& request) {
    std::string name = request.substr(13, request.find(" HTTP") - 13);  // after "GET /android/"
    // The order of the requests is kept too, to show that the map comes first and base before top,
    // which needs it.
    asked += name + " ";
    RawServer::Say(connection, "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(files[name].size()) +
                                   "\r\n\r\n" + files[name]);
  });
  // With one download at a time the order in asked is certain, and few retries with a short pause
  // let the forged bundle fail quickly.
  OuterSite::Instance().bundlesData = {
      .bundlesVersion = 7, .rootUrls = {host.Url()}, .maxParallels = 1, .retryCount = 1, .retryTimeout = 0.01f};

  auto start = [&] { return StartAndLoad("top"); };
  EXPECT_EQ(start(), "2");
  EXPECT_EQ(asked, "boot/assetsmap.ubndl base top ");
  EXPECT_EQ(start(), "2");
  EXPECT_EQ(asked, "boot/assetsmap.ubndl base top ");  // a second start downloads nothing
  EXPECT_EQ(errors, "");

  // The digest in the map decides: a bundle that arrives whole but differs from it yields no asset
  // and a line in the log.
  auto forged = resources.LoadAssetAsync<std::string>("forged");
  PlayUntil([&] { return forged.IsOver(); });
  EXPECT_EQ(forged.Get(), nullptr);
  EXPECT_THAT(errors, HasSubstr("another digest"));

  // A new version takes the place of the old one.
  auto old = BundleCache::Folder() / "top" / Bundle::HashOf(files["top"]);
  EXPECT_TRUE(exists(old));
  files["top"] = Bundle::Write({{"assets/resources/top.json", "3"}});
  // Index 1 is top. A new digest alone would go unnoticed, since the map is itself cached by its
  // version; so bundlesVersion has to rise as well.
  bundles[1].hash = Bundle::HashOf(files["top"]);
  files["boot/assetsmap.ubndl"] = Bundle::Write({{BundlesAssetsMap::Address, WriteJson(BundlesAssetsMap{bundles}).Write()}});
  OuterSite::Instance().bundlesData.bundlesVersion = 8;
  EXPECT_EQ(start(), "3");
  EXPECT_FALSE(exists(old));

  files["boot/assetsmap.ubndl"] = Bundle::Write({{BundlesAssetsMap::Address, "{"}});
  OuterSite::Instance().bundlesData.bundlesVersion = 9;
  // The complaint about the forged bundle is still in there.
  errors.clear();
  start();
  EXPECT_THAT(errors, HasSubstr("wrong bundles"));
  // A map that cannot be read must not stay in the cache, or later starts with version 9 would
  // open the same broken one.
  EXPECT_EQ(BundleCache::Open(BundleManager::AssetsMapName, BundleCache::HashOfVersion(9)), nullptr);
}

TEST_F(Assets, APictureTakesItsPageAlong) {
  auto page = Bitmap::Filled(8, 8, Color::White).EncodePng();
  AssetBundle bundle(std::make_shared<Bundle>(
      Bundle::Write({{"assets/resources/page.png", {page.begin(), page.end()}},
                     {"assets/resources/shield.png", R"({"page": "assets/resources/page.png", "area": [0, 0, 8, 8], "size": [4, 4]})"}})));
  // The sprite itself is gone after this statement, so it is the bundle that keeps the texture
  // alive until UnloadUnused. Only the shield was asked for; its page came along.
  std::weak_ptr texture = bundle.Load<Sprite>("assets/resources/shield.png")->texture;
  EXPECT_FALSE(texture.expired());
  bundle.UnloadUnused();
  EXPECT_TRUE(texture.expired());
}

TEST_F(Assets, DevelopersSeeTheirOwnBundlesAsTheyStand) {
  auto own = disk / "own";
  Files::Write(AppFolders::Settings() / "settings.json", R"({"localBundles": ")" + own.string() + R"("})");
  Settings::Reload();
  auto top = Describe("top", {"assets/resources/top.json"});
  // The digest is wrong on purpose: bundles from the developer's own folder are taken although
  // they do not match the map.
  top.hash = Bundle::HashOf("an older one");
  auto map = Bundle::Write({{BundlesAssetsMap::Address, WriteJson(BundlesAssetsMap{{top}}).Write()}});
  Files::Write(own / "android/boot/assetsmap.ubndl", map);
  // The file changes between the two starts while the map stays the same, so the second start must
  // read the folder again and not a cached copy.
  for (std::string text : {"1", "2"}) {
    Files::Write(own / "android/top", Bundle::Write({{"assets/resources/top.json", text}}));
    EXPECT_EQ(StartAndLoad("top"), text);
  }
  EXPECT_EQ(errors, "");
  // The fixture does not undo settings, so the test does, or later ones would go on looking into
  // this folder.
  Files::Write(AppFolders::Settings() / "settings.json", "{}");
  Settings::Reload();
}

TEST_F(Assets, LoadsOfOnePathAreSharedAndAnswerInOrder) {
  Manager().Register({{Describe("data.ubndl", {"assets/resources/data/table.json"})}});
  Open("data.ubndl", {{"assets/resources/data/table.json", "[1, 2]"}});
  std::string heard;
  // Both requests share one load, and the listeners are answered in the order in which they asked,
  // though the second has the higher priority.
  auto first = resources.LoadAssetAsync<std::string>(
      std::string("data/table"), {this, [&](const Asset<std::string>& text) { heard += "first " + *text + ";"; }}, false, Priority::Low);
  auto second = resources.LoadAssetAsync<std::string>(
      std::string("data/table"), {this, [&](const Asset<std::string>& text) { heard += "second " + *text + ";"; }}, false, Priority::High);
  // Another type under the same path is a request of its own, with its own asset.
  auto other = resources.LoadAssetAsync<Json>(std::string("data/table"));
  EXPECT_FALSE(first.IsOver());
  PlayUntil([&] { return first.IsOver() && other.IsOver(); });
  EXPECT_EQ(heard, "first [1, 2];second [1, 2];");
  EXPECT_EQ(first.Get(), second.Get());
  EXPECT_EQ(other.Get()->Write(), "[1,2]");

  // What is cached under a fixed path stays; under a computed one only as long as somebody holds it.
  std::weak_ptr text = resources.TryLoadAsset<std::string>("Data/Table", true);
  std::weak_ptr table = resources.TryLoadAsset<Json>(std::string("data/table"), true);
  // The handles hold their assets, so they have to let go before unloading can show what the cache
  // alone keeps.
  first = second = {};
  other = {};
  Manager().UnloadUnusedAssets();
  EXPECT_FALSE(text.expired());
  EXPECT_TRUE(table.expired());
  heard.clear();
  // What is cached is answered before the call returns; no frame is stepped here.
  resources.LoadAssetAsync<std::string>("Data/Table", {this, [&](const Asset<std::string>&) { heard += "at once"; }});
  EXPECT_EQ(heard, "at once");

  EXPECT_EQ(errors, "");
  // The Try forms answer null for a path that does not exist or a type that the asset cannot
  // become; the others throw.
  EXPECT_EQ(resources.TryLoadAsset<std::string>("data/none"), nullptr);
  EXPECT_EQ(resources.TryLoadAsset<SceneObject>("data/table"), nullptr);
  EXPECT_THROW(resources.LoadAsset<std::string>("data/none"), IOException);
  EXPECT_THROW(resources.InstantiateTemplate("data/none", nullptr), IOException);
}

TEST_F(Assets, AFaultyListenerTakesNothingFromTheOthers) {
  Manager().Register({{Describe("data.ubndl", {"assets/resources/a.json"})}});
  Open("data.ubndl", {{"assets/resources/a.json", "1"}});
  // This listener asked first and is heard first. Its exception has to end in the log and must not
  // keep the second request from its answer.
  resources.LoadAssetAsync<Json>("a", {this, [](const Asset<Json>&) { throw std::runtime_error("no room for it"); }});
  auto second = resources.LoadAssetAsync<Json>("a");
  PlayUntil([&] { return second.IsOver(); });
  EXPECT_THAT(errors, HasSubstr("no room for it"));
}

TEST_F(Assets, ACopyForAParentThatIsGoneIsNotMade) {
  Manager().Register({{Describe("windows.ubndl", {"assets/resources/row.prefab"})}});
  Open("windows.ubndl", {{"assets/resources/row.prefab", R"({"children": [{"name": "Title"}]})"}});
  int calls = 0;
  auto& list = root.AddChild("list");
  auto& gone = root.AddChild("gone");
  auto count = [&](SceneObject*) { ++calls; };
  auto request = resources.TryInstantiateTemplateAsync("row", &gone, {this, count});
  // No parent at all is treated like one that is gone.
  resources.TryInstantiateTemplateAsync("row", nullptr, {this, count});
  gone.DestroyNow();
  PlayUntil([&] { return request.IsOver(); });
  EXPECT_EQ(calls, 0);

  request = resources.TryInstantiateTemplateAsync("row", &list, {this, count});
  PlayUntil([&] { return request.IsOver(); });
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(list.Children().size(), 1u);
  EXPECT_TRUE(list.Children()[0]->Child("Title"));
}

TEST_F(Assets, ACancelledPreparationAnswersThoseWhoWait) {
  // Nothing is expected to listen there, and the retries keep the preparation going until it is
  // cancelled.
  OuterSite::Instance().bundlesData = {.rootUrls = {"http://127.0.0.1:1/"}, .retryCount = 5};
  Manager().Register({{Describe("far.ubndl", {"assets/resources/far.json"})}});
  auto request = resources.LoadAssetAsync<std::string>("far");
  Frame::Step(0.1);
  EXPECT_FALSE(request.IsOver());
  // The answer, a null asset, must come within this call, without another frame.
  Manager().CancelPreparations();
  EXPECT_TRUE(request.IsOver());
  EXPECT_EQ(request.Get(), nullptr);
  EXPECT_TRUE(Manager().Preparer().IsOver());
}

// Or the strip that shows the progress would wait for it for ever.
TEST_F(Assets, OnlyWhatIsNotYetThereIsAnnounced) {
  auto& progressor = root.Add<HaulProgressor>();
  Manager().Register({{Describe("base", {}), Describe("top", {}, {"base"})}});
  // Even without assets base now counts as there, so of the two only top is announced.
  Open("base", {});
  Manager().PreorderPrepareBundle("top");
  EXPECT_TRUE(progressor.IsPreordered("top"));
  EXPECT_FALSE(progressor.IsPreordered("base"));
}

TEST_F(Assets, PicturesOfPlayersExpireAfterADay) {
  // Sets back the time of the file, since age is judged by when it was last written.
  auto touch = [](const char* name, std::chrono::hours age) {
    auto file = *SpriteCache::GetFilePath(SpriteCacheType::Avatars, name);
    Files::Write(file, "x");
    last_write_time(file, std::filesystem::file_time_type::clock::now() - age);
    return file;
  };
  auto young = touch("young", std::chrono::hours(23)), old = touch("old", std::chrono::hours(25));
  SpriteCache::DeleteExpiredByTime(SpriteCacheType::Avatars);
  EXPECT_TRUE(exists(young));
  EXPECT_FALSE(exists(old));
  // A name that would lead out of the cache's folder gets no path.
  EXPECT_FALSE(SpriteCache::GetFilePath(SpriteCacheType::News, "../../preferences.json"));
}

}  // namespace
