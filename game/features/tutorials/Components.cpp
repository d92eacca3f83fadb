#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<TutorialInfoWindow>("TutorialInfoWindow");
});
