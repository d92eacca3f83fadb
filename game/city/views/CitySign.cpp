/*
 * The city's name and population are drawn into a texture, which a plate shows on the sign.
 * CitySignView owns the texture and hands it to the plate, then has it redrawn by
 * CitySignController whenever the words may have changed. The plate itself follows the sorting of
 * its sign in each update.
 */
#include "game/city/views/CitySign.h"

#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/Population.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/profile/ProfileController.h"
#include "game/ui/PlainText.h"

void CitySignController::Render(Texture& into, const std::string& cityName, int population) {
  SetPlainText(*nameText, cityName);
  populationText->SetText(Localization::LocEx("#POPULATION_SIGN", population));
  // The words are active only for this one shot, so they must be set before it and hidden after
  // it.
  Object().SetActive(true);
  renderCamera->RenderOnce(into);
  Object().SetActive(false);
}

// The plate has a material of its own, as the texture belongs to this one sign. Call this before
// the first update, which reads the sign.
void CitySignRenderer::Init(const EntityView& view, std::shared_ptr<Texture> texture) {
  sign = &view;
  auto material = std::make_shared<Material>("Unlit/Transparent");
  material->Set(Consts::MAIN_TEXTURE, std::move(texture));
  Object().Find<MeshRenderer>()->SetSharedMaterial(std::move(material));
}

void CitySignRenderer::OnUpdate() {
  auto& own = *Object().Find<MeshRenderer>();
  SortingLayer layer = sign->SortingLayerName();
  // One above the sign, so that the words aren't covered by it. Sorting is set again only when it
  // differs.
  int order = sign->SortingOrder() + 1;
  if (own.Layer() != layer || own.Order() != order) own.SetSorting(layer, order);
}

CitySignView::CitySignView(EntityBehaviour& behaviour) : EntityView(behaviour) {
  plate = ResourcesManager::Instance()->InstantiateTemplate<CitySignRenderer>("Prefabs/Map/CityNamePlate", &sceneObject);
  plate->Init(*this, renderTexture);
  Localization::CurrentLanguage().On(&*watching, [this] { Render(); });  // also now
  Screen::OnResized().On(&*watching, [this] { Render(); });              // its picture may have gone with the graphics context
  // A friend's sign doesn't listen for a new name or for people moving in; those events tell of
  // the player's own city.
  if (entity.IsFriend) return;
  ProfileController::Instance()->OnCityRenamed.On(&*watching, [this](const std::string&) { Render(); });
  if (auto people = Population::Current()) people->OnCurrentPopulationChange.On(&*watching, [this](int) { Render(); });
}

void CitySignView::SetVisible(bool to) {
  EntityView::SetVisible(to);
  plate->Object().SetActive(to);
}

void CitySignView::SetAlpha(float to) {
  EntityView::SetAlpha(to);
  plate->Object().Find<MeshRenderer>()->SetColor(Color::White.WithAlpha(to));
}

void CitySignView::Render() {
  auto writer = CitySignController::Instance();
  // Without a writer the texture keeps what it had.
  if (!writer) return;
  if (!entity.IsFriend) {
    auto people = Population::Current();
    return writer->Render(*renderTexture, ProfileController::Instance()->CityName(), people ? people->Count() : 0);
  }
  auto& visit = *FriendProfileController::Instance();
  writer->Render(*renderTexture, visit.CityName, visit.MaxPopulation);
}
