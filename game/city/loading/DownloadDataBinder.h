#pragma once
#include "engine/ui/Label.h"
#include "game/assets/HaulProgressor.h"

// Says on the loading screen what is being downloaded, and how much of it has come.
class DownloadDataBinder : public Component {
 public:
  static constexpr float SHOW_ENABLED_TIME = 1;  // seconds after the last news

  Event<> DownloadTextChanged;

  void OnDownloadStateChanged(const std::optional<HaulProgressor::State>& state);

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("downloadWhatText", downloadWhatText, Required);
    f("downloadHowManyText", downloadHowManyText, Required);
  }

 private:
  void ShowNoDownload();

  Ref<Label> downloadWhatText, downloadHowManyText;
  std::string downloadTitle, oldDownloadTitle;
  bool downloadShownActive = false;
  float enabledTime = 0;
};
