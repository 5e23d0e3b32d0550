// The drop-down of the retinue lists that narrows them to one type.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "config/enums/RetinueType.h"
#include "platform/ui/Event.h"

#include <set>

namespace platform::ui::Retinue {
class UI_BtnRetinueFilterFold;
}

namespace client {

class RetinueTypeFilter {
public:
    // Starts with all types. `onChanged` runs when the player has chosen other ones.
    void Start(ui::Retinue::UI_BtnRetinueFilterFold& button, Action onChanged);
    void Stop();
    bool Accepts(config::RetinueType type) const { return types_.contains(type); }

private:
    bool IsAll() const;
    void Draw();
    void Choose(ui::EventContext& context);

    std::set<config::RetinueType> types_;
    Maybe<ui::Retinue::UI_BtnRetinueFilterFold> button_;
    Action onChanged_;
    Subscription switch_;
};

} // namespace client
