#pragma once
#include "engine/ui/Toggle.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseWindow.h"

enum class SettingsWindowTabType { Settings, News, Community };
constexpr auto NamesOf(SettingsWindowTabType) {
  using enum SettingsWindowTabType;
  return Names<SettingsWindowTabType>({{"Settings", Settings}, {"News", News}, {"Community", Community}});
}

// One page of the window.
class SettingsWindowTab : public Component {
 public:
  SettingsWindowTabType Type() const { return type; }
  bool IsCurrent() const { return !tab || tab->IsToggledOn(); }

  virtual void Init();
  void Show();
  virtual void OnWindowClose();

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
    f("tab", tab);
    f("title", title);
  }

 protected:
  virtual void OnStateChanged(bool) {}

 private:
  void OnToggled(bool isOn);
  void Track(bool isOpened) const;

  Ref<Toggle> tab;                   // none if it is the only page
  Ref<LocalizationComponent> title;  // of the window
  SettingsWindowTabType type = SettingsWindowTabType::Settings;
};

// What the player can set, and what there is to read. Without being told a page it begins with unread news.
class SettingsWindow : public DataWindow<SettingsWindowTabType> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SettingsWindow/SettingsWindow";

  void Init() override;
  void Init(SettingsWindowTabType tabType) override;
  void OnClose() override;
  void SetTutorial(IWindowStep& step, int target, TutorialStepInfo info) override;
  SettingsWindowTab* GetTab(SettingsWindowTabType type) const;  // null if the window has no such page

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("tabs", tabs, Required);
  }

 private:
  std::vector<Ref<SettingsWindowTab>> tabs;
  std::optional<SettingsWindowTabType> initTabType;
};
