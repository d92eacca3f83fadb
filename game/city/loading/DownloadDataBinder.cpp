/*
 * Keeps two labels in step with the downloads: a title that comes from the LoaderManager and a
 * percentage. Each state received restarts a countdown of one second, which OnUpdate runs down
 * before it puts the plain loading text back. A new title is merely stored and shows with the next
 * state.
 */
#include "game/city/loading/DownloadDataBinder.h"

#include "engine/base/Clock.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/config/Localization.h"

void DownloadDataBinder::OnCreate() {
  downloadTitle = Localization::Loc("#MOBILE_DOWNLOADING") + " " + Localization::Loc("#MOBILE_DOWNLOADING_ANIMATIONS");
  ShowNoDownload();
  if (auto main = MainController::Instance()) {
    main->LoaderManager().DownloadingTitleChanged.On(this, [this](const std::string& title) { downloadTitle = title; });
  }
  if (auto downloads = HaulProgressor::Instance()) {
    downloads->StateObservable().On(this, &DownloadDataBinder::OnDownloadStateChanged);
  }
}

void DownloadDataBinder::OnDownloadStateChanged(const std::optional<HaulProgressor::State>& state) {
  if (!state && downloadShownActive) downloadHowManyText->SetText("100%");  // it stays for a moment
  if (!state) return;
  enabledTime = SHOW_ENABLED_TIME;
  downloadShownActive = true;
  downloadWhatText->SetText(downloadTitle);
  uint64_t all = std::max<uint64_t>(state->TotalRequiredBytes, 1);
  // Rounded down to whole percent: 512 of 2048 bytes give 25%. A total of 0 was raised to 1 above
  // to avoid a division by zero, and the cap keeps the text at 100% or less.
  downloadHowManyText->SetText(fmt::format("{}%", std::min<uint64_t>(state->TotalDownloadedBytes * 100 / all, 100)));
  if (std::exchange(oldDownloadTitle, downloadTitle) != downloadTitle) DownloadTextChanged.Raise();
}

void DownloadDataBinder::OnUpdate() {
  if (!downloadShownActive) return;
  enabledTime -= FrameTime::Delta();
  if (enabledTime > 0) return;
  ShowNoDownload();
  // Forgotten, so that the next download raises the event even under the same title.
  oldDownloadTitle.clear();
  DownloadTextChanged.Raise();
}

void DownloadDataBinder::ShowNoDownload() {
  downloadShownActive = false;
  downloadWhatText->SetText(Localization::Loc("#LOADER_LOADING") + "...");
  downloadHowManyText->SetText("");
}
