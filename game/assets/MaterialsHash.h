#pragma once
#include <map>

#include "engine/draw/Material.h"

// Materials that are shared by name.
class MaterialsHash {
 public:
  // A material that is known already comes as it is, whatever else is asked for.
  std::shared_ptr<Material> GetMaterial(const std::string& name, bool mirror = false, std::string_view shaderName = {});

 private:
  std::map<std::string, std::shared_ptr<Material>> materials;
};
