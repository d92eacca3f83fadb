/*
 * Helpers that windows and tooltips share: they colour counters, make images glow, reveal texts
 * step by step, and move, remove or look up objects in the tree. They keep no state of their own;
 * what goes on after a call is held by a tween, a routine or a subscription.
 */
#include "game/ui/Utils.h"

#include "engine/animate/Tween.h"
#include "engine/base/Waits.h"
#include "engine/input/PointerHandlers.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/LocalizationComponent.h"
#include "game/config/TextTemplate.h"
#include "game/ui/UIController.h"

namespace {

// Takes red from the upper byte, then green, then blue: 0x4C6600 gives 76/255, 102/255 and 0, so
// about 0.3, 0.4 and 0, fully opaque.
constexpr Color Rgb(int hex) { return {(hex >> 16 & 255) / 255.f, (hex >> 8 & 255) / 255.f, (hex & 255) / 255.f, 1}; }
constexpr Color darkGreen = Rgb(0x4C6600), darkBlue = Rgb(0x3E596F), brown = Rgb(0x6D3300), yellow = Rgb(0xFFE633);

}  // namespace

void Utils::SetOutLineShadow(Label& field, Color color) { field.SetShadowColor(color); }
void Utils::SetOutlineDarkGreen(Label& field) { SetOutLineShadow(field, darkGreen); }
void Utils::SetOutlineDarkBlue(Label& field) { SetOutLineShadow(field, darkBlue); }

void Utils::SetCounterColorsWithOutline(Label& field, int curCount, int resultCount, bool shallCheck, bool canBeOver) {
  // Without canBeOver a surplus is hidden: 7 of 5 reads "5/5".
  if (!canBeOver) curCount = std::min(curCount, resultCount);
  std::string count = GroupDigits(curCount), result = GroupDigits(resultCount);
  if (curCount >= resultCount || shallCheck) {
    SetOutlineDarkGreen(field);
    field.SetText(fmt::format("<color=#c6e745> {}/{}</color>", count, result));
  } else {
    field.SetText(fmt::format("<color=#fac24e> {}</color>/{}", count, result));
  }
}

void Utils::SetDefaultCounterColorWithOutline(Label& field) {
  field.SetColor(Color::White);
  SetOutlineDarkGreen(field);
}

void Utils::SetNotEnoughCounterColorWithOutline(Label& field) {
  field.SetColor(yellow);
  SetOutLineShadow(field, brown);
}

// The material is the graphic's own, so that others of the kind stay calm. Colours above white make it glow.
void Utils::MakeBlinkingImage(Graphic& image) {
  auto& shared = image.GetMaterial();
  // Only the shader is taken over from the shared material; the colour is then set on the new one
  // alone.
  auto material = std::make_shared<Material>(shared ? shared->GetShader() : Shader::Find("Custom/UIDefaultColorMatrix"));
  auto glow = [&image, material](float brightness) {
    // Checked at each step, so the glow comes back if something else has set another material
    // meanwhile.
    if (image.GetMaterial() != material) image.SetMaterial(material);
    material->Set("_Color", Color{brightness, brightness, brightness, 1});
  };
  // The brightness swings between 1 and 1.5 without end. The tween is bound to the image because
  // glow refers to it directly.
  Tween::Value<float>(1, 1.5f, 0.5f, glow).SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(&image);
}

void Utils::ShowNextLetter(Label& text, const std::string& localizationText, int letterNumber) {
  text.SetText(localizationText);
  text.ShowCharacters(size_t(letterNumber));
}

