// Message boxes, tips and input masks, checked by what is on the screen.
#include "client/services/UIPackageManager.h"
#include "client/support/TestGame.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/LocalizedTextField.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TipsView.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "client/ui/common/WindowEvents.h"
#include "client/ui/common/kit/MessageBox.h"
#include "config/Sample.h"
#include "config/records/I18n.h"
#include "framework/EngineLogCapture.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"
#include "platform/Application.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/AllPackages.h"
#include "ui/Loading.h"

#include <gtest/gtest.h>

namespace client {
namespace {

using config::MessageType;

// Drives message boxes, tips, masks, transitions and the loading screen through their static
// functions and reads the results back from the widget tree under ui::Root. The fixture gives each
// test a fresh 540 by 960 root, the sample tables and English, and its destructor takes this
// shared state down again. Time is advanced with application.Step, mostly through Wait, so a test
// decides how far timers and animations get before it looks. Box and Tip read their widgets
// through Main, which finds an open view by its name.
struct DialogTest : testing::Test {
    DialogTest() {
        ui::Root::Reset();
        ui::Root::Inst().SetScreen(540, 960);
        ui::Root::Inst().Connect();
        for (const ui::PackageBinder& one : ui::AllPackages) one.bindAll();
        UseLocalizedTextFields();
        config::UseSample();
        LocalizationManager::Instance().Init(SystemLanguage::English, nullptr);
    }
    // Boxes and masks are closed while UIManager still exists, and the step after its release lets
    // postponed work finish before the packages go. The replacements for text elements are static
    // state of ui::Package, so they are undone here for the next test.
    ~DialogTest() override {
        MessageBoxView::CloseAndClear();
        WaitingMaskView::CloseAll();
        UIManager::Release();
        application.Step();
        UIPackageManager::Release();
        ui::Package::Replace(ui::ElementKind::Text, nullptr);
        ui::Package::Replace(ui::ElementKind::RichText, nullptr);
        ui::Root::Reset();
        LocalizationManager::Release();
    }

    // Null if the view isn't open, which lets Tip treat a missing window like a hidden one.
    template <class T>
    static Maybe<T> Main(NamedView view) {
        const Maybe<FGUIBase> open = UIManager::Instance().GetUI<FGUIBase>(view);
        return open ? open->ContentPanel()->As<T>() : nullptr;
    }
    // Dereferences without a check, so a box must be open. Shown asks IsShowing first for this
    // reason.
    static ui::General::UI_MessageBox& Box() {
        return *Main<ui::General::UI_MessageBoxWnd>("MessageBoxView")->m_MessageBox;
    }
    // The text of the open message box; empty if there is none.
    static std::string Shown() {
        return UIManager::Instance().IsShowing<MessageBoxView>() ? Box().m_txtContent->Text() : "";
    }
    // Empty both when there is no tips window and when the window is there but its item is hidden.
    static std::string Tip() {
        const auto main = Main<ui::General::UI_TipsWnd>("TipsView");
        return main && main->m_TipsItem->IsVisible() ? main->m_TipsItem->m_txtTips->Text() : "";
    }
    // Runs 20 frames of 0.05 s per second instead of one long jump. Adding 0.5 rounds to the
    // nearest frame, so a product just below a whole number doesn't lose one: 2.9 s are 58 frames.
    void Wait(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 20 + 0.5f); i++) application.Step(0.05);
    }
    // Both phases come at the same point with no frame between them, so nothing can read the touch
    // as a hold or a swipe.
    static void Tap(Vector2 point) {
        ui::Root::Inst().Touch(0, TouchPhase::Began, point);
        ui::Root::Inst().Touch(0, TouchPhase::Ended, point);
    }

    // As a member it is built before the constructor's body runs and outlives the destructor's
    // body, which still steps it.
    Application application;
    framework::EngineLogCapture log;
};

