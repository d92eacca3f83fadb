#include "platform/RewardedVideo.h"

#include "platform/SimulatedService.h"

namespace {

// Its films are over at once. Refusal stands for a player who closes one too early, never for a day without any.
class SimulatedRewardedVideo : public RewardedVideo, public SimulatedService {
 public:
  SimulatedRewardedVideo() : SimulatedService("RewardedVideo") {}

  void Init(const std::string&, const std::string& userId) override { Note("starts for {}", userId); }
  bool IsAvailable() const override { return answer != ServiceAnswer::Never; }
  void Show(const std::string& placement) override {
    Note("shows {}", placement);
    Decide().Then(this, [this](bool isWatched) {
      if (isWatched) OnRewarded.Raise();
      OnClosed.Raise();
    });
  }
  void OnApplicationPause(bool isPaused) override { Note("{}", isPaused ? "pauses" : "goes on"); }
};

}  // namespace

RewardedVideo& RewardedVideo::Instance() {
  static auto& instance = *new SimulatedRewardedVideo;
  return instance;
}
