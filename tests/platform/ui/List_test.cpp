#include "platform/ui/UiTest.h"

#include "platform/draw/Canvas.h"
#include "platform/draw/Painter.h"
#include "platform/ui/Package.h"

namespace platform::ui {
namespace {

// A package with a row of 400 by 100 units.
struct ListTest : UiTest {
    ListTest() {
        Package::Add("Lists/Lists", [](const std::string& path, const std::string&) -> std::optional<std::string> {
            if (path == "Lists/Lists")
                return R"({"package": "Lists", "id": "lists000", "items": [
                    {"item": "Row", "id": "r1", "base": "button"}, {"item": "Cell", "id": "c1"}]})";
            if (path == "Lists/Lists_layout")
                return R"({"Row": {"size": [400, 100], "mode": "Radio"}, "Cell": {"size": [90, 90]}})";
            return std::nullopt;
        });
        list = Add<List>(&Root::Inst(), "list", {0, 0, 400, 500});
        list->SetDefaultItem("ui://Lists/Row");
    }
    void Render(int count, bool isVirtual = true) {
        if (isVirtual) list->SetVirtual();
        list->SetItemRenderer([this](int index, Element* row) {
            drawn.push_back(index);
            row->SetName(std::to_string(index));
        });
        list->SetNumItems(count);
    }
    std::string Shown() const {
        std::string names;
        for (const Ref<Element>& row : list->Children()) names += row->Name() + " ";
        return names;
    }
    Ref<List> list;
    std::vector<int> drawn;
};

TEST_F(ListTest, PlainListsKeepItemsForLater) {
    list->SetGaps(10, 0);
    Element* first = list->AddItemFromPool();
    first->SetData(7);
    list->AddItemFromPool();
    EXPECT_EQ(list->GetChildAt(1)->Y(), 110) << "places are final when they are read";
    list->RemoveChildrenToPool();
    EXPECT_EQ(list->NumItems(), 0);
    Element* again = list->AddItemFromPool();
    EXPECT_EQ(again, first);
    EXPECT_EQ(again->Data().Unbox<int>(), 7) << "items keep their data";
    list->AddItemFromPool("ui://Lists/Cell");
    list->ResizeToFit();
    EXPECT_EQ(list->Height(), 100 + 10 + 90);
    list->ResizeToFit(1);
    EXPECT_EQ(list->Height(), 100);
    base::EngineLog::SetQuiet(true);
    EXPECT_FALSE(list->AddItemFromPool("ui://Lists/Nothing"));
    base::EngineLog::SetQuiet(false);

    const Ref<Element> item(again);
    list->Dispose();
    EXPECT_TRUE(item->IsDisposed()) << "with all that is kept";
}

TEST_F(ListTest, ItemsAreDrawnInTheMarginsToo) {
    struct Cell final : Component {
        void Draw(Canvas&) override { drawn++; }
        int drawn = 0;
    };
    std::vector<Ref<Cell>> cells;
    for (int i = 0; i < 7; i++) cells.push_back(Add<Cell>(list, std::to_string(i), {0, 0, 400, 100}));
    list->ScrollPane()->SetMargin(0, 100, 0, 300);
    list->ScrollPane()->SetPosY(100);
    Root::Inst().DrawFrame();
    std::string drawn;
    for (const Ref<Cell>& cell : cells) drawn += cell->drawn > 0 ? '#' : '.';
    EXPECT_EQ(drawn, "######."); // the sixth may have a shadow
}

TEST_F(ListTest, FlowsFillTheirWidth) {
    list->SetLayout(ListLayout::FlowDown);
    list->SetAutoItemSize(false);
    list->SetGaps(10, 5);
    list->SetDefaultItem("ui://Lists/Cell");
    list->SetNumItems(5);
    EXPECT_EQ(list->GetChildAt(3)->Position(), (Vector2{285, 0}));
    EXPECT_EQ(list->GetChildAt(4)->Position(), (Vector2{0, 100}));
    list->GetChildAt(0)->SetVisible(false);
    EXPECT_EQ(list->GetChildAt(4)->Position(), (Vector2{285, 0}));
}

