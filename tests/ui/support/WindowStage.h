#pragma once
#include "app/parts/RegisterAll.h"
#include "engine/audio/Audio.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Template.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "tests/city/support/Town.h"

// The interface of the game with its real windows, before a player who has a small town and no city on the screen.
//
//   auto& window = Open<EnergyWindow>({&energy});
//   Tap(window, "Content/Buy");
class WindowStage : public Town {
 protected:
  explicit WindowStage(const std::string& profileFile = "tests/city/profile.json") : Town(profileFile) {
    static bool isReady = [] {
      RegisterAll();
      Input::Start();
      EventSystem::Start();
      Audio::Open(true);  // nobody listens
      BuiltInResources::Open();
      Localization::Start();
      return true;
    }();
    (void)isReady;
    OpenBundles();
    auto& object = World::Add("Interface");
    object.Add<ResourcesManager>();
    auto scene = TemplateLoader::Load("Scenes/MainScene", Templates::source);  // the city's camera goes with it
    for (auto* part : {"AudioController", "UI"}) scene->Child(part)->CloneInto(&object);
    ui = &object;
    UIController::Instance()->Init();
  }
  ~WindowStage() override {
    ui->DestroyNow();
    Frame::Step(0);
    BundleManager::Instance().Dispose();
  }

  static WindowManager& Windows() { return UIController::Instance()->WindowManager(); }

  // Opens it and lets it come to rest.
  template <class Window>
  Window& Open(typename Window::Data data) {
    Windows().Open<Window>(std::move(data));
    return Opened<Window>();
  }
  template <class Window>
  Window& Open() {
    Windows().Open<Window>();
    return Opened<Window>();
  }
  template <class Window>
  Window& Opened() {
    Run(1);
    auto* window = dynamic_cast<Window*>(Windows().CurrentWindow());
    return window ? *window : throw std::logic_error("the window on top is another one");
  }

  // A finger on an element of a window, by the last part of its path.
  void Tap(const Component& window, const std::string& path) {
    auto all = window.Object().FindAllInChildren<RectTransform>();
    auto isMeant = [&](RectTransform* element) {
      return element->Object().IsActiveInTree() && Utils::GetPath(element->Object()).ends_with("/" + path);
    };
    auto found = std::ranges::find_if(all, isMeant);
    if (found == all.end()) throw std::logic_error(window.Name() + " shows no " + path);
    Vector2 point = (*found)->ToScreen((*found)->LocalRect().Center());
    Input::TouchDown(0, point);
    Run(0.1);
    Input::TouchUp(0, point);
    Run(0.5);
  }

 private:
  static void OpenBundles() {
    BundlesAssetsMap map;
    std::map<std::string, std::shared_ptr<AssetBundle>> files;
    for (std::string name : {"windows/common.ubndl", "icons/common.ubndl", "characters/big.ubndl"}) {
      files[name] = std::make_shared<AssetBundle>(Bundle::Open("build/content/bundles/android/" + name));
      BundleDescr description;
      description.name = name;
      description.addressNames = files[name]->File()->Names();
      map.bundleDescrs.push_back(description);
    }
    BundleManager::Instance().Dispose();  // a test before may have played the whole game
    BundleManager::Instance().Register(map);
    for (auto& [name, file] : files) BundleManager::Instance().FindBundleItem(name)->Bundle = file;
  }

  SceneObject* ui = nullptr;
};
