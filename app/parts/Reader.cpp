/*
 * Finds texts that don't fit where they stand and says what is wrong with each. TextsBelow gathers
 * the labels that can be read below the top window or the HUD, measures each in screen pixels and
 * has VisibilityOf judge it against the masks above it. FindCrampedTexts then tests each text by
 * itself, and afterwards each pair for overlap. Rectangles are compared on the screen, where
 * label, button and mask share one scale.
 */
#include "app/parts/Reader.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float tolerance = 2;   // pixels that nobody sees
constexpr float leastSize = 20;  // of letters that had to shrink to fit

enum class Visibility { Whole, ScrolledAway, CutOff };

struct ShownText {
  Label* label;
  Rect area;  // on the screen
  Visibility visibility = Visibility::Whole;
};

Rect OnScreen(const RectTransform& frame, const Rect& local) {
  return Rect::Between(frame.ToScreen(local.Min()), frame.ToScreen(local.Max()));
}

// Inner may stick out by the tolerance on each side: an outer edge at 100 still holds an inner one
// at 102, but not at 103.
bool Holds(const Rect& outer, const Rect& inner) {
  return glm::all(glm::greaterThanEqual(inner.Min(), outer.Min() - tolerance)) &&
         glm::all(glm::lessThanEqual(inner.Max(), outer.Max() + tolerance));
}

bool IsClear(const SceneObject& object) {
  for (auto* above = &object; above; above = above->Parent()) {
    if (auto* group = above->Find<CanvasGroup>()) return group->TotalAlpha() > 0.5f;
  }
  return true;
}

// A list shows some of its rows only in part. What it can't bring into view is lost.
Visibility VisibilityOf(const Label& label, const Rect& area) {
  Visibility visibility = Visibility::Whole;
  // A mask that cuts the text off settles it at once. ScrolledAway is only remembered, since a
  // mask further up may still cut the text off.
  for (auto* above = &label.Object(); above; above = above->Parent()) {
    auto* mask = above->Find<Mask>();
    if (!mask || !mask->IsOn()) continue;
    Rect window = OnScreen(RectTransform::Of(*above), mask->LocalRect());
    if (Holds(window, area)) continue;
    auto* list = above->FindInParents<ScrollView>();
    Rect reach = window;  // and where the list can bring the text into it
    // Along the way the list scrolls, the text's own extent replaces the window's, so only the
    // other direction can fail. With a window 300 wide and a vertical list, a text far below
    // passes, but one reaching from x 250 to 350 is cut off.
    if (list && list->Horizontal()) reach.x = area.x, reach.width = area.width;
    if (list && list->Vertical()) reach.y = area.y, reach.height = area.height;
    if (!Holds(reach, area)) return Visibility::CutOff;
    visibility = Visibility::ScrolledAway;
  }
  return visibility;
}

// Instead of a text that no table has, its key stands there.
bool IsKey(std::string_view text) {
  auto isOfKeys = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; };
  // The length comes first: a lone "!" both starts and ends with the mark, and "!!" has nothing
  // between for all_of to refuse.
  return text.size() > 2 && text.starts_with('!') && text.ends_with('!') && std::ranges::all_of(text.substr(1, text.size() - 2), isOfKeys);
}

// What can be seen of a button, without the badges at its corners.
RectTransform* FaceAbove(const SceneObject& object) {
  for (auto* above = object.Parent(); above; above = above->Parent()) {
    if (above->name == "Face") return above->Find<RectTransform>();
  }
  return nullptr;
}

std::vector<ShownText> TextsBelow(SceneObject& root) {
  std::vector<ShownText> texts;
  for (auto* label : root.FindAllInChildren<Label>()) {
    bool isShown = label->IsOn() && label->Object().IsActiveInTree() && !label->GetText().empty() && label->GetColor().a > 0.5f;
    auto& lines = label->GetLayout().Lines();
    if (!isShown || lines.empty() || !IsClear(label->Object())) continue;
    Rect area = lines.front().area;
    for (auto& line : lines) area = Rect::Between(glm::min(area.Min(), line.area.Min()), glm::max(area.Max(), line.area.Max()));
    float blank = lines.front().area.height / 5;  // above and below the letters
    area = Rect::Between(area.Min() + Vector2(0, blank), area.Max() - Vector2(0, blank));
    Vector2 corner = label->LocalRect().Min();
    ShownText text{label, OnScreen(label->Frame(), Rect::Between(corner + area.Min(), corner + area.Max()))};
    text.visibility = VisibilityOf(*label, text.area);
    // Texts that scrolling can bring back are dropped here, or they would be reported for leaving
    // the screen.
    if (text.visibility != Visibility::ScrolledAway) texts.push_back(text);
  }
  return texts;
}

}  // namespace

std::map<std::string, std::string> Reader::FindCrampedTexts() {
  auto& ui = *UIController::Instance();
  BaseWindow* window = ui.WindowManager().CurrentWindow();
  auto texts = TextsBelow(window ? window->Object() : ui.UI().Object());
  std::map<std::string, std::string> complaints;
  auto complain = [&](const ShownText& text, const std::string& what) {
    // There is one complaint for each path, and a later one replaces the earlier.
    complaints[text.label->Object().PathInScene()] = fmt::format("\"{}\" {}", text.label->GetText(), what);
  };
  auto holds = [](const RectTransform& frame, const ShownText& text) { return Holds(OnScreen(frame, frame.LocalRect()), text.area); };
  for (auto& text : texts) {
    auto* face = FaceAbove(text.label->Object());
    float size = text.label->GetLayout().ChosenSize();
    if (IsKey(text.label->GetText())) complain(text, "has no words");
    else if (text.visibility == Visibility::CutOff) complain(text, "is cut off");
    else if (size < std::min(text.label->Style().size, leastSize)) complain(text, fmt::format("shrinks to {}", size));
    else if (!holds(text.label->Frame(), text)) complain(text, "leaves its box");
    else if (face && !holds(*face, text)) complain(text, "leaves its button");
    else if (!Holds({0, 0, Screen::Size().x, Screen::Size().y}, text.area)) complain(text, "leaves the screen");
  }
  for (size_t i = 0; i < texts.size(); ++i) {
    for (size_t j = i + 1; j < texts.size(); ++j) {
      // Width and height of the shared area, negative where the texts lie apart. Spans 0 to 100
      // and 90 to 200 share 10. Only the earlier text of the pair gets the complaint.
      Vector2 common = glm::min(texts[i].area.Max(), texts[j].area.Max()) - glm::max(texts[i].area.Min(), texts[j].area.Min());
      if (common.x > tolerance && common.y > tolerance) complain(texts[i], "stands on \"" + texts[j].label->GetText() + "\"");
    }
  }
  return complaints;
}
