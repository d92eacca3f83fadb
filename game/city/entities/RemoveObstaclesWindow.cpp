/*
 * Lists the price of clearing the obstacles, one element per resource, under the layout of the
 * window.
 */
#include "game/city/entities/RemoveObstaclesWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/profile/ResourceElement.h"

void RemoveObstaclesWindow::Init(Data given) {
  // The argument is moved away here, so the loop reads the stored data.
  AnsweringWindow::Init(std::move(given));
  for (auto& resource : data.Price) {
    ResourcesManager::Instance()
        ->InstantiateTemplate<NeedResourceElement>(priceItem, priceLayout.Get())
        ->Init(resource, ResourceElementType::price);
  }
}
