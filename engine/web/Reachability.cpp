#include "engine/web/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>

bool Reachability::IsOnline() {
  if (pretended) return *pretended;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // without a way to know, we don't blame the player's connection
  bool isOnline = false;
  for (ifaddrs* one = all; one; one = one->ifa_next) {
    bool runs = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    if (runs && one->ifa_addr) isOnline = true;
  }
  freeifaddrs(all);
  return isOnline;
}
