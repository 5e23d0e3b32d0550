#include "platform/ui/UiTest.h"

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
