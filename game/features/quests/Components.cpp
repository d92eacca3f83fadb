#include "game/base/AtStart.h"
#include "game/city/placement/IQuests.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/ExerciseWidgets.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestButtonHUD.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The quests as the city knows them.
class QuestsOfTheCity : public IQuests {
 public:
  QuestsOfTheCity() {
    current = this;
    QuestManager::Current()->OnQuestFinished.On(this, [this](int questId) { OnQuestFinished.Raise(questId); });
  }

  bool IsQuestActive(int questId) const override { return QuestManager::Current()->IsQuestActive(questId); }
  bool IsQuestFinished(int questId) const override { return QuestManager::Current()->IsQuestFinished(questId); }
  bool CanActivateQuestHolder(int questId) const override { return QuestManager::Current()->CanActivateQuestHolder(questId); }
  std::optional<int> GetQuestHolderIdByEntityId(int entityId) const override {
    return DataBaseController::Instance().questsDB->GetQuestHolderIdByEntityId(entityId);
  }
  void OpenJournal(std::optional<int> questId) const override { QuestsWindow::OpenWindow(questId); }
};

void MakeQuests(ProfileLoad& load) {
  static const Json::Object none;
  const Json* quests = load.profile->Find("quests");
  auto* saved = quests ? quests->As<Json::Object>() : nullptr;
  load.Make<QuestManager>(saved ? *saved : none);
  load.Make<GlobalQuestManager>();
  load.Make<QuestsOfTheCity>();
}

}  // namespace

static const StepOf<ProfileLoad> quests("quests", MakeQuests);
static const StepOf<ProfileLoad> list("list of the quests", [](ProfileLoad&) { GlobalQuestManager::Current()->Init(); });
static const StepOf<ProfileLoad> needs("needs of the quests", [](ProfileLoad&) { ConsumersManager::Current()->AddConsumers({QuestManager::Current()}); });
static const StepOf<ProfileLoad> start("start of the quests", [](ProfileLoad&) { QuestManager::Current()->StartTracking(); });

static const AtStart components([] {
  ComponentClass::Register<ExerciseBoosterTooltip>("ExerciseBoosterTooltip");
  ComponentClass::Register<ExerciseSkipButton>("ExerciseSkipButton");
  ComponentClass::Register<HintPanel>("HintPanel");
  ComponentClass::Register<QuestExerciseElement>("QuestExerciseElement").Operation("Remove", &QuestExerciseElement::Remove);
  ComponentClass::Register<QuestPanel>("QuestPanel")
      .Operation("Restart", &QuestPanel::Restart)
      .Operation("BuyFailed", &QuestPanel::BuyFailed);
  ComponentClass::Register<QuestCooldownPanel>("QuestCooldownPanel");
  ComponentClass::Register<QuestMiniElement>("QuestMiniElement").Operation("Select", &QuestMiniElement::Select);
  ComponentClass::Register<QuestButtonHUD>("QuestButtonHUD");
  RegisterWindow<QuestsWindow>("QuestsWindow");
  RegisterWindow<QuestCompleteWindow>("QuestCompleteWindow");
});
