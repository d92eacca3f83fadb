/*
 * Shows what is to be bought; Price must not be empty, as its first entry is read unchecked, and a
 * count below two stays blank.
 */
#include "game/city/placement/BuyUpWindow.h"

#include "game/city/entities/Entity.h"
#include "game/ui/IconsManager.h"

void BuyUpWindow::Init(Data given) {
  AnsweringWindow::Init(std::move(given));
  counter->SetText(data.Count > 1 ? fmt::format("x{}", data.Count) : "");
  IconsManager::SetEntityThumbToImage(icon.Get(), data.Entity->Data->id);
  price->SetPrice(data.Price.front());
}