TEST_F(DialogTest, MessagesAreShownByTheirIdInThePlayersLanguage) {
    // Both handlers append to one string, so the final "yes no " proves the order of the answers
    // and that each came once.
    std::string answer;
    const auto ask = [&] {
        MessageBoxView::Show(
            MessageType::RenameConfirm, [&] { answer += "yes "; }, [&] { answer += "no "; }, "Mia");
    };
    ask();
    EXPECT_EQ(Shown(), "Be called Mia?");
    EXPECT_EQ(Box().m_BtnCom->m_btnYes->m_text->Text(), "Yes");
    EXPECT_EQ(Box().m_BtnCom->m_btnNo->m_text->Text(), "Let me think");
    EXPECT_FALSE(Box().m_ButtonClose->IsShown());
    Wait(0.5f);
    // A real touch at the button's middle, so the way from the screen to the button is tested too,
    // unlike with FireClick.
    Tap(Box().m_BtnCom->m_btnYes->GetMiddlePos());
    EXPECT_EQ(Shown(), "");

    // The same question after a change of language: the text is looked up when the box is shown.
    LocalizationManager::Instance().SetLanguage(SystemLanguage::ChineseSimplified);
    ask();
    EXPECT_EQ(Shown(), "改名叫 Mia？");
    // The back key counts as No where the box has a No button.
    FGUIHelper::OnEscapeButtonCall();
    EXPECT_EQ(answer, "yes no ");

    MessageBoxView::Show(MessageType::AlreadyHasDebt, {}, {}, 12);
    EXPECT_TRUE(Box().m_btnOnlyYes->IsShown());
    EXPECT_FALSE(Box().m_BtnCom->IsShown());
    // This box offers only Yes, so the back key can't answer it and the text is still there
    // afterwards.
    FGUIHelper::OnEscapeButtonCall();
    EXPECT_EQ(Shown(), "你还欠 12 梦屑。先还上。");
}

TEST_F(DialogTest, BoxesAreAsHighAsTheirTexts) {
    const auto places = [](const std::string& text) {
        // The last box must go first, or the new one would have to compete with it for the screen.
        MessageBoxView::CloseAndClear();
        MessageBoxView::DirectShowWnd({.content = text, .yesTitle = "Yes", .noTitle = "No"});
        return std::pair(Box().m_txtContent->Height(), Box().m_BtnCom->Y());
    };
    const auto usual = places("short");
    const auto large = places(std::string(300, 'x') + " " + std::string(300, 'y'));
    EXPECT_GT(large.first, usual.first + 100);
    // The box grows from its middle: if the text becomes 200 higher, the buttons move down by 100.
    EXPECT_FLOAT_EQ(large.second - usual.second, (large.first - usual.first) / 2);
    EXPECT_LT(places(std::string(9000, 'x')).first, ui::Root::Inst().Height() * 0.75f); // the letters shrink
    // Neither the height nor the shrunken letters of an earlier text may stick to the next box.
    EXPECT_EQ(places("short"), usual);
}

TEST_F(DialogTest, MoreUrgentMessagesGoFirstAndNoneIsLost) {
    // Four messages replace the sample. Only QuitFight has a title for No, so only it gets two
    // buttons. NoRelic has the highest priority but is a tip.
    config::UseTables({{"Localization", R"([{"ID": 1, "English": "low"}, {"ID": 2, "English": "high"},
                                            {"ID": 3, "English": "of {0}"}, {"ID": 4, "English": "tip"}])"},
                       {"Message", R"([
        {"Type": "QuitFight", "Content": {"ID": 1}, "Priority": 5, "No": {"ID": 1}},
        {"Type": "QuitApp", "Content": {"ID": 2}, "Priority": 10},
        {"Type": "RenameConfirm", "Content": {"ID": 3}, "Priority": 5, "State": "Long"},
        {"Type": "NoRelic", "Content": {"ID": 4}, "Priority": 99, "ShowType": "Tips"}])"}});
    std::vector<MsgBoxChoice> choices;
    // An answer is noted when the wait ends, so choices follows the order of answers, not of
    // questions. The captures live in the lambda itself, which must therefore outlive its
    // suspended tasks; declared before them, it is destroyed after them.
    const auto ask = [&](MessageType type) -> Task<> {
        choices.push_back(co_await MessageBoxView::ShowASyncForChoice(type));
    };
    const Task<> low = ask(MessageType::QuitFight);
    const config::I18n text{2, {}};
    // Its priority of 5 equals that of the open box, so it has to wait. The argument is a text
    // record with ID 2, which is translated before it fills the placeholder: "of {0}" becomes "of
    // high".
    MessageBoxView::ShowWithCloseBtn(
        MessageType::RenameConfirm, {}, [&] { MessageBoxView::Show(MessageType::QuitApp); }, {}, text);
    EXPECT_EQ(Shown(), "low");
    // Priority 10 beats 5, so this box takes the screen at once and "low" goes back to waiting.
    const Task<> high = ask(MessageType::QuitApp);
    EXPECT_EQ(Shown(), "high");
    const Task<> tip = ask(MessageType::NoRelic);      // no box: it mustn't hold the others back
    const Task<> missing = ask(MessageType::KidAlert); // not in the table
    // A tip and an unknown message both answer No immediately, since nobody could ever press a
    // button for them.
    EXPECT_EQ(choices, (std::vector{MsgBoxChoice::No, MsgBoxChoice::No}));

    Box().m_btnOnlyYes->FireClick();
    EXPECT_EQ(Shown(), "low");
    FGUIHelper::OnEscapeButtonCall();
    EXPECT_EQ(choices, (std::vector{MsgBoxChoice::No, MsgBoxChoice::No, MsgBoxChoice::Yes, MsgBoxChoice::No}));
    EXPECT_EQ(Shown(), "of high");
    EXPECT_EQ(Box().m_txtContent->Align(), ui::TextAlign::Left);
    Box().m_ButtonClose->FireClick(); // asks the next question in its answer
    EXPECT_EQ(Shown(), "high");

    const Task<> dropped = ask(MessageType::QuitFight);
    MessageBoxView::CloseAndClear();
    // Clearing ends the waiting task without an answer: it is done, yet its push_back never ran
    // and choices keeps its four entries.
    EXPECT_TRUE(dropped.IsDone());
    EXPECT_EQ(choices.size(), 4U);
    EXPECT_EQ(Shown(), "");
}

