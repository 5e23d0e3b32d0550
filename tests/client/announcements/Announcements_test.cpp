#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/AnnounceEvents.h"
#include "client/features/hall/announcements/NewPlayerController.h"
#include "client/features/hall/announcements/views/AnnouncerView.h"
#include "client/features/hall/announcements/views/ForceAnnouncer.h"
#include "client/support/GameTest.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "protocol/Push.h"

namespace client {
namespace {

using Announcements = BeginnerTest;

int64_t In(int64_t seconds) {
    return TimeController::Instance().GetGameTime() + seconds;
}

protocol::Announcement Entry(const std::string& id, int64_t from, int64_t until, bool isTop = false) {
    const std::string text = R"({"Arguments": {"chs": ")" + id + R"( @@UTC"}})";
    return {
        .Id = id, .Title = text, .Content = text, .CreatedTime = In(from), .ExpiredTime = In(until), .IsTop = isTop};
}

std::string ListedIds() {
    std::string ids;
    for (const auto& entry : AnnounceController::Instance().GetAnnounceDataList()) ids += entry->ID + " ";
    return ids;
}

std::string PlanCommand(int64_t startTime, int32_t showAhead) {
    const std::string text = R"({"chs": "维护"})";
    return "push $player UpdateMaintainPlan " +
           protocol::ToJson(protocol::MaintainPlanS2C{
               .StartTime = startTime, .ShowAheadSeconds = showAhead, .Title = text, .Content = text});
}

TEST_F(Announcements, ComeAndGoOnTimeAndBadOnesAreSkipped) {
    protocol::PushAnnouncementS2C push{.List = {Entry("late", 200, 900),
                                                Entry("soon", 100, 300),
                                                Entry("pinned", -900, 900, true),
                                                Entry("over", -9, -1),
                                                Entry("broken", -5, 900),
                                                {.Id = "early-night", .IsDeleted = true},
                                                {.Id = "secret-words", .IsDeleted = true}}};
    push.List[4].Content = "{";
    game.Command("push $player PushAnnouncement " + protocol::ToJson(push));
    EXPECT_EQ(ListedIds(), "pinned ");
    EXPECT_EQ(AnnounceController::Instance().GetAnnounceDataList()[0]->Content, "pinned UTC+8");

    int changes = 0;
    const Subscription listening = EventDispatcher::Listen(EventDef::AnnounceChange, [&] { changes++; });
    for (const char* listed : {"pinned soon ", "pinned late soon ", "pinned late "}) {
        game.PassServerTime(101);
        game.Run(2);
        EXPECT_EQ(ListedIds(), listed);
        EXPECT_EQ(std::exchange(changes, 0), 1) << listed;
    }
}

TEST_F(Announcements, StayReadAfterARestart) {
    EXPECT_TRUE(AnnounceController::Instance().HasUnRead());
    setenv("TZ", "XXX-5:30", 1); // east of UTC
    tzset();
    AnnouncerView::Show(false);
    game.Run(1);
    EXPECT_TRUE(game.Text("list/0/timestamp").ends_with("(UTC+5:30)")) << "before the login, only this zone is known";
    unsetenv("TZ");
    tzset();
    EXPECT_TRUE(game.Shows("LULLABY"));
    EXPECT_FALSE(AnnounceController::Instance().HasUnRead());
    game.Tap("AnnouncerView/ButtonClose");
    game.LogInAgain();
    EXPECT_EQ(ListedIds(), "early-night secret-words ");
    EXPECT_FALSE(AnnounceController::Instance().HasUnRead());
}

TEST_F(Announcements, OpenAtTheLoginOnTheServersFirstTwoDays) {
    std::string days;
    for (int day = 1; day <= 9; day++) {
        Restart();
        game.Run(1);
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
        game.Run(2);
        if (game.IsOpen("AnnouncerView")) {
            days += Format("{0} ", day);
            game.Tap("AnnouncerView/ButtonClose");
        }
        game.LogIn();
        game.PassServerTime(86400);
    }
    EXPECT_EQ(days, "1 2 ");
}

TEST_F(Announcements, StayReadIfAPushComesWithoutTheList) {
    AnnouncerView::Show(false);
    game.Run(1);
    game.Tap("AnnouncerView/ButtonClose");
    AnnounceController& controller = AnnounceController::Instance();
    controller.RemoveAnnouncements({"early-night", "secret-words"}); // as after a start that couldn't fetch them
    game.Command("push $player PushAnnouncement " +
                 protocol::ToJson(protocol::PushAnnouncementS2C{.List = {Entry("new", -9, 900)}}));
    game.Run(2); // until it is stored
    EXPECT_EQ(ListedIds(), "new ");
    controller.RemoveAnnouncements({"new"});
    controller.ReqAnnouncement();
    ASSERT_TRUE(game.RunUntil([] { return !ListedIds().empty(); }));
    EXPECT_FALSE(controller.HasUnRead());
}

TEST_F(Announcements, TheWelcomeNoticeOpensOnceForAnAccount) {
    EXPECT_EQ(game.RequestCount("NewPlayerAnnouncerOpen"), 1);
    game.LogInAgain();
    EXPECT_FALSE(NewPlayerController::Instance().CanNewPlayerAnnouncerPopup());
    EXPECT_EQ(game.RequestCount("NewPlayerAnnouncerOpen"), 1);
}

TEST_F(Announcements, AMaintenancePlanIsShownCancelledAndCarriedOut) {
    game.Command(PlanCommand(In(600), 300));
    EXPECT_FALSE(game.IsOpen("ForceAnnouncer"));
    game.PassServerTime(301);
    game.Run(2);
    EXPECT_EQ(game.Text("ForceAnnouncer/Title"), "维护");

    game.Command(PlanCommand(0, 0));
    EXPECT_FALSE(game.IsOpen("ForceAnnouncer"));
    game.PassServerTime(600);
    game.Run(2);
    EXPECT_TRUE(IsInHallStage());

    game.Command(PlanCommand(In(5), 300));
    game.Tap("ForceAnnouncer/BtnHide");
    game.Tap("ForceAnnouncer/Timer");
    game.PassServerTime(6);
    EXPECT_TRUE(game.RunUntil([] { return !IsInHallStage(); }));
    EXPECT_FALSE(game.IsOpen("ForceAnnouncer"));
}

TEST(MaintenanceBubble, SnapsToTheNearestEdge) {
    const std::pair<Vector2, Vector2> cases[] = {{{300, 900}, {110, 900}},
                                                 {{600, 900}, {890, 900}},
                                                 {{500, 60}, {500, 60}},
                                                 {{5, 20}, {110, 60}},
                                                 {{990, 1990}, {890, 1940}}};
    for (const auto& [dropped, target] : cases)
        EXPECT_EQ(ForceAnnouncer::SnapTarget(dropped, {200, 100}, {1000, 2000}, 10), target);
}

} // namespace
} // namespace client
