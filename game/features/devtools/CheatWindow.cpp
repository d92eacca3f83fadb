#include "game/features/devtools/CheatWindow.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemsDB.h"
#include "game/config/Localization.h"
#include "game/features/devtools/DebugHud.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"

namespace {

struct Row {
  std::string name, searched;
  const EntityData* entity = nullptr;
  const ItemData* item = nullptr;
  int count = 1;
};

bool isOpen = false, closeOnBuy = true;
CheatTypeWindow windowType{};
std::vector<Row> rows;
std::map<CheatTypeWindow, std::string> lastSearches;

std::string Lower(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return text;
}

void AddRow(const std::string& name, int id, const EntityData* entity, const ItemData* item) {
  std::string whole = fmt::format("{} ({})", name, id);
  rows.push_back({whole, Lower(whole), entity, item});
}

void Buy(const Row& row) {
  if (row.entity) {
    MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromShop(*row.entity);
    isOpen = false;
    return;
  }
  auto onBought = [](BuyResult result) { isOpen = isOpen && !(closeOnBuy && result == BuyResult::Success); };
  Player::Currencies().TryToBuyItem(Resource({AwardType::item, row.item->id}, std::max(row.count, 1)), true,
                                    Callback<BuyResult>::OfValues(onBought));
}

bool CanBuy(const Row& row) {
  if (row.item) return row.item->price.has_value();
  return row.entity->shopData && Player::City().CanBuildMore(*row.entity);
}

}  // namespace

void CheatWindow::Open(CheatTypeWindow type, ItemSource source) {
  auto& tables = DataBaseController::Instance();
  windowType = type;
  rows.clear();
  if (type == CheatTypeWindow::Items) {
    for (auto* item : tables.itemsDB->GetAllItems(source))
      AddRow(Localization::Loc(Localization::GetItem(item->id)), item->id, nullptr, item);
  }
  for (auto* entity : tables.Entities()) {
    bool isWanted = type == CheatTypeWindow::Buildings ? bool(entity->buildingData) : type == CheatTypeWindow::Decor && entity->decorData;
    if (isWanted) AddRow(Localization::GetEntityName(entity->id), entity->id, entity, nullptr);
  }
  isOpen = true;
  DebugHud::Wake();
}

void CheatWindow::Show() {
  if (!isOpen) return;
  ImGui::SetNextWindowSize({720, 620}, ImGuiCond_Once);
  ImGui::SetNextWindowPos({840, 160}, ImGuiCond_Once);
  if (ImGui::Begin("Everything there is", &isOpen)) {
    std::string& search = lastSearches[windowType];
    ImGui::InputText("search", &search);
    if (windowType == CheatTypeWindow::Items) ImGui::Checkbox("close after buying", &closeOnBuy);
    ImGui::BeginChild("rows");
    std::string wanted = Lower(search);
    for (size_t i = 0; i < rows.size(); ++i) {
      if (rows[i].searched.find(wanted) == std::string::npos) continue;
      ImGui::PushID(int(i));
      if (CanBuy(rows[i])) {
        if (ImGui::Button("Buy")) Buy(rows[i]);
        ImGui::SameLine();
        if (rows[i].item) {
          ImGui::SetNextItemWidth(110);
          ImGui::InputInt("##count", &rows[i].count);
          ImGui::SameLine();
        }
      }
      ImGui::TextUnformatted(rows[i].name.c_str());
      ImGui::PopID();
    }
    ImGui::EndChild();
  }
  ImGui::End();
}
