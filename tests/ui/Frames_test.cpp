// Layouts with the theme's frames: positions of their elements, and how they adapt to their content.
#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/ui/Caption.h"
#include "platform/ui/Members.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

// TxtUnused of the Popup is placed by no entry of FramedLayout, and the popup test relies on that
// when it expects the element to be hidden. FrameTitle, FrameClose, TabA, TabB and TxtEmpty are
// missing here because they come from the layout and its frames.
constexpr const char* FramedDescription = R"({"package": "Framed", "id": "framed00", "items": [
{"item": "Popup", "id": "a", "view": true, "controllers": [{"name": "CtrlNote"}], "children": [
    {"name": "TxtDesc", "kind": "text"}, {"name": "TxtNote", "kind": "text"}, {"name": "TxtUnused", "kind": "text"},
    {"name": "list", "kind": "list", "item": "Framed/Row"}, {"name": "BtnOk", "kind": "button"}]},
{"item": "Page", "id": "b", "view": true, "controllers": [{"name": "CtrlTab"}], "children": [
    {"name": "list", "kind": "list", "item": "Framed/Row"}, {"name": "BtnOk", "kind": "button"}]},
{"item": "Row", "id": "c", "children": [{"name": "TxtDesc", "kind": "text"}]}, {"item": "Cell", "id": "d"},
{"item": "Mistyped", "id": "e", "children": [{"name": "TxtDesc", "kind": "text"}]},
{"item": "Shop", "id": "f", "view": true, "children": [{"name": "TopBar", "kind": "component", "item": "Framed/Cell"}]},
{"item": "Festival", "id": "g", "view": true}, {"item": "Map", "id": "h", "view": true}]})";

// A caption given as a pair holds the Chinese text first and the English second. The section with
// TxtNote belongs to page 1 of CtrlNote, so it takes room only while that page is selected.
// "Mistyped" has four misspelt names, bodi, TxtDecs, smal and widht, that MistypedNamesAreReported
// searches for in the warnings; correcting one here breaks that test.
constexpr const char* FramedLayout = R"({
"Popup": {"frame": "popup", "title": ["标题", "Title"], "buttons": [{"name": "BtnOk", "text": ["好", "OK"]}],
    "body": ["TxtDesc", {"section": [{"name": "TxtNote", "text": "Note"}], "pages": {"CtrlNote": [1]}}, "list"]},
"Page": {"frame": "page", "title": ["页", "Page"], "close": true, "tabPages": "CtrlTab", "buttons": ["BtnOk"],
    "tabs": [{"name": "TabA", "text": "A"}, {"name": "TabB", "text": "B"}],
    "body": [{"name": "list", "empty": {"name": "TxtEmpty", "text": "Nothing"}}]},
"Row": {"frame": "row", "body": ["TxtDesc"]}, "Cell": {"size": [168, 168]},
"Shop": {"frame": "page", "close": true, "topbar": "TopBar"}, "Festival": {"frame": "activity", "close": true},
"Map": {"fresh": true, "size": [1080, 1920], "elements": {"+FrameClose": {"kind": "Button", "button": "back"}}},
"Mistyped": {"frame": "panel", "bodi": [], "body": ["TxtDecs", {"name": "TxtDesc", "look": "smal", "widht": 100}]}})";

struct FramesTest : testing::Test {
    FramesTest() {
        ui::Root::Reset();
        ui::Root::Inst().SetScreen(1080, 1920);
        const auto packaged = ui::Package::FromFolder(Folders::Packaged().Root() / "Res/FGUI");
        // Theme files come from the real packaged folder, so the tests see the actual frames. Any
        // other path gets one of the two constants, chosen by the suffix "_layout", whatever the
        // extension is. The folder's reader is captured by value because this function is kept
        // beyond the constructor.
        ui::Package::Add("Framed/Framed", [packaged](const std::string& path, const std::string& extension) {
            if (path.starts_with("Theme")) return packaged(path, extension);
            return std::optional<std::string>(path.ends_with("_layout") ? FramedLayout : FramedDescription);
        });
    }
    ~FramesTest() override {
        // The hook is static and outlives the fixture, so a language set by one test would
        // otherwise reach the next.
        ui::Caption::IsChinese = nullptr;
        ui::Package::Remove("Framed");
        ui::Root::Reset();
    }

