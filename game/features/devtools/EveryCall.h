#pragma once

class NetworkController;

// One call of each kind whose feature isn't there yet, to see that the server knows them all.
struct EveryCall {
  static void Send(NetworkController& net);
};
