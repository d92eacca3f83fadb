#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Waits.h"

// What an outside service says when it is asked.
enum class ServiceAnswer { Success, Refusal, Late, Never };
constexpr auto NamesOf(ServiceAnswer) {
  return Names<ServiceAnswer>({{"success", ServiceAnswer::Success},
                               {"refusal", ServiceAnswer::Refusal},
                               {"late", ServiceAnswer::Late},
                               {"never", ServiceAnswer::Never}});
}

// An outside service that this system lacks, played by the game itself. It writes down what it is told, and its answers can be
// chosen. A simulated service derives from its interface and from this one.
class SimulatedService : public Living {
 public:
  static constexpr double LateSeconds = 5;
  static constexpr size_t MostLines = 500;

  ServiceAnswer answer = ServiceAnswer::Success;

  const std::string& Name() const { return name; }
  const std::deque<std::string>& Record() const { return record; }  // the last lines

  static const std::vector<SimulatedService*>& All();
  static SimulatedService* Find(std::string_view name);  // in any letter case

 protected:
  explicit SimulatedService(std::string name);
  ~SimulatedService();

  template <class... Args>
  void Note(fmt::format_string<Args...> text, Args&&... args) {
    Write(fmt::format(text, std::forward<Args>(args)...));
  }
  Result<bool> Decide();  // true for a success, by the answer that was chosen

 private:
  void Write(std::string line);
  static std::vector<SimulatedService*>& Known();
  Routine DecideLater(Result<bool> decision);

  std::string name;
  std::deque<std::string> record;
  RoutineHost routines;
};
