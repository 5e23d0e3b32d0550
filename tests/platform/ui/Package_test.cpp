/*
 * Tests the UI tree under Root, whether a package builds it or the test does so in code.
 * PackageTest hands out package files from a map of strings: a test edits a layout, adds or
 * reloads the package, creates an item and then checks the elements and the messages that were
 * logged. The interaction tests send touches to the root, let time pass with Advance and compare
 * the order of events in log. They share the one Root::Inst(), which the base fixture resets
 * around each test.
 */
#include "platform/ui/Package.h"
#include "UiTest.h"
#include "base/EngineLog.h"
#include "platform/ui/Button.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Window.h"

using namespace platform;

namespace platform::ui {

namespace {

// The destructor of UiTest runs after the one here, so packages are removed while the root still
// exists.
class PackageTest : public UiTest {
protected:
    PackageTest() {
        base::EngineLog::SetQuiet(true);
        // The callback holds this, so it must be taken off before the fixture goes. It ignores the
        // kind of message: whatever the log passes on counts as an error.
        listening_ = base::EngineLog::Listen(
            [this](const std::string& message, const std::string&, base::LogKind) { errors.push_back(message); });
    }
    ~PackageTest() override {
        // Removes both names whichever test ran, so Remove has to accept a name that was never
        // added. A package that stayed would keep a reader that points to a fixture that is gone.
        for (const char* name : {"Bag", "Torn"}) Package::Remove(name);
        base::EngineLog::Unlisten(listening_);
        base::EngineLog::SetQuiet(false);
    }

    // Asks for the path "Bag/Bag" when the name is "Bag". The package keeps the reader after this
    // call, because Reload uses it again and then sees what the test has changed in files.
    Maybe<Package> Add(const std::string& name) {
        return Package::Add(
            name + "/" + name,
            [this](const std::string& path, const std::string& extension) -> std::optional<std::string> {
                // A missing file is nullopt, not empty text. A package without a layout file still
                // loads without an error, but one without its main file doesn't.
                const auto file = files.find(path + extension);
                return file != files.end() ? std::optional(file->second) : std::nullopt;
            });
    }

