// The mail box and its mails.
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/mail/MailController.h"
#include "client/features/social/mail/MailDataFactory.h"
#include "client/features/social/mail/views/MailInfoView.h"
#include "client/services/Prefs.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeController.h"
#include "network/SandboxServer.h"
#include "platform/ui/Controller.h"

namespace client {
namespace {

using config::MailType;
using protocol::MailInfo;

int64_t In(int64_t seconds) {
    return TimeController::Instance().GetGameTime() + seconds;
}

// The tests count from what this constructor leaves behind: one unread mail of type GM that
// carries 10 of fodder 1. That is where "before + 10" in the tests comes from, and a GM mail sent
// later joins it in the box.
struct MailTest : BeginnerTest {
    // Leaves only the welcome mail.
    MailTest() {
        MailModel::Mails others = MailController::Instance().GetActiveMailList(false);
        std::erase_if(others, [](const Ref<MailData>& mail) { return mail->Type == MailType::GM; });
        if (!others.empty()) MailController::Instance().RequestActionMail(others, protocol::MailActionType::Delete);
        game.Settle();
    }

    // The server answers with the mail's id.
    std::string Send(MailInfo mail) {
        // An empty title replaces the content as well. A test that brings its own content must
        // therefore bring a title, if only "{}".
        if (mail.Title.empty()) mail.Title = mail.Content = R"({"TextArgument": {"chs": "来信", "en": "A letter"}})";
        if (mail.Type == 0) mail.Type = static_cast<int32_t>(MailType::GM);
        return game.Command("mail $player " + protocol::ToJson(mail));
    }
    // Uses the same id 1 that Owned counts, so a claim shows up as the difference between two
    // calls of Owned.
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
    EXPECT_FALSE(game.Find("deleteReadButton")->IsEnabled());
    game.Tap("MailMainView/list/0");
    EXPECT_FALSE(HasDot());
    // Refuses just the next ActionMail, so the first tap on GetButton gives nothing and the second
    // one gives the 10.
    game.RefuseNext("ActionMail");
    game.Tap("MailInfoView/GetButton");
    EXPECT_EQ(Owned(), before);
    // The failure has replaced the mail box, yet the open mail can be claimed.
    game.Tap("MailInfoView/GetButton");
    EXPECT_EQ(Owned(), before + 10);
    EXPECT_EQ(MailController::Instance().GetMailCount(&MailData::IsReceived), 1);
    ASSERT_TRUE(
        game.BackOutUntil([&] { return game.Find("MailMainView/deleteReadButton") && !game.IsOpen("MailInfoView"); }));
    EXPECT_FALSE(game.Find("oneKeyGetButton")->IsEnabled());
    game.Tap("MailMainView/deleteReadButton");
    EXPECT_EQ(MailController::Instance().GetMailCount(), 0);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(MailController::Instance().GetMailCount(), 0);
}

// Sends one mail of each listed kind, then reads, claims and deletes it before the next is sent.
// The mail window is opened once, so new mails must reach a list that is already shown.
TEST_F(MailTest, EachKindIsReadAndClaimedThroughTheWindow) {
    // Has the fields that every kind of mail needs.
    const std::string words = R"({"TextArgument": {"chs": "[b]信[/b] {0}"}, "TemplateArgument": )"
                              R"({"ActivityId": "1", "para1": "31", "name": "31", "num": "2", "Rank": "3"}})";
    const std::string name = CharacterController::Instance().Name();
    // The second part is the expected title and content, joined by "|". GM, Producer and
    // InnerBenefits show the sent words in both, VerificationCode just in the content. The other
    // kinds have texts of their own, some filled from TemplateArgument: Rank 3 becomes "第 3 名",
    // num 2 becomes "共 2 份", and ActivityId 1 names a different activity for LocalActivity than
    // for GlobalActivity.
    const std::pair<MailType, std::string> kinds[] = {
        // markup in a content is escaped
        {MailType::DailyQuest, "昨天忘了领|昨天做完的事，奖励在这里。"},
        {MailType::GM, "[b]信[/b] {0}|\\[b]信\\[/b] {0}"},
        {MailType::ExchangeCode, "兑换码奖励|别告诉别人。"},
        {MailType::TowerClimbingQuest, "楼上送来的|爬得真高。"},
        {MailType::LocalActivity, "七盏小灯：没领的东西|活动结束了，东西给你留着。"},
        {MailType::GlobalActivity, "灯笼节：没领的东西|活动结束了，东西给你留着。"},
        {MailType::ReissueLimitedPurchase, "补寄的礼包|" + name + "，你买的礼包到了。"},
        {MailType::Rebate, "找零|多付的，还给你。"},
        {MailType::DailySign, "晚安|昨晚的礼物。"},
        {MailType::OfficialWebCharge, "你买的礼包|礼包，共 2 份。"},
        {MailType::Producer, "[b]信[/b] {0}|\\[b]信\\[/b] {0}"},
        {MailType::VerificationCode, "验证码|\\[b]信\\[/b] {0}"},
        {MailType::InnerBenefits, "[b]信[/b] {0}|\\[b]信\\[/b] {0}"},
        {MailType::ActivityQuest, "活动里没领的|活动结束了，东西给你留着。"},
        {MailType::RankListReward, "灯笼节：你的名次|第 3 名。"},
    };
    // Deletes the welcome mail too. Each round can then rely on list/0 being the mail just sent
    // and on a count of 0 at its end.
    MailModel::Mails others = MailController::Instance().GetActiveMailList(false);
    MailController::Instance().RequestActionMail(others, protocol::MailActionType::Delete);
    game.Tap("BtnMail");
    const auto hasDot = [&](std::string_view tab) {
        return game.Find(tab)->AsComponent()->GetController("CtrlRedPoint")->SelectedIndex() == 1;
    };
    for (const auto& [type, texts] : kinds) {
        SCOPED_TRACE(texts);
        Send({.Type = static_cast<int32_t>(type), .Title = words, .Content = words, .StuffList = {Fodders(5)}});
        // Producer is the first kind that arrives under the other tab. The loop does not go back
        // to BtnNormal, so the rows after it must be of kinds listed under BtnImportant too; the
        // order of the table matters.
        if (type == MailType::Producer) {
            EXPECT_TRUE(hasDot("BtnImportant"));
            EXPECT_FALSE(hasDot("BtnNormal"));
            game.Tap("BtnImportant");
        }
        const int32_t before = Owned();
        game.Tap("MailMainView/list/0");
        EXPECT_EQ(game.Text("MailInfoView/MailTitle") + "|" + game.Text("MailInfoView/MailInfo/MailInfo"), texts);
        EXPECT_TRUE(game.Text("MailInfoView/MailTime").ends_with(" (UTC+8)"));
        game.Tap("MailInfoView/GetButton");
        EXPECT_EQ(Owned(), before + 5);
        ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); }));
        EXPECT_FALSE(game.Find("MailInfoView/GetButton")->IsEnabled());
        game.Tap("MailInfoView/DeleteButton");
        EXPECT_EQ(MailController::Instance().GetMailCount(), 0);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(MailTest, AHastyFingerOrALostAnswerClaimsOnce) {
    game.Tap("BtnMail");
    game.Tap("MailMainView/list/0");
    const int32_t before = Owned();
    const int requests = game.RequestCount("ActionMail");
    TapHastily(game, "MailInfoView/GetButton", 3);
    game.Settle();
    EXPECT_EQ(game.RequestCount("ActionMail"), requests + 1);
    EXPECT_EQ(Owned(), before + 10);
    game.ReturnToHall();

    Send({.StuffList = {Fodders(5)}});
    game.Tap("BtnMail");
    game.Server().Command("misbehave cut=1");
    TapHastily(game, "MailMainView/oneKeyGetButton", 1);
    // Waits until the second claim has been counted while the server still misbehaves; ending the
    // misbehaviour sooner would test an ordinary claim.
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("ActionMail") > requests + 1; }));
    game.Server().Command("misbehave");
    game.Run(5);
    game.ReturnToHall();
    // 10 from the first mail and 5 from the second: a lost claim would leave 10, a doubled one
    // would give 20.
    EXPECT_EQ(Owned(), before + 15);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Another device has emptied the box meanwhile.
