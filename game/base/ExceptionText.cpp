/*
 * Names an exception by its type without namespaces and adds its message where it has one.
 */
#include "game/base/ExceptionText.h"

#include "engine/base/TypeName.h"

namespace {

std::string ShortName(const std::type_info& type) {
  std::string name = NameOfType(type);
  size_t colons = name.rfind("::");
  return colons == std::string::npos ? name : name.substr(colons + 2);
}

}  // namespace

std::string ExceptionText::TypeName(const std::exception_ptr& exception) {
  // The pointer itself knows the thrown type, so nothing is rethrown here.
  return exception ? ShortName(*exception.__cxa_exception_type()) : "";
}

std::string ExceptionText::TypeName(const std::exception& exception) { return ShortName(typeid(exception)); }

std::string ExceptionText::Full(const std::exception_ptr& exception) {
  if (!exception) return "";
  try {
    // Rethrowing is how the message behind the pointer is reached.
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return TypeName(exception) + ": " + error.what();
  } catch (...) {
    // A thrown int, for instance, has no what().
    return TypeName(exception);
  }
}
