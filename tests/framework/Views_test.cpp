// Controllers, models and views from their tables, and the view manager's stack.
#include "client/features/social/mail/MailEvents.h"
#include "framework/EngineLogCapture.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/ControllerManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/ModelManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewTable.h"
#include "framework/stage/StageManager.h"
#include "platform/Application.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

namespace framework {

namespace UICMD {
// Carries a number and a text, and is named in the entry of MailMainView below, which is how that
// view gets to hear it. The other command is in no entry.
constexpr Command<int32_t, std::string> Withdraw{"Withdraw"};
constexpr Command<> Unheard{"Unheard"};
} // namespace UICMD

namespace {

// Collects the notes of the views, models and controllers in the order they happen, so one
// comparison checks both what was called and when.
std::string calls;

// Turns each hook of a view into a note. The tests therefore compare whole sequences, and an extra
// or missing call fails them just as a wrong order does.
struct TestView : UIBase {
    void OnInitialize(const ViewAttribute& attribute) override { Note("init " + std::string(attribute.ComponentName)); }
    void DestroySelf() override {
        // The base goes first, so the note stands behind those for losing focus and hiding if
        // destruction causes them.
        UIBase::DestroySelf();
        Note("destroyed");
    }
    bool OnEscapeButtonDown() override { return false; }

protected:
    void OnShow() override {
        // The exclamation mark would show that the view counts as active too early. The expected
        // texts have none, so a view becomes active only after this hook.
        Note("show" + Param<std::string>(0) + (IsActive() ? "!" : ""));
        // Looking up a view without a hook inserts an empty function, which the condition skips.
        // References into a map survive insertions, so the work may open other views that add
        // entries of their own. The note comes first and stays even if the work throws.
        if (const auto& work = onShow[ID]) work();
    }
    void OnShowDone() override { Note("done"); }
    void OnHide() override {
        Note("hide");
        if (const auto& work = onHide[ID]) work();
    }
    void OnResume() override { Note("resume"); }
    void OnGetFocus() override { Note("focus"); }
    void OnLoseFocus() override { Note("blur"); }
    void OnCmd(const ViewCmd& cmd) override {
        // Reads the arguments as those of Withdraw. If the command was sent without any, they are
        // expected to be 0 and an empty text, as in "Mail Withdraw 0".
        Note(cmd.Cmd + " " + std::to_string(cmd.Arg(UICMD::Withdraw)) + cmd.Arg<1>(UICMD::Withdraw));
    }
    void OnModelChangedEvent(const ModelEventArgs& args) override { Note(args.EventID); }

    // The first four letters tell the views here apart: Mail, Hall, Wait, Guid and Mess.
    void Note(std::string_view what) { calls += Name().substr(0, 4) + " " + std::string(what) + ", "; }

public:
    using UIBase::Shown;
    // Keyed by the view's ID and static, so that a test can set a hook before the view exists.
    // They outlive a test and are cleared by the fixture.
    static inline std::map<int32_t, std::function<void()>> onShow, onHide;
};

// Only declared, so its ID can be asked for although there is nothing to create.
struct LoginView; // without a class
struct HallView : TestView {};
struct MailMainView : TestView {};
struct WaitingMaskView : TestView {};  // independent
struct GuidePopup_2View : TestView {}; // stays cached
struct MessageBoxView : TestView {};   // a question
// The class names have to match those in the view table, because the IDs are found by name.
VIEW(HallView)
VIEW(MailMainView, UICMD::Withdraw)
VIEW(WaitingMaskView)
VIEW(GuidePopup_2View)
VIEW(MessageBoxView)

struct MailModel : BaseModel {
    // Writes a note so that a reset nobody asked for would spoil the expected texts.
    void Reset() override { calls += "reset, "; }
};
// Notes whether its model was there when it was initialised, and throws at the end to show that
// the controllers behind it are still served.
struct MailController : BaseController<MailController> {
    void OnModuleInitialize() override { calls += GetModel<MailModel>() ? "mail init, " : "no model, "; }
    void OnModuleUninitialize() override { throw base::InvalidOperationException("broken"); }
};
MODEL(MailModel)
CONTROLLER(MailController)

struct ViewTest : testing::Test {
    // The notes and hooks are static and would otherwise carry over from the test before.
    ViewTest() {
        calls.clear();
        TestView::onShow.clear();
        TestView::onHide.clear();
    }
    ~ViewTest() override {
        // One test sets the delay to 0, so it is put back for the next. The views are released
        // before the controllers and models, and the application, being a member, still exists
        // during this.
        UIManager::UIReleaseCD = 15;
        UIManager::Release();
        ControllerManager::Release();
        ModelManager::Release();
        MailController::Release();
    }
    // Empties the notes while returning them, so each comparison covers only what happened since
    // the last one.
    std::string Take() { return std::exchange(calls, ""); }

