/*
 * Measures UI frames for three cases: a hundred cells that all move, the same cells at rest, and a
 * virtual list that scrolls. All elements hang on the one shared ui::Root, so each case resets it
 * before building its own. The builders run before the timing starts, and only the lambdas given
 * to bench::Fastest are measured. The factors at the end turn seconds into the unit that the
 * benchmark names.
 */
#include "benchmarks/Bench.h"
#include "platform/draw/DrawList.h"
#include "platform/ui/Members.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Theme.h"

#include <vector>

using namespace platform;

namespace {

// 100 cells of five elements each: the cell, its background, its icon, a name and a number.
struct Cells {
    Cells() {
        ui::Package::Add("General/General", ui::Package::FromFolder("data/ui"));
        const ui::Theme& theme = ui::Theme::Get();
        for (int i = 0; i < 100; i++) {
            auto cell = base::Make<ui::Component>();
            cell->SetSize(100, 180);
            Add<ui::Graph>(cell, {0, 0, 100, 180})->SetSkin(theme.Surface("card"));
            Add<ui::Loader>(cell, {15, 10, 70, 70})->SetUrl("art/item" + std::to_string(i));
            // The height tells the two texts apart: y = 90 gets the name, y = 130 the number.
            for (const float y : {90.0f, 130.0f}) {
                ui::TextField* text = Add<ui::TextField>(cell, {5, y, 90, 40});
                text->SetFormat(theme.Text("small"));
                text->SetText(y < 100 ? "Lantern" : "x 1204");
            }
            cells.push_back(cell);
            ui::Root::Inst().AddChild(cell);
        }
    }
    // The local reference ends with this call, so the returned pointer is good only as long as the
    // parent keeps the child.
    template <class T>
    static T* Add(ui::Component* parent, const Rect& place) {
        auto element = base::Make<T>();
        element->SetSize(place.Size());
        element->SetTopLeft(place.Corner());
        return static_cast<T*>(parent->AddChild(element));
    }
    std::vector<Ref<ui::Component>> cells;
};

// All elements move, so nothing can be reused from the previous frame.
BENCH("ui_500_objects_ms", "ms") {
    ui::Root::Reset();
    const Cells scene;
    float shift = 0;
    return 1e3 * bench::Fastest(300, [&] {
               // Alternates between 0 and 1, so each run moves every cell by one unit against the
               // run before.
               shift = 1 - shift;
               // Ten cells to a row. The row is an integer division before the cast: cell 23 lands
               // at x = 3 * 107 + shift and y = 2 * 190.
               for (size_t i = 0; i < scene.cells.size(); i++)
                   scene.cells[i]->SetPosition(
                       {static_cast<float>(i % 10) * 107 + shift, static_cast<float>(i / 10) * 190});
               ui::Root::Inst().Update(0.016f);
               bench::Keep(ui::Root::Inst().DrawFrame().vertices.size());
           });
}

// A frame without changes.
BENCH("ui_idle_frame_us", "us") {
    ui::Root::Reset();
    const Cells scene;
    // Drawn once outside the measurement, so the work of a first frame is not counted.
    ui::Root::Inst().DrawFrame();
    return 1e6 * bench::Fastest(300, [&] {
               ui::Root::Inst().Update(0.016f);
               bench::Keep(ui::Root::Inst().DrawFrame().vertices.size());
           });
}

// Returns the seconds of the fastest run of 100 scroll steps, not of a single step.
double ScrollStep(int rows) {
    ui::Root::Reset();
    ui::Package::Add("General/General", ui::Package::FromFolder("data/ui"));
    auto list = base::Make<ui::List>();
    list->SetSize(1000, 1200);
    list->SetDefaultItem("ui://General/ComWeaponAttributeItem");
    ui::Root::Inst().AddChild(list);
    list->SetVirtual();
    // Rows have different heights.
    list->SetItemRenderer(
        [](int index, ui::Element* row) { row->SetHeight(static_cast<float>(100 + index % 5 * 10)); });
    list->SetNumItems(rows);
    // Walks through the whole list before timing, in strides of five rows, so first visits are not
    // measured.
    for (int i = 0; i < rows; i += 5) list->ScrollToView(i);
    // Lives outside the lambda, so each run goes on where the last one stopped. After 95 steps it
    // reaches 3515, and the next step returns to 0.
    float position = 0;
    return bench::Fastest(20, [&] {
        for (int i = 0; i < 100; i++) {
            position = position > 3500 ? 0 : position + 37; // within the shorter list, too
            list->ScrollPane()->SetPosY(position);
        }
    });
}

// A result near 1 means that a step costs the same however many rows there are.
BENCH("ui_list_10000_vs_100", "times") {
    return ScrollStep(10000) / ScrollStep(100);
}
// A run has 100 steps, so seconds per run times 1e6 / 100 gives microseconds per step.
BENCH("ui_list_scroll_us", "us") {
    return ScrollStep(10000) * 1e4;
}

} // namespace
