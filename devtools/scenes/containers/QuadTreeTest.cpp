/*
 * Shows which cubes a quadtree finds for a rectangle that can be dragged about. OnStart scatters
 * the cubes and inserts them, and OnUpdate queries the tree in each frame, colours the result and
 * lets the mouse buttons change the tree. Those buttons affect only the tree: cubes_ keeps every
 * cube, so a removed one stays visible and merely stops being found. OnGui draws the nodes and the
 * rectangle and offers a new size for the tree.
 */
#include "base/Text.h"
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"
#include "platform/gui/Gui.h"
#include "platform/input/Input.h"
#include "platform/scene/Raycast.h"
#include "platform/time/Random.h"

#include <imgui/imgui.h>

namespace scenes {
namespace {

using engine::AABB2D;

class QuadTreeTest final : public Behaviour {
    using Tree = engine::QuadTree<SceneObject*>;
    static constexpr int Count = 20;
    static constexpr int Depth = 5;

    // The tree calls this to learn where an object lies. It takes a reference to a pointer because
    // pointers are what the tree stores.
    static AABB2D RectOf(SceneObject* const& object) { return {PlaceOf(*object), HalfScaleOf(*object)}; }
    // An AABB2D is a centre and half a size, so 10 by 6 becomes {5, 3} around the origin.
    AABB2D Area() const { return {{0, 0}, {width_ / 2, height_ / 2}}; }

    void OnStart() override {
        for (int i = 0; i < Count; i++) {
            // The cubes spread over 20 by 20, more than the tree's first area of 10 by 6, so some
            // can lie outside until it is resized.
            const float x = Random::Range(-10.0f, 10.0f);
            const float z = Random::Range(-10.0f, 10.0f);
            SceneObject& cube = Cube("", {x, 0, z});
            // The id exists only after the creation, so the name is set afterwards.
            cube.SetName(std::to_string(cube.Id()));
            cubes_.push_back(&cube);
            tree_.Insert(&cube);
        }
    }

    void OnUpdate() override {
        std::vector<SceneObject*> found;
        tree_.Retrieve(RectOf(&query_), found);
        detected_ = found.size();
        // All cubes turn white before the found ones turn red; otherwise those found earlier would
        // stay red.
        for (SceneObject* cube : cubes_) SetColor(*cube, Color::White());
        for (SceneObject* cube : found) SetColor(*cube, GizmosUtils::Red);
        // Keeps clicks on the panel from reaching cubes behind it. The colours are already up to
        // date by then.
        if (Gui::WantsTouch(Input::PointerPosition())) return;
        if (Input::IsButtonDown(1)) UseCubeUnderPointer([this](SceneObject* cube) { tree_.Remove(cube); });
        if (Input::IsButtonDown(0)) UseCubeUnderPointer([this](SceneObject* cube) { tree_.Insert(cube); });
        if (Input::IsButtonDown(2)) UseCubeUnderPointer([this](SceneObject* cube) { tree_.Update(cube); });
    }

    static void UseCubeUnderPointer(const std::function<void(SceneObject*)>& use) {
        const auto hits = RaycastAll(Camera::Main()->ScreenToRay(Input::PointerPosition()));
        // Uses the first hit only; a click beside the cubes does nothing.
        if (!hits.empty()) use(hits.front().object);
    }

    void OnGui() override {
        GizmosUtils::DrawNode(&tree_.Root());
        GizmosUtils::DrawAABB(RectOf(&query_), GizmosUtils::Yellow, true, 0.1f);
        const ScenePanel panel;
        ScenePanel::Label(Format("{0}/{1}", detected_, cubes_.size()));
        // The sliders change just these two numbers. The tree keeps its old area until the button
        // below is pressed.
        ImGui::SliderFloat("x", &width_, 1, 20);
        ImGui::SliderFloat("y", &height_, 1, 20);
        if (ImGui::Button("ResizeTree")) tree_.Resize(Area());
    }

    // Both sizes must stay declared before tree_, whose initialiser calls Area.
    float width_ = 10;
    float height_ = 6;
    // The handle is the rectangle itself: dragging it moves the query, since its place is read
    // anew in each frame.
    SceneObject& query_ = Handle("rect", {2, 0, 1}, {2, 1, 2});
    Tree tree_{Area(), Depth, &RectOf};
    std::vector<SceneObject*> cubes_;
    size_t detected_ = 0;
};

const TestScene quadTreeTest{"QuadTreeTest",
                             "Cubes in the nodes that a rectangle touches are red. The mouse inserts (left), removes "
                             "(right) and updates (middle).",
                             [] {
                                 LookFrom({0, 38, -12});
                                 SceneObject::Create("Test").Add<QuadTreeTest>();
                             }};

} // namespace
} // namespace scenes
