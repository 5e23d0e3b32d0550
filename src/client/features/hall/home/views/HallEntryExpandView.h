// Shows the gift-bag group or the activity group unfolded, exactly over the entry that the player tapped. It stays open
// below the windows that are opened from it.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "platform/ui/List.h"

namespace platform::ui::Hall {
class UI_BtnGiftBagEntry;
class UI_BtnThemeActivityEntry;
} // namespace platform::ui::Hall

namespace client {

class HallEntryExpandView final : public FGUIBase {
public:
    enum class EntryType : int32_t { GiftBag, Activity };

    static void Show(const ui::Element& trigger, EntryType type);
    // Gives a group's list room for three entries side by side, with a rim as wide as its gaps.
    static void FitToEntries(ui::List& entries);

private:
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();
    ui::Component& GroupEntry(EntryType type) const;
    ui::Hall::UI_BtnGiftBagEntry& GiftBags() const;
    ui::Hall::UI_BtnThemeActivityEntry& Activities() const;
};

} // namespace client
