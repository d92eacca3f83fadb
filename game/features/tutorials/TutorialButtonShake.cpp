#include "game/features/tutorials/TutorialButtonShake.h"

#include "engine/ui/RectTransform.h"

void TutorialButtonShake::Set(Button& to) {
  ResetButton();
  button = &to;
  auto& frame = RectTransform::Of(to.Object());
  baseAngle = to.Place().LocalAngles().z;
  pivot = frame.Pivot();
  bool standsOnItsTip = pivot.y < 0;  // as the price over a tree does: there it wobbles, and the map sets it down there in each frame
  if (!standsOnItsTip) frame.SetPivot(Vector2(0.5f), false);
  click = to.OnClick.OnAlways(this, &TutorialButtonShake::ResetButton);

  constexpr float swing = 4, step = 0.09f;
  shake = Tween::Sequence();
  for (float angle : {swing, -swing, swing / 2, -swing / 2, 0.f}) {
    shake.Append(Tween::Rotate(to.Object(), baseAngle + angle, step).SetEase(Ease::InOutQuad));
  }
  shake.AppendInterval(0.9f).SetLoops(Tween::endless).BindTo(&to);
}

void TutorialButtonShake::ResetButton() {
  click.End();
  shake.Kill();
  if (!button) return;
  button->Place().SetLocalAngle(baseAngle);
  RectTransform::Of(button->Object()).SetPivot(pivot, false);
  button = nullptr;
}
