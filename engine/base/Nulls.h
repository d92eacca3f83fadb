#pragma once
#include "engine/base/Json.h"

// A record leaves out what it doesn't know. Some writers name it all the same, as null: that means the same, at any depth. What has no
// null comes back as it is.
std::shared_ptr<const Json::Object> WithoutNulls(std::shared_ptr<const Json::Object> record);
Json WithoutNulls(Json json);
