#pragma once
#include "game/features/rndquests/PromotionQuestApi.h"

struct CharacterData;
class UnitBehaviourBase;

// Who may ask for quests in a promotion, and in which words.
struct PromotionCharacter {
  struct Message {
    std::string start, finish, remove;  // text keys

    template <class Fields>
    void Describe(Fields& f) {
      f("start", start);
      f("finish", finish);
      f("delete", remove);
    }
  };

  std::string id;
  std::vector<Message> messages;
  int messageIndex = -1;  // what was said last, wherever

  int RandomMessageIndex();  // any one at first, then they take turns

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("messages", messages);
  }
};
struct StageCharacters {
  int stage = 0;
  std::vector<PromotionCharacter> characters;

  template <class Fields>
  void Describe(Fields& f) {
    f("stage", stage, Required);
    f("characters", characters);
  }
};

// Who stood in a slot when the game ended.
struct SavedCharacter {
  int stage = 0;
  std::string id;
  int messageIndex = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("stage", stage, Required);
    f("id", id, Required);
    f("messageIndex", messageIndex);
  }
};

// The face beside a slot. It stays while the slot rests, and may walk through the city.
class CharacterSlot : public Living {
 public:
  ~CharacterSlot() { DestroyUnit(false); }

  void SetCharacter(PromotionCharacter& to, int stage, int message, bool walks);
  const std::string& Id() const { return character->id; }
  const CharacterData* Data() const { return data; }
  std::string Name() const;  // in the player's language
  const PromotionCharacter::Message* Message() const;
  UnitBehaviourBase* Unit() const { return unit.Get(); }
  SavedCharacter GetVars() const { return {promotionStage, Id(), messageIndex}; }

  void CreateUnit();
  void DestroyUnit(bool fadeOut);

 private:
  PromotionCharacter* character = nullptr;
  const CharacterData* data = nullptr;
  int messageIndex = 0, promotionStage = 0;
  bool showCivilian = false;
  Ref<UnitBehaviourBase> unit;
};

// Chooses who asks for the quest of each slot, remembers it with the server, and lets them walk where the promotion wants it.
class CharactersController : public Living {
 public:
  using Slots = IQuestSlots<RandomPromotionQuest>;
  struct Data {
    std::vector<StageCharacters> charactersAtStages;
    std::vector<std::optional<SavedCharacter>> savedCharacters;  // by slot; none for one that rested
    std::vector<std::string> allowedLocations;

    // Nothing for a promotion without characters.
    static std::optional<Data> CreateIfSpecified(const Json::Object& parameters, const std::string& saved);
  };

  Event<OrderSlot*> OnCanShowTooltip;  // its character walks, and may say so

  CharactersController(Data data, std::shared_ptr<ICharactersApi> api, bool showCivilian);

  void Init(Slots& questSlots, int stage, bool populateFreeSlots);
  void CreateNewCharacter(int slotIndex);
  void DestroyCharacters();
  void SetStage(int stage) { currentStage = stage; }
  bool IsCreateUnitAllowed() const;

 private:
  std::vector<PromotionCharacter>* CharactersOf(int stage);
  PromotionCharacter* GetFreeCharacter(std::vector<PromotionCharacter>& characters) const;
  void SetCharacter(OrderSlot& slot, PromotionCharacter& character, int stage, int messageIndex);
  void UpdateCharacters();
  void SetupUnits();
  void DestroyUnits(bool fadeOut);

  Data data;
  std::shared_ptr<ICharactersApi> api;
  bool showCivilian;
  Ref<Slots> slots;
  int currentStage = 0;
  std::vector<Subscription> subscriptions;
};
