// A spatial index of objects by their bounding rectangles. Queries return candidates: all objects of the tree nodes
// that the rectangle or ray touches, in a deterministic order. The caller does the exact test.
//
//   QuadTree<Body*> tree(bounds, 6, [](Body* const& body) { return body->Bounds(); });
//   tree.Insert(body);
//   tree.Update(body);                       after its rectangle changed
//   tree.Retrieve(rect, candidates);         appends to the list
//
// An object is stored in the deepest node that contains its whole rectangle. The tree holds references to
// base::Objects.
#pragma once

#include "base/Logger.h"
#include "base/Object.h"
#include "base/OrderedMap.h"
#include "engine/physics/Shapes.h"

#include <algorithm>
#include <array>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

namespace detail {

// The geometry of a node, independent of the object type.
enum class QuadTreeArea : int8_t { Self = -1, LT, RT, LB, RB };

struct QuadTreeBounds {
    explicit QuadTreeBounds(const AABB2D& bounds)
        : bounds(bounds),
          low(bounds.center - bounds.extents * 0.5 * 2),
          high(bounds.center + bounds.extents * 0.5 * 2) {}

    AABB2D Quadrant(QuadTreeArea area) const;
    // Returns the first quadrant that contains the rectangle, or Self.
    QuadTreeArea AreaOf(const AABB2D& rect) const {
        const FPVector2 center = bounds.center;
        const bool isLeft = rect.Right() <= center.x && rect.Left() >= low.x;
        if (!isLeft && !(rect.Left() >= center.x && rect.Right() <= high.x)) return QuadTreeArea::Self;
        if (rect.Bottom() >= center.y && rect.Top() <= high.y) return isLeft ? QuadTreeArea::LT : QuadTreeArea::RT;
        if (rect.Top() <= center.y && rect.Bottom() >= low.y) return isLeft ? QuadTreeArea::LB : QuadTreeArea::RB;
        return QuadTreeArea::Self;
    }
    // Strict: excludes the border, which neighbours share.
    bool HoldsInside(const AABB2D& rect) const {
        return Abs(rect.center.x - bounds.center.x) + rect.extents.x < bounds.extents.x &&
               Abs(rect.center.y - bounds.center.y) + rect.extents.y < bounds.extents.y;
    }

    AABB2D bounds;
    FPVector2 low; // the outer corners of the quadrants
    FPVector2 high;
};

// Visits boxes that cover a long ray.
template <class Visit>
void CoverRay(const Ray2D& ray, Visit&& visit) {
    constexpr FP step = 2;
    constexpr FP halfStep = 1;
    const bool isSteep = Abs(ray.direction.y) > Abs(ray.direction.x);
    const FPVector2 start = isSteep ? SwapXY(ray.center) : ray.center;
    const FPVector2 way = isSteep ? SwapXY(ray.direction) : ray.direction;
    const FP major = Abs(way.x);
    const FP minorStep = Abs(way.y) / major * step * Sign(way.y);
    for (int32_t i = 0; i * step < major; i++) {
        const FPVector2 center(start.x + i * Sign(way.x) * step + Sign(way.x) * halfStep,
                               start.y + i * minorStep + minorStep * 0.5);
        const FPVector2 extents(halfStep, Abs(minorStep) * 0.5);
        visit(isSteep ? AABB2D{SwapXY(center), SwapXY(extents)} : AABB2D{center, extents});
    }
}

template <class T>
struct KeptInTree {
    using Type = T;
};
template <std::derived_from<base::Object> T>
struct KeptInTree<T*> {
    using Type = base::Ref<T>;
};

} // namespace detail

template <class T>
class QuadTree;

// A region of the tree, with the objects that fit into none of its quadrants.
template <class T>
class QuadTreeNode {
    using Area = detail::QuadTreeArea;

public:
    QuadTreeNode(int32_t level, const AABB2D& bounds) : area_(bounds), level_(level) { elements_.reserve(8); }

    int32_t Level() const { return level_; }
    const AABB2D& Bounds() const { return area_.bounds; }
    const std::vector<T>& Elements() const { return elements_; }
    // Null until an object was inserted there.
    const QuadTreeNode* LT() const { return Child(Area::LT); }
    const QuadTreeNode* RT() const { return Child(Area::RT); }
    const QuadTreeNode* LB() const { return Child(Area::LB); }
    const QuadTreeNode* RB() const { return Child(Area::RB); }

private:
    friend class QuadTree<T>;

    const QuadTreeNode* Child(Area area) const { return children_[static_cast<size_t>(area)].get(); }

    detail::QuadTreeBounds area_;
    int32_t level_;
    mutable size_t lastVisit_ = 0;
    std::vector<T> elements_;
    std::array<std::unique_ptr<QuadTreeNode>, 4> children_;
};

template <class T>
class QuadTree {
    using Area = detail::QuadTreeArea;
    using Node = QuadTreeNode<T>;

public:
    using GetRectDelegate = AABB2D (*)(const T& obj);

    QuadTree(const AABB2D& rect, int32_t depth, GetRectDelegate del) : depth_(depth), getRect_(del), root_(0, rect) {
        GAME_ASSERT(del != nullptr, "GetRectDelegate can't be null.");
    }

