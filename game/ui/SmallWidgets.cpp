/*
 * Small display parts: a row of cloned icons that grows and shrinks, an arrow with a sign, and a
 * short squeeze tween.
 */
#include "game/ui/SmallWidgets.h"

#include "game/assets/ResourcesManager.h"

void ElementNumberField::Init(int count) {
  list.clear();
  Add(count);
}

void ElementNumberField::Add(int count) {
  for (int i = 0; i < count; ++i) list.push_back(&ResourcesManager::Instance()->InstantiateTemplate(ItemTemplate, &Object()));
}

void ElementNumberField::Remove(int count) {
  // Asking for more than are left removes nothing: 5 out of 3 leaves 3.
  if (count < 1 || count > int(list.size())) return;
  for (int i = 0; i < count; ++i) list[size_t(i)]->Destroy();
  list.erase(list.begin(), list.begin() + count);
}

void PlusMinusArrow::SetPlus(bool isPlus) {
  Plus->Object().SetActive(isPlus);
  Minus->Object().SetActive(!isPlus);
}

void PlusMinusArrow::Hide() {
  Plus->Object().SetActive(false);
  Minus->Object().SetActive(false);
}

// Switches the renderers, not their objects, so the sign chosen by SetPlus() is still there
// afterwards.
void PlusMinusArrow::SetVisible(bool isVisible) {
  for (auto& part : {Arrow, Minus, Plus}) part->SetEnabled(isVisible);
}

// Goes wide and flat, then narrow and tall, then back to 1, in 0.231 seconds.
Tween TweenTemplates::CreateSqueeze(SceneObject& object) {
  return Tween::Sequence()
      .Append(Tween::Scale(object, {1.02f, 0.96f}, 0.066f))
      .Append(Tween::Scale(object, {0.96f, 1.02f}, 0.099f))
      .Append(Tween::Scale(object, 1, 0.066f))
      .BindTo(&object);
}