TEST_F(ListTest, VirtualListsHaveRowsOnlyWhereTheyShow) {
    Render(10000);
    EXPECT_EQ(Shown(), "0 1 2 3 4 ");
    EXPECT_EQ(drawn.size(), 5u) << "drawn inside the call";
    drawn.clear();
    list->ScrollPane()->SetPosY(250);
    EXPECT_EQ(Shown(), "2 3 4 5 6 7 ");
    EXPECT_EQ(drawn, (std::vector<int>{5, 6, 7}));
    EXPECT_EQ(list->ChildIndexToItemIndex(0), 2);
    EXPECT_EQ(list->ItemIndexToChildIndex(9), -1);

    EXPECT_TRUE(list->ScrollToView(9999));
    EXPECT_EQ(list->GetItem(9999)->Name(), "9999") << "its row is there in the next statement";
    EXPECT_TRUE(list->ScrollPane()->IsBottomMost());
    EXPECT_FALSE(list->ScrollToView(10000));
    list->ScrollToMiddleView(50);
    EXPECT_EQ(list->ScrollPane()->PosY(), 5050 - 250);
    EXPECT_THROW(list->ScrollToMiddleView(-1), base::ArgumentOutOfRangeException);

    drawn.clear();
    list->SetNumItems(10000);
    EXPECT_EQ(drawn.size(), list->Children().size()) << "the same count draws the shown rows again";
    list->SetNumItems(2);
    EXPECT_EQ(Shown(), "0 1 ");
    EXPECT_EQ(list->ScrollPane()->PosY(), 0);
}

TEST_F(ListTest, RowsFollowTheWidthOfTheirList) {
    for (const bool isVirtual : {false, true}) {
        list->SetWidth(400);
        Render(3, isVirtual);
        list->SetWidth(250);
        for (const Ref<Element>& row : list->Children()) EXPECT_EQ(row->Width(), 250) << isVirtual;
    }
}

TEST_F(ListTest, RowsOfTheirOwnHeightEndExactlyAtTheBottom) {
    list->SetVirtual();
    list->SetItemProvider([](int index) { return index % 3 == 0 ? std::string("ui://Lists/Cell") : std::string(); });
    list->SetItemRenderer([this](int index, Element* row) {
        drawn.push_back(index);
        row->SetHeight(static_cast<float>(60 + index % 7 * 40));
    });
    list->SetNumItems(200);
    list->ScrollToView(199);
    const Element& last = *list->GetItem(199);
    EXPECT_EQ(last.Y() + last.Height() - list->ScrollPane()->PosY(), 500);
    EXPECT_TRUE(list->ScrollPane()->IsBottomMost());
    EXPECT_EQ(list->LastIndex(), 200);

    // Scrolling back over rows that were never shown doesn't move the visible ones.
    for (int i = 0; i < 30; i++) {
        const Ref<Element> before = list->Children().front();
        const float at = before->Y() - list->ScrollPane()->PosY();
        list->ScrollPane()->SetPosY(list->ScrollPane()->PosY() - 37);
        if (before->Parent()) {
            EXPECT_NEAR(before->Y() - list->ScrollPane()->PosY(), at + 37, 0.1f) << i;
        }
    }
}

TEST_F(ListTest, ALoopGoesOnForEver) {
    list->SetVirtualAndLoop();
    Render(7, false);
    for (int i = 0; i < 40; i++) list->ScrollPane()->SetPosY(list->ScrollPane()->PosY() + 300);
    EXPECT_GE(list->Children().size(), 5u);
    for (size_t i = 1; i < list->Children().size(); i++)
        EXPECT_EQ(std::stoi(list->Children()[i]->Name()), (std::stoi(list->Children()[i - 1]->Name()) + 1) % 7);
}

