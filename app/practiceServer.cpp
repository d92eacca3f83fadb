#include <iostream>

#include "engine/files/AppFolders.h"
#include "engine/files/FolderLock.h"
#include "engine/files/Settings.h"
#include "practice/PracticeServer.h"

// The practice server as a program of its own: practiceServer [PORT [PROFILE]]. It prints every call; what the network does comes
// from standard input ("delay 3", "code 22", "stop" ...).
int main(int argc, char** argv) {
  try {
    practice::PracticeServer::Options options;
    options.saves = AppFolders::Data() / "practice";
    FolderLock ownDisk(AppFolders::Data());
    options.applicationKey = Settings::Get("gameKey", "practice");
    if (argc > 1) options.port = static_cast<unsigned short>(std::stoi(argv[1]));
    if (argc > 2) options.profile = options.content / "profiles" / (std::string(argv[2]) + ".json");
    options.print = [](const std::string& line) { std::cout << line << std::endl; };
    practice::PracticeServer server(options);
    std::cout << "The practice server listens at " << server.Url() << std::endl;
    for (std::string command; std::getline(std::cin, command);) {
      try {
        server.Control(command);
      } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
      }
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
