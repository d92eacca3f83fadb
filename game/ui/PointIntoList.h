#pragma once
#include <functional>

#include "game/ui/ITutorials.h"

class Button;
class ExtListView;

// Shows a tutorial the button of one card of a list, wherever the list stands; a card that is a button itself will do, too. The tutorial
// ends if there is none.
void PointIntoList(IWindowStep& step, ExtListView& list, int index, std::function<Button*(SceneObject& card)> buttonOf);
