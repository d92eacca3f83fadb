/*
 * Checks that a bound label shows the right text as key, language, substitution or letter case
 * changes, and that icon paths follow kind and count. The fixture puts label and binding on one
 * object and sets an English table; a later call of Use brings another table, and active labels
 * follow it.
 */
#include <gtest/gtest.h>

#include "engine/scene/World.h"
#include "game/config/LanguageResolvers.h"
#include "game/config/Localization.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/IconsManager.h"

namespace {

using enum LocalizationComponent::TextTransform;

class Labels : public testing::Test {
 protected:
  // Runs after the members are made, so the binding already exists when the table comes.
  Labels() { Use(Language::English, R"({"#SHOP": "Straße", "#HELLO": "Hello [name]"})"); }
  ~Labels() { root.DestroyNow(); }

  static void Use(Language language, const std::string& texts) {
    Localization::SetTable(language, Json::Parse("{\"" + std::string(NameOf(language)) + "\": " + texts + "}"));
  }
  const std::string& Text() const { return label.GetText(); }

  SceneObject& root = World::Add("Label");
  Label& label = root.Add<Label>();
  LocalizationComponent& binding = root.Add<LocalizationComponent>();
};

TEST_F(Labels, FollowTheLanguageInEveryBinding) {
  EXPECT_EQ(Text(), "#NO_TAG");
  // The upper case of ß is two letters, so the text grows by one.
  binding.SetAsLangKey("#SHOP", Uppercase);
  EXPECT_EQ(Text(), "STRASSE");
  binding.SetAsLangKey("#SHOP", Lowercase);
  EXPECT_EQ(Text(), "STRASSE") << "binding the same key again does nothing";

  Use(Language::German, R"({"#SHOP": "Laden", "#HELLO": "Hallo [name]"})");
  EXPECT_EQ(Text(), "LADEN");
  // This drops the upper case, which had outlived the change of language.
  binding.SetSubstitution("Anna");
  EXPECT_EQ(Text(), "Laden");
  binding.Set({"#HELLO", "Anna"});
  EXPECT_EQ(Text(), "Hallo Anna");
  // The function is asked again when the language changes, and its lower case is kept.
  binding.SetAsFunc([] { return Localization::Loc("#SHOP"); }, Lowercase);
  EXPECT_EQ(Text(), "laden");
  Use(Language::English, R"({"#SHOP": "Shop"})");
  EXPECT_EQ(Text(), "shop");
  binding.ToUpper();
  EXPECT_EQ(Text(), "SHOP");
}

TEST_F(Labels, AnInactiveOneIsWrittenWhenItComesOn) {
  root.SetActive(false);
  // Neither the binding nor the new language writes to an inactive label; coming on, it takes the
  // language of that moment.
  binding.SetAsLangKey("#SHOP");
  Use(Language::German, R"({"#SHOP": "Laden"})");
  EXPECT_EQ(Text(), "#NO_TAG");
  root.SetActive(true);
  EXPECT_EQ(Text(), "Laden");
}

TEST(Icons, HaveTheirPaths) {
  // Both sides of each bound: 100, 300 and 1000 begin a new picture.
  const std::pair<int, std::string> coins[] = {{99, "coin"},    {100, "coin_1"}, {299, "coin_1"},
                                               {300, "coin_2"}, {999, "coin_2"}, {1000, "coin_3"}};
  for (auto& [count, name] : coins) {
    EXPECT_EQ(IconsManager::GetIconPath(AwardType::money, count), "Sprite/Awards/Simple/Money/brm_icon_" + name);
  }
  EXPECT_EQ(IconsManager::GetIconPath(AwardType::chest, 1), "");
  EXPECT_EQ(IconsManager::GetIconPathBig(AwardType::energy), "Sprite/Awards/Big/Energy");
  EXPECT_EQ(LangIconFileResolver::GetIconFileName(Language::Russian), "Sprite/Windows/SettingsWindow/flags/icon_rus");
}

}  // namespace
