/*
 * Writes a server error as text and makes a client error from an exception.
 */
#include "game/net/NetResponse.h"

#include <fmt/format.h>

#include "game/base/ExceptionText.h"

std::string ServerError::ToString() const {
  return fmt::format("[ServerError {{ Msg: \"{}\", Code: {}, Data: {}}}]", Msg(), code ? std::to_string(*code) : "",
                     additionalData ? Json(*additionalData).Write() : "");
}

// The base is built first, so the type name is read before `exception` is moved from.
ClientError::ClientError(std::exception_ptr exception)
    : NetworkError(ExceptionText::TypeName(exception)), exception(std::move(exception)) {}
