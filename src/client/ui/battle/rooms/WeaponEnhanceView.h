// The weapon enhancer's window. In a room of Type1 the player picks a weapon, pays, and sees the result, which dice can
// roll again. A room of Type2 is a shop: it shows the improved weapons, and sells each once.
#pragma once

#include "client/ui/battle/rooms/GoodsItems.h"
#include "client/ui/battle/rooms/RoomView.h"

namespace client {

class WeaponEnhanceView final : public RoomView {
public:
    bool OnEscapeButtonDown() override;

private:
    using Item = ui::BattleRoom::UI_GoodsItem_skill;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void TakeOffer(int32_t index) override;
    void OnSelected(const engine::Table& args) override;
    void OnRegenerated(int32_t index) override;
    void OnPurchasingFinished(const GoodsList& purchased) override;

    bool IsFree() const { return PriceOf(0).original == 0; }
    Item::Offer OfferOf(const battle::SkillProto& skill) const;
    void InitSkillList();
    void Refresh();
    void FillShopItem(Item& item, const Ref<battle::SkillProto>& skill, int32_t index);
    void ShowComparison(Item& item);
    void ShowResult(int32_t index);

    void OnItemClickCall(ui::EventContext& context);
    void Buy(int32_t index);
    void OnGetClick();
    void OnExitCall();

    Maybe<ui::BattleRoom::UI_WeaponStrengthenView> main_;
    Maybe<Item> lastSelectedItem_;
    int32_t selectedIndex_ = -1;
    bool isShop_ = false; // Type2
    bool done_ = false;   // the core has answered a purchase from this list
    bool hasBought_ = false;
};

} // namespace client
