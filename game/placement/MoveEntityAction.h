#pragma once

// What is being done with an entity on the map.
enum class MoveEntityAction {
  None,
  Moving,                 // one that stands there is moved or turned
  MovingFromWarehouse,
  Placing,                // bought in the shop
  ContinuousPlacingCore,  // the first of a row of roads or fences drawn in one go
  ContinuousPlacingSub,
  FromItem,
  ContinuousSelecting
};
