/*
 * Scrolls a list to an item, places a marker over it and then shifts the marker with the list's
 * content offset, through a scroll handler that the next PointAt call removes.
 */
#include "client/ui/common/ListMarker.h"

#include "platform/ui/List.h"

namespace client {

bool ListMarker::PointAt(ui::List* list, ui::Element* marker, int32_t index, Vector2 offset) {
    follow_ = {};
    if (!list->ScrollToView(index)) return false;
    const Maybe<ui::Element> cell = list->GetItem(index);
    const Maybe<ui::Component> parent = marker->Parent();
    if (!cell || !parent) return false;
    const Vector2 middle = parent->RootToLocal(cell->GetMiddlePos());
    const Vector2 place = middle + offset - Vector2{0, 0.9f * marker->Height()};
    // The offset at placement is the zero point: if it was 100 and becomes 130, the marker moves
    // to place.y + 30.
    const float scrolled = list->ContentOffset().y;
    marker->SetPosition(place);
    const ui::EventHandler follow = Bind(marker, [=, list = WeakRef<ui::List>(list)] {
        if (list) marker->SetPosition({place.x, place.y + list->ContentOffset().y - scrolled});
    });
    list->OnScroll().Add(follow);
    follow_ = Subscription([follow, list = WeakRef<ui::List>(list)] {
        if (list) list->OnScroll().Remove(follow);
    });
    return true;
}

} // namespace client
