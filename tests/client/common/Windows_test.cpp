// The common base of all windows: packages, layers, the children with a special meaning, and closing.
#include "client/services/AppConst.h"
#include "client/services/UIPackageManager.h"
#include "client/support/TestGame.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/FGUIHelper.h"
#include "framework/EngineLogCapture.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/Application.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/AllPackages.h"
#include "ui/General.h"

#include <gtest/gtest.h>

namespace client {

// Puts a recording window in place of real views, so that what the common base does can be seen
// without any view's own code. Tests open these windows under the names of real views, then check
// the order of the hooks, the packages in use and the stack of windows under the root. The fixture
// registers the replacements before a test opens anything and takes windows, packages and the root
// down afterwards. The declared view classes serve only as template arguments for closing.
class AnnouncerView;
class GachaHistoryView;
class MailMainView;
class RenameView;

namespace {

struct TestWindow : FGUIBase {
    std::string calls;
    using FGUIBase::Shown;

protected:
    void OnBind(ui::Component& pane) override {
        // Stands in for custom data set in the UI editor. It takes effect because the base reads
        // the pane's data only after this hook.
        pane.SetCustomData(customData);
        calls += "bind ";
    }
    void OnUnbind() override { calls += "unbind "; }
    void OnShow() override { calls += "show "; }
    void OnHide() override { calls += "hide "; }
    void OnResume() override { calls += "resume "; }

public:
    // Static because the registry creates the windows without arguments; a test sets it before the
    // window first opens.
    static inline std::string customData;
};

struct WindowTest : testing::Test {
    WindowTest() {
        ui::Root::Reset();
        ui::Root::Inst().SetScreen(540, 960);
        for (const ui::PackageBinder& one : ui::AllPackages) one.bindAll();
        for (const char* view : {"HallView", "MailMainView", "ShareMainView", "HelpView"}) Use(view);
        TestWindow::customData.clear();
    }
    ~WindowTest() override {
        UIManager::Release();
        application.Step();
        UIPackageManager::Release();
        ui::Root::Reset();
        // The notch height is global and would move the windows of the next test.
        AppConst::SetNotchHeight(0);
    }
    // Puts the test's window in place of the view.
    static void Use(std::string_view view) {
        Registry::Add(view, {[]() -> Ref<UIBase> { return Make<TestWindow>(); }, {}});
    }
    // The cast throws if Use hasn't replaced the view.
    TestWindow& Show(NamedView view) { return dynamic_cast<TestWindow&>(*views.Show(view)); }
    // The windows on the screen from the bottom up.
    static std::string Order() {
        // Each name is followed by a space, so expected orders can be joined from the names that
        // place and the tests build.
        std::string names;
        for (const auto& child : ui::Root::Inst().Children())
            if (const auto* window = dynamic_cast<const FGUIBase::BaseWindow*>(child.Get()))
                names += window->BaseView()->PkgAndCom() + " ";
        return names;
    }

