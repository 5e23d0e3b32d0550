/*
 * Arranges a component's children from a tree of nodes, each bound to a Box that keeps its element
 * and its last measurements. Invalidate marks a flow dirty and queues it; Arrange then does the
 * work, called directly or through ArrangePending. One pass has three steps: FindShown decides
 * which boxes take part, Measure sets widths and adds up preferred heights, and Place hands out
 * the real rectangles, stretching or squeezing boxes to fit. The order matters, since Measure
 * skips hidden boxes and Place reads the measured sizes.
 */
#include "platform/ui/Flow.h"

#include "base/Subscription.h"
#include "platform/ui/List.h"
#include "platform/ui/TextField.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

namespace {

// A longer list can be squeezed down to this height, because its rows scroll.
constexpr float ShortestList = 180;
constexpr float EmptyStateHeight = 380;
constexpr float ShortestShrinkingText = 160;

std::vector<WeakRef<Flow>>& PendingFlows() {
    static std::vector<WeakRef<Flow>> pending;
    return pending;
}

bool ScrollsSideways(const List& list) {
    return list.Layout() == ListLayout::Row || list.Layout() == ListLayout::FlowRight;
}

} // namespace

// A node with its element and the results of the last measurement.
struct Flow::Box {
    const FlowNode* node = nullptr;
    Ref<Element> element;
    TextField* text = nullptr;
    List* list = nullptr;
    std::vector<Box> children;
    std::vector<Box> overlays;

    bool isShown = false;
    Vector2 size;
    float slack = 0; // height that it can lose by scrolling or by using smaller letters

    bool IsLeaf() const { return node->kind == FlowNode::Leaf; }
    float PaddingX() const { return node->padding.left + node->padding.right; }
    float PaddingY() const { return node->padding.top + node->padding.bottom; }
    bool HasEmptyState() const {
        return std::ranges::any_of(overlays, [](const Box& one) { return one.node->isEmptyState; });
    }
    float Gaps() const {
        const auto count = std::ranges::count_if(children, &Box::isShown);
        return count > 1 ? node->gap * static_cast<float>(count - 1) : 0;
    }

    void SetVisible(bool isVisible) {
        if (element) element->SetVisible(isVisible);
        for (Box& child : children) child.SetVisible(isVisible);
    }

    // A box is shown if it has content; spacers alone don't count.
    bool FindShown() {
        bool hasContent = false;
        // The `|=` doesn't stop at the first child with content, which matters because the call
        // also sets the child's isShown.
        for (Box& child : children) hasContent |= child.FindShown();
        for (Box& overlay : overlays) {
            // The empty state is switched before its own FindShown reads the visibility. The
            // overlay's result is dropped, so it doesn't count as content of its host.
            if (overlay.node->isEmptyState) overlay.SetVisible(list && list->IsVisibleInParent() && !list->NumItems());
            overlay.FindShown();
        }
        const bool isVisible = !element || element->IsVisibleInParent();
        if (!IsLeaf()) return isShown = isVisible && (hasContent || node->height.mode != FlowExtent::Fit);
        const bool fits = node->height.mode == FlowExtent::Fit;
        const bool isEmptyText = text && text->Kind() != ElementKind::TextInput && text->ParsedText().empty();
        const bool isEmptyList = list && list->NumItems() == 0 && !HasEmptyState();
        isShown = isVisible && !(fits && (isEmptyText || isEmptyList));
        // A spacer has no element, so it is shown and takes space but doesn't keep its parent
        // shown.
        return isShown && element;
    }

    float WidthWithin(float room) {
        if (node->width.mode == FlowExtent::Fixed) return node->width.value * node->scale;
        return node->width.mode == FlowExtent::Fill ? room : ContentWidth(room);
    }

    float ContentWidth(float room) {
        if (text) {
            text->SetMaxWidth(room);
            text->SetAutoSize(TextAutoSize::Both);
            return std::min(room, text->Width() + 2);
        }
        if (list) return std::min(room, list->ScrollPane()->ContentWidth());
        if (IsLeaf()) return element ? element->Width() * node->scale : 0;
        float width = node->kind == FlowNode::Row ? Gaps() : 0;
        for (Box& child : children) {
            if (!child.isShown) continue;
            const float inner = room - PaddingX();
            // A Fill child counts with its content here, because WidthWithin would return the
            // whole room and stretch a box that should fit. In a room of 300, a Fill text 120 wide
            // gives 122 and not 300.
            const float one =
                child.node->width.mode == FlowExtent::Fill ? child.ContentWidth(inner) : child.WidthWithin(inner);
            width = node->kind == FlowNode::Row ? width + one : std::max(width, one);
        }
        return std::min(room, width + PaddingX());
    }

    // Sets all widths and computes the preferred heights.
    void Measure(float width) {
        size.x = width;
        slack = 0;
        size.y = std::max(node->minHeight, IsLeaf() ? MeasureLeaf() : MeasureChildren());
        // A fixed height overrides both the content and minHeight, and can't be squeezed. The
        // content is measured anyway, because that sets the children's widths.
        if (node->height.mode != FlowExtent::Fixed) return;
        size.y = node->height.value * node->scale;
        slack = 0;
    }

