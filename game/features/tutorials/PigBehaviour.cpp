#include "game/features/tutorials/PigBehaviour.h"

#include "game/features/tutorials/TutorialLibraryHelper.h"

void PigBehaviour::OnCreate() {
  animator = Object().Find<AnimationStates>();
  animator->OnStateEntered.On(this, &PigBehaviour::OnStateEntered);
}

void PigBehaviour::HandlePigTap() { animator->SetTrigger("Tap"); }

const PigBehaviour::CountAnimatorBehaviour* PigBehaviour::CountOf(const std::string& state) const {
  auto found = std::ranges::find(counts, state, &CountAnimatorBehaviour::state);
  return found == counts.end() ? nullptr : &*found;
}

void PigBehaviour::OnStateEntered(const std::string& state) {
  auto* before = std::exchange(counting, CountOf(state));
  if (before) OnCountUpdate(before->start + before->length);
  if (before && before->isLastCountingState) return PigWindow->Close();
  if (counting) OnCountStep();
}

// Only the first three are worth a note.
void PigBehaviour::OnCountStep() {
  constexpr TrackCode codes[] = {TrackCode::finish_tap1, TrackCode::finish_tap2, TrackCode::finish_tap3};
  if (countStep < int(std::size(codes))) TutorialLibraryHelper::Track(codes[countStep]);
  ++countStep;
}

void PigBehaviour::OnUpdate() {
  float part = counting ? animator->NormalizedTime() : 0;
  if (part > 0 && part < 1) OnCountUpdate(int(std::nearbyint(part * float(counting->length))) + counting->start);
}

void PigBehaviour::OnCountUpdate(int count) {
  BucksCounter->SetText("+" + std::to_string(count));
  sign->SetActive(count > 0);
}
