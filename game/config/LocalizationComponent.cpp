/*
 * Keeps the text of a label in step with the current language. The text has one source at a time:
 * a key, a function or a key with parameters. Setting one clears the others, and MakeText asks it
 * anew when the language changes. A source set while the component is off waits for OnEnable,
 * whose subscription writes the text at once.
 */
#include "game/config/LocalizationComponent.h"

#include <glib.h>

#include "engine/base/Waits.h"
#include "game/base/BuildConfig.h"
#include "game/base/Logger.h"
#include "game/config/Localization.h"

namespace {

// GLib changes whole UTF-8 characters, so letters beyond ASCII change too. It returns a new
// string, which has to be released with g_free.
std::string Transformed(const std::string& text, char* (*transform)(const char*, gssize)) {
  std::unique_ptr<char, decltype(&g_free)> changed(transform(text.data(), gssize(text.size())), g_free);
  return changed.get();
}

// Lays the text out again in the same box without cutting: 40 characters there against 34 in the
// label make 6 cropped.
size_t CountCropped(const Label& label) {
  TextStyle style = label.Style();
  style.cuts = false;
  TextLayout whole;
  whole.Set(label.GetText(), style, label.LocalRect().Size());
  return whole.Characters().size() - label.GetLayout().Characters().size();
}

}  // namespace

void LocalizationComponent::OnCreate() { text = Object().Find<Label>(); }

void LocalizationComponent::OnEnable() {
  languageChanges = Localization::CurrentLanguage().On(this, &LocalizationComponent::SetDirty);  // also now
}

void LocalizationComponent::OnDisable() { languageChanges.End(); }

void LocalizationComponent::SetAsLangKey(const std::string& key, TextTransform transform) {
  // The same key again keeps the text and the transform as they are.
  if (key == langKey) return;
  Reset();
  langKey = key;
  textTransform = transform;
  UpdateTextIfActiveAndEnabled();
}

void LocalizationComponent::SetAsFunc(std::function<std::string()> function, TextTransform transform) {
  Reset();
  localizedTextGetter = std::move(function);
  textTransform = transform;
  UpdateTextIfActiveAndEnabled();
}

void LocalizationComponent::Set(LocParams parameters) {
  Reset();
  locParams = std::move(parameters);
  UpdateTextIfActiveAndEnabled();
}

// The key is copied into the new parameters before Set clears the old source.
void LocalizationComponent::SetSubstitution(Json substitution) { Set({locParams ? locParams->key : langKey, std::move(substitution)}); }

// Clears the transform too, so callers set theirs afterwards.
void LocalizationComponent::Reset() {
  langKey.clear();
  localizedTextGetter = nullptr;
  locParams.reset();
  textTransform = TextTransform::None;
}

void LocalizationComponent::ToUpper() {
  textTransform = TextTransform::Uppercase;
  SetDirty();
}

void LocalizationComponent::ToLower() {
  textTransform = TextTransform::Lowercase;
  SetDirty();
}

void LocalizationComponent::UpdateTextIfActiveAndEnabled() {
  if (IsOn()) SetDirty();
}

std::string LocalizationComponent::MakeText() const {
  std::string made = "#NO_TAG";
  if (!langKey.empty()) made = Localization::Loc(langKey);
  else if (localizedTextGetter) made = localizedTextGetter();
  else if (locParams) made = Localization::LocEx(*locParams);

  if (textTransform == TextTransform::Uppercase) return Transformed(made, g_utf8_strup);
  if (textTransform == TextTransform::Lowercase) return Transformed(made, g_utf8_strdown);
  return made;
}

void LocalizationComponent::SetDirty() {
  if (!text) return;
  text->SetText(MakeText());
  if (!BuildConfig::IsDebug || !text->Style().cuts) return;
  // A check still waiting for the previous text would measure the new one, so only the latest
  // runs.
  checking.Stop();
  checking = Start(CheckCropped());
}

// Tells developers of texts that don't fit, once the layout has found their box.
Routine LocalizationComponent::CheckCropped() {
  co_await NextFrame();
  // The label may have gone during the wait.
  size_t cropped = text ? CountCropped(*text) : 0;
  if (cropped == 0) co_return;
  std::string tag = langKey.empty() ? text->GetText().substr(0, 10) : langKey;
  Logger::LogWarning(LogType::Localization, fmt::format("{} characters of {} don't fit into {}", cropped, tag, Object().PathInScene()));
}
