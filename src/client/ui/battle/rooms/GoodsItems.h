// The offers of the rooms' windows: a relic for sale, and a weapon to improve. They only show; the windows decide.
#pragma once

#include "ui/BattleRoom.h"

namespace battle {
struct GoodsProto;
struct SkillProto;
} // namespace battle

namespace platform::ui::BattleRoom {

// The pages of a buy button's m_ctrlFree.
enum BuyCaption { Buy, Free, Gift, OnCredit, InDebt };

// Shows the re-roll button of a relic's card if the player has dice, and enables it if they are enough.
void RefreshRelicDice(UI_GoodsItem_relic& card, int32_t diceNeed, bool canReGenRelic);

class UI_GoodsItem : public UI_GoodsItemBase {
public:
    UI_GoodsItem();
    ~UI_GoodsItem() override;

    // Returns whether the relic is free.
    bool RefreshByRelic(int32_t position, Ref<battle::GoodsProto> goods, int32_t diceNeed, bool canReGenRelic,
                        Action onBuy, Action onDice);
    // Leaves price and buttons as they are.
    void UpdateRelic(Ref<battle::GoodsProto> goods);
    void RefreshPrice(int32_t price, int32_t originPrice);
    void RefreshDiceBtn(int32_t diceNeed, bool canReGenRelic);
    void SetSoldout(bool soldout);
    bool IsSoldout() const;
    void Selected();
    void UnSelected();

    int32_t index = 0;
    Ref<battle::GoodsProto> GoodsProto;

private:
    Maybe<UI_GoodsItem_relic> Card() const;
};

class UI_GoodsItem_skill : public UI_GoodsItem_skillBase {
public:
    struct Offer {
        bool canEnhanceSkill = false;
        bool isFree = false;
        int32_t diceCost = 0; // -1: the player has too few dice
    };

    UI_GoodsItem_skill();
    ~UI_GoodsItem_skill() override;

    // Name and icon, without buttons.
    void Refresh(int32_t position, Ref<battle::SkillProto> skill);
    // Adds prices and buttons.
    void RefreshOffer(const Offer& offer, int32_t originalCost, int32_t discountedCost, bool isSelected);
    void Select(bool isSelected, const Offer& offer);

    int32_t index = 0;
    Ref<battle::SkillProto> proto;

private:
    void SetButtons(bool isSelected, const Offer& offer);
};

} // namespace platform::ui::BattleRoom
