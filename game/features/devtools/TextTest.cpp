/*
 * Shows the scene path and the words of a text under the pointer, and paints that text red.
 * SetActive adds an object with the watching component to the world or destroys it. The reference
 * to that object is the whole state, so IsActive merely asks whether it is set.
 */
#include "game/features/devtools/TextTest.h"

#include "engine/input/EventSystem.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

namespace {

class LocalizationTest : public Component {
 public:
  void OnUpdate() override {
    // A pointer held still is passed over, or the same message would come again in each frame.
    if (!Input::IsPressed() || Input::PointerPosition() == oldTouchPosition) return;
    oldTouchPosition = Input::PointerPosition();
    for (Graphic* hit : EventSystem::Under(oldTouchPosition)) {
      auto* text = hit->Object().FindInChildren<Label>();
      // Texts of the developer tools don't count, and the search goes on to what else was hit.
      if (!text || text->Object().PathInScene().starts_with("DeveloperTools")) continue;
      text->SetColor(Color(1, 0, 0));
      std::string words = fmt::format("path {}\nvalue {}\n", text->Object().PathInScene(), text->GetText());
      Vector2 place = UIController::Instance()->UI().FromScreen(oldTouchPosition);
      MessageController::Instance()->DoCanvasMessage(place).SetText(words, Color(0, 0, 0));
      return;
    }
  }

  template <class Fields>
  void Describe(Fields&) {}

 private:
  Vector2 oldTouchPosition{-1};
};

Ref<SceneObject> test;

}  // namespace

bool TextTest::IsActive() { return bool(test); }

void TextTest::SetActive(bool on) {
  if (on == IsActive()) return;
  if (!on) return test->Destroy();
  test = &World::Add("LocalizationTest");
  test->Add<LocalizationTest>();
}
