#pragma once
#include "engine/base/Callback.h"
#include "engine/draw/FrameAnimation.h"
#include "game/assets/AssetType.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/views/ResMapping.h"

class EntityRenderer;

// Fetches what a baked animation is made of: its clip, and the pages with its frames.
class FrameAnimResourceLoader : public Component {
 public:
  std::string clip;

  // The pages are "club_tex" and perhaps "club_alpha", then "club_2_tex" and so on. Animations that share a clip share its
  // pages. `whenOver` learns whether it can be played.
  void ReloadResource(const std::string& texturePath, Callback<bool> whenOver);

  template <class Fields>
  void Describe(Fields& f) {
    f("clip", clip);
  }

 private:
  void LoadPage(std::string name, size_t page);
  void Arrived();

  Callback<bool> whenOver;
  std::vector<std::shared_ptr<Material>> pages;
  int underway = 0;
};

// One baked animation on one layer of an entity's picture.
class AnimationRenderer : public Living {
 public:
  // Who has asked for it: `callback` gets it, or nothing if it can't be played; `onComplete` comes at the end of its cycle.
  struct Waiting {
    Callback<Ref<AnimationRenderer>> callback;
    Callback<> onComplete;
  };

  // Templates keep the wanted direction, while their textures may be those of another side.
  struct Pathes {
    std::string path, texturePath;
    bool operator==(const Pathes&) const = default;
  };
  static Pathes MakePathes(const std::string& animationModel, std::optional<BuildStepNumber> step, Direction direction, bool simpleModel,
                           const std::optional<std::string>& stepAnimationModel);

  AnimationRenderer(Pathes pathes, bool once) : pathes(std::move(pathes)), once(once) {}
  static void Drop(std::unique_ptr<AnimationRenderer> animation);  // out of sight at once

  const Pathes& Shown() const { return pathes; }
  FrameAnimation* Animation() const { return animation.Get(); }
  void AddCallback(Waiting one) { waiting.push_back(std::move(one)); }
  std::vector<Waiting> TakeCallbacks() { return std::exchange(waiting, {}); }

  void Load(EntityRenderer& owner);
  void SetOwner(EntityRenderer& to) { owner = &to; }

  void SetSorting(SortingLayers layer, int order);
  void SetVisible(bool visible);
  void SetColor(Color to);
  void Replay();                                                                 // if it has come to its end
  void SetOnComplete(Callback<> callback) { onComplete = std::move(callback); }  // once, in place of the one before

 private:
  void OnTemplate(const Asset<SceneObject>& tree);
  void OnCycleCompleted();

  Pathes pathes;
  bool once;
  Ref<EntityRenderer> owner;
  Ref<FrameAnimation> animation;
  std::vector<Waiting> waiting;
  Callback<> onComplete;
};