    Application application;
    UIManager& views = UIManager::Instance();
    UIPackageManager& packages = UIPackageManager::Instance();
    framework::EngineLogCapture log;
};

TEST_F(WindowTest, OpenCloseReopenAndGoWithTheirPackages) {
    TestWindow& mail = Show("MailMainView");
    EXPECT_TRUE(mail.Win()->IsShowing());
    EXPECT_EQ(packages.Find("Mail")->ToString(), "Mail (1)");
    EXPECT_GT(packages.Find("Mail")->HandleCount(), 0U);
    views.Close<MailMainView>();
    EXPECT_FALSE(mail.Win()->IsShowing());
    // Closing keeps the window: the same object comes back, and the hooks show no second bind.
    EXPECT_EQ(&Show("MailMainView"), &mail);
    EXPECT_EQ(mail.calls, "bind show hide show ");

    Show("HallView"); // needs other packages, each of which needs the common one
    EXPECT_GT(packages.RefCount("General"), 2);
    EXPECT_EQ(packages.RefCount("Hero"), 2);
    const WeakRef<FGUIBase> life(&mail);
    // Unlike a plain close this destroys the windows, which takes until the next frame. Their
    // packages and all that those needed then drop to zero.
    views.CloseAllInStack(true);
    application.Step();
    EXPECT_FALSE(life);
    for (const std::string name : {"Mail", "Hall", "Hero", "General", "Gacha"})
        EXPECT_EQ(packages.RefCount(name), 0) << name;
    EXPECT_EQ(ui::Root::Inst().NumChildren(), 0);
    // Removing a package that has already gone is only logged.
    packages.RemovePackage("Mail");
    EXPECT_EQ(log.lines.back(), "已被移除, Mail");
}

TEST_F(WindowTest, LieInTheOrderOfTheirGroupsAndAnswerTheBackKeyFromTheTop) {
    const auto place = [&](NamedView view, Group group, int order) {
        TestWindow& window = Show(view);
        window.SetLayer({group, order});
        // The window is already on the screen when its layer changes, so it has to be sorted in
        // again.
        FGUIHelper::HandleOrder(window);
        return window.PkgAndCom() + " ";
    };
    const std::string low = place("MailMainView", Group::AlwaysOverOthers, 120);
    const std::string high = place("HallView", Group::AlwaysOverOthers, 170);
    const std::string between = place("ShareMainView", Group::AlwaysOverOthers, 150);
    // The group counts before the order: 999 in Common still lies below 120 in AlwaysOverOthers.
    const std::string below = "General/BlurWnd " + place("HelpView", Group::Common, 999); // it asks for a blur
    EXPECT_EQ(Order(), below + low + between + high);
    EXPECT_EQ(FGUIHelper::GetTopUI(Group::Common)->ID, NamedView("HelpView"));
    // Closes HallView, which lies on top with 170, and not HelpView, which was opened last.
    FGUIHelper::OnEscapeButtonCall();
    EXPECT_EQ(Order(), below + low + between);
}

TEST_F(WindowTest, KeepTheirBlurWhenOthersClose) {
    for (const char* view : {"GachaHistoryView", "RenameView", "AnnouncerView"}) Use(view);
    const std::string below = Show("GachaHistoryView").PkgAndCom() + " ";
    const std::string above = Show("RenameView").PkgAndCom() + " ";
    // There is one blur window, and it lies directly below the window that uses it.
    EXPECT_EQ(Order(), below + "General/BlurWnd " + above);
    views.Close<GachaHistoryView>();
    EXPECT_EQ(Order(), "General/BlurWnd " + above);
    Show("GachaHistoryView");
    views.Close<GachaHistoryView>();
    EXPECT_EQ(Order(), "General/BlurWnd " + above);
    const std::string independent = Show("AnnouncerView").PkgAndCom() + " ";
    // The newcomer takes the blur over; when it closes, the blur goes back below RenameView.
    EXPECT_EQ(Order(), above + "General/BlurWnd " + independent);
    views.Close<AnnouncerView>();
    EXPECT_EQ(Order(), "General/BlurWnd " + above);
    views.Close<RenameView>();
    EXPECT_EQ(Order(), "");
}

TEST_F(WindowTest, AreAsHighAsTheScreenAndMoveWhatACutOutWouldCover) {
    ui::Root::Inst().SetScreen(1242, 1920);
    AppConst::SetNotchHeight(80);
    // Entries are separated by semicolons, with a line break allowed, and names by "|". Only
    // ButtonClose can be found; the other four parts each lead to one of the messages expected
    // below.
    TestWindow::customData = "title=1;notch=ButtonClose|nothing;\nnotchSub=General-nothing;notchAll=x";
    const TestWindow& mail = Show("MailMainView");
    // The window stays 1080 wide in the middle of 1242, which leaves 81 on either side.
    EXPECT_EQ(mail.Win()->TopLeft(), (Vector2{81, 0}));
    EXPECT_EQ(mail.Win()->Size(), ui::Root::Inst().Size() - (Vector2{162, 0}));
    ui::Root::Inst().SetScreen(1920, 1080); // the player makes the game's window wider
    EXPECT_EQ(mail.Win()->TopLeft().x, (ui::Root::Inst().Width() - 1080) / 2);
    EXPECT_FLOAT_EQ(ui::SpreadOf(*mail.ContentPanel()).width, ui::Root::Inst().Width());
    views.Close<MailMainView>();
    // The screen changes while the window is closed, so reopening has to lay it out anew.
    ui::Root::Inst().SetScreen(1242, 1920);
    Show("MailMainView");
    EXPECT_EQ(mail.Win()->TopLeft(), (Vector2{81, 0}));
    // A fresh copy of the same size without the notch setting shows where the button would be. The
    // difference is 80, not 160: opening twice must not move it twice.
    const Ref<ui::Component> designed = ui::Package::Create("Mail", "MailMain");
    designed->SetSize(mail.Win()->Size());
    EXPECT_EQ(mail.ContentPanel()->GetChild("ButtonClose")->Y(), designed->GetChild("ButtonClose")->Y() + 80);
    // Each message comes once although the window was shown twice, so the setting is read only
    // once.
    EXPECT_EQ(log.lines, (std::vector<std::string>{
                             "未定义自定义数据配置: title=1", "【设置刘海适配】找不到子组件: Mail/MailMain/nothing",
                             "【设置刘海适配】找不到子组件：General-nothing",
                             "未定义刘海设置方法, 组件名: " + mail.ContentPanel()->Name() + ", 刘海配置: notchAll=x"}));
}

TEST_F(WindowTest, CutOutsMoveWhatLoadersShowToo) {
    AppConst::SetNotchHeight(80);
    packages.AddPackage("General");
    const auto pane = Make<ui::Component>();
    const auto loader = Make<ui::Loader>();
    pane->AddChild(loader);
    loader->SetUrl(ui::Package::ItemUrl("General", "ComBtn"));
    // The setting sits on the component inside the loader. The pane's notchSub merely names that
    // component, whose own data then says what to move.
    loader->Component()->SetCustomData("notch=btnYes");
    const ui::Element& button = *loader->Component()->GetChild("btnYes");
    const float designed = button.Y();
    FGUIBase::ParseNotchSetting(*pane, "notchSub=General-ComBtn");
    EXPECT_EQ(button.Y(), designed + 80);
    packages.RemovePackage("General");
}

} // namespace
} // namespace client
