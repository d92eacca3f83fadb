/*
 * Pushes values by hand through subjects, properties and events and compares what arrives as lists
 * of strings. A Listener subscribes through Follow and writes down values, ends and failures in
 * order of arrival, so one comparison checks content, order and termination together. Delivery is
 * synchronous: a story is read right after the last push, with no waiting.
 */
#include "engine/base/Streams.h"

#include <gtest/gtest.h>

namespace {

using Story = std::vector<std::string>;

// Serves as the owner of its subscriptions, which end when it dies.
struct Listener : Living {
  Story story;

  void Hear(const int& value) { story.push_back(std::to_string(value)); }
  template <class T>
  Subscription Follow(const Stream<T>& stream) {
    return stream.On(
        this,
        [this](const T& value) {
          // Pairs, as CombineLatest makes them, are joined into one entry: {1, "a"} becomes "1a".
          if constexpr (std::is_same_v<T, int>) Hear(value);
          else story.push_back(std::to_string(value.first) + value.second);
        },
        [this] { story.push_back("end"); }, [this](std::exception_ptr) { story.push_back("failed"); });
  }
};

TEST(Streams, Operators) {
  auto isOdd = [](int value) { return value % 2 == 1; };
  // In "merge" the 3 passes both branches and is told twice, while the end comes once, after both
  // are done. In "take-until" the 3 that stops the stream isn't told itself, so the stopper has to
  // hear it before the source does. "until at once" has a stopper that fires while subscribing, so
  // not even 1 gets through.
  struct Case {
    const char* name;
    std::function<Stream<int>(Stream<int>)> make;
    Story story;
  } cases[] = {
      {"where", [&](auto s) { return s.Where(isOdd); }, {"1", "3", "end"}},
      {"select", [](auto s) { return s.Select([](int value) { return value * 10; }); }, {"10", "20", "30", "40", "end"}},
      {"first", [](auto s) { return s.First(); }, {"1", "end"}},
      {"skip", [](auto s) { return s.Skip(3); }, {"4", "end"}},
      {"skip-while", [&](auto s) { return s.SkipWhile(isOdd); }, {"2", "3", "4", "end"}},
      {"take-while", [](auto s) { return s.TakeWhile([](int value) { return value < 3; }); }, {"1", "2", "end"}},
      {"start-with", [](auto s) { return s.StartWith(0).First(); }, {"0", "end"}},
      {"merge", [&](auto s) { return s.Where(isOdd).Merge(s.Skip(2)); }, {"1", "3", "3", "4", "end"}},
      {"take-until", [](auto s) { return s.TakeUntil(s.Skip(2)); }, {"1", "2", "end"}},
      {"until at once", [](auto s) { return s.TakeUntil(Stream<int>::From({1})); }, {"end"}},
  };
  for (auto& test : cases) {
    Subject<int> numbers;
    Listener listener;
    listener.Follow(test.make(numbers));
    for (int i = 1; i <= 4; ++i) numbers.Next(i);
    numbers.Complete();
    // A completed subject ignores further values, so 5 is in none of the stories.
    numbers.Next(5);
    EXPECT_EQ(listener.story, test.story) << test.name;
  }
}

TEST(Streams, CombineLatestWaitsForBoth) {
  Subject<int> numbers;
  Subject<std::string> letters;
  Listener listener;
  listener.Follow(numbers.CombineLatest(letters));
  numbers.Next(1);
  letters.Next("a");
  numbers.Next(2);
  // The finished side keeps its last value: the later "b" still makes "2b".
  numbers.Complete();
  letters.Next("b");
  letters.Fail(std::make_exception_ptr(1));
  EXPECT_EQ(listener.story, (Story{"1a", "2a", "2b", "failed"}));
}

TEST(Streams, LateSubscribersGetWhatTheSubjectKeeps) {
  Subject<int> plain;
  BehaviourSubject<int> behaviour(0);
  ReplaySubject<int> replay(2);
  Listener during, after;
  for (int i = 1; i <= 3; ++i) plain.Next(i), behaviour.Next(i), replay.Next(i);
  // Copied into a plain Subject, the two others still replay, so what they keep goes along with
  // the copy.
  for (const Subject<int>& subject : {plain, Subject<int>(behaviour), Subject<int>(replay)}) {
    during.Follow(subject);
    subject.Complete();
    after.Follow(subject);
  }
  EXPECT_EQ(during.story, (Story{"end", "3", "end", "2", "3", "end"}));
  // After completion the behaviour subject has only its end to tell, but the replay subject still
  // hands out its last two values.
  EXPECT_EQ(after.story, (Story{"end", "end", "2", "3", "end"}));
}

TEST(Streams, SubscriptionsEndWithOwnerTokenOrInsideAHandler) {
  Subject<int> numbers;
  Listener listener;
  auto brief = std::make_unique<Listener>();
  Subscription self, other;
  // While 1 is being delivered, this handler ends itself and the next one, kills the owner of the
  // third and adds a new one. The two others must not be called any more, and the new one first
  // hears 2.
  self = numbers.On(&listener, [&] {
    listener.story.push_back("once");
    self.End();
    other.End();
    brief.reset();
    numbers.On(&listener, &Listener::Hear);
  });
  other = numbers.On(&listener, [] { FAIL() << "ended by the one before"; });
  numbers.On(brief.get(), [] { FAIL() << "its owner is dead"; });
  numbers.Next(1);
  numbers.Next(2);
  EXPECT_EQ(listener.story, (Story{"once", "2"}));
}

TEST(Streams, APropertyOverAStreamFollowsOnlyWhileHeard) {
  Subject<int> numbers;
  ReadOnlyRxProperty<int> property(0, numbers);
  // Nobody listens yet, so the property isn't subscribed and 5 passes it by.
  numbers.Next(5);
  EXPECT_EQ(property.Value(), 0);
  Listener all, changes;
  all.Follow<int>(property);
  changes.Follow(property.SkipCurrent());
  numbers.Next(7);
  EXPECT_EQ(property, 7);
  EXPECT_EQ(all.story, (Story{"0", "7"}));
  EXPECT_EQ(changes.story, Story{"7"});

  BehaviourSubject<int> subject(1);
  // This source keeps a current value, so the property can answer 2 without a listener.
  ReadOnlyRxProperty<int> owned(subject);
  subject.Next(2);
  EXPECT_EQ(owned.Value(), 2);
  Listener late;
  late.Follow<int>(owned);
  late.Follow(owned.SkipCurrent());
  subject.Next(3);
  EXPECT_EQ(late.story, (Story{"2", "3", "3"}));
}

struct Door : Living {
  Event<int> OnOpen;
  Event<> OnClose;
};

TEST(Streams, EventsAreStreamsWhileTheirOwnerLives) {
  auto door = std::make_unique<Door>();
  Listener listener;
  auto opened = StreamOf(door.get(), &Door::OnOpen);
  listener.Follow(opened.TakeUntil(StreamOf(door.get(), &Door::OnClose)));
  door->OnOpen.Raise(1);
  door->OnClose.Raise();
  door->OnOpen.Raise(2);
  door.reset();
  // The stream outlives the door and ends at once for whoever comes now. That is the second "end";
  // the first came from OnClose, which also kept the 2 out.
  listener.Follow(opened);
  EXPECT_EQ(listener.story, (Story{"1", "end", "end"}));
}

}  // namespace
