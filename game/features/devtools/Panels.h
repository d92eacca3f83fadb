#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

struct ImDrawData;

// The developers' panels, drawn with Dear ImGui over everything else. What lies under one of them doesn't feel the finger.
//
//   Panels::Add([] { ImGui::Begin("Cheats"); ... ImGui::End(); });
class Panels : public Component {
 public:
  static void Add(std::function<void()> panel);                                       // called in each frame from now on
  static void ShowPicture(const std::shared_ptr<const Sprite>& picture, float size);  // in a square of a panel, which is empty without one

  void OnUpdate() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields&) {}

 private:
  static Panels& Get();
  void Begin();
  void TakeInput();
  void CoverWindows();

  std::vector<std::function<void()>> panels;
  std::vector<std::shared_ptr<const Sprite>> pictures;  // of this frame
  std::vector<Ref<RectTransform>> covers;
  bool isReady = false;
};

class PanelsPicture : public Graphic {
 public:
  void Draw(DrawList& list) override;

  std::shared_ptr<Texture> font;
};
