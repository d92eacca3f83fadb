#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/ui/BaseWindow.h"

// Lets a template be that window: RegisterWindow<EnergyWindow>("EnergyWindow").
template <class Window>
ComponentClass& RegisterWindow(std::string name) {
  return ComponentClass::Register<Window>(std::move(name)).template Extends<BaseWindow>();
}