TEST_F(ListTest, TapsSelectBeforeTheyAreHandled) {
    Render(20);
    list->OnClickItem().Set([&](EventContext& context) {
        log += context.Data<Element>()->Name() + (context.Data<Button>()->IsSelected() ? "+ " : "- ");
        list->SetNumItems(20); // a handler may refill its own list
    });
    Tap({200, 250});
    Tap({200, 50});
    EXPECT_EQ(log, "2+ 0+ ");
    EXPECT_EQ(list->SelectedIndex(), 0);
    list->ScrollPane()->SetPosY(1000);
    list->ScrollPane()->SetPosY(0);
    EXPECT_TRUE(list->GetItem(0)->As<Button>()->IsSelected()) << "rows that come back show their selection";
    EXPECT_FALSE(list->GetItem(2)->As<Button>()->IsSelected());
}

TEST_F(ListTest, DragsScrollAndGlide) {
    Render(100);
    list->OnClickItem().Add(Note("click"));
    list->OnScrollEnd().Add(Note("end"));
    Drag({200, 400}, {200, 300}, 0.4f);
    EXPECT_GT(list->ScrollPane()->PosY(), 80);
    EXPECT_LT(list->ScrollPane()->PosY(), 110);
    Advance(2);
    EXPECT_EQ(log, "end ");
    const float rest = list->ScrollPane()->PosY();

    // After being pulled beyond its top, it scrolls back.
    Drag({200, 100}, {200, 480}, 0.1f);
    Advance(2);
    EXPECT_EQ(list->ScrollPane()->PosY(), 0) << rest;
    log.clear();
    list->ScrollPane()->SetPosY(300);
    Advance(1);
    EXPECT_EQ(log, "") << "a jump without animation raises no end";
    list->ScrollPane()->SetPosY(600, true);
    Advance(1);
    EXPECT_EQ(log, "end ");
    EXPECT_EQ(list->ScrollPane()->PosY(), 600);
}

TEST_F(ListTest, AFingerThatHasStoppedDoesNotFlick) {
    Render(1000);
    for (const float pause : {0.0f, 0.04f, 0.3f, 3.0f}) {
        list->ScrollPane()->SetPosY(10000);
        Press({200, 450});
        for (float y = 450; y > 100; Move({200, y})) Advance(0.02f), y -= 50;
        Advance(pause);
        const float held = list->ScrollPane()->PosY();
        Lift({200, 100});
        Advance(3);
        EXPECT_EQ(list->ScrollPane()->PosY() > held, pause < 0.1f) << pause;
    }
}

// At each size of the window, a hand that slips by some pixels still clicks, and one that drags doesn't.
TEST_F(ListTest, ASlipOfTheHandIsAClick) {
    Render(1000);
    list->OnClickItem().Add(Note("click"));
    for (const int width : {270, 540, 1080, 2160}) {
        Root::Inst().SetScreen(width, width * 16 / 9);
        const float pixel = 1 / std::min(1.0f, Root::Inst().UnitsToPixels());
        for (const float sensitivity : {0.0f, 5.0f})
            for (const float slip : {0.0f, 3.0f, 7.0f, 9.0f}) {
                list->ScrollPane()->SetSensitivity(sensitivity, sensitivity);
                list->ScrollPane()->SetPosY(10000);
                log.clear();
                Drag({200, 250}, {200, 250 - slip * pixel}, 0.06f);
                EXPECT_EQ(log, slip < 8 ? "click " : "") << slip << " pixels at " << width << ", " << sensitivity;
                Advance(2);
                if (slip < 8) {
                    EXPECT_NEAR(list->ScrollPane()->PosY(), 10000, slip * pixel) << "a click doesn't flick the list";
                }
            }
    }
}

