/*
 * Builds an icon with a count from a template, and fills it before handing it back.
 */
#include "game/ui/ResourceElement.h"

#include "game/assets/IconsManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/ui/CurrencyCounter.h"

void ResourceElement::Init(const Resource& value, Style style) {
  std::string number = ChangingCounter::Format(value.count);
  count->SetText(style == Style::Gain ? "+" + number : number);
  IconsManager::SetResourceToIcon(image.Get(), value.Kind(), {}, true);
}

ResourceElement& ResourceElement::Create(const char* path, SceneObject& parent, const Resource& value, Style style) {
  auto* element = ResourcesManager::Instance()->InstantiateTemplate<ResourceElement>(path, &parent);
  // The path goes into the message, so that a template without this component can be found.
  if (!element) throw std::invalid_argument(std::string(path) + " shows no resource");
  element->Init(value, style);
  return *element;
}
