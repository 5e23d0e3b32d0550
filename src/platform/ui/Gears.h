// What a controller's pages do to an element: whether it shows, and where, how large, in which colour, with which text
// or picture. A value that code sets while a page is on belongs to that page from then on.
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

    // Shows on these pages only; with several controllers, all must agree.
    void ShowOn(Controller* controller, std::vector<int> pages);
    // Pages without a value take the element's look at the time of the call.
    void Add(Controller* controller, GearKind kind, std::map<int, GearValue> pages);
    // What the element looks like now belongs to the page that is on; elements call it when they are changed.
    void Remember(GearKind kind);
    const std::vector<int>* ShownOn() const; // none when no controller shows and hides it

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