Routine Utils::ShowTextRoutine(Ref<Label> text, std::string localizationText, float oneLetterTime, std::optional<RequestResult<>> request,
                               Callback<> onEndAction) {
  constexpr int lettersAtOnce = 3;
  text->SetText(localizationText);
  // Counted in the laid out text and not in the string, whose bytes may be more than the
  // characters shown. So the text must be set before.
  int length = int(text->GetLayout().Characters().size());
  // Starts with one letter and adds three each time. With 8 characters it shows 1, 4 and 7, and
  // the call after the loop shows all 8.
  for (int letters = 1; letters <= length; letters += lettersAtOnce) {
    ShowNextLetter(*text, localizationText, letters);
    // Ending here skips both the full text and onEndAction.
    if (request && request->Done()) co_return;
    co_await Seconds(oneLetterTime);
  }
  ShowNextLetter(*text, localizationText, length);
  onEndAction();
}

void Utils::MoveAllChildren(SceneObject& from, SceneObject& to, bool resetScale) {
  for (SceneObject* child : from.ChildList()) {
    child->SetParent(&to);
    if (resetScale) child->transform.SetLocalScale(1);
  }
}

void Utils::DestroyAllChildren(SceneObject& object) {
  for (SceneObject* child : object.ChildList()) Detach(*child);
}

void Utils::Detach(SceneObject& child) {
  child.Destroy();
  child.SetParent(nullptr);
}

std::vector<Button*> Utils::GetAllButtons(const SceneObject& object) {
  std::vector<Button*> buttons = object.FindAllInChildren<Button>();
  // The search also covers the object itself, whose own button is not wanted.
  std::erase_if(buttons, [&](Button* button) { return &button->Object() == &object; });
  return buttons;
}

std::string Utils::GetPath(const SceneObject& object, int maxDepth, bool excludeName) {
  if (!object.Parent()) return excludeName ? "" : object.name;
  std::string path;
  const SceneObject* at = &object;
  // Climbs from the object and puts each name in front. For C in B in A, a maxDepth of 2 gives
  // "B/C"; with excludeName it gives "B", as the level that is left out still counts.
  for (int depth = 0; depth < maxDepth && at; ++depth, at = at->Parent()) {
    if (depth == 0 && excludeName) continue;
    path = at->name + (path.empty() ? "" : "/" + path);
  }
  return path;
}

RectTransform& Utils::CreateTooltip(const std::string& templateName, SceneObject& parent, const std::string& textLangKey,
                                    Callback<> onClick) {
  SceneObject& toolTip = ResourcesManager::Instance()->InstantiateTemplate(templateName, &parent);
  // A template without a text component is fine; it then just shows what it has.
  if (auto* text = toolTip.FindInChildren<LocalizationComponent>()) text->SetAsLangKey(textLangKey);
  toolTip.GetOrAdd<PointerSignals>().OnClick.On(&toolTip, [onClick](const PointerEvent&) { onClick(); });
  return RectTransform::Of(toolTip);
}

void Utils::PointTail(SceneObject& tail, Vector2 place) {
  constexpr float corner = 50;
  auto& at = RectTransform::Of(tail);
  Rect panel = at.Parent()->LocalRect();
  // The tail keeps 50 away from the panel's sides. In a panel 300 wide it can go 100 to either
  // side of the middle, so a place 180 aside leaves it at 100. If the panel is narrower than 100,
  // reach is 0 and the tail stays at its anchor.
  float reach = std::max(panel.width / 2 - corner, 0.f), aside = at.Parent()->Object().transform.ToLocal(place).x - panel.Center().x;
  at.SetAnchoredPosition({std::clamp(aside, -reach, reach), at.AnchoredPosition().y});
}

std::shared_ptr<const Mesh> Utils::MakeFullScreenMesh(const Camera& cam) {
  Vector2 low = cam.View().Min(), high = cam.View().Max();
  auto mesh = std::make_shared<Mesh>();
  mesh->vertices = {{low.x, low.y, 0}, {high.x, low.y, 0}, {low.x, high.y, 0}, {high.x, high.y, 0}};
  mesh->texture = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  // Two triangles that share the edge from lower right to upper left. Both run the same way round,
  // clockwise with y upwards, so both show the same face.
  mesh->triangles = {2, 1, 0, 2, 3, 1};
  return mesh;
}
