/*
 * Fills the tooltip with a hint about the resource and shows the button only if Guide has a way to
 * it.
 */
#include "game/features/tutorials/NeedResourceTooltip.h"

#include "game/city/placement/Guide.h"
#include "game/config/HintTextFactory.h"

void NeedResourceTooltip::Init(const Resource& needed, const std::vector<Button*>& openButtons) {
  hintTextField->SetAsFunc([needed] { return HintTextFactory::GetCollectResourceHint(needed); });
  way = Guide::Way({.topic = HelpTopic::Resource, .resource = needed});
  showButton->Object().SetActive(way != nullptr);
  showButton->OnClick.On(this, &NeedResourceTooltip::OnClickShow);
  // The inherited overload, which the using-declaration keeps visible beside this one.
  Init(openButtons);
}

void NeedResourceTooltip::OnClickShow() {
  Close();
  if (way) way();
}
