/*
 * Makes the component classes of the interface known to ComponentClass, each under a string that
 * spells its class name. The compiler doesn't compare the two, so renaming a class leaves its
 * registered name as it was. A new component needs its own call here to be registered with the
 * rest.
 */
#include "engine/ui/Components.h"

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RoundTarget.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Shape.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

void RegisterUiComponents() {
  ComponentClass::Register<RectTransform>("RectTransform");
  ComponentClass::Register<Canvas>("Canvas");
  ComponentClass::Register<CanvasScaler>("CanvasScaler");
  ComponentClass::Register<CanvasGroup>("CanvasGroup");
  // Canvas looks up groups and masks on the objects while it lists its graphics; neither is drawn
  // as a step of its own.
  ComponentClass::Register<Mask>("Mask");

  // Canvas gathers what it draws by looking for this class.
  ComponentClass::Register<Graphic>("Graphic");
  ComponentClass::Register<Image>("Image");
  ComponentClass::Register<Label>("Label");
  ComponentClass::Register<Shape>("Shape");

  ComponentClass::Register<HorizontalLayoutGroup>("HorizontalLayoutGroup");
  ComponentClass::Register<VerticalLayoutGroup>("VerticalLayoutGroup");
  ComponentClass::Register<GridLayoutGroup>("GridLayoutGroup");
  ComponentClass::Register<LayoutElement>("LayoutElement");
  ComponentClass::Register<ContentSizeFitter>("ContentSizeFitter");

  // Registered in its own right as well as through Button, which derives from it. CanvasGroup
  // reaches the controls below it by this class.
  ComponentClass::Register<Selectable>("Selectable");
  ComponentClass::Register<SinkingFace>("SinkingFace");
  ComponentClass::Register<RoundTarget>("RoundTarget");
  ComponentClass::Register<Button>("Button");
  ComponentClass::Register<Toggle>("Toggle");
  ComponentClass::Register<ToggleGroup>("ToggleGroup");
  ComponentClass::Register<Slider>("Slider");
  ComponentClass::Register<Scrollbar>("Scrollbar");
  ComponentClass::Register<ScrollView>("ScrollView");
  ComponentClass::Register<ExtListView>("ExtListView");
  ComponentClass::Register<ExtListViewConstrainer>("ExtListViewConstrainer");
  ComponentClass::Register<ScrollRectBarHider>("ScrollRectBarHider");
  ComponentClass::Register<InputField>("InputField");
  ComponentClass::Register<Dropdown>("Dropdown");
}