// Pages like the hall's: one scrolls, and has rows and lists on it.
TEST_F(UiTest, NestedListsShareDragsAndTheWheel) {
    const auto add = [](Component* parent, std::string name, ListLayout layout, float height) {
        const Ref<List> one = Add<List>(parent, std::move(name), {0, 0, 400, height});
        one->SetLayout(layout);
        one->SetAutoItemSize(false);
        return one;
    };
    const auto fill = [](const Ref<List>& list, int count, float height) {
        for (int i = 0; i < count; i++) Add<Component>(list, "cell", {0, 0, 100, height});
    };
    const Ref<List> pages = add(&Root::Inst(), "pages", ListLayout::Row, 500);
    const Ref<List> page = add(pages, "page", ListLayout::Column, 500);
    for (int i = 0; i < 2; i++) Add<Component>(pages, "other", {0, 0, 400, 500});
    const Ref<List> shortRow = add(page, "short row", ListLayout::Row, 100);
    const Ref<List> longRow = add(page, "long row", ListLayout::Row, 100);
    const Ref<List> longList = add(page, "long list", ListLayout::Column, 200);
    const Ref<List> shortList = add(page, "short list", ListLayout::Column, 100);
    fill(shortRow, 2, 100);
    fill(longRow, 9, 100);
    fill(longList, 5, 100);
    fill(shortList, 1, 90);
    fill(page, 5, 100);
    pages->ScrollPane()->SetPaged(true);
    pages->ScrollPane()->SetSensitivity(5, 15);

    const List* all[] = {pages, page, shortRow, longRow, longList, shortList};
    const auto moved = [&](const auto& act) {
        act();
        std::string names;
        for (const List* one : all)
            if (one->ScrollPane()->Position() != Vector2()) names += one->Name();
        Advance(2);
        for (const List* one : all) one->ScrollPane()->SetPosition({});
        return names;
    };
    struct Case {
        const List* touched;
        Vector2 by;
        std::string scrolls;
    };
    for (const auto& [touched, by, scrolls] :
         {Case{shortRow, {-60, 0}, "pages"}, Case{shortRow, {0, -60}, "page"}, Case{longRow, {-60, 5}, "long row"},
          Case{longRow, {5, -60}, "page"}, Case{longList, {0, -60}, "long list"}, Case{longList, {-60, 0}, "pages"},
          Case{shortList, {0, -60}, "page"}, Case{longRow, {60, 0}, "long row"}}) {
        const Vector2 from = touched->GetMiddlePos();
        EXPECT_EQ(moved([&] { Drag(from, from + by, 1); }), scrolls) << touched->Name() << by.x << " " << by.y;
    }
    const auto atEnd = [&](const auto& act) {
        return moved([&] {
            longList->ScrollPane()->ScrollBottom();
            act();
            EXPECT_TRUE(longList->ScrollPane()->IsBottomMost());
            longList->ScrollPane()->ScrollTop();
        });
    };
    const Vector2 onList = longList->GetMiddlePos();
    EXPECT_EQ(atEnd([&] { Drag(onList, onList - Vector2{0, 60}, 1); }), "page");

    const auto turn = [&](const List* touched) { Root::Inst().Wheel(touched->GetMiddlePos(), -1); };
    EXPECT_EQ(moved([&] { turn(longList); }), "long list");
    EXPECT_EQ(atEnd([&] { turn(longList); }), "page");
    EXPECT_EQ(moved([&] { turn(longRow); }), "page");
    while (page->NumChildren() > 2) page->RemoveChildAt(2);
    EXPECT_EQ(moved([&] { turn(shortRow); }), "") << "the page doesn't turn";
    EXPECT_EQ(moved([&] { turn(longRow); }), "long row");
}

TEST_F(UiTest, TheWheelTurnsWholePagesAndItems) {
    const Ref<List> list = Add<List>(&Root::Inst(), "list", {0, 0, 400, 400});
    list->SetLayout(ListLayout::Row);
    for (int i = 0; i < 5; i++) Add<Component>(list, "cell", {0, 0, 400, 400});
    list->OnScrollEnd().Add(Note("end"));
    ui::ScrollPane& pane = *list->ScrollPane();
    for (const bool isPaged : {true, false}) {
        pane.SetPaged(isPaged);
        pane.SetSnapToItem(!isPaged);
        pane.SetPosX(0);
        const auto turn = [&](float steps, float seconds) {
            Root::Inst().Wheel({200, 200}, steps);
            Advance(seconds);
            return pane.PosX();
        };
        EXPECT_EQ(turn(-1, 1), 400);
        turn(-1, 0.05f); // a second step while it moves
        EXPECT_EQ(turn(-1, 1), 1200);
        EXPECT_EQ(turn(1, 1), 800);
        EXPECT_EQ(turn(9, 1), 0);
        EXPECT_EQ(log, "end end end end ");
        log.clear();
    }
    // A touchpad sends parts of a step.
    pane.SetPaged(true);
    for (int i = 0; i < 9; i++) Root::Inst().Wheel({200, 200}, -0.25f);
    Advance(1);
    EXPECT_EQ(pane.PosX(), 800);
}