TEST_F(DialogTest, TipsFollowOneAnotherAndGoByThemselves) {
    MessageBoxView::ShowTips(MessageType::ShopPurchaseTokenNotEnough, "dream crumbs");
    EXPECT_EQ(Tip(), "Not enough dream crumbs");
    // A tip lasts about 3 s: still there after 2.9 s, gone after 3.1 s.
    Wait(2.9f);
    EXPECT_NE(Tip(), "");
    Wait(0.2f);
    EXPECT_EQ(Tip(), "");

    const std::vector<TipsInfo> tips = {{MessageType::NoRelic, {}}, {MessageType::StrengthenMax, {}}};
    MessageBoxView::ShowTipsByMultiple(tips);
    EXPECT_EQ(Tip(), "You have no relic to put here");
    // The second tip takes over within 0.8 s and doesn't wait for the first to run its full time.
    Wait(0.8f);
    EXPECT_EQ(Tip(), "Already at the top");
    Wait(3.5f);
    EXPECT_NE(Tip(), "");
    Wait(0.3f);
    EXPECT_EQ(Tip(), "");

    MessageBoxView::ShowTipsByMultiple(tips);
    // A single tip ends the running series. Otherwise "Already at the top" would have replaced it
    // within the second that follows.
    MessageBoxView::ShowTips("alone");
    Wait(1);
    EXPECT_EQ(Tip(), "alone");
    MessageBoxView::ShowTips(MessageType::NoStuffCanQuickAscend, "[color=#F0B04A]Epic[/color]", "");
    // Compares the number of visible letters, 35, so colour tags that were printed as text would
    // be counted and fail the test.
    EXPECT_EQ(Main<ui::General::UI_TipsWnd>("TipsView")->m_TipsItem->m_txtTips->LetterCount(),
              std::ssize(std::string_view("Ascend All finds nothing below Epic")))
        << "a tip's colours are no text";
    MessageBoxView::ShowTips("alone");
    // A message meant for a box is refused as a tip: it is logged, and the tip on the screen
    // stays.
    MessageBoxView::ShowTips(MessageType::QuitApp);
    EXPECT_EQ(Tip(), "alone");
    EXPECT_EQ(log.lines.back(), "枚举是弹窗，但是在当做Tips调用, Type: QuitApp");
}

