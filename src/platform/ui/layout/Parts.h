// Classifies the elements of an item by kind and name, for the generated layout.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/Words.h"
#include "platform/ui/layout/Description.h"
#include "platform/ui/layout/Design.h"

#include <initializer_list>

namespace platform::ui {

// The purpose of an element, which decides its position and look.
enum class Role {
    Backdrop, // behind everything, as large as the item
    Cover,    // an invisible area as large as the item: touches, effects
    Place,    // an invisible marker
    Hidden,
    Guide, // only shown by the tutorial
    Group,
    Title,
    TopBar,
    Close,
    Badge,
    Frame, // behind an icon
    Icon,
    Picture,
    Window, // a loader that shows a page in the rest of the screen
    Text,
    Long,
    Number,
    Button,
    Action, // the window's main action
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
    bool isFlexible = false; // takes the remaining height
    Part* leader = nullptr;  // the part whose position it takes on another page
};

Role RoleOf(const ElementDesign& element, const Words& words);
// Null for a picture, and if there is no such item or its design is still being built.
const ItemDesign* DesignAt(const std::string& address);
// Returns the size of the item at an address, or `usual` if there is none or its design is still being built.
Vector2 SizeOf(const std::string& address, Vector2 usual);

// The elements of an item, sorted by role, and the design that the layout builds from them.
struct ItemParts {
    explicit ItemParts(const PackageItem& item);

    const PackageItem& item;
    const ItemDescription& description;
    ItemDesign design;
    std::vector<Part> parts;           // one for each of the design's elements
    std::vector<ElementDesign> behind; // added by the layout
    std::vector<ElementDesign> front;
    std::vector<Part*> textsByPage; // texts of a button, of which each page shows one

    std::vector<Part*> Of(std::initializer_list<Role> roles);
    bool Any(std::initializer_list<Role> roles) { return !Of(roles).empty(); }
    // Returns the elements named like the meanings of a controller's pages, each with its page.
    std::vector<std::pair<Part*, int>> PartsByMeaning(const ControllerDescription& controller);

private:
    void AddControllers();
    void AddElements();
    void FindGroups();
    void FindAlternatives();
};

} // namespace platform::ui