TEST_F(UiTest, APageIsNotPaintedOverItsNeighbour) {
    struct Page final : Component {
        void Draw(Canvas& canvas) override { canvas.Fill({-400, 0, 1200, 400}, paint); } // as wide as a wide screen
        platform::Color paint;
    };
    Root::Inst().SetScreen(400, 400, {400, 400});
    const Ref<List> list = Add<List>(&Root::Inst(), "list", {0, 0, 400, 400});
    list->SetLayout(ListLayout::Row);
    for (const int rgb : {0xFF0000, 0x00FF00})
        Add<Page>(list, "page", {0, 0, 400, 400})->paint = Color::Hex(static_cast<uint32_t>(rgb));
    list->ScrollPane()->SetPaged(true);
    list->ScrollPane()->SetPosX(100);
    Picture picture(400, 400);
    PaintOn(picture, Root::Inst().DrawFrame());
    EXPECT_EQ(picture.Row(0)[290], Color::Hex(0xFF0000));
    EXPECT_EQ(picture.Row(0)[310], Color::Hex(0x00FF00));
}

TEST_F(UiTest, FramesOfItemsAreSeenWhereNothingIsScrolledOut) {
    struct Framed final : Component {
        void Draw(Canvas& canvas) override { canvas.Fill({-4, -4, 208, 158}, Color::Hex(0xFF0000)); }
    };
    Root::Inst().SetScreen(400, 400, {400, 400});
    const Ref<List> list = Add<List>(&Root::Inst(), "list", {100, 100, 200, 200});
    for (int i = 0; i < 3; i++) Add<Framed>(list, "cell", {0, 0, 200, 150});
    const auto isPainted = [](int x, int y) {
        Picture picture(400, 400);
        PaintOn(picture, Root::Inst().DrawFrame());
        return picture.Row(y)[x] == Color::Hex(0xFF0000);
    };
    EXPECT_TRUE(isPainted(200, 98));
    EXPECT_TRUE(isPainted(98, 200));
    EXPECT_FALSE(isPainted(200, 302));
    list->ScrollPane()->ScrollBottom();
    EXPECT_FALSE(isPainted(200, 98));
    EXPECT_TRUE(isPainted(200, 302));
}

// The page turns after a quick drag that shows a small part of the next page, or a slow one that shows half of it.
TEST_F(UiTest, PagesTurn) {
    struct Case {
        float distance;
        float seconds;
        int page;
    };
    for (const auto& [distance, seconds, page] :
         {Case{40, 0.14f, 1}, Case{10, 0.14f, 0}, Case{40, 0.5f, 0}, Case{220, 0.5f, 1}, Case{-40, 0.14f, 0}}) {
        const Ref<List> list = Add<List>(&Root::Inst(), "pages", {0, 0, 400, 400});
        list->SetLayout(ListLayout::Row);
        for (int i = 0; i < 4; i++) Add<Component>(list, "page", {0, 0, 400, 400});
        const Ref<Controller> current = base::Make<Controller>("page", std::vector<std::string>(4));
        list->AddController(current);
        list->ScrollPane()->SetPaged(true);
        list->ScrollPane()->SetPageController(current);
        Drag({300, 100}, {300 - distance, 100}, seconds);
        Advance(1);
        EXPECT_EQ(list->ScrollPane()->CurrentPageX(), page) << distance << " in " << seconds;
        EXPECT_EQ(current->SelectedIndex(), page);
        current->SetSelectedIndex(3);
        EXPECT_EQ(list->ScrollPane()->PosX(), 1200);
        list->Dispose();
    }
}

} // namespace
} // namespace platform::ui
