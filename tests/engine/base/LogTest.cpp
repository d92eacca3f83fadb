/*
 * Tests that exceptions escaping from a routine or a component hook end up as lines in the log
 * instead of reaching the caller. A Listener collects the lines while it lives, and each test
 * expects exactly one.
 */
#include <gtest/gtest.h>

#include "engine/base/Waits.h"
#include "engine/scene/World.h"

struct Listener : Living {
  std::vector<LogLine> lines;
  Listener() {
    Log::OnLine().On(this, [this](const LogLine& line) { lines.push_back(line); });
  }
};

// Outside any namespace and file scope, so that the stack can name it.
void EmptyThePurse(int coins) {
  // Called with 2, it calls itself with 1 and 0 and throws there, which puts three frames of the
  // same name on the stack.
  if (coins == 0) throw std::runtime_error("no coins");
  EmptyThePurse(coins - 1);
}

Routine Pay() {
  co_await NextFrame();
  try {
    // Thrown and caught first, so that the stack in the log must belong to the later exception
    // that really escapes, not to an earlier one.
    throw 1;
  } catch (int) {
  }
  EmptyThePurse(2);
}

struct Payer : Component {
  Ref<SceneObject> purse;
  // The purse is never set, so using it throws inside the hook.
  void OnCreate() override { purse->SetActive(true); }
};

TEST(Log, WhatEscapesComesWithTheStackOfItsThrow) {
  Listener listener;
  RoutineHost host;
  host.Start(Pay());
  FrameWaits::Advance(1);
  ASSERT_EQ(listener.lines.size(), 1u);
  EXPECT_EQ(listener.lines[0].kind, LogKind::Exception);
  EXPECT_EQ(listener.lines[0].text, "no coins");
  EXPECT_NE(listener.lines[0].stack.find("EmptyThePurse(int)\nEmptyThePurse(int)\nEmptyThePurse(int)\n"), std::string::npos)
      << listener.lines[0].stack;
}

TEST(Log, AnEmptyRefIsAnExceptionThatAHookSurvives) {
  Listener listener;
  auto& object = World::Add("payer");
  object.Add<Payer>();
  ASSERT_EQ(listener.lines.size(), 1u);
  EXPECT_EQ(listener.lines[0].kind, LogKind::Exception);
  // The line begins with the name of the object, so the reader can tell whose hook failed.
  EXPECT_TRUE(listener.lines[0].text.starts_with("payer: "));
  object.DestroyNow();
}
