#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/production/ProductionWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<ProductionWindow>("ProductionWindow");
  ComponentClass::Register<ProductionItem>("ProductionItem").Operation("OnClick", &ProductionItem::OnClick);
});
