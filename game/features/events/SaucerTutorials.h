#pragma once
#include "game/city/tooltips/AnimatedTooltip.h"
#include "game/features/events/Saucer.h"
#include "game/features/tutorials/BaseTutorial.h"

struct TutorialAssistData;

// What the visitors say. It floats over their saucer.
class SaucerBubble : public AnimatedTooltip {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/UfoAbraCadabra";

  void Init(Saucer& over);
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields&) {}

 private:
  Ref<Saucer> saucer;
};

// The visitors arrive, as in a film: they look for somebody, and read the sign, the bridge and the lighthouse.
class UfoFirstComeTutorial : public BaseTutorial {
 public:
  explicit UfoFirstComeTutorial(Saucer& saucer);
  void End() override;

 private:
  void Enter();
  void LookAt(int landmark, const char* words);
  void Speak();
  void BeSilent();
  std::shared_ptr<TutorialAssistData> Film(const char* words = nullptr) const;

  Ref<Saucer> saucer;
  Ref<SaucerBubble> bubble;
};

// From the lab one can wave to them.
class UfoInviteTutorial : public BaseTutorial {
 public:
  explicit UfoInviteTutorial(int entityId);
};

// As long as nobody understands them.
class UfoUnknownMessageTutorial : public BaseTutorial {
 public:
  UfoUnknownMessageTutorial();
};