TEST_F(MailTest, ABoxThatIsEmptyOnTheServerIsShownEmpty) {
    game.Tap("BtnMail");
    ASSERT_TRUE(game.Find("MailMainView/list/0"));
    game.Command("clearmails $player");
    game.Tap("MailMainView/oneKeyGetButton"); // refused, and then loaded anew
    EXPECT_TRUE(game.Shows("没有邮件"));
    EXPECT_FALSE(game.Find("MailMainView/oneKeyGetButton")->IsEnabled());
}

// A mail is claimed whole or not at all: the one fodder beside the weapon stays in the mail as
// long as the weapon does not fit.
TEST_F(MailTest, AFullBagIsExplainedAndLeavesTheMail) {
    const protocol::Stuff weapon{.Type = static_cast<int32_t>(config::GoodsType::Weapon), .Id = 1, .Num = 1};
    game.Command("give $player Weapon 1 1000");
    game.LogInAgain();
    ASSERT_TRUE(KnapsackController::Instance().IsBagFull(config::GoodsType::Weapon));
    game.PassServerTime(5); // newer than the first mail
    Send({.StuffList = {weapon, Fodders(1)}});
    game.Tap("BtnMail");
    const int requests = game.RequestCount("ActionMail");
    const int32_t before = Owned();
    game.Tap("MailMainView/oneKeyGetButton"); // the other one only
    EXPECT_EQ(game.RequestCount("ActionMail"), requests + 1);
    // Exactly the 10 of the welcome mail. 11 would mean that the mail with the weapon was claimed
    // in part.
    EXPECT_EQ(Owned(), before + 10);
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); }));
    game.Tap("MailMainView/list/0");
    game.Tap("MailInfoView/GetButton");
    game.Run(0.3);
    EXPECT_TRUE(game.Shows("收不下"));
    EXPECT_EQ(Owned(), before + 10);
    EXPECT_EQ(game.HoldingsDifferences(), "");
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
    // 5 + 7 from the sent mails and 10 from the welcome mail make 22, all from the single request
    // counted above.
    EXPECT_EQ(Owned(), before + 22);
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(MailTest, AppearsAndExpiresOnTimeAndCanBeTakenBack) {
    MailController& controller = MailController::Instance();
    // An empty full list replaces the welcome mail, so the results below contain nothing but this
    // test's mails.
    controller.ReceiveMailByFullAmount({});
    const std::string text = R"({"TextArgument": {"chs": "来信"}})";
    constexpr int64_t Day = TimeController::DaySeconds;
    // The arguments from and until are seconds relative to now. An until of 0 stays 0, which
    // stands for a mail without an end, instead of becoming the present moment.
    const auto mail = [&](const char* id, int64_t from, int64_t until, int32_t level = 0) {
        return MailInfo{.Id = id,
                        .Type = 2,
                        .Title = text,
                        .Content = text,
                        .CreateTime = In(from),
                        .ExpiredTime = until == 0 ? 0 : In(until),
                        .RewardCharacterLv = level};
    };
    // "later" starts in 100 seconds, "high" asks for level 99, and "over" is hidden although it
    // has a day less one second left: a mail goes once less than a day remains. "ending" therefore
    // lasts about 200 seconds. Its id comes twice, and the first one counts; the second has no end
    // and would stay listed.
    controller.OnReceiveMail({.Mails = {mail("later", 100, 0), mail("ending", -9, Day + 200), mail("over", -9, Day - 1),
                                        mail("high", -9, 0, 99), mail("ending", -9, 0)}});
    const auto listed = [&] {
        std::string ids;
        for (const Ref<MailData>& one : controller.GetActiveMailList(false)) ids += one->ID + " ";
        return ids + (HasDot() ? "dot" : "");
    };
    EXPECT_EQ(listed(), "ending dot");
    // 101 seconds are past the start of "later" (100) but short of the end of "ending" (200). The
    // second step makes it 202, and "ending" drops out. The short run after each step gives the
    // client time to notice.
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
    ASSERT_EQ(UIManager::Instance().GetUI<MailInfoView>()->Mail()->ID, id);
    game.Command(Format(R"(push $player WithdrawMail {{"id": ["{0}"]}})", id));
    EXPECT_FALSE(game.IsOpen("MailInfoView"));
    EXPECT_EQ(MailController::Instance().GetActiveMailList(false).size(), 1u);
}

