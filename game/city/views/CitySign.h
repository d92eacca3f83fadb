#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/ui/Label.h"
#include "game/base/Singleton.h"
#include "game/city/views/EntityView.h"

// Writes the name of the city and the number of its people into a picture. The words stand far from the map, before a camera of their own.
class CitySignController : public SingletonBehaviour<CitySignController> {
 public:
  void Render(Texture& into, const std::string& cityName, int population);

  template <class Fields>
  void Describe(Fields& f) {
    f("nameText", nameText, Required);
    f("populationText", populationText, Required);
    f("renderCamera", renderCamera, Required);
  }

 private:
  Ref<Label> nameText, populationText;
  Ref<Camera> renderCamera;
};

// The name plate on the sign.
class CitySignRenderer : public Component {
 public:
  void Init(const EntityView& view, std::shared_ptr<Texture> texture);
  void OnUpdate() override;

 private:
  const EntityView* sign = nullptr;  // which owns it
};

class CitySignView : public EntityView {
 public:
  explicit CitySignView(EntityBehaviour& behaviour);

  void SetVisible(bool to) override;
  void SetAlpha(float to) override;

 private:
  void Render();

  std::shared_ptr<Texture> renderTexture = Texture::MakeTarget(448, 252);  // 16 : 9, which the plate cuts the words out of
  Ref<CitySignRenderer> plate;
};