    const Node& Root() const { return root_; }
    const AABB2D& Bounds() const { return root_.Bounds(); }
    int32_t Depth() const { return depth_; }
    int32_t Count() const { return records_.Count(); }
    // Visits the objects in slot order, as OrderedMap does.
    template <class Visit>
    void ForEach(Visit&& visit) const {
        for (const auto& record : records_) visit(record.first);
    }
    bool Contains(const T& obj) const { return records_.Contains(obj); }
    AABB2D GetRect(const T& obj) const { return getRect_(obj); }

    // Returns false if the object is already in the tree or doesn't touch the bounds.
    bool Insert(const T& obj) {
        if (records_.Contains(obj)) {
            GAME_ERROR("[{0}] is already in Tree.", obj);
            return false;
        }
        const AABB2D rect = getRect_(obj);
        if (!root_.Bounds().Overlaps(rect)) return false;
        Node* const node = NodeFor(rect);
        node->elements_.push_back(obj);
        records_.Add(obj, {node, obj});
        return true;
    }

    void Remove(const T& obj) {
        const Record* const record = records_.Find(obj);
        if (!record) return;
        Drop(*record->node, obj);
        records_.Remove(obj);
    }

    // Moves the object to the end of its node's list. Returns false and changes nothing if it left the bounds.
    bool Update(const T& obj) {
        Record* const record = records_.Find(obj);
        if (!record) return false;
        const AABB2D rect = getRect_(obj);
        if (!root_.Bounds().Overlaps(rect)) return false;
        Drop(*record->node, obj);
        const bool stays = record->node->area_.HoldsInside(rect) && AreaIn(*record->node, rect) == Area::Self;
        if (!stays) record->node = NodeFor(rect);
        record->node->elements_.push_back(obj);
        return true;
    }

    void Retrieve(const AABB2D& rect, std::vector<T>& results) const {
        Visit(rect, [&](const Node& node) { Append(node, results); });
    }
    // Returns each object once, at the last position where the ray touches its node.
    void Retrieve(const Ray2D& ray, std::vector<T>& results) const {
        if (Abs(ray.direction.x) < 3 && Abs(ray.direction.y) < 3) return Retrieve(ray.Bounds(), results);
        visited_.clear();
        detail::CoverRay(ray,
                         [&](const AABB2D& box) { Visit(box, [&](const Node& node) { visited_.push_back(&node); }); });
        for (size_t i = 0; i < visited_.size(); i++) visited_[i]->lastVisit_ = i;
        for (size_t i = 0; i < visited_.size(); i++)
            if (visited_[i]->lastVisit_ == i) Append(*visited_[i], results);
    }

    // Objects that don't touch the new bounds are dropped.
    void Resize(const AABB2D& rect) {
        std::vector<Kept> objects;
        for (const auto& record : records_) objects.push_back(record.second.kept);
        Clear();
        root_.area_ = detail::QuadTreeBounds(rect);
        for (const Kept& obj : objects) Insert(obj);
    }

    void Clear() {
        root_.elements_.clear();
        root_.children_ = {};
        records_.Clear();
    }

private:
    using Kept = typename detail::KeptInTree<T>::Type;

    struct Record {
        Node* node = nullptr;
        Kept kept{};
    };

    Area AreaIn(const Node& node, const AABB2D& rect) const {
        return depth_ <= node.level_ + 1 ? Area::Self : node.area_.AreaOf(rect);
    }

    Node* NodeFor(const AABB2D& rect) {
        Node* node = &root_;
        for (Area area = AreaIn(*node, rect); area != Area::Self; area = AreaIn(*node, rect)) {
            auto& child = node->children_[static_cast<size_t>(area)];
            if (!child) child = std::make_unique<Node>(node->level_ + 1, node->area_.Quadrant(area));
            node = child.get();
        }
        return node;
    }

    static void Drop(Node& node, const T& obj) {
        node.elements_.erase(std::find(node.elements_.begin(), node.elements_.end(), obj));
    }
    static void Append(const Node& node, std::vector<T>& results) {
        for (const T& obj : node.elements_) results.push_back(obj); // mostly none or a few
    }

    template <class Visitor>
    void Visit(const AABB2D& rect, Visitor&& visitor) const {
        if (!root_.Bounds().Overlaps(rect)) return;
        const Node* node = &root_;
        while (node) {
            visitor(*node);
            const Area area = AreaIn(*node, rect);
            if (area == Area::Self) return VisitBelow(*node, rect, visitor);
            node = node->Child(area);
        }
    }
    template <class Visitor>
    static void VisitBelow(const Node& node, const AABB2D& rect, Visitor& visitor) {
        for (const auto& child : node.children_) {
            if (!child || !child->Bounds().Overlaps(rect)) continue;
            visitor(*child);
            VisitBelow(*child, rect, visitor);
        }
    }

    int32_t depth_;
    GetRectDelegate getRect_;
    Node root_;
    base::OrderedMap<T, Record> records_;
    mutable std::vector<const Node*> visited_;
};

} // namespace engine
