#pragma once
#include "engine/ui/Canvas.h"
#include "game/shell/PingCanvas.h"
#include "game/shell/Singleton.h"

// The root of the interface: its canvas and the layers that stand over each other.
class UIController : public SingletonBehaviour<UIController> {
 public:
  ::Canvas& Canvas() const { return *canvas; }
  RectTransform& LoadingScreen() const { return *loadingScreen; }
  RectTransform& BundleLoadLayer() const { return *bundleLoadLayer; }
  ::PingCanvas& PingCanvas() const { return *pingCanvas; }

  template <class Fields>
  void Describe(Fields& f) {
    f("canvas", canvas, Required);
    f("loadingScreen", loadingScreen, Required);
    f("bundleLoadLayer", bundleLoadLayer, Required);
    f("pingCanvas", pingCanvas, Required);
  }

 private:
  Ref<::Canvas> canvas;
  Ref<RectTransform> loadingScreen, bundleLoadLayer;
  Ref<::PingCanvas> pingCanvas;
};
