#pragma once
#include "game/city/entities/EntitySearchEngine.h"
#include "game/features/tutorials/BaseTutorial.h"
#include "game/ui/ExtButton.h"

// A search that ends in steps: to what stands in the city, or to where it can be had. None if there is no way.
struct EntityTutorEngine : EntitySearchEngine {
  std::optional<bool> existing{};  // only what stands there, or only something new; without it, the one and then the other

  BaseTutorial::Steps Run() const;
  BaseTutorial::Steps TryToShowExisting() const;
  BaseTutorial::Steps BuildNew() const;
};

class EntityShowTutorial : public BaseTutorial {
 public:
  explicit EntityShowTutorial(int id, std::optional<bool> existing = {}, std::optional<std::string> location = {});
};
