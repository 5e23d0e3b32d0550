/*
 * Checks which refused requests show the player a tip and what it says. In the first test the
 * sandbox server refuses a request that a feature's controller sends, and the text in TipsView is
 * compared with the expected one, which is empty for background requests and for callers that pass
 * RefusalTips::LeaveOut. The second test needs no refusal and hands the codes straight to
 * RefusalTips::Show. Both first get rid of the previous tip, which could otherwise pass for the
 * new one.
 */
#include "client/session/RefusalTips.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/support/GameTest.h"
#include "client/ui/common/MessageBoxView.h"

namespace client {
namespace {

struct RefusalTipsTest : AdvancedTest {
    // The tip that follows a refusal; empty if there is none.
    std::string TipAfter(const Action& request) {
        game.Run(5); // until the last one has gone
        request();
        game.Run(0.5);
        return game.Find("TipsView/txtTips") ? game.Text("TipsView/txtTips") : "";
    }
};

TEST_F(RefusalTipsTest, OnlyWhatThePlayerAskedForIsTold) {
    const Action chooseHero = [] { HeroController::Instance().RequestSwitchFightingHero(2); };
    const Action syncQuests = [] { QuestController::Instance().RequestSyncQuest(std::vector{2, 3}); };
    const Action changeChannel = [] { ChatController::Instance().RequestSwitchWorldChannel(3, {}); };
    const Action claim = [] { QuestController::Instance().RequestRewardQuest(2, {}); };
    const Action claimAfterRun = [] { QuestController::Instance().RequestRewardQuest(2, {}, &RefusalTips::LeaveOut); };
    const struct {
        std::string_view message, code;
        const Action& request;
        std::string_view tip;
    } cases[] = {
        {"SetFightHero", "ServerError", chooseHero, "没有成功，请再试一次（500）"},
        {"SetFightHero", "StrengthenLvMax", chooseHero, "已经是最高级"},
        {"SetFightHero", "Success", chooseHero, ""},
        {"SyncQuest", "ServerError", syncQuests, ""},
        {"RewardQuest", "ServerError", claim, "没有成功，请再试一次（500）"},
        {"RewardQuest", "ServerError", claimAfterRun, ""},
        {"ChatSwitchChannel", "ServerError", changeChannel, "这个频道满员了"}, // the feature's own
    };
    for (const auto& one : cases) {
        // Exactly one more request shows that an empty tip doesn't come from a request that was
        // never sent, and that a refusal isn't followed by a retry.
        const int asked = game.RequestCount(one.message);
        if (one.code != "Success") game.RefuseNext(one.message, one.code);
        EXPECT_EQ(TipAfter(one.request), one.tip) << one.message << " " << one.code;
        EXPECT_EQ(game.RequestCount(one.message), asked + 1);
    }
}

TEST_F(RefusalTipsTest, EachCodeHasACompleteText) {
    for (const base::EnumValue& code : base::ValuesOf<protocol::Code>()) {
        // Blanks the tip, so that a code that shows nothing fails here.
        MessageBoxView::ShowTips("");
        RefusalTips::Show(static_cast<protocol::Code>(code.value));
        const std::string tip = game.Text("TipsView/txtTips");
        EXPECT_NE(tip, "") << code.name;
        // A brace left over would be a placeholder that nobody filled in.
        EXPECT_EQ(tip.find('{'), tip.npos) << tip;
    }
}

} // namespace
} // namespace client
