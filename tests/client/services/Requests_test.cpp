// The request helper against the sandbox server, and the once-a-day mark.
#include "client/services/Requests.h"

#include "base/Text.h"
#include "client/archive/Archive.h"
#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"
#include "client/archive/DailyMark.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "network/SandboxTest.h"
#include "platform/files/Folders.h"

namespace client {
namespace {

using protocol::MessageID;

class RequestsTest : public network::SandboxTest {
protected:
    RequestsTest() { Connect(LogIn("ann")); }

    // The server refuses heroes that the player doesn't own.
    void AskForHero(Requests& requests, int32_t hero, RequestGuard guard = RequestGuard::SameRequest) {
        const auto note = [this, hero](const auto& reply) {
            answers.push_back(Format("{0} {1}", hero, reply ? "granted" : reply.IsDuplicate ? "duplicate" : "refused"));
        };
        requests.Ask<MessageID::SetFightHero>({.Id = hero}, note, {.guard = guard});
    }
    void WaitForAnswers(size_t count) {
        network::Until([&] { return answers.size() >= count; });
    }

    std::vector<std::string> answers;
};

TEST_F(RequestsTest, ADuplicateIsAnsweredAtOnceAndTheGuardEndsWithTheReply) {
    Requests requests;
    AskForHero(requests, -1);
    AskForHero(requests, -1);
    AskForHero(requests, -2);
    AskForHero(requests, -3, RequestGuard::SameMessage);
    AskForHero(requests, -2, RequestGuard::None);
    WaitForAnswers(5);
    EXPECT_FALSE(requests.IsInFlight(MessageID::SetFightHero));
    AskForHero(requests, -1);
    WaitForAnswers(6);
    EXPECT_EQ(answers, (std::vector<std::string>{"-1 duplicate", "-3 duplicate", "-1 refused", "-2 refused",
                                                 "-2 refused", "-1 refused"}));
}

TEST_F(RequestsTest, NoReplyReachesAnOwnerThatIsGone) {
    const auto flow = [](Requests& requests, int& steps) -> Task<> {
        for (int i = 0; i < 2; i++) {
            co_await requests.Ask<MessageID::SetFightHero>({.Id = -5});
            steps++;
        }
    };
    int steps = 0;
    {
        Requests requests;
        requests.Run(flow(requests, steps));
        network::Until([&] { return steps == 1; });
        AskForHero(requests, -1);
    }
    Requests later;
    EXPECT_TRUE(Wait(later.Ask<MessageID::PullMail>()));
    EXPECT_EQ(steps, 1);
    EXPECT_TRUE(answers.empty());
}

TEST_F(RequestsTest, ALogoutAnswersAndReleasesTheGuard) {
    Requests requests;
    AskForHero(requests, -1);
    network::NetManager::Stop();
    WaitForAnswers(1);
    AskForHero(requests, -1);
    EXPECT_EQ(answers, (std::vector<std::string>{"-1 refused", "-1 refused"}));
}

TEST(DailyMark, LastsUntilTheRefreshHourOfTheGameZone) {
    Application application;
    const auto file = Folders::Persistent().Root() / "Player.db";
    ArchiveManager::Instance().Init(ArchiveType::Player, Make<ArchiveSaver>(file), Make<ArchiveLoader>(file));
    constexpr DailyMark mark{"Test", "Notice"};
    constexpr int64_t midnight = 20000 * int64_t{86400} - 8 * 3600;
    const struct {
        int32_t minute;
        bool isNewDay;
    } steps[] = {{23 * 60, true}, {23 * 60 + 1, false}, {24 * 60 + 1, false}, {28 * 60 - 1, false}, {28 * 60, true}};
    for (const auto& step : steps) {
        TimeController::Instance().RefreshGameTime((midnight + step.minute * 60) * 1000, 4, 8);
        EXPECT_EQ(mark.TryMark(), step.isNewDay) << step.minute;
    }
    ArchiveManager::Release();
    TimeEventController::Release();
    TimeController::Release();
}

} // namespace
} // namespace client
