#pragma once
struct QuestsWindow { static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/QuestsWindow/QuestsWindow"; };
