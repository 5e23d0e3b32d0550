// The hall's entry for all running activities, which a tap unfolds, and the button of the festival shop.
#pragma once

#include "base/Subscription.h"
#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/hall/home/IEntry.h"
#include "ui/Hall.h"

namespace client {
class IActivityEntry;
}

namespace platform::ui::Hall {

class UI_ComActivitySubEntry;

class UI_BtnThemeActivityEntry : public UI_BtnThemeActivityEntryBase, public client::IEntry {
public:
    // The folded group in a side list.
    void Init() override;
    // The unfolded copy in HallEntryExpandView. Call UnInit when that view hides.
    void InitByHallEntryExpandView();
    void UnInit();
    void Dispose() override;

    Maybe<UI_ComActivitySubEntry> GetActivityEntryByData(const client::IActivityEntry& activity) const;
    // Hides an activity until its unlock show has played.
    void SetEntryActive(const client::IActivityEntry& activity, bool active);
};

class UI_BtnFestivalShopEntry : public UI_BtnFestivalShopEntryBase {
public:
    struct Shop {
        Ref<client::ActivityModuleBase> Module;
        base::Action Open;
    };
    // Counts down to the end of the first shop. A tap opens the first that is still open.
    void Refresh(std::vector<Shop> shops);
    void Dispose() override;

private:
    void OnCDTick();

    std::vector<Shop> shops_;
    base::Subscription tick_;
};

} // namespace platform::ui::Hall
