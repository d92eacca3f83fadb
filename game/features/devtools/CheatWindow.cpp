/*
 * Lists items, buildings or decor from the game's tables in a searchable window and buys them
 * through the game's own shop calls. Open fills rows once for the chosen type, and Show filters
 * and draws them in each frame. The rows point into the tables instead of copying them, so Show
 * closes the window when the profile is gone. Closing also drops the loaded pictures, while the
 * last search of each type stays.
 */
#include "game/features/devtools/CheatWindow.h"

#include <glib.h>
#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemsDB.h"
#include "game/config/Localization.h"
#include "game/features/devtools/DebugHud.h"
#include "game/features/devtools/Panels.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"

namespace {

// Either entity or item is set, never both, and the functions below tell the two kinds apart by
// that. The count matters for items alone.
struct Row {
  std::string name, searched, picturePath;
  const EntityData* entity = nullptr;
  const ItemData* item = nullptr;
  int count = 1;
};

bool isOpen = false, closeOnBuy = true;
CheatTypeWindow windowType{};
std::vector<Row> rows;
std::map<CheatTypeWindow, std::string> lastSearches;
std::map<std::string, std::shared_ptr<const Sprite>> pictures;  // of the rows that were seen, by path

// Lowers letters beyond ASCII too. GLib allocates the result, so it has to go back through g_free.
std::string Lower(const std::string& text) {
  std::unique_ptr<char, decltype(&g_free)> lower(g_utf8_strdown(text.data(), gssize(text.size())), g_free);
  return lower.get();
}

// The id is part of the searched text, so a row named "Lamp (104)" is found by "lamp" as well as
// by "104". Without an entity there must be an item, as its id leads to the icon.
void AddRow(const std::string& name, int id, const EntityData* entity, const ItemData* item) {
  std::string whole = fmt::format("{} ({})", name, id);
  rows.push_back({whole, Lower(whole), entity ? entity->Thumb() : IconsManager::GetItemIconPath(*item, false), entity, item});
}

void ShowPicture(const std::string& path) {
  constexpr float size = 44;
  auto& resources = *ResourcesManager::Instance();
  if (ImGui::IsRectVisible({size, size}) && pictures.try_emplace(path).second && resources.IsAssetExist(path)) {
    // Holds its own copy of the path, since the picture may arrive after this call has ended.
    auto keep = [path](const Asset<Sprite>& picture) { pictures[path] = picture; };
    resources.LoadAssetAsync<Sprite>(path, Callback<Asset<Sprite>>::OfValues(keep));
  }
  Panels::ShowPicture(pictures[path], size);
}

// An entity still has to be placed on the map, so the window makes way at once, whatever
// closeOnBuy says. An item is bought directly, and a count of zero or less typed into the field
// buys one.
void Buy(const Row& row) {
  if (row.entity) {
    MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromShop(*row.entity);
    isOpen = false;
    return;
  }
  // The result may come after the window was closed by hand; starting from isOpen keeps it from
  // opening again.
  auto onBought = [](BuyResult result) { isOpen = isOpen && !(closeOnBuy && result == BuyResult::Success); };
  Player::Currencies().TryToBuyItem(Resource({AwardType::item, row.item->id}, std::max(row.count, 1)), true,
                                    Callback<BuyResult>::OfValues(onBought));
}

// Asked again in each frame, so the button disappears as soon as the city has reached its limit
// for a building. In a friend's city no entity can be bought, but items can.
bool CanBuy(const Row& row) {
  if (row.item) return row.item->price.has_value();
  return row.entity->shopData && !MapController::Instance()->Map->IsFriend && Player::City().CanBuildMore(*row.entity);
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
    // For items both branches come out false, so no entity joins the list.
    bool isWanted = type == CheatTypeWindow::Buildings ? bool(entity->buildingData) : type == CheatTypeWindow::Decor && entity->decorData;
    if (isWanted) AddRow(Localization::GetEntityName(entity->id), entity->id, entity, nullptr);
  }
  isOpen = true;
  DebugHud::Wake();
}

void CheatWindow::Show() {
  isOpen = isOpen && ProfileController::Instance();  // its rows belong to the session
  if (!isOpen) return pictures.clear();
  ImGui::SetNextWindowSize({720, 620}, ImGuiCond_Once);
  ImGui::SetNextWindowPos({840, 160}, ImGuiCond_Once);
  if (ImGui::Begin("Everything there is", &isOpen)) {
    std::string& search = lastSearches[windowType];
    ImGui::InputText("search", &search);
    if (windowType == CheatTypeWindow::Items) ImGui::Checkbox("close after buying", &closeOnBuy);
    ImGui::BeginChild("rows");
    std::string wanted = Lower(search);
    for (size_t i = 0; i < rows.size(); ++i) {
      // An empty search is found in each text and so shows all the rows.
      if (rows[i].searched.find(wanted) == std::string::npos) continue;
      // The buttons share their labels, so the index in rows tells them apart. It doesn't change
      // with the search, unlike the position on the screen.
      ImGui::PushID(int(i));
      ShowPicture(rows[i].picturePath);
      ImGui::SameLine();
      ImGui::BeginGroup();
      ImGui::Dummy({0, 4});  // towards the middle of the picture
      if (CanBuy(rows[i])) {
        if (ImGui::Button("Buy")) Buy(rows[i]);
        ImGui::SameLine();
        if (rows[i].item) {
          ImGui::SetNextItemWidth(110);
          ImGui::InputInt("##count", &rows[i].count);
          ImGui::SameLine();
        }
      }
      ImGui::AlignTextToFramePadding();
      ImGui::TextUnformatted(rows[i].name.c_str());
      ImGui::EndGroup();
      ImGui::PopID();
    }
    ImGui::EndChild();
  }
  ImGui::End();
}
