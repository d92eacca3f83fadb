#pragma once
#include "game/net/Request.h"

// A step on the way of a purchase, for those who look after payments. Steps that end it are below zero.
class LogProcessPaymentRequest : public Request {
 public:
  LogProcessPaymentRequest(const std::string& productId, int step, const std::string& result)
      : Request(NetworkRequestStatistics::LogProcessPayment) {
    Add("product_id", productId);
    Add("step_id", step);
    Add("device_type", GetDeviceType());
    Add("result", result);
  }
};
