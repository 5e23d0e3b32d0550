// What the elements of an item are for, as their kinds and names tell. The layout goes by it.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Description.h"
#include "platform/ui/layout/Design.h"

#include <initializer_list>

namespace platform::ui {

// What an element is for, which decides where it goes and how it looks.
enum class Role {
    Backdrop, // behind everything, over the whole item
    Cover,    // an invisible area over the whole item: touches, effects
    Place,    // an invisible mark
    Hidden,
    Guide, // shown by the tutorial only
    Group,
    Title,
    TopBar,
    Close,
    Badge,
    Frame, // behind an icon
    Icon,
    Picture,
    Window, // a loader that shows the rest of the screen
    Text,
    Long,
    Number,
    Button,
    Action, // what one comes to the window for
    Tab,
    List,
    Panel,
    Model,
    Bar,
    Input,
};

struct Part {
    ElementDesign* design;
    Role role;
    Words words;
    Vector2 size;
    bool isFlexible = false; // takes the height that is left
    Part* leader = nullptr;  // whose place it takes on another page
};

Role RoleOf(const ElementDesign& element, const Words& words);
// The size of an address's item; the usual one when there is none, or when it is being laid out right now.
Vector2 SizeOf(const std::string& address, Vector2 usual);

// An item taken apart: what the layout puts together.
struct ItemParts {
    explicit ItemParts(const PackageItem& item);

    const PackageItem& item;
    const ItemDescription& description;
    ItemDesign design;
    std::vector<Part> parts;           // one for each of the design's elements
    std::vector<ElementDesign> behind; // added by the layout
    std::vector<ElementDesign> front;
    std::vector<Part*> textsByPage; // of a button, of which each page shows one

    std::vector<Part*> Of(std::initializer_list<Role> roles);
    bool Any(std::initializer_list<Role> roles) { return !Of(roles).empty(); }
    // Elements whose names are the meanings of a controller's pages, with the page.
    std::vector<std::pair<Part*, int>> PartsByMeaning(const ControllerDescription& controller);

private:
    void AddControllers();
    void AddElements();
    void FindGroups();
    void FindAlternatives();
};

} // namespace platform::ui
