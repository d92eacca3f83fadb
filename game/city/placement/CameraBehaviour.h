#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "engine/draw/Camera.h"
#include "game/base/Vector2i.h"

class RectTransform;

// The camera over the city. It drags with inertia, zooms with a rubber band at both ends, scrolls and zooms by script, follows what
// moves, and never looks beyond the land.
//
// Its size is half the height that it shows, in map pixels: the larger, the more of the city.
class CameraBehaviour : public Component {
 public:
  static constexpr float RubberRatio = 1.5f;
  static constexpr float CAMERA_VIEW_RATIO = 0.25f;
  static constexpr float ScrollSpeed = 1400;  // map pixels a second
  static constexpr float DefaultDensity = 264;

  Event<float> OnZoomChanged;
  Event<> OnScrollComplete;
  Event<> OnPositionChanged;
  Event<bool> OnCameraOversized;  // whether all is seen that can be seen

  float CameraSizeMin = 0, CameraSizeMid = 0, CameraSizeMax = 0;
  float CameraRubberSizeMin = 0, CameraRubberSizeMax = 0;
  bool canDrag = true;
  bool LockZoom = false;

  void Initialise();  // for the location that is being loaded

  Vector2 LocalPosition() const { return Vector2(Object().transform.LocalPosition()); }
  void SetLocalPosition(Vector2 to);
  Vector2i IsometricPosition() const;
  ::Camera& Camera() const { return *camera; }
  Rect View() const { return camera->View(); }
  float GetCurrentZoom() const;  // map pixels a screen pixel
  std::pair<float, float> GetZoomMinMax() const;
  float ScaleFactor() const { return middleOrthographicSize / camera->OrthographicSize(); }
  bool IsScrolling() const { return curMoveTween.IsActive(); }
  bool ZoomSmall() const { return zoomSmall; }
  bool IsVisibleByCam(Vector2i cell) const;

  void OnDragBegin();
  void Drag(Vector2 delta, bool force = false);
  void OnDragEnd();

  bool ZoomByTaps(float size, bool& overZoomed);  // false at the end of the rubber band
  void TweenZoomBack(Callback<> callback);
  void ZoomByScroll(float value);
  void SetOrthographicSize(float size);
  void SetOrthographicSizeWithCheckBorder(float size);
  Tween ZoomCameraTo(float size, float duration);
  void ZoomCameraToValidZoom();

  Tween ScrollCameraTo(Vector2 world, float duration, Callback<> callback = {});
  Tween ScrollCameraTo(Vector2i cell, float duration, Callback<> callback = {});
  Tween ConstSpeedScrollCameraTo(Vector2 world, Callback<> callback = {});
  Tween ConstSpeedScrollCameraTo(Vector2i cell, Callback<> callback = {});
  // To wait for.
  Routine ZoomCameraToRoutine(float size, float duration);
  Routine ScrollCameraToRoutine(Vector2 world, float duration, Callback<> callback = {});

  // Scrolls until an entity and the tooltip above it stand on the screen, less a border in units of the canvas.
  void ScrollToScreen(const Rect& entity, const RectTransform& toolTip, float border, bool worldCanvas);
  // Where the camera has to look for that. `reach` is how far it sees to each side.
  static Vector2 ScrollTarget(Vector2 camera, Vector2 reach, const Rect& entity, float toolTipTop);

  void Stop();                                    // inertia, drag and scroll
  void Stop(const Tween& scroll);                 // the same, but only this scroll
  void SetAttachmentObject(SceneObject* object);  // to follow it

  void OnCreate() override;

 private:
  void ReadLimits();
  void OnResized();
  void Coast();
  void CheckLimits();
  Vector2 ShiftOntoLand() const;
  void CheckZoom();
  bool CheckZoomSmall();
  Routine Follow();

  Ref<::Camera> camera;
  float zoomSmallPoint = 0;
  float middleOrthographicSize = 600;
  bool zoomSmall = false;
  bool dragging = false;
  Vector2 prevPosition{0}, velocity{0};
  Tween curMoveTween;
  Ref<SceneObject> attachmentObject;
  Running following;
};
