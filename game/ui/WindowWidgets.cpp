#include "game/ui/WindowWidgets.h"

#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "game/assets/ResourcesManager.h"
#include "game/tutorials/TutorialController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void CloseButtonBehaviour::OnEnable() {
  button = Object().Find<Button>();
  backKey = Input::OnBackKey().On(this, [this] { TryClose(); });
}

void CloseButtonBehaviour::TryClose() {
  bool canBePressed = Object().IsActive() && button && button->IsInteractable() && CanvasGroup::Blocks(Object());
  auto* window = Object().FindInParents<BaseWindow>();
  bool isOnTop = window && UIController::Instance()->WindowManager().CurrentWindow() == window;
  if (!canBePressed || !isOnTop || TutorialController::Current().IsActive()) return;
  backKey.End();
  button->OnClick.Raise();
}

void OpenWindowButton::Init(IOwner& owner) {
  OnClick.On(this, [this, owner = &owner] { UIController::Instance()->WindowManager().OpenWindowOnTop(windowToOpenPath, owner); });
}

void SwapImageToggle::OnCreate() {
  toggle = Object().Find<Toggle>();
  Show(toggle->IsToggledOn());
  toggle->OnValueChanged.On(this, &SwapImageToggle::Show);
}

void SwapImageToggle::Show(bool isOn) {
  if (auto* image = dynamic_cast<Image*>(toggle->TargetGraphic())) image->SetSprite(isOn ? OnSprite : OffSprite);
}

void ElementNumberField::Init(int count) {
  list.clear();
  Add(count);
}

void ElementNumberField::Add(int count) {
  for (int i = 0; i < count; ++i) list.push_back(&ResourcesManager::Instance()->InstantiateTemplate(ItemTemplate, &Object()));
}

void ElementNumberField::Remove(int count) {
  if (count < 1 || count > int(list.size())) return;
  for (int i = 0; i < count; ++i) list[size_t(i)]->Destroy();
  list.erase(list.begin(), list.begin() + count);
}

const std::string& TruncatedText::ShownText() const {
  if (GetText() != whole || Frame().Size().x != width) {
    whole = GetText();
    width = Frame().Size().x;
    shown = Truncate();
  }
  return shown;
}

std::string TruncatedText::Truncate() const {
  constexpr std::string_view dots = "...";
  std::string line = whole.substr(0, whole.find('\n', 1));
  TextStyle style = Style();
  style.wraps = false;
  TextLayout layout;
  layout.Set(line, style, Frame().Size(), PixelsPerUnit());
  if (layout.PreferredSize().x <= width) return line;

  TextLayout end;
  end.Set(dots, style, Frame().Size(), PixelsPerUnit());
  auto& characters = layout.Characters();
  float room = width - end.PreferredSize().x, taken = 0;
  size_t count = 0;
  while (count < characters.size() && taken + characters[count].area.width <= room) taken += characters[count++].area.width;
  std::string kept = line.substr(0, count < characters.size() ? characters[count].byte : line.size());
  return kept.substr(0, kept.find_last_not_of(' ') + 1) + std::string(dots);
}

Tween TweenTemplates::CreateSqueeze(SceneObject& object) {
  return Tween::Sequence()
      .Append(Tween::Scale(object, {1.02f, 0.96f}, 0.066f))
      .Append(Tween::Scale(object, {0.96f, 1.02f}, 0.099f))
      .Append(Tween::Scale(object, 1, 0.066f))
      .BindTo(&object);
}
