#pragma once
#include <functional>
#include <optional>

#include "engine/base/Routine.h"
#include "game/assets/AssetType.h"

enum class Priority { Low, Normal, High };
constexpr auto NamesOf(Priority) {
  return Names<Priority>({{"low", Priority::Low}, {"normal", Priority::Normal}, {"high", Priority::High}});
}

// An asset that somebody has asked for. It is there at once, or comes later; a missing one comes as null. Copies stand for the
// same request, which can be awaited:
//
//   auto request = resources.LoadAssetAsync<Sprite>(path);
//   Asset<Sprite> sprite = co_await request;
class AssetLoadRequest {
 public:
  using Handler = std::function<void(const std::shared_ptr<void>&)>;

  AssetLoadRequest() = default;
  AssetLoadRequest(std::string path, const AssetType& type) : state(std::make_shared<State>(std::move(path), &type)) {}

  const std::string& Path() const { return state->path; }
  const AssetType& Type() const { return *state->type; }
  const std::shared_ptr<void>& Get() const { return state->asset; }

  void OnCompleted(Handler handler) const;  // called at once if it is over
  void Complete(std::shared_ptr<void> asset) const;

  void SetPriority(Priority priority) const;  // it only rises
  void PassPriorityTo(std::function<void(Priority)> pass) const { state->passPriority = std::move(pass); }

  bool IsOver() const { return state->isCompleted; }
  void WakeWhenOver(RunWake wake) const { state->waiting.push_back(wake); }
  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  void await_resume() const {}

 private:
  struct State {
    State(std::string path, const AssetType* type) : path(std::move(path)), type(type) {}

    std::string path;
    const AssetType* type;
    std::shared_ptr<void> asset;
    bool isCompleted = false;
    std::vector<Handler> handlers;
    std::vector<RunWake> waiting;
    std::optional<Priority> priority;
    std::function<void(Priority)> passPriority;
  };
  std::shared_ptr<State> state;
};

template <class T>
class AssetRequest : public AssetLoadRequest {
 public:
  AssetRequest() = default;
  explicit AssetRequest(AssetLoadRequest request) : AssetLoadRequest(std::move(request)) {}

  Asset<T> Get() const { return AssetAs<T>(AssetLoadRequest::Get()); }
  Asset<T> await_resume() const { return Get(); }
};

// Waits for all that has been added to it.
class AssetLoadRequestsBarrier {
 public:
  void Add(AssetLoadRequest request);

  size_t RequestsCount() const { return state->count; }
  bool IsOver() const { return state->count == 0; }
  void WakeWhenOver(RunWake wake) const { state->waiting.push_back(wake); }
  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  void await_resume() const {}

 private:
  struct State {
    size_t count = 0;
    std::vector<RunWake> waiting;
  };
  std::shared_ptr<State> state = std::make_shared<State>();  // requests may outlive the barrier
};
