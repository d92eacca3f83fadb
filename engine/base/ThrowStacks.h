#pragma once
#include <exception>
#include <string>

// Where an exception was thrown: the functions on the stack, innermost first, one a line. Empty if that is forgotten by now.
std::string StackOfThrow(const std::exception_ptr& thrown);
