/*
 * Plays good answers at chosen gaps on a held clock and checks which calls SessionTime then sends
 * to the practice server. AnswerAfter moves the clock, hands over the answer, sends the batch and
 * returns what the server printed for it, so a result belongs to one answer alone.
 */
#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "game/profile/ClientVars.h"
#include "game/profile/SessionTime.h"
#include "tests/net/support/NetPlay.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class SessionTimeTest : public NetPlay {
 protected:
  SessionTimeTest() {
    Preferences::Delete("FIRST_REQUEST_TIME_5");
    Preferences::Delete("LAST_REQUEST_TIME_5");
    main->SetServerTime(0, false);
  }

  // A good answer so many seconds after the last one, and what it leads to.
  std::vector<std::string> AnswerAfter(double seconds) {
    Clock::Move(Duration(int64_t(seconds * 1e6)));
    lines.clear();
    time.OnGoodAnswer(*net, 5, settings);
    net->SendCurrentBatch();
    while (!net->IsIdle()) Run(0.05);
    std::lock_guard guard(lock);
    // The first line stands for the batch itself, the rest for its calls.
    if (!lines.empty()) lines.erase(lines.begin());
    return lines;
  }

  SessionTime time;
  ClientSettings settings{*Json::Parse(R"({"settings": {"sound": 1}})").As<Json::Object>()};
};

TEST_F(SessionTimeTest, AGapOfMoreThanAMinuteEndsAStretch) {
  Open();
  auto volume = HasSubstr("VolumeState");
  EXPECT_THAT(AnswerAfter(0), ElementsAre(volume));
  EXPECT_THAT(AnswerAfter(20), IsEmpty());
  EXPECT_THAT(AnswerAfter(59), IsEmpty());
  // The gaps 0, 20 and 59 add up to 79; the 61 that ends the stretch isn't in it.
  EXPECT_THAT(AnswerAfter(61), ElementsAre(testing::AllOf(HasSubstr("MobileSession"), HasSubstr("\"close\":79")), volume));
  EXPECT_THAT(AnswerAfter(200), IsEmpty()) << "a stretch of one answer isn't told";
}

TEST_F(SessionTimeTest, TheVolumeIsToldAgainOnceAfterThreeMinutes) {
  Open();
  AnswerAfter(0);
  int told = 0;
  for (int i = 0; i < 12; ++i) told += int(AnswerAfter(30).size());
  EXPECT_EQ(told, 1);
}
