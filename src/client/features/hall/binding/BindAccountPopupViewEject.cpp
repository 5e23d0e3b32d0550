/*
 * Limits the invitation to the adventure and challenge pages, and passes the end callback on to
 * the binding window.
 */
#include "client/features/hall/binding/BindAccountPopupViewEject.h"

#include "client/ui/boot/BindAccountPopupView.h"

namespace client {

bool BindAccountPopupViewEject::CheckValid(HallNavItem page) const {
    return page == HallNavItem::Adventure || page == HallNavItem::Challenge;
}

void BindAccountPopupViewEject::Eject(ShowEnd end) {
    BindAccountPopupView::Show([end] { end(); });
}

} // namespace client
