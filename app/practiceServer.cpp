#include <csignal>
#include <cstdlib>
#include <iostream>

#include "practice/PracticeServer.h"

// The practice server as a program of its own: practiceServer [PORT]. It prints every call; commands for the network come from
// standard input ("delay 3", "code 22", "stop" ...).
int main(int argc, char** argv) {
  try {
    practice::PracticeServer::Options options;
    options.saves = "build/saves";
    if (argc > 1) options.port = static_cast<unsigned short>(std::stoi(argv[1]));
    if (const char* key = std::getenv("BRIMSTEAD_KEY")) options.applicationKey = key;
    options.print = [](const std::string& line) { std::cout << line << std::endl; };
    practice::PracticeServer server(options);
    std::cout << "The practice server listens at " << server.Url() << std::endl;
    for (std::string command; std::getline(std::cin, command);) {
      try {
        server.Control(command);
      } catch (const std::invalid_argument& error) {
        std::cout << error.what() << std::endl;
      }
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
