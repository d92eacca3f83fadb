/*
 * Fades a particle system of clouds in and out. SetShown replaces the running fade with a new one,
 * which moves alpha to its end and, when hiding, switches the object off. OnEnable scatters a
 * fresh set of clouds.
 */
#include "game/city/map/CloudsBehaviour.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/base/Waits.h"

void CloudsBehaviour::OnEnable() {
  auto& clouds = *Object().Find<ParticleSystem>();
  // The size is measured from the middle, so the full box is twice that.
  clouds.SetBox(cloudSystemSize * 2.f);
  clouds.Clear();
  clouds.Emit(cloudCount);
  for (auto& cloud : clouds.Particles()) {
    cloud.position.z = Chance::Between(-maxHeight, 0.f);
    cloud.velocity = {Chance::Between(60.f, 70.f), Chance::Between(-40.f, -35.f), 0};
  }
}

void CloudsBehaviour::SetShown(bool shown) {
  if (isShown == shown) return;
  isShown = shown;
  Object().SetActive(true);
  // Two fades at once would both change alpha in the same frame.
  fade.Stop();
  fade = Start(Fade());
}

void CloudsBehaviour::Clear() {
  isShown = false;
  alpha = 0;
  Object().SetActive(false);
}

// From where they are: whoever turns round in the middle sees no jump.
Routine CloudsBehaviour::Fade() {
  SetAlpha(alpha);
  while (isShown ? alpha < 1 : alpha > 0) {
    co_await EndOfFrame();
    SetAlpha(alpha + FrameTime::Delta() * (isShown ? 2.f : -1.f));
  }
  if (!isShown) Object().SetActive(false);
}

// The city shines through them.
void CloudsBehaviour::SetAlpha(float to) {
  constexpr float thickest = 0.4f;
  alpha = std::clamp(to, 0.f, 1.f);
  // At an alpha of 0.5 the material gets 0.2.
  Object().Find<ParticleSystem>()->OwnMaterial().Set("_Alpha", alpha * thickest);
}
