// Places the children of a component in nested columns and rows, as its frame describes (docs/ui.md).
//
// The flow runs again when a child is shown, hidden, resized or given another text, when a list is refilled, and when
// the component is resized. It runs lazily: when a position or size is read, or before the frame is drawn. Hidden
// children and empty texts take no space.
#pragma once

#include "platform/ui/Element.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform::ui {

class List;
class TextField;

struct FlowExtent {
    enum Mode : uint8_t {
        Fit,   // as large as the content
        Fixed, // `value` units
        Fill,  // a share of the remaining space, weighted by `value`
    };
    Mode mode = Fit;
    float value = 1;
};

struct FlowNode {
    enum Kind : uint8_t { Leaf, Column, Row, Stack };
    struct Padding {
        float left = 0, top = 0, right = 0, bottom = 0;
    };

    Kind kind = Leaf;
    std::string element; // for a leaf: the element's name, or empty for a spacer; for a box: its optional background
    FlowExtent width;
    FlowExtent height;
    float minHeight = 0;
    float scale = 1;
    Padding padding;
    float gap = 0;
    Vector2 align{0.5f, 0.5f}; // of children that don't fill the box: 0, 0.5 or 1 on each axis
    std::vector<FlowNode> children;

    // Overlays take no space. Each is centred on a point of its host, given as a fraction of the host's size.
    std::vector<FlowNode> overlays;
    Vector2 anchor{0.5f, 0.5f};
    Vector2 offset;
    bool isEmptyState = false; // an overlay of a list that shows only while the list has no items
};

class Flow final : public base::Object {
public:
    // With `fitsHeight` the owner's height follows its content.
    Flow(Component& owner, std::shared_ptr<const FlowNode> root, bool fitsHeight);
    ~Flow() override;

    void Invalidate();
    void Arrange();
    bool IsDirty() const { return isDirty_; }
    // Runs all pending flows. Returns false if there were none.
    static bool ArrangePending();

private:
    struct Box;

    Box Bind(const FlowNode& node) const;
    void ArrangeOnce();

    Component& owner_;
    std::shared_ptr<const FlowNode> design_;
    std::unique_ptr<Box> root_;
    bool fitsHeight_;
    bool isDirty_ = false;
    bool isArranging_ = false;
};

} // namespace platform::ui