    platform::Application application;
    UIManager& views = UIManager::Instance();
    EngineLogCapture log;
};

TEST_F(ViewTest, OpenHearAreCoveredResumeCloseAndGoInTime) {
    // The models come first, because a controller looks for its model while it is initialised. The
    // note "mail init" proves that it was found.
    ModelManager::Instance().RegisterAll();
    ControllerManager::Instance().RegisterAll();
    ControllerManager::Instance().InitAllControllers();
    EXPECT_EQ(Take(), "mail init, ");
    auto* model = ModelManager::Instance().GetModel<MailModel>();

    // A weak reference doesn't keep the view alive, so it can show later both that the same object
    // was reused and that it was finally destroyed.
    const base::WeakRef<UIBase> mail = views.Show<MailMainView>("first").Get();
    EXPECT_EQ(Take(), "Mail init MailMain, Mail showfirst, Mail focus, Mail done, ");
    EXPECT_TRUE(views.IsShowing<MailMainView>());
    MailController::Instance().SendCmd(UICMD::Withdraw, 7, "more");
    MailController::Instance().SendCmd(UICMD::Withdraw);
    // No view lists this command, so it leaves no note between the others.
    MailController::Instance().SendCmd(UICMD::Unheard);
    model->SendEvent(ModelEvent::OnMailChanged);
    EXPECT_EQ(Take(), "Mail Withdraw 7more, Mail Withdraw 0, Mail ModelEvent.OnMailChanged, ");
    {
        std::string heard;
        // Listening ends with the block, when the subscription is destroyed, before the captured
        // text goes.
        const auto listening =
            EventDispatcher::Listen(UICMD::Unheard, [&](const ViewCmd& cmd) { heard = cmd.Cmd; }); // without a view
        SendViewCmd(UICMD::Unheard);
        EXPECT_EQ(heard, "Unheard");
    }

    // A covered view loses the focus but isn't hidden. When the upper one closes, it resumes and
    // gets the focus back.
    views.Show<HallView>();
    EXPECT_EQ(Take(), "Hall init Main, Mail blur, Hall show, Hall focus, Hall done, ");
    EXPECT_EQ(views.PeekUI().Get(), views.GetUI<HallView>().Get());
    views.Close<HallView>();
    EXPECT_EQ(Take(), "Hall blur, Hall hide, Mail resume, Mail focus, ");

    views.Close<MailMainView>();
    // Closing a closed view does nothing, and a closed view hears neither commands nor model
    // events: only one "blur" and one "hide" are expected.
    views.Close<MailMainView>();
    MailController::Instance().SendCmd(UICMD::OnMailWithdraw);
    model->SendEvent(ModelEvent::OnMailChanged);
    EXPECT_EQ(Take(), "Mail blur, Mail hide, ");
    // Closed views wait 15 s before they are destroyed. Shown again after 14 s, the mail view is
    // the same object and isn't initialised a second time. The next 14 s bring the hall to 28 s,
    // and only the hall goes.
    application.Step(14);
    EXPECT_EQ(views.Show<MailMainView>("again").Get(), mail.Get());
    EXPECT_EQ(Take(), "Mail showagain, Mail focus, Mail done, ");
    application.Step(14);
    EXPECT_EQ(Take(), "Hall destroyed, ");
    views.Close<MailMainView>();
    Take();
    // The delay starts anew with the second closing: the view is still there after 14.9 s and gone
    // after 15.1 s.
    application.Step(14.9);
    EXPECT_TRUE(mail);
    application.Step(0.2);
    EXPECT_EQ(Take(), "Mail destroyed, ");
    EXPECT_FALSE(mail);
}

TEST_F(ViewTest, AreOpenOnceAndMoveToTheTop) {
    UIBase* mail = views.Show<MailMainView>(1);
    views.Show<HallView>();
    Take();
    // Showing a view that is open but covered closes it and shows it again on top, with the new
    // parameter. If it is on top already, nothing happens, and not even the parameter "3" arrives.
    EXPECT_EQ(views.Show<MailMainView>("2"), mail);
    EXPECT_EQ(Take(), "Mail blur, Mail hide, Hall blur, Mail show2, Mail focus, Mail done, ");
    EXPECT_EQ(views.Show<MailMainView>("3"), mail);
    EXPECT_EQ(Take(), "");

    views.Show<WaitingMaskView>();
    // An independent view is open without being part of the stack, so the top of the stack remains
    // the mail view.
    EXPECT_EQ(views.PeekUI(), mail);
    EXPECT_TRUE(views.IsOpen<WaitingMaskView>());
    // Asking for a view under the wrong class throws instead of returning a pointer of the wrong
    // type.
    EXPECT_THROW(views.GetUI<HallView>(UIID::GetID<MailMainView>()), base::InvalidCastException);
    Take();
    views.CloseAllUiAboveHall();
    EXPECT_EQ(Take(), "Mail blur, Mail hide, Hall resume, Hall focus, ");
    views.Show<GuidePopup_2View>();
    views.CloseAllInStack(true);
    application.Step();
    // No view is left waiting for its delay. Only the independent mask and the popup that stays
    // cached remain in the pool.
    EXPECT_FALSE(views.ClosingUI());
    std::string kept;
    for (const auto& view : views.PooledUIList()) kept += view->Name() + " ";
    EXPECT_EQ(kept, "WaitingMaskView GuidePopup_2View ");
}

TEST_F(ViewTest, LeaveAUsableClientWhateverTheirHooksDo) {
    views.Show<HallView>();
    Take();
    // Closes the view from within its own opening. The opening must then stop: there is no "focus"
    // or "done" for it, and the hall takes over again.
    TestView::onShow[UIID::GetID<MailMainView>()] = [&] { views.Close<MailMainView>(); };
    const UIBase* mail = views.Show<MailMainView>();
    EXPECT_FALSE(mail->IsActive());
    EXPECT_EQ(Take(), "Mail init MailMain, Hall blur, Mail show, Mail blur, Mail hide, Hall resume, Hall focus, ");

    // A hook that throws costs only its own work. The view still gets the focus and finishes
    // opening, can be closed as usual, and the log names the view and the hook.
    TestView::onShow[UIID::GetID<MailMainView>()] = [] { throw base::InvalidOperationException("broken"); };
    views.Show<MailMainView>();
    EXPECT_EQ(Take(), "Hall blur, Mail show, Mail focus, Mail done, ");
    views.Close<MailMainView>();
    EXPECT_EQ(Take(), "Mail blur, Mail hide, Hall resume, Hall focus, ");
    EXPECT_EQ(log.lines, std::vector<std::string>{"MailMainView.OnShow: InvalidOperationException: broken"});

    EXPECT_FALSE(views.Show<LoginView>()); // this program has no such class
    EXPECT_FALSE(views.Show(999));
    // The missing view is returned as an empty reference, and using it throws an exception that
    // can be caught.
    EXPECT_THROW(views.Show(999)->Hide(), base::NullReferenceException);
    EXPECT_EQ(views.PeekUI()->ID, UIID::GetID<HallView>());
    EXPECT_EQ(log.lines[1], "The view LoginView has no class");
}

TEST_F(ViewTest, ThatAreDestroyedAtOnceOutlastTheirOwnCodeAndAreMadeAnew) {
    // Destroys the view while it is still being shown, so Show returns an object that is already
    // destroyed but can still be asked about it.
    TestView::onShow[UIID::GetID<MailMainView>()] = [&] { views.CloseAndDestroyImmediately<MailMainView>(); };
    views.Show<HallView>();
    const base::WeakRef<UIBase> hall = views.PeekUI().Get();
    views.CloseAndDestroyImmediately<HallView>(); // as if called by one of its own buttons
    // The object has to survive until the next step, because the code that closed it may belong to
    // it and still be running.
    ASSERT_TRUE(hall);
    EXPECT_TRUE(views.Show<MailMainView>()->IsDestroyed());
    application.Step();
    EXPECT_FALSE(hall);

    // Without a delay the closed mask is destroyed at once, so showing it again has to create
    // another object. The step below must not release that new one along with the old.
    UIManager::UIReleaseCD = 0;
    views.Show<WaitingMaskView>();
    Take();
    views.Show<WaitingMaskView>();
    EXPECT_EQ(Take(),
              "Wait blur, Wait hide, Wait destroyed, Wait init WaitingMask, Wait show, Wait focus, Wait done, ");
    application.Step();
    EXPECT_TRUE(views.IsShowing<WaitingMaskView>());
}

TEST_F(ViewTest, AreAllClosedAlsoThoseThatOthersOpenOnTheirWayOut) {
    // The hall only opens while the mail view closes, so a list of views made beforehand would
    // miss it. Nothing may be left on the stack.
    TestView::onHide[UIID::GetID<MailMainView>()] = [&] { views.Show<HallView>(); };
    views.Show<MailMainView>();
    views.CloseAllInStack(false);
    EXPECT_FALSE(views.PeekUI());

    TestView::onHide[UIID::GetID<HallView>()] = [&] {
        views.Show<MailMainView>();
    }; // would reopen each other endlessly
    views.Show<MailMainView>();
    // Both hooks now open the other view, so the call has to give up at some point. That it
    // returns and leaves nothing closing is the test.
    views.CloseAllInStack(false);
    EXPECT_FALSE(views.ClosingUI());
}

TEST_F(ViewTest, ThatWaitForAnAnswerOutlastTheOthers) {
    views.Show<HallView>();
    // The question lies between the two others. Those above and below it are closed, from the top
    // down, and it then resumes. Repeating the call changes nothing.
    views.Show<MessageBoxView>();
    views.Show<MailMainView>();
    Take();
    views.CloseAllInStack(true);
    EXPECT_EQ(Take(), "Mail blur, Mail hide, Hall blur, Hall hide, Mess resume, Mess focus, ");
    EXPECT_TRUE(views.IsShowing<MessageBoxView>());
    views.CloseAllInStack(true);
    EXPECT_EQ(Take(), "");
    views.Close<MessageBoxView>();
    EXPECT_FALSE(views.PeekUI());
}

TEST_F(ViewTest, EndWhatTheyStartedWhenTheyClose) {
    views.Show<HallView>();
    int ended = 0;
    // The scope is only accessible through TestView, which makes it public. What is added to it
    // ends when the view closes, not when it is destroyed later.
    views.GetUI<TestView>(UIID::GetID<HallView>())->Shown().Add(base::Subscription([&] { ended++; }));
    views.Close<HallView>();
    EXPECT_EQ(ended, 1);
}

TEST_F(ViewTest, ControllersAreServedInOrderWhateverOneThrows) {
    // Notes its letter when it gets its model and again at the end, so the order of both rounds
    // can be read.
    struct Controller : IController {
        explicit Controller(char name) : name(name) {}
        void InitWithModel(BaseModel*) override { calls += name; }
        void OnModuleInitialize() override {}
        void OnModuleUninitialize() override { calls += name; }
        void OnPrepareData() override {}
        char name;
    };
    Controller a('a'), b('b'), c('c'), d('d');
    ControllerManager& controllers = ControllerManager::Instance();
    controllers.RegisterController(a, 5);
    controllers.RegisterController(b, 1);
    controllers.RegisterController(MailController::Instance(), 2, "MissingModel");
    controllers.RegisterController(c, 5);
    controllers.RegisterController(d, 3);
    controllers.InitAllControllers();
    // Lower numbers come first, and equal ones keep the order of registration: b 1, mail 2, d 3,
    // then a and c with 5. The mail note comes from a later hook than the letters, so one
    // controller is finished before the next begins.
    EXPECT_EQ(Take(), "bno model, dac");
    controllers.UninitAllControllers();
    // The mail controller throws in second place, and the three others are still served.
    EXPECT_EQ(Take(), "bdac");
    controllers.InitAllControllers();
    // A second initialisation finds nothing left to do.
    EXPECT_EQ(Take(), "");
    EXPECT_EQ(log.lines,
              (std::vector<std::string>{"MissingModel未注册", "MailController: InvalidOperationException: broken"}));
}

TEST(ViewTable, KnowsViewsByIdClassAndComponent) {
    const EngineLogCapture log;
    EXPECT_EQ(UIID::GetIDByName("PreMessageBoxView"), 0);
    EXPECT_EQ(UIID::GetIDByName("ServersSelectView"), 271);
    // 0 is a valid ID, so a component that isn't found gives -1. The folder alone doesn't match.
    EXPECT_EQ(UIID::GetID("PreLoad/PreMessageBox"), 0);
    EXPECT_EQ(UIID::GetID("PreLoad"), -1);
    EXPECT_EQ(UIID::GetID<HallView>(), UIID::GetIDByName("HallView"));
    EXPECT_TRUE(UIID::HasFlag(UIID::GetIDByName("LoadingView"), ViewFlags::Independent));
    EXPECT_FALSE(UIID::HasFlag(UIID::GetIDByName("HallView"), ViewFlags::Independent));
    EXPECT_TRUE(UIID::HasFlag(UIID::GetIDByName("GuidePopup_2View"), ViewFlags::IsPoolOnLoad));
    EXPECT_EQ(UIID::TryGetLayerOrder(UIID::GetIDByName("BattleConsoleView"))->LayerGroup, Group{1000});
    EXPECT_FALSE(UIID::TryGetLayerOrder(999));
    EXPECT_EQ(log.lines, std::vector<std::string>{"No meta data for ui, id: 999"});
}

} // namespace
} // namespace framework