    float MeasureLeaf() {
        if (!element) return 0;
        const bool fits = node->height.mode == FlowExtent::Fit;
        if (text) text->SetAutoSize(fits ? TextAutoSize::Height : TextAutoSize::Shrink);
        // The width comes first, because the height of a wrapping text depends on it. The element
        // is sized in its own units, so the scale is divided out here and multiplied in again for
        // the height.
        element->SetWidth(size.x / node->scale);
        if (!fits) return 0;
        const float height = (list ? ListHeight() : element->Height()) * node->scale;
        // A list 500 high can lose 320, one up to 180 nothing. A text 200 high can lose 120.
        if (list && !ScrollsSideways(*list) && list->NumItems() > 0) slack = std::max(0.0f, height - ShortestList);
        if (text && height > ShortestShrinkingText) slack = height * 0.6f;
        return height;
    }

    float ListHeight() const {
        if (list->NumItems() == 0) return EmptyStateHeight;
        if (!ScrollsSideways(*list)) return list->ScrollPane()->ContentHeight();
        float height = 0;
        for (const auto& child : list->Children()) height = std::max(height, child->DesignSize().y);
        return height;
    }

    float MeasureChildren() {
        const float room = size.x - PaddingX();
        // A row's widths must be known before its children are measured, since wrapping turns
        // width into height.
        if (node->kind == FlowNode::Row) ShareWidth(room);
        float height = node->kind == FlowNode::Column ? Gaps() : 0;
        float least = height;
        for (Box& child : children) {
            if (!child.isShown) continue;
            child.Measure(node->kind == FlowNode::Row ? child.size.x : child.WidthWithin(room));
            const float shortest = child.size.y - child.slack;
            height = node->kind == FlowNode::Column ? height + child.size.y : std::max(height, child.size.y);
            // Side by side, the tallest child decides. Children of 300 with a slack of 120 and of
            // 200 without any need at least max(180, 200) = 200, so the row can lose 100.
            least = node->kind == FlowNode::Column ? least + shortest : std::max(least, shortest);
        }
        slack = height - least;
        return height + PaddingY();
    }

    void ShareWidth(float room) {
        float left = room - Gaps();
        float weights = 0;
        // Elements with their own size come first; texts wrap in the remaining space.
        for (const bool isTextPass : {false, true})
            for (Box& child : children) {
                if (!child.isShown || (child.text != nullptr) != isTextPass) continue;
                if (child.node->width.mode == FlowExtent::Fill)
                    weights += child.node->width.value;
                else
                    left -= child.size.x = child.WidthWithin(std::max(left, 1.0f));
            }
        // With 400 of room, a gap of 10 between three children, a button of 100 and a text of 150,
        // a single Fill child gets 130. It gets 0 if the others use up the room.
        for (Box& child : children)
            if (child.isShown && child.node->width.mode == FlowExtent::Fill)
                child.size.x = std::max(0.0f, left) * child.node->width.value / weights;
    }

    void Place(Rect place) {
        if (element) PlaceElement(place);
        const Rect inner{place.x + node->padding.left, place.y + node->padding.top, place.width - PaddingX(),
                         place.height - PaddingY()};
        if (node->kind == FlowNode::Column)
            PlaceColumn(inner);
        else
            PlaceSideBySide(inner);
        for (Box& child : children)
            if (!child.isShown) child.Collapse();
        for (Box& overlay : overlays) overlay.PlaceOver(place);
    }

    void PlaceElement(Rect place) {
        if (text && place.height < size.y - 0.5f) text->SetAutoSize(TextAutoSize::Shrink);
        const bool keepsHeight = IsLeaf() && !list && !text && node->height.mode == FlowExtent::Fit;
        element->SetSize(place.width / node->scale, keepsHeight ? element->Height() : place.height / node->scale);
        // Compensates for scaling around the pivot. A place 50 wide at scale 0.5 gives a size of
        // 100; with the pivot at 0.5, the corner shifts by 100 * 0.5 * 0.5 = 25.
        const Vector2 scaledAround = element->Pivot() * element->Size() * (1 - node->scale);
        element->SetTopLeft(Vector2{std::round(place.x), std::round(place.y)} - scaledAround);
    }

    // Removes the backgrounds of boxes that have lost their content.
    void Collapse() {
        // Leaves keep their size, because a later measurement may read it from the element.
        if (element && !IsLeaf()) element->SetSize({});
        for (Box& child : children) child.Collapse();
    }

    void PlaceOver(Rect host) {
        if (!isShown) return Collapse();
        // MeasureChildren skips overlays, so they are measured here, once the host's size is
        // known.
        Measure(WidthWithin(host.width));
        const Vector2 own{size.x, node->height.mode == FlowExtent::Fill ? host.height : size.y};
        Place(Rect::Of(host.Corner() + host.Size() * node->anchor + node->offset - own / 2, own));
    }

