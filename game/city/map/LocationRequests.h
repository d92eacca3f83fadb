/*
 * Builds the requests for travelling to a location, opening it and closing it; each constructor
 * fills in the parameters, so a request is complete once made.
 */
#pragma once
#include "game/net/Request.h"

class GoToLocationRequest : public JsonRequest<> {
 public:
  explicit GoToLocationRequest(const std::string& location) : JsonRequest(NetworkRequestLocation::GoToLocation) {
    Add("location", location);
  }
};

// The answer holds what stands in the location.
class OpenLocationRequest : public JsonRequest<Json::Object> {
 public:
  OpenLocationRequest(const std::string& location, bool withCash) : JsonRequest(NetworkRequestLocation::OpenLocation) {
    Add("location", location);
    // Sent only when true: without cash the field is missing, not false.
    if (withCash) Add("unlock", true);
  }
};

class CloseLocationRequest : public Request {
 public:
  explicit CloseLocationRequest(const std::string& locationName) : Request(NetworkRequetsSimple::CloseLocation) {
    Add("locationName", locationName);
  }
};