    std::map<std::string, std::string> files{{"Bag/Bag.json", R"({"package": "Bag", "id": "bag00000", "items": [
        {"item": "Main", "id": "a", "view": true, "controllers": [{"name": "CtrlTips"}],
         "children": [{"name": "TxtTitle", "kind": "text"}, {"name": "Slot", "kind": "loader"},
                      {"name": "BtnClose", "kind": "button"}],
         "transitions": [{"name": "TipIn", "labels": ["End"]}]},
        {"item": "Cell", "id": "b", "children": [{"name": "TxtNum", "kind": "text"}]},
        {"item": "Coin", "id": "c", "base": "image"}]})"}};
    // Messages in the order they came. Tests clear it between steps, so that a count covers only
    // the latest step.
    std::vector<std::string> errors;

private:
    int listening_ = 0;
};

TEST_F(PackageTest, ALoadersContentIsThereAtOnce) {
    ASSERT_TRUE(Add("Bag"));
    const Ref<Component> main = Package::Create("Bag", "Main");
    auto* slot = dynamic_cast<Loader*>(main->GetChild("Slot").Get());
    slot->SetUrl(Package::ItemUrl("Bag", "Cell"));
    // This reference keeps the component in memory after the loader lets go of it, so that
    // IsDisposed can still be asked below.
    const Ref<Component> cell = slot->Component().Get();
    ASSERT_TRUE(cell);
    EXPECT_EQ(cell->Name(), "Cell");

    // Names the item that is already shown by the ids of package and item, so no new component may
    // be made.
    slot->SetUrl("ui://bag00000b");
    EXPECT_EQ(slot->Component(), cell); // changes to the content are kept
    // An address by names. The loader now holds a picture, so it must dispose of the component
    // instead of leaving it behind.
    slot->SetUrl("ui://Bag/Coin");
    EXPECT_FALSE(slot->Component());
    EXPECT_TRUE(cell->IsDisposed());
    EXPECT_TRUE(slot->Picture());
    EXPECT_TRUE(errors.empty());

    // An unknown item empties the loader and is logged once; the old picture must not stay.
    slot->SetUrl("ui://Bag/Nothing");
    EXPECT_FALSE(slot->Component() || slot->Picture());
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(PackageTest, APageInALoaderIsInTheMiddleOfAnyScreen) {
    files["Bag/Bag_layout.json"] = R"({"Cell": {"fresh": true, "size": [1080, 1920]}, "Main": {"fresh": true,
        "size": [1080, 1920], "elements": {"Slot": {"at": [0, 0, 1080, 1920], "keep": "width height"}}}})";
    ASSERT_TRUE(Add("Bag"));
    const Ref<Window> window = base::Make<Window>();
    window->SetContentPane(Package::Create("Bag", "Main"));
    window->Show();
    // Keeps the window, 1080 wide, in the middle: it starts at 540 when the root is 2160 wide and
    // at 0 when it is 1080 wide.
    const auto resize = [&](int width) {
        Root::Inst().SetScreen(width, 1280);
        window->SetTopLeft({(Root::Inst().Width() - 1080) / 2, 0});
    };
    // Opens the page at three widths and checks it there, at 1440 and at 720. With openedAt 720
    // the last pass opens it anew as well.
    for (const int openedAt : {2134, 720, 960})
        for (const int width : {openedAt, 1440, 720}) {
            auto* slot = dynamic_cast<Loader*>(window->ContentPane()->GetChild("Slot").Get());
            if (width == openedAt) {
                // The screen has its width before the page is made, so the page starts out on that
                // screen and isn't adapted to it later.
                resize(width);
                slot->SetUrl("");
                slot->SetUrl(Package::ItemUrl("Bag", "Cell"));
                slot->CopyRelationToContent();
                slot->HandleComponentScreenSize();
            }
            // In a pass that has just opened the page this sets the same size again, which must
            // not move anything.
            resize(width);
            const Component& page = *slot->Component();
            EXPECT_NEAR(page.GetMiddlePos().x, Root::Inst().Width() / 2, 1) << openedAt << " " << width;
            // The area is in the page's own coordinates, so its corner is converted before it is
            // compared with the left edge of the screen. The width is compared as it is, which
            // works as long as nothing scales the page.
            const Rect drawn = SpreadOf(page);
            EXPECT_NEAR(page.LocalToRoot(drawn.Corner()).x, 0, 1) << openedAt << " " << width;
            EXPECT_NEAR(drawn.width, Root::Inst().Width(), 1) << openedAt << " " << width;
        }
}

TEST_F(UiTest, SurfacesSpanAWideScreenAlsoInAComponentAcrossTheWindow) {
    Root::Inst().SetScreen(2160, 1920);
    const Ref<Window> window = base::Make<Window>();
    const Ref<Component> pane = base::Make<Component>();
    pane->SetSize(1080, 1920);
    window->SetContentPane(pane);
    // Half of what the pane leaves free: (2160 - 1080) / 2 = 540 on each side.
    window->SetTopLeft({540, 0});
    window->Show();
    const Ref<Component> cover = Add<Component>(pane, "cover", {0, 0, 1080, 1920});
    const Ref<Component> panel = Add<Component>(cover, "panel", {0, 400, 1080, 800});
    const Ref<List> list = Add<List>(cover, "list", {0, 0, 1080, 1920});
    struct Case {
        Component* parent;
        Rect place;
        float width;
    };
    // A surface from 0 to 1080 reaches both edges of the pane and is widened to 2160, also through
    // cover and panel, which are just as wide. One from 40 to 1040 touches neither edge and keeps
    // its 1000. Directly in a list even a full-width surface keeps its 1080.
    for (const auto& [parent, place, width] :
         {Case{pane, {0, 0, 1080, 200}, 2160}, Case{cover, {0, 0, 1080, 200}, 2160},
          Case{cover, {40, 0, 1000, 200}, 1000}, Case{panel, {0, 0, 1080, 200}, 2160},
          Case{list, {0, 0, 1080, 200}, 1080}})
        EXPECT_EQ(SpreadOf(*Add<Graph>(parent, "surface", place)).width, width) << parent->Name() << " " << place.width;
}