    // Child and list refer to the window opened last. For an item without a child named "list",
    // such as Shop, list holds nothing and mustn't be used.
    void Open(std::string_view item) {
        window = ui::Package::Create("Framed", item);
        ui::Root::Inst().AddChild(window);
        list = window->GetChild<ui::List>("list");
    }
    ui::Element& Child(std::string_view name) const { return *window->GetChild(name); }
    static float Bottom(const ui::Element& element) { return element.Y() + element.Height(); }
    // Measured from the top of the title to the bottom of the button, so it needs a window that
    // has both.
    float Extent() const { return Bottom(Child("BtnOk")) - Child("FrameTitle").Y(); }
    // Each word ends in a space, which gives the text places to wrap; a count of 0 gives an empty
    // text.
    static std::string Words(int count) {
        std::string text;
        for (int i = 0; i < count; i++) text += "word ";
        return text;
    }

    // Declared first, so it exists before the constructor's body touches the folders and the root,
    // and it's destroyed after the window and the list.
    Application application;
    Ref<ui::Component> window;
    base::Maybe<ui::List> list;
};

TEST_F(FramesTest, APopupIsAsHighAsItsContent) {
    Open("Popup");
    EXPECT_FALSE(Child("TxtUnused").IsVisible());
    // The baseline: no description, no rows, and the note's section on a page that isn't selected.
    // The last check of the test comes back to exactly this state.
    const float bare = Extent();
    Child("TxtDesc").SetText(Words(2));
    const float oneLine = Extent();
    EXPECT_GT(oneLine, bare);
    window->GetController("CtrlNote")->SetSelectedIndex(1);
    EXPECT_GT(Extent(), oneLine);
    EXPECT_GE(Child("TxtNote").Y(), Bottom(Child("TxtDesc")));
    window->GetController("CtrlNote")->SetSelectedIndex(0);
    // Exact equality, since a section that is hidden again must leave no gap behind.
    EXPECT_EQ(Extent(), oneLine);

    list->SetNumItems(2);
    const float twoRows = list->Height();
    // Sixty words need several lines, so a row grows after the list has already been measured, and
    // the list has to follow its last row.
    list->GetChildAt(1)->AsComponent()->GetChild("TxtDesc")->SetText(Words(60));
    EXPECT_GT(list->Height(), twoRows);
    EXPECT_EQ(list->Height(), Bottom(*list->GetChildAt(1)));
    EXPECT_GE(Child("BtnOk").Y(), Bottom(*list));
    list->SetNumItems(0);
    Child("TxtDesc").SetText("");
    EXPECT_EQ(Extent(), bare);
}

TEST_F(FramesTest, AGridIsMeasuredInItsFinalWidth) {
    Open("Popup");
    // At a width of 168 only one cell of 168 fits in a line, so three cells would stack to at
    // least 504. In the width that the frame gives the list they fit side by side, and the height
    // must be that of a single line, 168.
    list->SetWidth(168);
    list->SetLayout(ui::ListLayout::FlowDown);
    list->SetAutoItemSize(false);
    for (int i = 0; i < 3; i++) list->AddItemFromPool("ui://Framed/Cell");
    static_cast<void>(list->GetChildAt(2)->Y()); // places the cells before the frame has widened the list
    ui::Root::Inst().DrawFrame();
    EXPECT_EQ(list->Height(), 168);
}

