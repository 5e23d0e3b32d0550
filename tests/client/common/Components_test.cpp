// The client's additions to UI components: decorators, localised texts and settings in layouts.
#include "client/features/items/tokens/views/TokenCom.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/FGUIUtility.h"
#include "client/ui/common/LocalizedTextField.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/ObjectPoolInitializer.h"
#include "client/utility/ScriptableSingleton.h"
#include "config/Sample.h"
#include "framework/EngineLogCapture.h"
#include "framework/TestLoader.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/PoolManager.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/General.h"

#include <gtest/gtest.h>

namespace client {
namespace {

struct ComponentTest : testing::Test {
    ComponentTest() {
        ui::Root::Reset();
        ui::General::GeneralBinder::BindAll();
        UseLocalizedTextFields();
        config::UseTables(
            {{"Localization", R"([{"ID": 1, "English": "{0} of {1}"}, {"ID": 2, "English": "{i18n0} and {i18n1}"},
                                                {"ID": 46101, "English": "try {0}"}])"}});
        LocalizationManager::Instance().Init(SystemLanguage::English, nullptr);
        ui::Package::Add("General/General", ui::Package::FromFolder(Folders::Packaged().Root() / "Res/FGUI"));
    }
    ~ComponentTest() override {
        ui::Package::Remove("General");
        ui::Package::Replace(ui::ElementKind::Text, nullptr);
        ui::Package::Replace(ui::ElementKind::RichText, nullptr);
        LocalizationManager::Release();
        ui::Root::Reset();
    }
    Application application;
    framework::EngineLogCapture log;
};

struct Row : ComponentDecorator {
    static inline std::string calls;
    void OnInitializeComponent() override { calls += "bind "; }
    void OnChangeAttachedComponent(ui::Component& previous, ui::Component& current) override {
        ComponentDecorator::OnChangeAttachedComponent(previous, current);
        calls += "move ";
    }
    void OnDispose() override { calls += "dispose "; }
};
struct TallRow : Row {};
struct Other : ComponentDecorator {
    void OnInitializeComponent() override {}
};

TEST_F(ComponentTest, ADecoratorStaysWithItsComponentAndHearsOfItsEnd) {
    Row::calls.clear();
    const int32_t before = ComponentDecoratorHelper::CreateCount;
    const auto cell = Make<ui::Component>();
    const auto other = Make<ui::Component>();
    Ref<Row> row = ComponentDecorator::Create<TallRow>(cell);
    EXPECT_EQ(ComponentDecorator::Create<Row>(cell), row);
    EXPECT_EQ(Row::calls, "bind ");

    int clicks = 0;
    const auto count = [&](ComponentDecorator&) { clicks++; };
    row->SetOnClicked(count);
    cell->FireClick();
    row->SetComponent(other);
    EXPECT_EQ(Row::calls, "bind move bind ");
    other->FireClick();
    EXPECT_EQ(clicks, 1) << "its listener went with the component";
    row->SetOnClicked(count);
    other->FireClick();
    cell->FireClick();
    EXPECT_EQ(clicks, 3) << "the old one stays wired";
    EXPECT_THROW(row->SetComponent(nullptr), NullReferenceException);

    const auto inner = Make<ui::Component>();
    inner->SetName("BtnBuy2");
    other->AddChild(inner);
    EXPECT_EQ(row->TryGetComponentDecorator<Other>("btnbuy")->Component(), inner);
    EXPECT_FALSE(row->TryGetComponentDecorator<Other>("x"));
    EXPECT_FALSE(row->GetController("Ctrl"));
    EXPECT_EQ(log.lines.back(), "controller:Ctrl 不存在");

    ComponentDecorator::Create<Other>(cell); // takes the slot
    EXPECT_EQ(ComponentDecoratorHelper::CreateCount, before + 3);
    Row::calls.clear();
    row = nullptr;
    EXPECT_EQ(Row::calls, "dispose ");
    cell->FireClick();
    cell->SetData({});
    inner->SetData({});
    EXPECT_EQ(ComponentDecoratorHelper::CreateCount, before);
}

TEST_F(ComponentTest, DesignedTextsAreInThePlayersLanguageAndTakeValues) {
    using namespace UiToolkitExtension;
    const auto tips = ui::Package::Create<ui::General::UI_ConnectTips>();
    for (int i = 1; i <= 2; i++) {
        Refresh(tips->m_txtTips, i);
        EXPECT_EQ(tips->m_txtTips->Text(), "try " + std::to_string(i));
    }
    EXPECT_EQ(LocalizeDesign("i18n=1;"), "{0} of {1}");
    EXPECT_EQ(LocalizeDesign("<i18n=2:5,[1];>"), "<5 and {0} of {1}>");
    EXPECT_EQ(LocalizeDesign("a i18n=x; b i18n=0;"), "a  b ");
    EXPECT_EQ(log.lines.back(), "多语言出错,ID = x");

    const auto madeInCode = Make<LocalizedTextField>();
    madeInCode->SetText("{0} left");
    Refresh(madeInCode.Get(), 3);
    EXPECT_EQ(madeInCode->Text(), "3 left");

    const auto plain = Make<ui::TextField>();
    plain->SetText("kept");
    Set(plain, 1);
    EXPECT_EQ(plain->Text(), "kept");
}

TEST_F(ComponentTest, SettingsByDesigners) {
    const auto graph = Make<ui::Component>();
    graph->SetCustomData("# how fast\nspeed = 1.5,\r\n loop=true, a=b=c, n=7, bad=x");
    EXPECT_EQ(FGUIUtility::GetFloatParam(*graph, "speed"), 1.5f);
    EXPECT_TRUE(FGUIUtility::GetBoolParam(*graph, "loop"));
    EXPECT_TRUE(FGUIUtility::GetBoolParam(*graph, "none", true));
    EXPECT_EQ(FGUIUtility::GetIntParam(*graph, "n"), 7);
    EXPECT_EQ(FGUIUtility::GetIntParam(*graph, "bad", 3), 3);
    EXPECT_EQ(FGUIUtility::GetIntParam(*graph, "a", 4), 4);
    graph->SetData(std::string("n=8"));
    EXPECT_EQ(FGUIUtility::GetIntParam(*graph, "n"), 8);
}

TEST_F(ComponentTest, ThingsAreFoundInWhatLoadersShow) {
    const auto window = Make<ui::Component>();
    const auto loader = Make<ui::Loader>();
    window->AddChild(loader);
    loader->SetUrl(ui::Package::ItemUrl("General", "ComBtn"));
    using namespace UiComponentExtension;
    EXPECT_EQ(GetChildRecursion(*window, "ComBtn", "General"), loader->Component());
    const Maybe<ui::Element> yes = GetChildRecursionByURL(*window, ui::General::UI_yesBtn::URL, false);
    ASSERT_TRUE(yes);
    EXPECT_EQ(yes->Name(), "btnYes");
    yes->SetVisible(false);
    EXPECT_FALSE(GetChildRecursionByURL(*window, ui::General::UI_yesBtn::URL, false));
    EXPECT_EQ(GetChildrenRecursionByURL(*window, ui::General::UI_yesBtn::URL).size(), 1U);
    EXPECT_EQ(PkgAndComName(yes), "General/yesBtn");
}

TEST_F(ComponentTest, PooledElementsComeBackVisible) {
    ObjectPoolInitializer::Init();
    PoolManager& pools = PoolManager::Instance();
    const std::string url = ui::Package::ItemUrl("General", "New");
    const auto first = pools.Get(PoolType::FGUI_ICON, url, [&] { return ui::Package::CreateFromUrl(url); });
    ui::Root::Inst().AddChild(first->As<ui::Element>());
    const auto clone = pools.Get(PoolType::FGUI_ICON, url);
    EXPECT_EQ(clone->As<ui::Element>()->ResourceUrl(), url);
    pools.Return(first);
    EXPECT_FALSE(first->As<ui::Element>()->Parent());
    EXPECT_TRUE(pools.Get(PoolType::FGUI_ICON, url)->As<ui::Element>()->IsVisible());
    PoolManager::Release();
}

struct Tuning : ScriptableSingleton<Tuning> {
    static constexpr ScriptableAttribute Scriptable{"Tuning"};
    int32_t Speed = 1;
    BASE_RECORD(Tuning, Speed)
};
struct Debugging : ScriptableSingleton<Debugging> {
    static constexpr ScriptableAttribute Scriptable{"Debugging", true};
    int32_t Level = 1;
    BASE_RECORD(Debugging, Level)
};

TEST_F(ComponentTest, SharedSettingsAreReadOnce) {
    auto& loader = ResLoaderManager::Instance().CreateLoader<framework::TestLoader>();
    EXPECT_FALSE(Tuning::Instance());
    EXPECT_EQ(Debugging::Instance()->Level, 1);
    loader.AddText("Assets/Res/Configs/Tuning.asset", R"({"Speed": 3})");
    EXPECT_EQ(Tuning::Instance()->Speed, 3);
    EXPECT_EQ(Tuning::Instance(), Tuning::Instance());
    ResLoaderManager::Release();
}

struct Coins : StuffData {
    std::string Name() const override { return "coins"; }
    std::string Describe() const override { return {}; }
    std::string DetailDescribe() const override { return {}; }
    config::Quality Quality() const override { return config::Quality::Rare; }
    std::string Icon(IconType) const override { return {}; }
    client::PreviewType PreviewType() const override { return client::PreviewType::Icon; }
    std::string PreviewSourceName() const override { return {}; }
    bool NumToAbbr() const override { return true; }
};

TEST_F(ComponentTest, ACurrencysCellShowsItsCount) {
    const auto cell = ui::Package::Create<ui::General::UI_TokenCom>();
    const auto coins = Make<Coins>();
    coins->Num = 12345;
    cell->RefreshAsGeneral(coins, {});
    EXPECT_EQ(cell->m_TxtTokenNum->Text(), "x12.3K");
    EXPECT_EQ(cell->m_CtrlQuality->SelectedIndex(), 3);
    cell->RefreshAsGeneral(coins, false, 3, 50000, true);
    EXPECT_EQ(cell->m_TxtTokenMultipleNum->ParsedText(), "3/50K");
    EXPECT_EQ(cell->m_CtrlEnough->SelectedIndex(), 1);
    coins->Num = 0;
    cell->RefreshAsGeneral(coins, {});
    EXPECT_EQ(cell->m_ctrlShowNum->SelectedIndex(), 0);
}

} // namespace
} // namespace client