TEST_F(MailTest, AShortLetterHasASmallPageAndALongOneScrolls) {
    // Returns two heights in one Vector2: x is that of the letter, y that of the page around it.
    // They are read before ReturnToHall closes the window.
    const auto heights = [&](int sentences) {
        std::string text;
        for (int i = 0; i < sentences; i++) text += "睡不着，又写了一句。";
        game.PassServerTime(5); // newer than the others
        Send({.Title = "{}", .Content = Format(R"({{"TextArgument": {{"chs": "{0}"}}}})", text)});
        game.Tap("BtnMail");
        game.Tap("MailMainView/list/0");
        const Ref<ui::Element> letter(game.Find("MailInfoView/MailInfo/MailInfo"));
        const Vector2 result{letter->Height(), letter->Parent()->Height()};
        game.ReturnToHall();
        return result;
    };
    const Vector2 shortOne = heights(1);
    const Vector2 longOne = heights(100);
    // One sentence fits its page, and that page is smaller than the one for a hundred sentences.
    // The long letter is higher than its page, so it has to scroll.
    EXPECT_LE(shortOne.x, shortOne.y);
    EXPECT_LT(shortOne.y, longOne.y);
    EXPECT_GT(longOne.x, longOne.y) << "in print of the usual size";
}

TEST_F(MailTest, FollowsTheLanguage) {
    game.SetEnglish(true);
    game.Settle();
    game.Tap("BtnMail");
    EXPECT_TRUE(game.Shows("A Bedtime Snack"));
}

