/*
 * Fits elements to the room they are given. Two components derive a scale from a parent's height:
 * ScaleFitter at the start and at each resize, BubleFitter when MyUpdate() is called.
 * TruncatedText shortens its text to the width of its frame and keeps the result until the text or
 * that width changes.
 */
#include "game/unused/Fitters.h"

#include "engine/ui/Canvas.h"

void ScaleFitter::OnStart() {
  parent->OnResized.On(this, &ScaleFitter::Fit);
  Fit();
}

void ScaleFitter::Fit() {
  auto* scaler = Object().FindInParents<CanvasScaler>();
  if (!scaler) return;
  // The height sets both axes: a parent 960 high against a reference of 1920 gives half of
  // `scale`.
  Object().transform.SetLocalScale(Vector3(scale * parent->Size().y / scaler->ReferenceResolution().y, 1));
}

void BubleFitter::MyUpdate() {
  // A straight line through two points, not clamped. With the defaults, a height of 1125 gives 90
  // percent, 1536 gives 100, and greater heights go beyond that.
  float way = (parent->Size().y - iphoneX.x) / (ipad.x - iphoneX.x);
  float percent = iphoneX.y + way * (ipad.y - iphoneX.y);
  Vector2 above(scaledParent->Object().transform.LocalScale());
  // Dividing by the scale above cancels it: at 90 percent under a scale of 0.5 this sets 1.8,
  // which shows as 0.9.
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
  // The search begins at the second character, so a line break at the very start doesn't leave an
  // empty line.
  std::string line = whole.substr(0, whole.find('\n', 1));
  // In a line of nothing but spaces the search gives npos, and npos + 1 is 0, so all of it goes.
  line.erase(line.find_last_not_of(spaces) + 1);
  TextStyle style = Style();
  style.wraps = false;
  TextLayout layout;
  layout.Set(line, style, Frame().Size(), PixelsPerUnit());
  if (layout.PreferredSize().x <= width) return line;

  TextLayout end;
  end.Set(dots, style, Frame().Size(), PixelsPerUnit());
  auto& characters = layout.Characters();
  // In a frame narrower than the dots the room is negative; no character is taken and the dots
  // stand alone.
  float room = width - end.PreferredSize().x, taken = 0;
  size_t count = 0;
  while (count < characters.size() && taken + characters[count].area.width <= room) taken += characters[count++].area.width;
  // `count` counts characters, while the text is cut by bytes, so the cut uses the byte where the
  // first character that didn't fit begins.
  std::string kept = line.substr(0, count < characters.size() ? characters[count].byte : line.size());
  return kept.substr(0, kept.find_last_not_of(spaces) + 1) + std::string(dots);
}
