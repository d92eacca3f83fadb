#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int passed = 999;

// The client counts its steps through the first tutorial; whoever has passed it is new no longer.
struct UpdateTutorialStep {
  int step = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("step", step, Required);
  }

  void Do(Books& books) {
    if (step == passed) books.player.isNew = false;
  }
};

// An award that the game has a reason to ask for. Some come only so many times.
struct GetAward {
  int awardId = 0;
  std::optional<int> promotionId;
  bool stop = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("award_id", awardId, Required);
    f("promotion_id", promotionId);
    f("stop", stop);
  }

  Json::Object Do(Books& books) {
    auto& action = books.tables.Action(awardId);
    int& claimed = books.player.claimedAwards[awardId];
    if (action.limitTotal > 0 && claimed >= action.limitTotal) throw Refusal("that award was given already");
    books.Pay(action.needResources);
    ++claimed;
    return books.Award(action.awards);
  }
};

}  // namespace

void AddTutorial(Methods& methods) {
  methods.Add<UpdateTutorialStep>("UpdateTutorialStep");
  methods.Add<GetAward>("GetAward");
}

}  // namespace practice
