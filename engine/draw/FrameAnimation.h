#pragma once
#include "engine/draw/Renderer.h"

// A baked animation: for each frame the quads of its parts, on the pages of its atlas.
struct FrameClip {
  struct Part {
    int page = 0;
    Rect area;   // on the page, in pixels from its upper left corner
    Rect place;  // in the clip's space
    float alpha = 1;

    template <class Fields>
    void Describe(Fields& f) {
      f("page", page);
      f("area", area);
      f("place", place);
      f("alpha", alpha);
    }
  };
  struct Frame {
    std::vector<Part> parts;

    template <class Fields>
    void Describe(Fields& f) {
      f("parts", parts);
    }
  };

  int pages = 1;
  float framesPerSecond = 24;
  std::vector<Frame> frames;

  template <class Fields>
  void Describe(Fields& f) {
    f("pages", pages);
    f("framesPerSecond", framesPerSecond);
    f("frames", frames);
  }
};

enum class WrapMode { Once, Loop, PingPong };
constexpr auto NamesOf(WrapMode) {
  return Names<WrapMode>({{"once", WrapMode::Once}, {"loop", WrapMode::Loop}, {"pingPong", WrapMode::PingPong}});
}

// Plays a clip. It shows nothing until it has a material for each of the clip's pages.
class FrameAnimation : public Renderer {
 public:
  Event<> OnCycleCompleted;

  const std::shared_ptr<const FrameClip>& Clip() const { return clip; }
  void SetClip(std::shared_ptr<const FrameClip> to);
  void SetMaterials(std::vector<std::shared_ptr<Material>> pages);

  void Play();
  void Pause();
  void GoToAndPlay(int frame);
  void GoToAndPause(int frame);
  bool IsPlaying() const { return isPlaying; }
  int CurrentFrame() const;

  void OnUpdate() override;
  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Renderer::Describe(f);
    f("wrap", wrap);
    f("speed", speed);
    f("playing", isPlaying);
  }

  WrapMode wrap = WrapMode::Loop;
  float speed = 1;

 protected:
  Rect LocalBounds() const override { return bounds; }

 private:
  std::shared_ptr<const FrameClip> clip;
  std::vector<std::shared_ptr<Material>> pages;
  Rect bounds;  // of all frames
  double time = 0;
  bool isPlaying = true;
};
