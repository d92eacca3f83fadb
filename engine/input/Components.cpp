/*
 * Enters the input components in ComponentClass under their names, which can then stand for the
 * types.
 */
#include "engine/input/Components.h"

#include "engine/input/Collider.h"
#include "engine/input/PointerHandlers.h"

void RegisterInputComponents() {
  ComponentClass::Register<PointerSignals>("PointerSignals");
  ComponentClass::Register<PolygonCollider>("PolygonCollider");
  ComponentClass::Register<MeshCollider>("MeshCollider");
}