    void PlaceColumn(Rect room) {
        float spare = room.height - Gaps();
        float weights = 0;
        float slacks = 0;
        for (const Box& child : children) {
            if (!child.isShown) continue;
            spare -= child.size.y;
            slacks += child.slack;
            if (child.node->height.mode == FlowExtent::Fill) weights += child.node->height.value;
        }
        float y = room.y + (spare > 0 && weights == 0 ? spare * node->align.y : 0);
        for (Box& child : children) {
            if (!child.isShown) continue;
            float height = child.size.y;
            if (spare > 0 && child.node->height.mode == FlowExtent::Fill)
                height += spare * child.node->height.value / weights;
            // Missing height is taken in proportion to slack. In a room of 400 without gaps,
            // children of 300 (slack 120) and 200 (slack 0) lack 100, so the first becomes 200. If
            // the slack isn't enough, the column overflows at the bottom.
            if (spare < 0 && slacks > 0) height -= child.slack * std::min(1.0f, -spare / slacks);
            child.Place({room.x + (room.width - child.size.x) * node->align.x, y, child.size.x, height});
            y += height + node->gap;
        }
    }

    // Arranges rows, and stacks, whose children share the same position.
    void PlaceSideBySide(Rect room) {
        float spare = room.width - Gaps();
        for (const Box& child : children) spare -= child.isShown ? child.size.x : 0;
        float x = room.x + spare * node->align.x;
        for (Box& child : children) {
            if (!child.isShown) continue;
            const float height = child.node->height.mode == FlowExtent::Fill
                                     ? room.height
                                     : std::max(child.size.y - child.slack, std::min(child.size.y, room.height));
            if (node->kind == FlowNode::Stack) x = room.x + (room.width - child.size.x) * node->align.x;
            child.Place({x, room.y + (room.height - height) * node->align.y, child.size.x, height});
            x += child.size.x + node->gap;
        }
    }

    // A virtual list only knows the heights of its rows once it has space to show them.
    bool HasStaleList() const {
        const bool fitsList = isShown && list && node->height.mode == FlowExtent::Fit;
        // Compares the measured height with what the list reports now. A difference of up to 1 is
        // accepted, so that rounding doesn't cause more passes.
        if (fitsList && std::abs(std::max(node->minHeight, ListHeight() * node->scale) - size.y) > 1) return true;
        return isShown && std::ranges::any_of(children, &Box::HasStaleList);
    }
};

// The boxes point into the nodes of design_, which must therefore be initialised before root_ and
// live as long.
Flow::Flow(Component& owner, std::shared_ptr<const FlowNode> root, bool fitsHeight)
    : owner_(owner), design_(std::move(root)), root_(std::make_unique<Box>(Bind(*design_))), fitsHeight_(fitsHeight) {}

// Defined here because the header only declares Box, and deleting root_ needs the complete type.
Flow::~Flow() = default;

Flow::Box Flow::Bind(const FlowNode& node) const {
    Box box;
    box.node = &node;
    if (!node.element.empty()) box.element = Ref<Element>(owner_.GetChild(node.element).Get());
    // These raw pointers stay valid because the Ref in the same box holds the element. They are
    // null for other kinds.
    box.text = dynamic_cast<TextField*>(box.element.Get());
    box.list = dynamic_cast<List*>(box.element.Get());
    for (const FlowNode& child : node.children) box.children.push_back(Bind(child));
    for (const FlowNode& overlay : node.overlays) box.overlays.push_back(Bind(overlay));
    return box;
}

void Flow::Invalidate() {
    // Without the second check, the flow's own changes to its children could queue it again.
    if (isDirty_ || isArranging_) return;
    isDirty_ = true;
    owner_.MarkUnsettled();
    for (const Ref<Element>& child : owner_.Children()) child->MarkUnsettled();
    PendingFlows().emplace_back(this);
    if (Component* parent = owner_.Parent(); parent && fitsHeight_) parent->ChildResized(&owner_);
}

void Flow::Arrange() {
    if (!isDirty_ || isArranging_ || owner_.IsDisposed()) return;
    const Ref<Element> keep(&owner_); // keeps the owner alive, because list renderers run here
    // Declared after `keep` and so destroyed before it: the flag is reset while the owner is still
    // held, also after an exception.
    const base::Subscription arranging([this] { isArranging_ = false; });
    isDirty_ = false;
    isArranging_ = true;
    ArrangeOnce();
    // Placing a list can change the height it reports. The limit of four passes in all ends the
    // loop even if a height doesn't settle.
    for (int again = 0; again < 3 && root_->HasStaleList(); again++) ArrangeOnce();
}

void Flow::ArrangeOnce() {
    root_->FindShown();
    root_->Measure(owner_.Width());
    if (fitsHeight_) owner_.SetHeight(root_->size.y);
    root_->Place(Rect::Of({}, owner_.Size()));
}

bool Flow::ArrangePending() {
    // Taking the whole list first lets flows that are invalidated during this run queue up for the
    // next call, without changing the list being iterated.
    const std::vector<WeakRef<Flow>> pending = std::exchange(PendingFlows(), {});
    for (const WeakRef<Flow>& flow : pending)
        if (flow) flow->Arrange();
    return !pending.empty();
}

} // namespace platform::ui