TEST_F(FramesTest, APopupStaysOnTheScreenWhateverItHolds) {
    // Covers many real rows, many virtual rows, a text that is too long by itself, a mix of both,
    // and a short virtual list.
    const struct {
        int words, rows;
        bool isVirtual;
    } cases[] = {{5, 100, false}, {5, 5000, true}, {500, 0, false}, {200, 30, false}, {0, 3, true}};
    for (const auto& one : cases) {
        Open("Popup");
        Child("TxtDesc").SetText(Words(one.words));
        if (one.isVirtual) list->SetVirtual();
        list->SetItemRenderer(
            [](int, ui::Element* row) { row->AsComponent()->GetChild("TxtDesc")->SetText(Words(40)); });
        list->SetNumItems(one.rows);
        EXPECT_GE(Child("FrameTitle").Y(), 0) << one.words << " words, " << one.rows << " rows";
        EXPECT_LE(Bottom(Child("BtnOk")), 1920) << one.words << " words, " << one.rows << " rows";
        // Only the last case has three rows. They fit without scrolling, so the list must end
        // where its third row ends, give or take one unit.
        if (one.rows == 3) {
            EXPECT_NEAR(list->Height(), Bottom(*list->GetItem(2)), 1);
        }
        // One frame must be enough: a layout whose sizes keep changing each other would ask to be
        // drawn again.
        ui::Root::Inst().DrawFrame();
        EXPECT_FALSE(ui::Root::Inst().NeedsDrawing()) << "the layout doesn't come to rest";
    }
}

TEST_F(FramesTest, APageFillsTheScreenSwitchesTabsAndShowsItsEmptyState) {
    Open("Page");
    const float height = list->Height();
    window->SetHeight(2400);
    // The window starts at the screen's height of 1920, so it grows by 2400 - 1920 = 480. The list
    // must take all of it, while the other parts keep their heights.
    EXPECT_EQ(list->Height(), height + 480);
    EXPECT_GE(Child("BtnOk").Y(), Bottom(*list));

    EXPECT_TRUE(Child("TxtEmpty").IsVisible());
    list->SetNumItems(1);
    ui::Root::Inst().DrawFrame();
    EXPECT_FALSE(Child("TxtEmpty").IsVisible());

    // A tap is a touch that begins and ends on the same spot with the same finger, here finger 0.
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        ui::Root::Inst().Touch(0, phase, Child("TabB").GetMiddlePos());
    EXPECT_EQ(window->GetController("CtrlTab")->SelectedIndex(), 1);
    EXPECT_FALSE(Child("TabA").As<ui::Button>()->IsSelected());
}

TEST_F(FramesTest, TheBackButtonIsAtTheSamePlaceOnEveryPage) {
    Open("Page");
    // The plain page sets the place. The others reach it by different ways: a page with a top bar,
    // the activity frame, and Map, which has no frame and adds FrameClose as an element of its
    // own.
    const Vector2 place = Child("FrameClose").Position();
    for (const char* page : {"Shop", "Festival", "Map"}) {
        Open(page);
        EXPECT_EQ(Child("FrameClose").Position(), place) << page;
    }
}

TEST_F(FramesTest, CaptionsFollowTheLanguageOfTheMoment) {
    Open("Popup");
    EXPECT_EQ(Child("FrameTitle").Text() + Child("BtnOk").Text(), "TitleOK");
    // The popup is opened anew after the switch, so this covers captions of new windows, not of
    // those already open.
    ui::Caption::IsChinese = [] { return true; };
    Open("Popup");
    EXPECT_EQ(Child("FrameTitle").Text() + Child("BtnOk").Text(), "标题好");
}

TEST_F(FramesTest, MistypedNamesAreReported) {
    std::string warnings;
    // The listener writes to a local string by reference, so it has to be removed before the test
    // returns. It must receive messages even while the log is quiet.
    const int listener = base::EngineLog::Listen(
        [&](const std::string& message, const std::string&, base::LogKind) { warnings += message + "\n"; });
    base::EngineLog::SetQuiet(true);
    Open("Mistyped");
    base::EngineLog::SetQuiet(false);
    base::EngineLog::Unlisten(listener);
    for (const char* name : {"TxtDecs", "smal", "widht", "bodi"})
        EXPECT_NE(warnings.find(name), std::string::npos) << name << " isn't in:\n" << warnings;
}

} // namespace
