#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/base/Singleton.h"

class HudBase;
class WindowManager;

// The root of the interface: its canvas, the layers that stand over each other, the windows and the HUD.
class UIController : public SingletonBehaviour<UIController> {
 public:
  Event<HudBase*> OnHudLoad;

  ::Canvas& Canvas() const { return *canvas; }
  RectTransform& UI() const { return *ui; }  // holds the HUD and all windows
  ::WindowManager& WindowManager() const { return *windowManager; }
  RectTransform& OverMap() const { return *overMap; }  // what belongs to the map and flies or speaks over it, below the windows
  RectTransform& ActionTooltips() const { return *actionTooltips; }  // there, the panels, which are larger on an upright screen
  RectTransform& LoadingScreen() const { return *loadingScreen; }
  RectTransform& BundleLoadLayer() const { return *bundleLoadLayer; }
  Camera* MapCamera() const { return mapCamera.Get(); }  // null where there is no city

  void Init();
  static bool IsApplicationQuitting() { return !Instance() || Instance()->isApplicationQuitting; }

  void SetHud(HudBase& hud);
  HudBase* Hud() const { return hud.Get(); }

  // Between points of the screen, in pixels, and places on the canvas, from its middle.
  Vector2 MakeRectTransformFromMousePosition(Vector2 point) const { return (point - Screen::Size() / 2.f) / canvas->ScaleFactor(); }
  Vector2 MakeScreenPositionFromTransform(Vector2 point) const { return point * canvas->ScaleFactor() + Screen::Size() / 2.f; }
  Vector2 MakeScreenPositionFromRectTransformDelta(Vector2 delta) const { return delta * canvas->ScaleFactor(); }
  // Between places on the canvas and the map, in map pixels.
  Vector2 MakeCanvasFromMap(Vector2 point) const { return MakeRectTransformFromMousePosition(mapCamera->WorldToScreen(point)); }
  Vector2 MakeMapFromCanvas(Vector2 point) const { return mapCamera->ScreenToWorld(MakeScreenPositionFromTransform(point)); }
  Vector2 MakeMapSizeFromCanvas(Vector2 size) const { return MakeScreenPositionFromRectTransformDelta(size) / mapCamera->PixelsPerUnit(); }
  static float GetInchesFromScreenCoords(float coord) { return coord / Screen::density; }

  void OnCreate() override;
  void OnApplicationQuit() override { isApplicationQuitting = true; }

  template <class Fields>
  void Describe(Fields& f) {
    f("canvas", canvas, Required);
    f("ui", ui, Required);
    f("windowManager", windowManager, Required);
    f("overMap", overMap, Required);
    f("actionTooltips", actionTooltips, Required);
    f("loadingScreen", loadingScreen, Required);
    f("bundleLoadLayer", bundleLoadLayer, Required);
    f("mapCamera", mapCamera);
  }

 private:
  void FitToScreen();

  Ref<::Canvas> canvas;
  Ref<RectTransform> ui, overMap, actionTooltips, loadingScreen, bundleLoadLayer;
  Ref<::WindowManager> windowManager;
  Ref<Camera> mapCamera;
  Ref<HudBase> hud;
  bool isApplicationQuitting = false;
};
