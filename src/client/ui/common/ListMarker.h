// A tutorial marker that stays over one item of a list while the list scrolls.
//
//   ListMarker marker_;
//   if (!marker_.PointAt(list, main_->m_GuideList, index)) ...       scrolls the item into view
//
// It ends with its list.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "platform/math/Vector2.h"

namespace platform::ui {
class Element;
class List;
} // namespace platform::ui

namespace client {

class ListMarker {
public:
    // Places the marker's lower edge over the item's middle, moved by `offset`. Returns false if there is no such item.
    bool PointAt(ui::List* list, ui::Element* marker, int32_t index, Vector2 offset = {});

private:
    Subscription follow_;
};

} // namespace client
