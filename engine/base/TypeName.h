#pragma once
#include <string>
#include <typeinfo>

// As it stands in the code: "TimerState".
std::string NameOfType(const std::type_info& type);
