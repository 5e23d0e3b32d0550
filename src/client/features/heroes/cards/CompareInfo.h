// The narrow, read-only card of a weapon or a skill stone.
#pragma once

#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_CompareInfo : public UI_CompareInfoBase {
public:
    // Null, or an item of another type, leaves the texts as they are.
    void RefreshNotInBagType(client::StuffData* stuff);
    Maybe<client::ICultivatePopupInfoHelper> InfoHelper() const { return infoHelper_.Get(); }

protected:
    void OnConstruct() override;

private:
    void ShowForm(bool isMorph);

    Ref<client::ICultivatePopupInfoHelper> infoHelper_;
};

} // namespace platform::ui::General