TEST_F(DialogTest, TheWaitingMaskStaysWhileAReasonIsLeft) {
    // Being up and blocking touches are separate: the mask can be open and still let touches
    // through.
    const auto isUp = [] { return UIManager::Instance().IsShowing<WaitingMaskView>(); };
    const auto isBlocked = [] { return ui::Root::Inst().IsPointOnUI({100, 100}); };
    WaitingMaskView::Show("ad");
    WaitingMaskView::Show("ad");
    {
        const Subscription waiting = WaitingMaskView::ShowWhile("regions");
        // Keys are counted. "ad" was shown twice, so one Close leaves it in place.
        WaitingMaskView::Close("ad");
        EXPECT_TRUE(WaitingMaskView::HasKey("ad"));
    }
    EXPECT_FALSE(WaitingMaskView::HasKey("regions"));
    EXPECT_TRUE(isUp());
    application.Step();
    EXPECT_TRUE(isBlocked());
    // Lets touches through although "ad" still holds the mask open.
    SendViewCmd(UICMD::TurnOffMaskInWaitingMaskView);
    application.Step();
    EXPECT_FALSE(isBlocked());
    // A new reason makes the mask block again after it was turned off.
    WaitingMaskView::ShowRequest("Login#17");
    application.Step();
    EXPECT_TRUE(isBlocked());
    // The back key must not close the mask. After "ad" is closed for the second time, the request
    // alone keeps it up.
    FGUIHelper::OnEscapeButtonCall();
    WaitingMaskView::Close("ad");
    EXPECT_TRUE(isUp());
    SendViewCmd(UICMD::TurnOffMaskInWaitingMaskView);
    WaitingMaskView::CloseRequest("Login#17");
    EXPECT_FALSE(isUp());
    // The mask was turned off when it last closed, but a new opening starts out blocking.
    WaitingMaskView::Show("ad");
    application.Step();
    EXPECT_TRUE(isBlocked());
    WaitingMaskView::Close("ad");

    ConnectTipsView::Show(3);
    EXPECT_EQ(Main<ui::General::UI_ConnectTips>("ConnectTipsView")->m_txtTips->Text(),
              "Connection lost. Reconnecting...\nTry 3");
    ClickMaskWnd::Show();
    application.Step();
    EXPECT_TRUE(isBlocked());
}

TEST_F(DialogTest, TransitionsCallBackWhenTheScreenIsCovered) {
    int covered = 0;
    // With false the screen stays covered until Close is called; with true, as below, the
    // transition leaves by itself.
    TransitionView::Show(false, [&] { covered++; });
    EXPECT_EQ(covered, 0);
    Wait(2);
    EXPECT_EQ(covered, 1);
    EXPECT_TRUE(TransitionView::Exit());
    TransitionView::Close();
    Wait(2);
    EXPECT_FALSE(TransitionView::Exit());

    TransitionView::Show(true, [&] { covered++; });
    Wait(3);
    EXPECT_EQ(covered, 2);
    EXPECT_FALSE(TransitionView::Exit());

    TransitionView::Show(true, [&] { covered++; });
    // Closed before the screen was covered, so the callback is dropped and covered stays at 2.
    TransitionView::Close();
    Wait(3);
    EXPECT_EQ(covered, 2);
    EXPECT_FALSE(TransitionView::Exit());

    // The second transition starts inside the callback of the first, whose own ending must not
    // take the new one away.
    TransitionView::Show(true, [&] { TransitionView::Show(true, [&] { covered++; }); });
    Wait(4);
    EXPECT_EQ(covered, 3);
    EXPECT_FALSE(TransitionView::Exit());
}

TEST_F(DialogTest, WhoeverClosesTheLoadingScreenHearsWhenItIsGone) {
    const Maybe<LoadingView> loading = LoadingView::Show(true);
    const auto main = Main<ui::Loading::UI_Main>("LoadingView");
    EXPECT_FALSE(main->m_UpdateBar->IsVisible());
    loading->SetProgressVisible(true);
    loading->SetProgress(40);
    EXPECT_EQ(loading->GetProgress(), 40);
    // Two callers close the same screen, and each gets a task that ends when the screen has gone,
    // not when the closing starts.
    const Task<> closed = LoadingView::Close(), closedToo = LoadingView::Close();
    application.Step();
    EXPECT_FALSE(closed.IsDone() || closedToo.IsDone());
    Wait(2);
    EXPECT_TRUE(closed.IsDone() && closedToo.IsDone());
    EXPECT_FALSE(UIManager::Instance().IsShowing<LoadingView>());
    // With nothing open there is nothing to wait for, so the task is already done.
    EXPECT_TRUE(LoadingView::Close().IsDone());

    UIManager::Instance().Show<LoadingView>();
    // Reopening resets the progress, which stood at 40.
    EXPECT_EQ(loading->GetProgress(), 0);
    const Task<> interrupted = LoadingView::Close();
    application.Step();
    // Cuts a running close short. Whoever awaits it must still be released, and without another
    // frame.
    LoadingView::CloseImmediately();
    EXPECT_TRUE(interrupted.IsDone());
}

} // namespace
} // namespace client
