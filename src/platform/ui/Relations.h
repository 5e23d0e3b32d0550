// Keeps an element's edges attached to those of its parent or a sibling when that moves or is resized.
//
//   close->Relations().Add(nullptr, {.own = Edge::End, .to = Edge::End});      stays at the parent's right edge
//   text->Relations().Add(frame, {.isVertical = true, .own = Edge::Size});     grows with the frame
#pragma once

#include "platform/ui/Element.h"

#include <vector>

namespace platform::ui {

enum class Edge : uint8_t { Start, Middle, End, Size };

struct Relation {
    bool isVertical = false;
    Edge own = Edge::Start;
    Edge to = Edge::Start;
    bool isShare = false; // keeps a fraction of the other's size instead of a distance

    bool operator==(const Relation&) const = default;
};

class Relations {
public:
    explicit Relations(Element* owner) : owner_(owner) {}
    ~Relations() { Clear(); }
    Relations(const Relations&) = delete;
    Relations& operator=(const Relations&) = delete;

    // A null target means the parent.
    void Add(Element* target, Relation relation);
    void Clear();
    void CopyFrom(const Relations& other);
    bool IsEmpty() const { return all_.empty(); }
    // Applies the relations as if the parent had just been resized from its designed size to its current one.
    void ApplyForCurrentSize();

    // The component or loader that an element is in.
    static Element* HolderOf(const Element& element) { return element.parent_; }

private:
    friend class Element;
    friend class Component;
    friend class Loader;

    struct One {
        WeakRef<Element> target;
        bool isParent;
        Relation relation;
    };
    void Follow(const Element* target, const Rect& from, const Rect& to);
    void OwnerResized(Vector2 from, Vector2 to);

    Element* owner_;
    std::vector<One> all_;
    bool isFollowing_ = false;
};

} // namespace platform::ui
