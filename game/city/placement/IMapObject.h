#pragma once
#include "engine/draw/SortingLayer.h"

class BaseInputHandler;

// What a finger can meet on the map.
class IMapObject {
 public:
  virtual BaseInputHandler* InputHandler() const = 0;
  virtual SortingLayer SortingLayerName() const = 0;
  virtual int SortingOrder() const = 0;

 protected:
  ~IMapObject() = default;
};