TEST_F(UiTest, ASurfaceThatSpansTheScreenTakesNoTouchesFromThePageBesideIt) {
    Root::Inst().SetScreen(1080, 1920);
    const Ref<Window> window = base::Make<Window>();
    const Ref<Component> pane = base::Make<Component>();
    pane->SetSize(1080, 1920);
    window->SetContentPane(pane);
    window->Show();
    const Ref<List> pages = Add<List>(pane, "pages", {0, 0, 1080, 1920});
    // In a row the second page begins at 1080, just beyond the screen, where a surface that
    // reaches too far would lie over the first page.
    pages->SetLayout(ListLayout::Row);
    pages->ScrollPane()->SetPaged(true);
    for (const char* name : {"first", "second"}) {
        const Ref<Component> page = Add<Component>(pages, name, {0, 0, 1080, 1920});
        const Ref<Component> band = Add<Component>(page, "band", {0, 500, 1080, 1000});
        Add<Graph>(band, name, {0, 0, 1080, 1000})->OnClick().Set(Note(name));
    }
    // Inside the band of the first page, which goes from 500 to 1500. If the second surface took
    // this touch, the log would begin with "second".
    Tap({540, 1000});
    // Scrolls by one page width, so the same point now belongs to the second page. The update
    // comes before the tap so that the new position is in effect.
    pages->ScrollPane()->SetPosX(1080);
    Root::Inst().Update(1);
    Tap({540, 1000});
    EXPECT_EQ(log, "first second ");
}

TEST_F(PackageTest, WhatIsBrokenIsNamedOnceAndTheRestGoesOn) {
    EXPECT_FALSE(Add("Torn"));
    files["Torn/Torn.json"] = R"({"package": "Torn", "items": [)";
    EXPECT_FALSE(Add("Torn"));
    // One error for the missing file and one for the JSON that breaks off. This is an ASSERT
    // because errors[1] is read next.
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_NE(errors[1].find("Torn"), std::string::npos);
    errors.clear();

    // Lost is no element of Main, and page 16 is refused while 15 is accepted. The entry for
    // BtnClose between them must still take effect.
    files["Bag/Bag_layout.json"] = R"({"Main": {"elements": {"Lost": {"at": [1, 2]}, "BtnClose": {"at": [7, 8]},
        "TxtTitle": {"pages": {"CtrlTips": [0, 15]}}, "Slot": {"pages": {"CtrlTips": [16]}}}}})";
    ASSERT_TRUE(Add("Bag"));
    const Ref<Component> main = Package::Create("Bag", "Main");
    EXPECT_EQ(main->GetChild("BtnClose")->X(), 7);
    // Counted after Create, so a bad entry that both Add and Create complained about would show up
    // here.
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_NE(errors[0].find("Lost"), std::string::npos);
    EXPECT_NE(errors[1].find("page 16 of CtrlTips"), std::string::npos);
    errors.clear();

    files["Bag/Bag_layout.json"] = "{";
    Package::Find("Bag")->Reload();
    EXPECT_TRUE(Package::Create("Bag", "Main")->GetChild("BtnClose")); // uses the generated layout
    // Counted before the unknown item is asked for, so only the broken layout is in it.
    EXPECT_EQ(errors.size(), 1u);
    EXPECT_FALSE(Package::Create("Bag", "Nothing"));
}

