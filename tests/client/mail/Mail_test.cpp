// The mail box and its mails.
#include "client/features/items/FodderController.h"
#include "client/features/mail/MailController.h"
#include "client/features/mail/MailDataFactory.h"
#include "client/features/mail/views/MailInfoView.h"
#include "client/features/reddots/RedPointController.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeController.h"

namespace client {
namespace {

using config::MailType;
using protocol::MailInfo;

int64_t In(int64_t seconds) {
    return TimeController::Instance().GetGameTime() + seconds;
}

struct MailTest : BeginnerTest {
    // Leaves only the letter that welcomes a new player.
    MailTest() {
        MailModel::Mails others = MailController::Instance().GetActiveMailList(false);
        std::erase_if(others, [](const Ref<MailData>& mail) { return mail->Type == MailType::GM; });
        if (!others.empty()) MailController::Instance().RequestActionMail(others, protocol::MailActionType::Delete);
        game.Settle();
    }

    // The server answers with the mail's id.
    std::string Send(MailInfo mail) {
        if (mail.Title.empty()) mail.Title = mail.Content = R"({"TextArgument": {"chs": "来信", "en": "A letter"}})";
        if (mail.Type == 0) mail.Type = static_cast<int32_t>(MailType::GM);
        return game.Command("mail $player " + protocol::ToJson(mail));
    }
    static protocol::Stuff Fodders(int32_t count) {
        return {.Type = static_cast<int32_t>(config::GoodsType::Fodder), .Id = 1, .Num = count};
    }
    static int32_t Owned() { return FodderController::Instance().GetFodderBy(1)->Num; }
    static bool HasDot() { return RedPointController::Instance().IsActive(RPath::Mail); }
};

TEST_F(MailTest, IsReadClaimedOnceAndDeleted) {
    EXPECT_TRUE(HasDot());
    const int32_t before = Owned();
    game.Tap("BtnMail");
    game.Tap("MailMainView/list/0");
    EXPECT_FALSE(HasDot());
    game.RefuseNext("ActionMail");
    game.Tap("MailInfoView/GetButton");
    EXPECT_EQ(Owned(), before);
    // The failure has replaced the mail box, yet the open mail can be claimed.
    game.Tap("MailInfoView/GetButton");
    EXPECT_EQ(Owned(), before + 10);
    EXPECT_EQ(MailController::Instance().GetMailCount(&MailData::IsReceived), 1);
    ASSERT_TRUE(game.BackOutUntil(
        [&] { return game.Find("MailMainView/deleteReadButton") && !game.IsOpen(UIID::MailInfoView); }));
    EXPECT_FALSE(game.Find("oneKeyGetButton")->IsEnabled());
    game.Tap("MailMainView/deleteReadButton");
    EXPECT_EQ(MailController::Instance().GetMailCount(), 0);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(MailController::Instance().GetMailCount(), 0);
}

TEST_F(MailTest, ClaimAllTakesWhatCanBeClaimed) {
    Send({.StuffList = {Fodders(5)}});
    Send({.StuffList = {Fodders(7)}});
    Send({}); // without items
    const int32_t before = Owned();
    game.Tap("BtnMail");
    const int requests = game.RequestCount("ActionMail");
    game.Tap("oneKeyGetButton");
    EXPECT_EQ(game.RequestCount("ActionMail"), requests + 1);
    EXPECT_EQ(Owned(), before + 22);
    EXPECT_TRUE(game.IsOpen(UIID::GeneralRewardView));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(MailTest, AppearsAndExpiresOnTimeAndCanBeTakenBack) {
    MailController& controller = MailController::Instance();
    controller.ReceiveMailByFullAmount({});
    const std::string text = R"({"TextArgument": {"chs": "来信"}})";
    constexpr int64_t Day = TimeController::DaySeconds;
    const auto mail = [&](const char* id, int64_t from, int64_t until, int32_t level = 0) {
        return MailInfo{.Id = id,
                        .Type = 2,
                        .Title = text,
                        .Content = text,
                        .CreateTime = In(from),
                        .ExpiredTime = until == 0 ? 0 : In(until),
                        .RewardCharacterLv = level};
    };
    controller.OnReceiveMail({.Mails = {mail("later", 100, 0), mail("ending", -9, Day + 200), mail("over", -9, Day - 1),
                                        mail("high", -9, 0, 99), mail("ending", -9, 0)}});
    const auto listed = [&] {
        std::string ids;
        for (const Ref<MailData>& one : controller.GetActiveMailList(false)) ids += one->ID + " ";
        return ids + (HasDot() ? "dot" : "");
    };
    EXPECT_EQ(listed(), "ending dot");
    game.PassServerTime(101);
    game.Run(2);
    EXPECT_EQ(listed(), "later ending dot");
    game.PassServerTime(101);
    game.Run(2);
    EXPECT_EQ(listed(), "later dot");
}

TEST_F(MailTest, AnOpenMailThatIsTakenBackCloses) {
    game.PassServerTime(5); // newer than the first mail
    const std::string id = Send({.StuffList = {Fodders(5)}});
    game.Tap("BtnMail");
    game.Tap("MailMainView/list/0");
    ASSERT_EQ(UIManager::Instance().GetUI<MailInfoView>(UIID::MailInfoView)->Mail()->ID, id);
    game.Command(Format(R"(push $player WithdrawMail {{"id": ["{0}"]}})", id));
    EXPECT_FALSE(game.IsOpen(UIID::MailInfoView));
    EXPECT_EQ(MailController::Instance().GetActiveMailList(false).size(), 1u);
}

TEST_F(MailTest, FollowsTheLanguage) {
    game.SetEnglish(true);
    game.Settle();
    game.Tap("BtnMail");
    EXPECT_TRUE(game.Shows("A Bedtime Snack"));
}

TEST_F(MailTest, EachKindHasItsTexts) {
    const struct {
        MailType type;
        std::string title;
        std::string content;
        std::string shown; // title|content; empty: no mail
    } Rows[] = {
        {MailType::GM, R"({"TextArgument": {"chs": "[b]{0}[/b]"}})", R"({"TextArgument": {"chs": "'; drop table"}})",
         "[b]{0}[/b]|'; drop table"},
        {MailType::GM, R"({})", R"({"TextArgument": {"chs": "内容"}})", "|内容"},
        {MailType::GM, R"({"TextArgument": {"en": "A"}})", R"({"TextArgument": {"chs": "内容"}})", ""},
        {MailType::GM, "not json", "[1]", ""},
        {MailType::RankListReward, R"({"TemplateArgument": {"ActivityId": "1"}})",
         R"({"TemplateArgument": {"Rank": "3"}})", "灯笼节：你的名次|第 3 名。"},
        {MailType::GlobalActivity, R"({"TemplateArgument": {"ActivityId": "1; --"}})", "",
         "{ActivityName}：没领的东西|活动结束了，东西给你留着。"},
        {MailType::DailySign, "", "", "晚安|昨晚的礼物。"},
        {static_cast<MailType>(99), "", "", ""},
    };
    for (const auto& row : Rows) {
        const Ref<MailData> mail = MailDataFactory::CreateMailData(
            {.Type = static_cast<int32_t>(row.type), .Title = row.title, .Content = row.content});
        EXPECT_EQ(mail ? mail->FilledTitle() + "|" + mail->FilledContent() : "", row.shown) << row.title;
    }
    const Ref<MailData> huge = MailDataFactory::CreateMailData(
        {.Type = 2,
         .Title = "{}",
         .Content = R"({"TextArgument": {"chs": ")" + std::string(1 << 20, 'x') + R"("}})",
         .StuffList = {{.Type = static_cast<int32_t>(config::GoodsType::Weapon), .Id = 1, .Num = INT32_MAX}}});
    EXPECT_LE(huge->FilledContent().size(), 5000u);
    EXPECT_LE(huge->Stuff.size(), 100u);
}

} // namespace
} // namespace client
