#include "game/ui/SmallWidgets.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/BuildConfig.h"
#include "game/base/DeviceUtils.h"
#include "game/ui/Toggles.h"

void ScaleFitter::OnStart() {
  parent->OnResized.On(this, &ScaleFitter::Fit);
  Fit();
}

void ScaleFitter::Fit() {
  auto* scaler = Object().FindInParents<CanvasScaler>();
  if (!scaler) return;
  Object().transform.SetLocalScale(Vector3(scale * parent->Size().y / scaler->ReferenceResolution().y, 1));
}

void BubleFitter::MyUpdate() {
  float way = (parent->Size().y - iphoneX.x) / (ipad.x - iphoneX.x);
  float percent = iphoneX.y + way * (ipad.y - iphoneX.y);
  Vector2 above(scaledParent->Object().transform.LocalScale());
  Object().transform.SetLocalScale(Vector3(percent / 100 / above * scale, 1));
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
  constexpr std::string_view dots = "...", spaces = " \t\r\n";
  std::string line = whole.substr(0, whole.find('\n', 1));
  line.erase(line.find_last_not_of(spaces) + 1);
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
  return kept.substr(0, kept.find_last_not_of(spaces) + 1) + std::string(dots);
}

void TextEffectFader::OnStart() {
  canvasGroup = Object().Find<CanvasGroup>();
  for (auto* label : Object().FindAllInChildren<Label>()) texts.push_back({label, label->Style().shadows});
}

void TextEffectFader::UpdateEffectAlpha() {
  float alpha = canvasGroup->Alpha();
  for (auto& [label, shadows] : texts) {
    if (!label) continue;
    TextStyle style = label->Style();
    style.shadows = shadows;
    for (auto& shadow : style.shadows) shadow.color = FadeColor * (1 - alpha) + shadow.color * alpha;
    label->SetStyle(std::move(style));
  }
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

void PlusMinusArrow::SetPlus(bool isPlus) {
  Plus->Object().SetActive(isPlus);
  Minus->Object().SetActive(!isPlus);
}

void PlusMinusArrow::Hide() {
  Plus->Object().SetActive(false);
  Minus->Object().SetActive(false);
}

void PlusMinusArrow::SetVisible(bool isVisible) {
  for (auto& part : {Arrow, Minus, Plus}) part->SetEnabled(isVisible);
}

void ActivateWidget::OnCreate() { SetActive(targets, true); }

// The highest version that the program has reached has the last word.
void SimpleRuntimeMigrator::OnCreate() {
  std::ranges::stable_sort(modifications, [](auto& a, auto& b) { return VersionHelper::Compare(a.version, b.version) < 0; });
  for (auto& change : modifications) {
    bool isReached = !VersionHelper::IsGreater(change.version, BuildConfig::Version);
    if (isReached) SetActive(change.deactivate, false);
    SetActive(change.activate, isReached);
  }
}

void IPhoneXEnabler::OnEnable() {
  if (component == this) return;
  prevValue = component->IsEnabled();
  component->SetEnabled(DeviceUtils::IsIphoneX);
}

void IPhoneXEnabler::OnDisable() {
  if (component && component != this) component->SetEnabled(prevValue);
}

SceneObject& ImprovedDropdown::CreateList(SceneObject& of) {
  for (auto* canvas : of.FindAllInChildren<Canvas>()) canvas->SetOverridesSorting(false);
  return Dropdown::CreateList(of);
}

Tween TweenTemplates::CreateSqueeze(SceneObject& object) {
  return Tween::Sequence()
      .Append(Tween::Scale(object, {1.02f, 0.96f}, 0.066f))
      .Append(Tween::Scale(object, {0.96f, 1.02f}, 0.099f))
      .Append(Tween::Scale(object, 1, 0.066f))
      .BindTo(&object);
}
