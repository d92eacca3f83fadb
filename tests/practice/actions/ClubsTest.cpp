#include "practice/actions/Clubs.h"
#include "tests/practice/support/Bookkeeping.h"

using ClubsTest = Bookkeeping;

// He has paid in the last second. Whoever is still choosing whom to invite then has lost nothing but time.
TEST_F(ClubsTest, AGuestMayComeLateButNotToAPartyThatIsLongOver) {
  const char *hire = R"({"eventId": 1, "type": "event"})", *invite = R"({"type": "event", "recipients": [2001], "adinfo": {"eventId": 1}})";
  auto& party = player.sections.Of<Parties>()[1];
  party.timeleft = UnixTime() - 5;
  Ask("HireBot", hire);
  EXPECT_EQ(party.friends.size(), 1u);
  Wait(Books::longestWait + 20);
  EXPECT_NE(Refused("HireBot", hire), "");
  EXPECT_EQ(Refused("Request\\SendRequest", invite), "");
}
