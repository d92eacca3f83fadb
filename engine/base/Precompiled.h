#pragma once
// What nearly every file needs, parsed once.
#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/base/Chance.h"
#include "engine/base/DescribeJson.h"
#include "engine/base/Log.h"
#include "engine/base/Retire.h"
#include "engine/base/Streams.h"
#include "engine/base/Vectors.h"
#include "engine/base/Waits.h"
#include "engine/scene/ComponentClass.h"
