// Opens gift packs whose contents the player picks: one pick for each pack held.
#pragma once

#include "client/features/items/stuff/GiftPack.h"
#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Knapsack.h"

#include <vector>

namespace platform::ui::Knapsack {

// One choice with its number picker. Holding a button steps faster and faster.
class UI_PackReward : public UI_PackRewardBase {
public:
    using Change = base::Delegate<void(int32_t step)>; // negative: fewer

    void Refresh(client::StuffData& stuff, int32_t selectedCount, bool isNotFull, Change change);
    void Dispose() override;

private:
    Ref<client::AcceleratingHold> BindButton(Button& button, int32_t direction);

    Change change_;
    Ref<client::AcceleratingHold> addHold_;
    Ref<client::AcceleratingHold> subHold_;
};

} // namespace platform::ui::Knapsack

namespace client {

class ChoicePackRewardView final : public FGUIBase {
public:
    static void Show(GiftPack& giftPack);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    void ChangePicks(size_t index, int32_t step);
    void Open();
    int32_t TotalSelectedCount() const;

    Maybe<ui::Knapsack::UI_ChoicePackReward> main_;
    Ref<GiftPack> giftPack_;
    std::vector<int32_t> selectedCounts_; // by choice
};

} // namespace client
