// Effects of a controller's pages on an element: visibility, position, size, colour, text or picture. A value set by
// code is stored for the current page.
#pragma once

#include "platform/ui/Element.h"

#include <array>
#include <map>
#include <vector>

namespace platform::ui {

enum class GearKind : uint8_t { Display, Position, Size, Scale, Alpha, Rotation, Greyed, Color, Text, Icon };

struct GearValue {
    std::array<float, 2> numbers{};
    platform::Color color;
    std::string text;
};

class Gears {
public:
    explicit Gears(Element* owner) : owner_(owner) {}

    // Shows the element on these pages only; with several controllers, all must allow it.
    void ShowOn(Controller* controller, std::vector<int> pages);
    // Pages without a value use the element's appearance at the time of this call.
    void Add(Controller* controller, GearKind kind, std::map<int, GearValue> pages);
    // Stores the element's current appearance for the current page; elements call it when they change.
    void Remember(GearKind kind);
    const std::vector<int>* ShownOn() const; // null if no controller affects its visibility

private:
    friend class Element;
    friend class Component;
    friend class Transition;

    struct Gear {
        Controller* controller;
        GearKind kind;
        std::vector<int> shownOn;
        std::map<int, GearValue> pages;
        GearValue other;
    };
    void Apply(const Controller* controller);
    void ApplyDisplay();
    GearValue Read(GearKind kind) const;
    void Write(GearKind kind, const GearValue& value);

    Element* owner_;
    std::vector<Gear> gears_;
    bool isApplying_ = false;
};

} // namespace platform::ui
