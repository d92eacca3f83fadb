/*
 * Registers the components for drawing with ComponentClass, each under the name given beside its
 * type. A further component of this kind needs its own line in the one function here.
 */
#include "engine/draw/Components.h"

#include "engine/draw/Camera.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"

void RegisterDrawComponents() {
  ComponentClass::Register<Camera>("Camera");
  ComponentClass::Register<FrameAnimation>("FrameAnimation");
  ComponentClass::Register<SpriteRenderer>("SpriteRenderer");
  ComponentClass::Register<MeshRenderer>("MeshRenderer");
  ComponentClass::Register<LineRenderer>("LineRenderer");
  ComponentClass::Register<ParticleSystem>("ParticleSystem");
}