TEST_F(MailTest, IsReadInEnglishWhereALanguageHasNoText) {
    Prefs::Set(&GameSetting::UILanguage, config::LanguageSwitch::Japanese);
    game.Settle();
    game.Tap("BtnMail");
    EXPECT_TRUE(game.Shows("A Bedtime Snack"));
}

TEST_F(MailTest, EachKindHasItsTexts) {
    // Calls the factory without a window or a sent mail. "{}" is a valid title and gives an empty
    // one, but a title that has just a Korean text, or is no JSON, gives no mail at all. An
    // ActivityId that is not a number leaves {ActivityName} standing while the rest of the
    // template is used. DailySign needs no sent texts, and the unknown type 99 yields no mail.
    const struct {
        MailType type;
        std::string title;
        std::string content;
        std::string shown; // title|content; empty: no mail
    } Rows[] = {
        {MailType::GM, R"({"TextArgument": {"chs": "[b]{0}[/b]"}})", R"({"TextArgument": {"chs": "'; drop table"}})",
         "[b]{0}[/b]|'; drop table"},
        {MailType::GM, R"({})", R"({"TextArgument": {"chs": "内容"}})", "|内容"},
        {MailType::GM, R"({"TextArgument": {"ko": "A"}})", R"({"TextArgument": {"chs": "内容"}})", ""},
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
        // A missing mail compares as "", which differs from a mail with two empty texts: that
        // would be "|".
        EXPECT_EQ(mail ? mail->FilledTitle() + "|" + mail->FilledContent() : "", row.shown) << row.title;
    }
    // Oversized input is cut instead of kept: 1 << 20 bytes of text shrink to at most 5000, and a
    // count of INT32_MAX must not become as many entries in Stuff.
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
