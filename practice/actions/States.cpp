#include "practice/actions/Actions.h"

namespace practice {

namespace {

// States that the game asks for when it starts. Small ones, until somebody writes their features.
struct PeriodAwards {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books&) {
    Json::Object state;
    state["offers"] = Json::Array();
    state["boughtOffers"] = Json::Array();
    return state;
  }
};

struct SeaJourneys {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books&) {
    Json::Object slots;
    slots["level"] = 5;
    slots["slots_count"] = 3;
    Json::Object state;
    state["quests"] = Json::Array();
    state["slot_limits"] = Json::Array{slots};
    state["award_items_to_show"] = Json::Array();
    return state;
  }
};

}  // namespace

void AddStates(Methods& methods) {
  methods.Add<PeriodAwards>("PeriodAwards\\GetState");
  methods.Add<SeaJourneys>("SeaJourneys\\GetState");
}

}  // namespace practice