TEST_F(PackageTest, LayoutsMoveWithTheirItemAndPagesPlay) {
    files["Bag/Bag_layout.json"] = R"({"Main": {"fresh": true, "size": [400, 300],
        "elements": {"BtnClose": {"at": [340, 10, 50, 50], "keep": "right"},
                     "Slot": {"at": [20, 100, 360, 150], "keep": "width height"},
                     "TxtTitle": {"at": [100, 20, 200, 40], "keep": "center"}},
        "transitions": {"TipIn": {"tracks": [{"element": "TxtTitle", "Alpha": [[0, 0], [0.2, 1, "End"]]}]}},
        "play": {"CtrlTips": {"2": "TipIn"}}}})";
    ASSERT_TRUE(Add("Bag"));
    const Ref<Component> main = Package::Create("Bag", "Main");
    Root::Inst().AddChild(main);
    // Main grows from 400 x 300 by 100 and 40. "right" moves BtnClose by all of it, 340 + 100 =
    // 440; "width height" stretches Slot to 460 x 190; "center" moves TxtTitle by half, 100 + 50 =
    // 150.
    main->SetSize(500, 340);
    EXPECT_EQ(main->GetChild("BtnClose")->X(), 440);
    EXPECT_EQ(main->GetChild("Slot")->Width(), 460);
    EXPECT_EQ(main->GetChild("Slot")->Height(), 190);
    EXPECT_EQ(main->GetChild("TxtTitle")->X(), 150);

    int reached = 0;
    main->GetTransition("TipIn")->SetHook("End", [&] { reached++; });
    // The layout ties page 2 to TipIn, so choosing the page is enough to start it.
    main->GetController("CtrlTips")->SetSelectedIndex(2);
    EXPECT_TRUE(main->GetTransition("TipIn")->IsPlaying());
    // Goes past the label at 0.2 seconds, where Alpha also reaches 1. The hook must run once, not
    // in each later frame.
    Advance(0.3f);
    EXPECT_EQ(reached, 1);
    EXPECT_EQ(main->GetChild("TxtTitle")->Alpha(), 1);
    main->GetController("CtrlTips")->SetSelectedIndex(1);
    EXPECT_FALSE(main->GetTransition("TipIn")->IsPlaying());
}

TEST_F(UiTest, WindowsComeToTheFrontAndModalOnesKeepTheRestAway) {
    // The hooks write through log, which is set just after construction, so none of them may run
    // before that. OnInit waits for the first Show.
    struct Probe : Window {
        void OnInit() override { *log += "init "; }
        void OnWindowShown() override { *log += "shown "; }
        void OnWindowHidden() override { *log += "hidden "; }
        std::string* log = nullptr;
    };
    const auto make = [this] {
        const Ref<Probe> window = base::Make<Probe>();
        window->log = &log;
        const Ref<Component> pane = base::Make<Component>();
        pane->SetSize(200, 200);
        pane->SetOpaque(true);
        window->SetContentPane(pane);
        return window;
    };
    const Ref<Probe> first = make();
    const Ref<Probe> second = make();
    first->Show();
    second->Show();
    EXPECT_TRUE(second->IsTop());
    // Showing a window that is already open only brings it to the front: the log has no second
    // "init" or "shown" for it.
    first->Show();
    EXPECT_TRUE(first->IsTop());
    EXPECT_EQ(log, "init shown init shown ");

    log.clear();
    const Ref<Button> below = AddButton(&Root::Inst(), "below", {500, 500, 100, 100});
    below->OnClick().Set(Note("below"));
    // The button was added after the windows. This puts first above it, but the pane covers only
    // 200 x 200 and leaves the button at 500 free.
    first->BringToFront();
    Tap({550, 550});
    first->SetModal(true);
    Tap({550, 550});
    first->Hide();
    Advance(1);
    Tap({550, 550});
    // The first and third tap got through. The second left nothing, because first was modal and
    // kept touches away even outside its pane.
    EXPECT_EQ(log, "below hidden below ");
}

