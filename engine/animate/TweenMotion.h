#pragma once
#include "engine/animate/Tween.h"

// What stands behind a Tween: one change of a value, or a sequence of others.
class TweenMotion : public Living {
 public:
  ~TweenMotion() { EndLife(); }

  float seconds = 0;  // of one round, without the delay
  float delay = 0;
  int loops = 1;
  Tween::Loop loop = Tween::Loop::Restart;
  Ease ease = Ease::OutQuad;
  bool isUnscaled = false, isPaused = false;

  std::function<Tween::Step()> begin;
  std::function<void()> onStep, onComplete, onKill;
  std::vector<Living::Handle> owners;
  std::vector<RunWake> waiting;

  struct Member {
    float at = 0;
    std::unique_ptr<TweenMotion> motion;
  };
  std::vector<Member> members;  // by their time

  bool IsActive() const { return !isOver && std::ranges::all_of(owners, &Living::Handle::IsAlive); }
  float Elapsed() const { return std::max(float(elapsed) - delay, 0.f); }
  float Total() const { return loops < 0 ? INFINITY : seconds * float(loops); }
  void Insert(float at, std::unique_ptr<TweenMotion> member);

  void Advance(double by);
  void Finish(bool complete);

  static TweenMotion& Add();
  static std::unique_ptr<TweenMotion> Take(TweenMotion& motion);  // a sequence plays it from now on
  static void AdvanceAll();
  static std::vector<Ref<TweenMotion>> All();

 private:
  // Shows the moment `time`, counted without the delay, and tells who has been passed on the way.
  void GoTo(float time);
  void PlayMembers(float time);
  void Rewind();  // undoes what it did

  Tween::Step step;
  double elapsed = 0;
  int64_t madeIn = 0;  // its frame
  int round = 0;
  bool hasBegun = false, isDone = false;  // as a member, in this round of the sequence
  bool isOver = false;
};
