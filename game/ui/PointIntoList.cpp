/*
 * Resolves the card only when the list sets up its items, then lets a tap on it finish the step
 * and points at its button.
 */
#include "game/ui/PointIntoList.h"

#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"

void PointIntoList(IWindowStep& step, ExtListView& list, int index, std::function<Button*(SceneObject& card)> buttonOf) {
  list.OnSetupItems.On(step.UntilEnd(), [&step, &list, index, buttonOf] {
    SceneObject* card = list.GetItem(index);
    Button* button = card ? buttonOf(*card) : nullptr;
    if (!button) return step.EndCurrentTutorial();
    for (auto* tapped : {button, card->Find<Button>()}) {
      if (tapped) tapped->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
    }
    step.UnlockChildren({card});
    bool isAtRight = RectTransform::Of(*card).Place().Position().x > 0;
    step.PointAt(button->Object(), isAtRight ? 90 : -90, card);
  });
  // Comes after the subscription, so that a setup which this scroll sets off is not missed.
  list.ImmediateScrollTo(index);
}
