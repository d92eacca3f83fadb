#pragma once
#include "engine/base/Event.h"
#include "engine/ui/Label.h"
#include "game/config/LocParams.h"

// Keeps the text of a label in the player's language. The text is bound to a key (a template can name it, then no code is needed),
// to a key with parameters or to a function; each binding takes the place of the last. An object that is off gets its text when it
// comes on.
class LocalizationComponent : public Component {
 public:
  enum class TextTransform { None, Uppercase, Lowercase };

  // Binding the same key again does nothing, even with another transform.
  void SetAsLangKey(const std::string& key, TextTransform transform = TextTransform::None);
  void SetAsFunc(std::function<std::string()> function, TextTransform transform = TextTransform::None);
  void Set(LocParams parameters);
  void SetSubstitution(Json substitution);  // for the key that is bound
  void Reset();                             // binds nothing, and leaves the text for now

  void ToUpper();
  void ToLower();
  void UpdateTextIfActiveAndEnabled();
  void SetDirty();  // writes the text again

  const std::string& LangKey() const { return langKey; }

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("langKey", langKey);
  }

 private:
  std::string MakeText() const;
  Routine CheckCropped();

  std::string langKey;
  std::function<std::string()> localizedTextGetter;
  std::optional<LocParams> locParams;
  TextTransform textTransform = TextTransform::None;
  Ref<Label> text;
  Subscription languageChanges;
  Running checking;
};
