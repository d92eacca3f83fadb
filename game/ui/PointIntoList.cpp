#include "game/ui/PointIntoList.h"

#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"

void PointIntoList(IWindowStep& step, ExtListView& list, int index, std::function<Button*(SceneObject& card)> buttonOf) {
  list.OnSetupItems.On(step.UntilEnd(), [&step, &list, index, buttonOf] {
    SceneObject* card = list.GetItem(index);
    Button* button = card ? buttonOf(*card) : nullptr;
    if (!button) return step.EndCurrentTutorial();
    button->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
    step.PointAt(button->Object(), 0, card);
  });
  list.ImmediateScrollTo(index);
}
