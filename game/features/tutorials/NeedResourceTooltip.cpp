#include "game/features/tutorials/NeedResourceTooltip.h"

#include "game/config/HintTextFactory.h"
#include "game/features/tutorials/TutorialController.h"

void NeedResourceTooltip::Init(const Resource& needed, const std::vector<Button*>& openButtons) {
  resource = needed;
  hintTextField->SetAsFunc([needed] { return HintTextFactory::GetCollectResourceHint(needed); });
  showButton->Object().SetActive(bool(TutorialController::StartResourceTutorial.make));
  showButton->OnClick.On(this, &NeedResourceTooltip::OnClickShow);
  Init(openButtons);
}

void NeedResourceTooltip::OnClickShow() {
  Close();
  TutorialController::StartResourceTutorial(resource.Kind());
}
