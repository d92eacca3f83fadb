#include "game/features/quests/exercises/ExerciseFactory.h"

#include <set>

#include "engine/base/DescribeJson.h"
#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/features/quests/exercises/BuildingExercises.h"
#include "game/features/quests/exercises/CityExercises.h"
#include "game/features/quests/exercises/ItemExercises.h"
#include "game/features/quests/exercises/StoryExercises.h"
#include "game/features/quests/exercises/WorkExercises.h"

namespace {

class UnknownExercise : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override {}
  bool CanSkip() const override { return false; }
};

// What of its progress counts for a type: one that reads the city itself needs no memory of it.
enum Kept { Nothing = 0, Count = 1, Price = 2 };

struct Kind {
  ExerciseType type;
  int kept;
  std::unique_ptr<Exercise> (*make)(ExerciseRecord, const ExerciseProgress&);
};

template <class T>
std::unique_ptr<Exercise> Make(ExerciseRecord description, const ExerciseProgress& progress) {
  return std::make_unique<T>(std::move(description), progress);
}

using enum ExerciseType;
constexpr Kind kinds[] = {
    {HaveBuilding, Nothing, Make<::HaveBuilding>},
    {HaveColliseum, Nothing, Make<::HaveBuilding>},
    {HavePyramid, Nothing, Make<::HaveBuilding>},
    {HaveSpas, Nothing, Make<::HaveBuilding>},
    {BuildBuilding, Count | Price, Make<::BuildBuilding>},
    {BuildBuildingProduction, Count | Price, Make<::BuildBuilding>},
    {BuildDecoration, Count | Price, Make<::BuildBuilding>},
    {CollectGoods, Nothing, Make<CollectCurrency>},
    {CollectMoney, Nothing, Make<CollectCurrency>},
    {EarnGoods, Count, Make<CollectCurrency>},
    {EarnMoney, Count, Make<CollectCurrency>},
    {MakeProduction, Count | Price, Make<::MakeProduction>},
    {FillShop, Count | Price, Make<::FillShop>},
    {UpgradeBuilding, Nothing, Make<::UpgradeBuilding>},
    {CollectFromBuilding, Count | Price, Make<::CollectFromBuilding>},
    {HaveEntity, Nothing, Make<::HaveEntity>},
    {HaveDecoration, Nothing, Make<::HaveEntity>},
    {HaveExpansion, Nothing, Make<::HaveExpansion>},
    {VisitFriends, Count | Price, Make<::VisitFriends>},
    {RotateEntity, Nothing, Make<::RotateEntity>},
    {MoveEntity, Nothing, Make<::MoveEntity>},
    {ClearJunk, Count | Price, Make<::ClearJunk>},
    {CollectFromHouse, Count | Price, Make<::CollectFromHouse>},
    {StartProduction, Count, Make<::StartProduction>},
    {HaveParty, Price, Make<::HaveParty>},
    {LaunchParty, Count | Price, Make<::HaveParty>},
    {FullScreen, Nothing, Make<Fullscreen>},
    {SwitchZoom, Nothing, Make<::SwitchZoom>},
    {MakePopulation, Nothing, Make<::MakePopulation>},
    {HelpFriends, Count | Price, Make<::HelpFriends>},
    {CompleteQuest, Nothing, Make<::CompleteQuest>},
    {CompleteQuestInLocation, Nothing, Make<::CompleteQuest>},
    {CompleteOrder, Count, Make<::CompleteOrder>},
    {CraftStart, Count, Make<::CraftStart>},
    {FireExtinguish, Count | Price, Make<::FireExtinguish>},
    {HaveBuildingStep, Nothing, Make<::HaveBuildingStep>},
    {CollectItems, Price, Make<::CollectItems>},
    {FindItems, Price, Make<::CollectItems>},
    {OlympicCollectItems, Price, Make<::CollectItems>},
    {CollectSpecialist, Price, Make<::CollectItems>},
    {FindTickets, Price, Make<::CollectItems>},
    {StudyStudent, Price, Make<::CollectItems>},
    {CollectWending, Price, Make<::CollectWending>},
    {SwitchMusic, Nothing, Make<::SwitchMusic>},
    {AddFriend, Count | Price, Make<AddRandomFriend>},
    {OpenLocation, Nothing, Make<::OpenLocation>},
    {RemoveSpecificObstacle, Count, Make<::RemoveSpecificObstacle>},
    {OpenExpeditionZone, Count, Make<::OpenExpeditionZone>},
    {LevelReached, Count, Make<::LevelReached>},
    {EnergyMaxReached, Count, Make<::EnergyMaxReached>},
    {ItemLimitReached, Count, Make<::ItemLimitReached>},
    {QuestReady, Count, Make<::QuestReady>},
    {QuestShowed, Count, Make<::QuestShowed>},
    {CharacterAnimation, Count, Make<::CharacterAnimation>},
    {ExpeditionLocationOpened, Count, Make<::ExpeditionLocationOpened>},
    {ObstaclePathAwailable, Count, Make<::ObstaclePathAwailable>},
};

const Kind* KindOf(ExerciseType type) {
  auto found = std::ranges::find(kinds, type, &Kind::type);
  return found == std::end(kinds) ? nullptr : &*found;
}

std::unique_ptr<Exercise> MakeUnknown(const ExerciseRecord& description) {
  static std::set<ExerciseType> reported;
  if (reported.insert(description->type).second) Report::Error("not implemented exercise type: " + MemberNameOf(description->type));
  return std::make_unique<UnknownExercise>(description, ExerciseProgress{});
}

// A number, or {"name": "Started"}.
ExerciseState ReadState(const Json& json, const Path& path) {
  int number = 0;
  if (json.Get(number)) return ValueNumbered<ExerciseState>(number, path);
  auto* object = json.As<Json::Object>();
  ExerciseState state{};
  if (!object) path.Refuse("expected a number or a name");
  JsonReader(*object, path)("name", state, Required);
  return state;
}

