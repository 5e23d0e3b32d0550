// Invites a guest to bind the account at the next turn of the hall's pop-ups.
#pragma once

#include "client/Names.h"
#include "client/features/hall/autopopups/IAutoEject.h"

namespace client {

class BindAccountPopupViewEject final : public Object, public IAutoEject {
public:
    AutoEjectGroup Group() const override { return AutoEjectGroup::Activity; }
    std::string AutoEjectName() const override { return "BindAccountPopup"; }
    bool CheckValid(HallNavItem page) const override;
    void Eject(ShowEnd end) override;
};

} // namespace client
