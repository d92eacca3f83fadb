#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Routine.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/base/RequestResult.h"

// What windows and tooltips have in common: how counters and highlights look, and how texts appear.
struct Utils {
  // Outlines. An outline is the colour of all shadows of a text.
  static void SetOutLineShadow(Label& field, Color color);
  static void SetOutlineDarkGreen(Label& field);
  static void SetOutlineDarkBlue(Label& field);

  // Counters. "5/5" is green as a whole; "2/5" only has a yellow 2. With `shallCheck` it looks met in any case.
  static void SetCounterColorsWithOutline(Label& field, int curCount, int resultCount, bool shallCheck = false, bool canBeOver = false);
  static void SetDefaultCounterColorWithOutline(Label& field);
  static void SetNotEnoughCounterColorWithOutline(Label& field);

  static void MakeBlinkingImage(Graphic& image);  // as long as it lives

  // Shows the first letters; the others keep their place.
  static void ShowNextLetter(Label& text, const std::string& localizationText, int letterNumber);
  // Shows a text letter by letter. It stops where it is as soon as the request has its result.
  static Routine ShowTextRoutine(Ref<Label> text, std::string localizationText, float oneLetterTime, std::optional<RequestResult<>> request,
                                 Callback<> onEndAction);

  // Children. Those that are destroyed leave their parent at once.
  static void MoveAllChildren(SceneObject& from, SceneObject& to, bool resetScale);
  static void DestroyAllChildren(SceneObject& object);
  template <class T>
  static void DestroyChildrenByType(SceneObject& object) {
    for (SceneObject* child : object.ChildList()) {
      if (child->Find<T>()) Detach(*child);
    }
  }
  // Another one of the same name, at the same place in the world.
  template <class T>
  static T& CopyTo(const T& component, SceneObject& target) {
    SceneObject& copy = component.Object().CloneInto(&target);
    copy.transform.SetPosition(component.Object().transform.Position());
    return *copy.template Find<T>();
  }
  static std::vector<Button*> GetAllButtons(const SceneObject& object);  // below it, not its own
  // The names from the uppermost on: at most so many levels, counted from the object.
  static std::string GetPath(const SceneObject& object, int maxDepth = 50, bool excludeName = false);

  // A hint that can be tapped.
  static RectTransform& CreateTooltip(const std::string& templateName, SceneObject& parent, const std::string& textLangKey,
                                      Callback<> onClick);

  // Lets the tail of a panel point to a place on the canvas, as far aside as the panel reaches.
  static void PointTail(SceneObject& tail, Vector2 place);

  // Covers what the camera sees, at depth 0.
  static std::shared_ptr<const Mesh> MakeFullScreenMesh(const Camera& cam);

 private:
  static void Detach(SceneObject& child);
};
