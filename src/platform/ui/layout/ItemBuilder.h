// Builds elements from designs.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/layout/Design.h"

namespace platform::ui {

class ItemBuilder {
public:
    // Returns the object with its whole subtree and with its members bound.
    static Ref<Component> Build(const PackageItem& item);
    static Ref<Component> Build(const ItemDesign& design);

private:
    static void Fill(Component* component, const ItemDesign& design, size_t members);
    static Ref<Element> Make(const ElementDesign& design);
    static void Place(Element* element, const ElementDesign& design);
    static void AddTransition(Component* component, const TransitionDesign& design);
};

} // namespace platform::ui
