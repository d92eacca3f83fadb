/*
 * Tells how a session stands, gives each status its name as text, and sorts the statuses into
 * those that end the session and those that don't. The numbers are written out, so a status keeps
 * its value when rows are moved or added. NamesOf finds its table through the type of its argument
 * and ignores the value.
 */
#pragma once
#include "engine/base/Describe.h"

// How the session with the game server stands. The first ending status stays until the game is loaded again.
enum class NetStatus {
  Normal = 0,
  ErrorSession = 1,
  Sign = 2,
  Banned = 3,
  MSGINDX = 4,
  TechWork = 5,
  SlowPing = 6,
  Disconnect = 7,
  InitFail = 8,
  DownloadError = 9,
  ConfigsLoadError = 10,
  UnknownError = 11,
  ClientException = 12,
  OtherServerError = 13,
  ClientExceptionOnInit = 14,
  ProxyResponse = 15,
  // The numbering jumps from 15 to 22, so the values can't serve as a gapless index.
  WrongVersion = 22,
};

constexpr auto NamesOf(NetStatus) {
  using enum NetStatus;
  // The table doesn't follow the enum by itself: a status added above needs its own row here.
  return Names<NetStatus>({{"Normal", Normal},
                           {"ErrorSession", ErrorSession},
                           {"Sign", Sign},
                           {"Banned", Banned},
                           {"MSGINDX", MSGINDX},
                           {"TechWork", TechWork},
                           {"SlowPing", SlowPing},
                           {"Disconnect", Disconnect},
                           {"InitFail", InitFail},
                           {"DownloadError", DownloadError},
                           {"ConfigsLoadError", ConfigsLoadError},
                           {"UnknownError", UnknownError},
                           {"ClientException", ClientException},
                           {"OtherServerError", OtherServerError},
                           {"ClientExceptionOnInit", ClientExceptionOnInit},
                           {"ProxyResponse", ProxyResponse},
                           {"WrongVersion", WrongVersion}});
}

// A new status counts as an ending unless it is excluded here.
constexpr bool IsEnding(NetStatus status) { return status != NetStatus::Normal && status != NetStatus::SlowPing; }