ExerciseType TypeNamed(const std::string& name, const Path& path) {
  for (auto& [code, type] : NamesOf(ExerciseType())) {
    if (MemberNameOf(type) == name) return type;
  }
  path.Refuse("\"" + name + "\" is no type of exercise");
}

// A task in the words of the server.
struct ServerExercise {
  struct Parameters {
    int itemId = 0, entityId = 0, productionId = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("item_id", itemId);
      f("entity_id", entityId);
      f("production_id", productionId);
    }
  };

  std::string type;
  int need = 0, collected = 0;
  std::optional<float> unitCost;
  Parameters parameters;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("need", need, Required);
    f("collected", collected, Required);
    f("unit_cost", unitCost);
    f("parameters", parameters);
  }
};

std::unique_ptr<Exercise> ParseExercise(const Json& json, std::optional<int> countOfQuest, bool makeProductionTypeRemove,
                                        const Path& path) {
  ServerExercise read;
  ReadJson(json, read, path);
  ExerciseProgress progress{.state = ExerciseState::Started, .collected = read.collected};
  const Json* state = json.As<Json::Object>()->Find("state");
  if (state && state->As<Json::Object>()) progress.state = ReadState(*state, Path{&path, "state"});

  ExerciseDescription task{.type = TypeNamed(read.type, path), .value = read.need};
  auto record = [&] { return std::make_shared<const ExerciseDescription>(task); };
  auto hold = [&](AwardType currency) {
    progress.count = progress.collected = countOfQuest.value_or(0);
    return std::make_unique<CollectCurrency>(record(), progress, currency, false);
  };
  auto earn = [&](AwardType currency, const char* icon) {
    task.icon = icon;
    progress.count = read.collected;
    return std::make_unique<CollectCurrency>(record(), progress, currency, true);
  };
  auto& tables = DataBaseController::Instance();
  if (read.unitCost) progress.itemPrice = *read.unitCost;
  switch (task.type) {
    case CollectGoods: return hold(AwardType::material);
    case CollectMoney: return hold(AwardType::money);
    case EarnGoods: return earn(AwardType::material, "quest_goods");
    case EarnMoney: return earn(AwardType::money, "quest_coins");
    case MakeProduction: {
      auto& building = tables.GetNonNullEntityData(read.parameters.entityId);
      task.itemId = read.parameters.entityId * 100 + read.parameters.productionId;
      task.remove = makeProductionTypeRemove;
      task.icon = building.buildingData->productions.at(read.parameters.productionId).icon;
      progress.count = read.collected;
      return std::make_unique<::MakeProduction>(record(), progress);
    }
    case CollectItems: {
      auto* item = tables.GetItemData(read.parameters.itemId);
      if (!item) path.Refuse("there is no item " + std::to_string(read.parameters.itemId));
      task.itemId = item->id;
      task.remove = true;
      task.icon = item->model;
      task.canSkip = ExerciseFactory::CheckCanSkipWithoutConfigs(*item);
      progress.collected = 0;
      return std::make_unique<::CollectItems>(record(), progress);
    }
    default: return MakeUnknown(record());
  }
}

}  // namespace

// From the code in the tables: "clear_junk_mob" is ClearJunk.
std::string MemberNameOf(ExerciseType type) {
  if (type == Unknown) return "Unknown";
  if (type == ExerciseType::ClearJunk) return "ClearJunk";
  if (type == CollectFlower_OBSOLETE) return "CollectFlower_OBSOLETE";
  std::string name;
  bool isFirst = true;
  for (char letter : NameOf(type)) {
    if (letter != '_') name += isFirst ? char(std::toupper(letter)) : letter;
    isFirst = letter == '_';
  }
  return name;
}

std::unique_ptr<Exercise> ExerciseFactory::MakeExercise(const ExerciseRecord& description, const Json::Object* exerciseInfo,
                                                        const Path& path) {
  auto* kind = KindOf(description->type);
  if (!kind) return MakeUnknown(description);
  ExerciseProgress progress;
  std::optional<float> price;
  if (exerciseInfo) {
    if (auto* state = exerciseInfo->Find("state")) progress.state = ReadState(*state, Path{&path, "state"});
    JsonReader fields(*exerciseInfo, path);
    fields("collected", progress.collected);
    fields("unit_cost", price);
    if (progress.collected == description->value) progress.state = ExerciseState::Finished;
  }
  if (kind->kept & Count) progress.count = progress.collected;
  if (kind->kept & Price) progress.itemPrice = price;
  return kind->make(description, progress);
}

std::vector<std::unique_ptr<Exercise>> ExerciseFactory::ParseExercises(const Json::Object& quest, bool makeProductionTypeRemove) {
  const Json* list = quest.Find("exercises");
  auto* tasks = list ? list->As<Json::Array>() : nullptr;
  Path path{nullptr, "exercises"};
  if (!tasks) path.Refuse("expected a list");
  std::optional<int> count;
  const Json* state = quest.Find("state");
  if (state && state->As<Json::Object>()) JsonReader(*state->As<Json::Object>(), path)("count", count);
  std::vector<std::unique_ptr<Exercise>> exercises;
  for (auto& task : *tasks) {
    exercises.push_back(ParseExercise(task, count, makeProductionTypeRemove, Path{&path, "", exercises.size()}));
  }
  return exercises;
}

bool ExerciseFactory::CheckCanSkipWithoutConfigs(const ItemData& item) {
  bool isOrdered = item.source == ItemSource::Orderboard || item.source == ItemSource::PromotionCraft;
  return !isOrdered || item.cashPrice != 0;
}
