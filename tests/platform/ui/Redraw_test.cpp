// Taking over what hasn't changed must give the same frame as drawing everything.
#include "platform/ui/UiTest.h"

#include "platform/draw/Canvas.h"
#include "platform/ui/Skin.h"

#include <random>

namespace platform::ui {
namespace {

// Starts with an empty list and a canvas of its own, so there is no earlier frame to take anything
// from. That makes it the reference for DrawFrame; size and scale must be those of the root, or
// the vertices would differ.
DrawList DrawEverything() {
    DrawList list;
    Canvas canvas(list, Root::Inst().Size(), Root::Inst().UnitsToPixels());
    Root::Inst().Draw(canvas);
    return list;
}

// Compares without tolerance and in order, since vertices that were taken over must be equal to
// newly drawn ones. Of a vertex only position and color count.
bool ShowSame(const DrawList& one, const DrawList& other) {
    const auto isSame = [](const Vertex& a, const Vertex& b) { return a.position == b.position && a.color == b.color; };
    return std::ranges::equal(one.vertices, other.vertices, isSame) && one.indices == other.indices;
}

TEST_F(UiTest, AFrameShowsEveryChange) {
    // The fixed seed makes a failing step fail again in the next run.
    std::mt19937 random(11);
    const auto below = [&](size_t limit) { return random() % limit; };
    const auto number = [&](size_t limit) { return static_cast<float>(below(limit)); };
    Root& root = Root::Inst();
    const Rect screen = Rect::Of({}, root.Size());
    std::vector<Ref<Component>> boxes;
    std::vector<Ref<Element>> all;
    for (int i = 0; i < 4; i++) boxes.push_back(Add<Component>(&root, "window", screen));
    // Builds nested boxes: the four windows get two each, and the last four go into boxes 4 and 5,
    // which are boxes themselves.
    for (size_t i = 0; i < 12; i++)
        boxes.push_back(Add<Component>(boxes[i / 2], "box", {number(500), number(900), 400, 400}));
    // Boxes can be changed like graphs, so a change often affects everything inside one.
    all.assign(boxes.begin(), boxes.end());
    for (int i = 0; i < 60; i++) {
        const bool fillsScreen = i % 30 == 0;
        const Ref<Graph> graph = Add<Graph>(boxes[below(boxes.size())], "graph",
                                            fillsScreen ? screen : Rect{number(300), number(300), 90, 60});
        graph->SetSkin(std::make_shared<Skin>(Skin{.top = Color::Hex(0x336699), .bottom = Color::Hex(0x993366)}));
        all.push_back(graph);
    }
    int unchanged = 0;
    for (int step = 0; step < 3000; step++) {
        // No change, one or two, each equally likely.
        for (size_t changes = below(3); changes > 0; changes--) {
            const Ref<Element> one = all[below(all.size())];
            switch (below(9)) {
            case 0: one->SetPosition({number(3) * 100, number(3) * 100}); break;
            case 1: one->SetPosition({}); break;
            // Gives 0, 0.5 or 1; the two highest draws are cut to 1.
            case 2: one->SetAlpha(std::min(1.0f, number(5) / 2)); break;
            case 3: one->SetVisible(below(4) != 0); break;
            case 4: one->SetGreyed(!one->IsGreyed()); break;
            case 5: one->SetColor(Color::Hex(random() & 0xFFFFFF)); break;
            case 6: one->SetRotation(number(2) * 30); break;
            case 7: boxes[below(boxes.size())]->SetClipped(below(2) == 0); break;
            case 8: {
                const Ref<Component> box = boxes[below(boxes.size())];
                // Windows stay where they are, and an element can't go into a box that is inside
                // it, as the tree would become a loop. The step then simply has one change less.
                if (one->Parent() == &root || box->IsInside(one)) break;
                one->RemoveFromParent();
                one->SetScale(1, 1 + number(2));
                // The index can be higher than the number of children, which AddChildAt has to
                // accept.
                box->AddChildAt(one, static_cast<int>(below(3)));
                break;
            }
            }
        }
        // Asked before DrawFrame, which brings the frame up to date. The frames are compared even
        // when the answer is no, so a change that NeedsDrawing misses is found too.
        unchanged += !root.NeedsDrawing();
        ASSERT_TRUE(ShowSame(root.DrawFrame(), DrawEverything())) << "in step " << step;
    }
    EXPECT_GT(unchanged, 1000) << "a third of the steps change nothing, others only what isn't seen";
}

TEST_F(UiTest, OnlyWhatHasChangedIsDrawn) {
    struct Counted final : Component {
        void Draw(Canvas& canvas) override {
            drawn++;
            // Asks for another frame from within the drawing, like something that changes with
            // time and not through a setter.
            if (moves) Root::Inst().KeepMoving();
            Component::Draw(canvas);
        }
        int drawn = 0;
        bool moves = false;
    };
    const Ref<Counted> outer = Add<Counted>(&Root::Inst(), "outer", {0, 0, 500, 500});
    const Ref<Counted> still = Add<Counted>(outer, "still", {0, 0, 100, 100});
    const Ref<Counted> moving = Add<Counted>(outer, "moving", {200, 0, 100, 100});
    const Ref<Counted> hidden = Add<Counted>(outer, "hidden", {400, 0, 100, 100});
    const Ref<Counted> inside = Add<Counted>(hidden, "inside", {0, 0, 100, 100});
    moving->moves = true;
    hidden->SetVisible(false);
    for (int frame = 0; frame < 10; frame++) {
        Advance(0.02f);
        Root::Inst().DrawFrame();
    }
    // Drawn in the first frame and taken over in the other nine, although its neighbor is drawn
    // anew each time.
    EXPECT_EQ(still->drawn, 1);
    EXPECT_EQ(moving->drawn, 10);

    // The last drawing still asked for one more frame. Only after that one can the root come to
    // rest.
    moving->moves = false;
    Advance(0.02f);
    Root::Inst().DrawFrame();
    Advance(0.02f);
    EXPECT_FALSE(Root::Inst().NeedsDrawing());
    inside->SetPosition({10, 0});
    EXPECT_FALSE(Root::Inst().NeedsDrawing()) << "a pointer that moves in a hidden window";
    hidden->SetVisible(true);
    Root::Inst().DrawFrame();
    // The first drawing of inside: neither the earlier frames nor the move while hidden may have
    // caused one.
    EXPECT_EQ(inside->drawn, 1);
}

} // namespace
} // namespace platform::ui
