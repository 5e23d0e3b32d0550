// Fixtures for tests of features: a logged-in client (TestGame.h) in `game`. A logged exception fails the test.
//
//   using MailTest = AdvancedTest;
//   TEST_F(MailTest, AttachmentsAreClaimedOnce) { game.Tap("BtnMail"); ... }
#pragma once

#include "client/support/TestGame.h"

#include <gtest/gtest.h>

namespace client {

class GameTest : public testing::Test {
protected:
    explicit GameTest(TestAccount account, const TestGameOptions& options = {}) : game(account, options) {}
    ~GameTest() override {
        for (const std::string& exception : game.TakeExceptions()) ADD_FAILURE() << "logged exception: " << exception;
    }

    TestGame game;
};

struct FreshTest : GameTest {
    FreshTest() : GameTest(TestAccount::Fresh) {}
};
struct BeginnerTest : GameTest {
    BeginnerTest() : GameTest(TestAccount::Beginner) {}
};
struct AdvancedTest : GameTest {
    AdvancedTest() : GameTest(TestAccount::Advanced) {}
};

} // namespace client
