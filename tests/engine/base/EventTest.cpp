/*
 * Tests what handlers may do to an Event while it is being raised: end subscriptions, add new
 * ones, raise again, destroy an owner or the event itself, or throw. Each subscription has a
 * Living owner and ends with it. Handlers write what they hear into a list, whose order shows who
 * was reached by which raise.
 */
#include "engine/base/Event.h"

#include <gtest/gtest.h>

namespace {

struct Shop : Living {
  Event<std::string> OnSold;
  std::vector<std::string> heard;
  void Hear(const std::string& what) { heard.push_back(what); }
};

using Heard = std::vector<std::string>;

TEST(Event, HandlersMayDoAnythingDuringARaise) {
  Shop shop, listener;
  auto late = std::make_unique<Shop>();
  // Declared before the handler exists so that the handler can capture it and end its own
  // subscription.
  Subscription self;
  self = shop.OnSold.On(&listener, [&](const std::string& what) {
    listener.Hear("first " + what);
    self.End();                              // itself, while it runs
    shop.OnSold.On(&listener, &Shop::Hear);  // waits for the next raise
    late.reset();                            // its handler no longer runs
    // This inner raise finds the first handler ended, late gone and the new handler in place. It
    // therefore reaches the second and the new one before the outer raise gets to the second.
    shop.OnSold.Raise("again");
    listener.Hear("first ends");
  });
  shop.OnSold.On(late.get(), [&](const std::string&) { FAIL(); });
  shop.OnSold.On(&listener, [&](const std::string& what) { listener.Hear("second " + what); });
  shop.OnSold.Raise("hat");
  EXPECT_EQ(listener.heard, (Heard{"first hat", "second again", "again", "first ends", "second hat"}));
}

TEST(Event, ARaiseReachesAllWhoWereSubscribedWhenItBegan) {
  Shop shop, listener;
  Subscription second;
  shop.OnSold.On(&listener, [&](const std::string& what) {
    // The outer raise has already begun, so the second handler still hears it despite this end.
    second.End();
    if (what == "outer") shop.OnSold.Raise("inner");  // began after the end: the second one is out of it
  });
  second = shop.OnSold.On(&listener, &Shop::Hear);
  shop.OnSold.Raise("outer");
  shop.OnSold.Raise("later");
  EXPECT_EQ(listener.heard, Heard{"outer"});
}

TEST(Event, TheRaiserMayDieAndTheRestStillHear) {
  Shop listener;
  auto shop = std::make_unique<Shop>();
  shop->heard = {"a text long enough to live on the heap, inside the shop"};
  shop->OnSold.On(&listener, [&](const std::string&) { shop.reset(); });
  shop->OnSold.On(&listener, &Shop::Hear);
  // The text raised belongs to the shop that the first handler destroys. The second handler copies
  // it afterwards, so the raise has to keep both the text and the remaining handlers alive.
  shop->OnSold.Raise(shop->heard[0]);
  EXPECT_EQ(listener.heard.size(), 1u);
}

TEST(Event, AnExceptionReachesTheRaiserAndTheEventStaysUsable) {
  Shop shop;
  auto thrower = shop.OnSold.On(&shop, [](const std::string&) { throw 1; });
  EXPECT_THROW(shop.OnSold.Raise("x"), int);
  // The thrower has to go first, or it would throw again on the next raise.
  thrower.End();
  shop.OnSold.On(&shop, &Shop::Hear);
  shop.OnSold.Raise("y");
  EXPECT_EQ(shop.heard, Heard{"y"});
}

}  // namespace
