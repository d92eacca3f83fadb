/*
 * Registers the calls that only report something, each with a description of its fields instead of
 * a type with a Do. A description is a row of name:kind pairs with spaces between them, and the
 * kinds in use are text, number and switch.
 */
#include "practice/actions/Actions.h"

namespace practice {

// What the client only tells us.
static const Joins statistics({.methods = [](Methods& methods) {
  methods.AddNote("Log", "message:text");
  methods.AddNote("RateApplication", "rate:number");
  methods.AddNote("SetNotificationToken", "deviceId:text platform:number token:text");
  // The doubled backslash is one character in the name of the call.
  methods.AddNote("Statistics\\ClickButton", "window_name:text button_name:text level:number");
  methods.AddNote("Statistics\\TrackWindow", "type:text event:number level:number");
  methods.AddNote("Statistics\\ClientEvent", "game_id:number level:number name:text param:text");
  // The compiler joins the two pieces of this description into one string. The first must keep the
  // space at its end, or building_id:number and booster_id:number would run together.
  methods.AddNote("Statistics\\QuestCashSpend",
                  "promotion_id:number quest_id:number exercise_id:number cash_spend_type:text item_id:number building_id:number "
                  "booster_id:number cash:number level:number duplicates:number type_quest:number");
  methods.AddNote("Statistics\\RateApp", "type:number");
  methods.AddNote("Statistics\\BrimbucksConfirmation", "game_id:number level:number type:text price:number");
  methods.AddNote("Statistics\\TrackWillUseBonusEnergyItem", "item_id:number count:number");
  methods.AddNote("Statistics\\ZoneUnlocked", "location_id:text zone_id:number");
  methods.AddNote("Statistics\\LogProcessPayment", "product_id:text step_id:number device_type:number result:text");
  methods.AddNote("Statistics\\MobileSession", "open:number close:number device_type:number");
  methods.AddNote("Statistics\\VolumeState", "volume:number sound:switch music:switch");
  methods.AddNote("Statistics\\LogEvent", "type:text source:text event:number");
}});

}  // namespace practice
