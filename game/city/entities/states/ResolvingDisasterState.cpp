/*
 * Chooses the model by the id of the disaster; ids other than 0, 1 and 2 give an empty name.
 */
#include "game/city/entities/states/ResolvingDisasterState.h"

std::string ResolvingDisasterState::FireManModel() const {
  switch (disasterId) {
    case 0: return "brm_animations_043_fire_icon_simple_anim_se_x2";
    case 1: return "brm_animations_043_fire_icon_man_anim_se_x2";
    case 2: return "brm_animations_043_fire_icon_car_anim_se_x2";
    default: return {};
  }
}