TEST_F(UiTest, APopupGoesWithTheNextTouchElsewhere) {
    const Ref<Button> other = AddButton(&Root::Inst(), "other", {0, 0, 100, 100});
    const Ref<Component> popup = base::Make<Component>();
    popup->SetSize(100, 100);
    popup->SetOpaque(true);
    Root::Inst().ShowPopup(popup, other);
    // The popup opens directly below its target, which ends at 100.
    EXPECT_EQ(popup->Y(), 100);
    Tap(popup);
    EXPECT_TRUE(Root::Inst().HasPopup());
    Tap({600, 600});
    EXPECT_FALSE(Root::Inst().HasPopup());
    EXPECT_FALSE(popup->Parent());
}

TEST_F(UiTest, AChoiceFromAComboBox) {
    const Ref<ComboBox> box = Add<ComboBox>(&Root::Inst(), "box", {100, 100, 300, 60});
    box->SetItems({"Easy", "Hard", "Wild"});
    box->SetValues({"1", "2", "3"});
    box->SetSelectedIndex(0);
    // Set after the starting choice, so the log shows only what the touch causes.
    box->On(EventType::Changed).Set(Note("changed"));
    EXPECT_EQ(log, "");
    Tap(box);
    Advance(0.1f);
    ASSERT_TRUE(Root::Inst().HasPopup());
    // The popup is the last child of the root, which is the one in front.
    const Element* list = Root::Inst().GetChildAt(Root::Inst().NumChildren() - 1);
    // Half the height of three equal rows is the middle of the second row, which is "Hard" with
    // the value "2".
    Tap({list->GetMiddlePos().x, list->Y() + list->Height() * 0.5f});
    EXPECT_EQ(box->Value(), "2");
    EXPECT_EQ(box->Text(), "Hard");
    EXPECT_EQ(log, "changed ");
    EXPECT_FALSE(Root::Inst().HasPopup());
}

TEST_F(UiTest, ASliderFollowsItsFingerAndTellsWhenItLetsGo) {
    const Ref<Slider> slider = Add<Slider>(&Root::Inst(), "slider", {100, 100, 400, 40});
    slider->SetMax(10);
    slider->SetWholeNumbers(true);
    slider->On(EventType::Changed).Set(Note("changed"));
    slider->OnGripRelease().Set(Note("released"));
    // The value follows from the place on the track: (300 - 100) / 400 * 10 = 5.
    Press({300, 120});
    EXPECT_EQ(slider->Value(), 5);
    // Gives 5.025, which is rounded to 5 again, so no event follows.
    Move({301, 120});
    Move({420, 300}); // also works beside the slider
    EXPECT_EQ(slider->Value(), 8);
    // Beyond the end of the track at 500, so the value stops at the maximum.
    Move({900, 120});
    EXPECT_EQ(slider->Value(), 10);
    Lift({900, 120});
    EXPECT_EQ(log, "changed changed changed released ");
}

TEST_F(UiTest, TwoFingersPressTwoButtons) {
    const Ref<Button> left = AddButton(&Root::Inst(), "left", {0, 0, 100, 100});
    const Ref<Button> right = AddButton(&Root::Inst(), "right", {200, 0, 100, 100});
    left->OnClick().Set(Note("left"));
    right->OnClick().Set(Note("right"));
    Press({50, 50}, 0);
    Press({250, 50}, 1);
    // Each finger has its own press: lifting the first clicks left only, and the second stays on
    // its button.
    Lift({50, 50}, 0);
    EXPECT_EQ(log, "left ");
    EXPECT_TRUE(Root::Inst().IsTouchOnUI(1));
    Lift({250, 50}, 1);
    EXPECT_EQ(log, "left right ");
}

} // namespace

} // namespace platform::ui
