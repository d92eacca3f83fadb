#include "game/base/Singleton.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

struct LighthouseKeeper : SingletonBehaviour<LighthouseKeeper> {
  int Lamps() const { return 3; }
};

// Who may come too late asks first. Who doesn't ask gets an exception, and the game goes on.
TEST(Singleton, ThrowsOnceItHasGone) {
  auto& lighthouse = World::Add("lighthouse");
  lighthouse.Add<LighthouseKeeper>();
  EXPECT_EQ(LighthouseKeeper::Instance()->Lamps(), 3);
  lighthouse.DestroyNow();
  EXPECT_FALSE(LighthouseKeeper::Instance());
  EXPECT_THROW(LighthouseKeeper::Instance()->Lamps(), EmptyRef);
}

}  // namespace
