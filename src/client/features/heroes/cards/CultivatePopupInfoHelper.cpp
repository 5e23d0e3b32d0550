/*
 * Lets the cards treat weapons and skill stones alike. ICultivatePopupInfoHelper::Of picks a
 * helper by the item's dynamic type, and the card asks it for texts, levels, affixes and costs. To
 * level up, CheckEnhance tells the player what is missing, and RequestEnhance passes the request
 * to the controller of that kind; the two are separate calls, and the request does not run the
 * check. Each helper also keeps the item as its owned class, which is null for plain item data and
 * turns lock state and level requests off.
 */
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"

#include "base/Logger.h"
#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/ascension/views/SkillStoneResetViews.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/LevelCost.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/WeaponDefine.h"

namespace client {
namespace {

using config::MessageType;

// The order is fixed: gold at index 0, fodder at index 1. CheckGrowCost relies on it to choose the
// tip.
StuffData::Stuffs GrowCost(int32_t gold, int32_t fodderID, int32_t fodderNum) {
    return {StuffFactory::GenerateToken(config::Token::Gold, gold), StuffFactory::GenerateFodder(fodderID, fodderNum)};
}

// Returns false, with a tip, if the player lacks the gold or the fodder of a GrowCost.
bool CheckGrowCost(const StuffData::Stuffs& cost, MessageType noGold, MessageType noFodder) {
    const SettlementController& holdings = SettlementController::Instance();
    // Gold is tested first, so a player who lacks both sees only the tip about gold.
    if (!holdings.IsEnough(*cost[0]))
        MessageBoxView::ShowTips(noGold);
    else if (!holdings.IsEnough(*cost[1]))
        MessageBoxView::ShowTips(noFodder, cost[1]->Name());
    else
        return true;
    return false;
}

// Accepts any stone, but owned_ is set only if the object is a SkillStone. For others IsLock is
// false, and the lock and enhance requests return without calling their callbacks.
class SkillStonePopupInfoHelper final : public ICultivatePopupInfoHelper {
public:
    explicit SkillStonePopupInfoHelper(SkillStoneBase& stone)
        : ICultivatePopupInfoHelper(stone), stone_(stone), owned_(dynamic_cast<SkillStone*>(&stone)) {}

    std::string TagText() const override { return stone_.TagText(); }
    config::ElementType ElementType() const override { return stone_.ElementType(); }
    std::string DescText() const override { return stone_.Describe(); }
    int32_t AscendLv() const override { return stone_.AscendLevel(); }
    int32_t DedicatedHeroID() const override { return stone_.DedicatedToHeroID(); }

    std::vector<battle::PropertyEffect> Property() const override {
        return SkillStoneHelper::GetPropertyEffects(stone_.StoneID(), stone_.EnhanceLv, stone_.AscendID);
    }

    std::vector<AffixViewData> AffixesInfo() const override {
        std::vector<AffixViewData> rows;
        // Types that this stone cannot have get no row, while a possible but still empty one gets
        // a row with id 0. The negated bool becomes the lock state: 0 for active, 1 for inactive.
        for (const config::AffixesType type : AffixTypes)
            if (SkillStoneHelper::CanHaveAffix(stone_, type))
                rows.push_back(
                    {type, stone_.GetAffixInitialIDByType(type), !IsAffixSlotActive(static_cast<int32_t>(type))});
        return rows;
    }

    bool IsLock() const override { return owned_ && owned_->IsLock; }

    void OnLockerClicked(Action onChanged) override {
        if (owned_) SkillStoneController::Instance().RequestLockSkillStone(stone_.UID, !IsLock(), std::move(onChanged));
    }

    int32_t EnhanceLv() const override { return stone_.EnhanceLv; }
    int32_t CurEnhanceMaxLv() const override { return stone_.MaxEnhanceLv(); }
    // Asks whether any further level exists at all. CurEnhanceMaxLv is the limit that applies now
    // and can be lower.
    bool IsMaxEnhanceLv() const override { return !SkillStoneHelper::HasNextEnhanceLv(&stone_); }
    bool CanEnhance() const override { return SkillStoneHelper::CanEnhance(&stone_); }

    StuffData::Stuffs GrowStuffData() const override {
        return GrowCost(stone_.GrowCostGoldNum(), stone_.GrowCostFodderID(), stone_.GrowCostFodderNum());
    }

    FastForward FastForwardEnhancement() const override {
        FastForward to;
        // The call fills in cost and level. If it fails, the target is set to the present level,
        // so a target equal to EnhanceLv means that there is nothing to gain.
        if (!SkillStoneHelper::CanFastForwardEnhance(&stone_, to.Cost, to.Level)) to.Level = EnhanceLv();
        return to;
    }

    // Cases run from final to fixable: no further level, then below the present limit, where gold
    // and fodder decide, then at the limit. At a limit of 20 with level 21 defined, the tip asks
    // for a higher character level; if the character is already at its maximum, the result is
    // false without a tip.
    bool CheckEnhance() const override {
        if (IsMaxEnhanceLv())
            MessageBoxView::ShowTips(MessageType::NotHasNextSkillStoneGrowLv);
        else if (EnhanceLv() < CurEnhanceMaxLv())
            return CheckGrowCost(GrowStuffData(), MessageType::GoldNotEnough4SkillStoneEnhance,
                                 MessageType::FodderNotEnough4SkillStoneEnhance);
        else if (!CharacterController::Instance().IsMaxLv())
            MessageBoxView::ShowTips(MessageType::UpgradeCharacterLvForUpSkillStoneEnhanceLv);
        return false;
    }

    void RequestEnhance(bool fastForward, Action onEnhanced) override {
        if (!owned_) return;
        SkillStoneController::Instance().RequestEnhanceSkillStone(stone_.UID, fastForward, std::move(onEnhanced));
    }

    bool IsShowAffixesResetEntry() const override { return SkillStoneHelper::CanEnterAffixesResetView(&stone_); }

    void OnBtnAffixesResetEntryClicked() override {
        // Tests the same condition that shows the entry, so a click on an entry that should be
        // hidden ends in a tip.
        if (!IsShowAffixesResetEntry()) return MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips1);
        SkillStoneResetMainView::Show(stone_.UID);
    }

private:
    // For a stone the slot number is read as an AffixesType. AffixesInfo passes the type itself,
    // while MorphAffixesInfo passes the position in the morph's list. Id 0 means that no affix is
    // there, and such a slot is never active.
    bool IsAffixSlotActive(int32_t slot) const override {
        const auto type = static_cast<config::AffixesType>(slot);
        return stone_.GetAffixInitialIDByType(type) != 0 && stone_.GetAffixActiveStateByType(type);
    }

    SkillStoneBase& stone_;
    SkillStone* owned_;
};

// Works on any weapon data; owned_ is set only for a Weapon. Without it the texts and costs still
// work, but CanEnhance and IsLock are false.
class WeaponPopupInfoHelper final : public ICultivatePopupInfoHelper {
public:
    explicit WeaponPopupInfoHelper(WeaponData& weapon)
        : ICultivatePopupInfoHelper(weapon), weapon_(weapon), owned_(dynamic_cast<Weapon*>(&weapon)) {}

    std::string TagText() const override { return weapon_.TagText(); }
    config::ElementType ElementType() const override { return weapon_.ElementType(); }
    std::string DescText() const override { return weapon_.GetBasicAffixesText(); }
    int32_t AscendLv() const override { return weapon_.AscendLevel(); }
    std::vector<battle::PropertyEffect> Property() const override { return weapon_.WeaponPropertyEffect(); }

    std::vector<AffixViewData> AffixesInfo() const override {
        std::vector<AffixViewData> rows;
        // The position in the list serves both as the affix type and as the slot number. With 2
        // active affixes, slots 0 and 1 get lock state 0 and slot 2 gets 1.
        for (int32_t slot = 0; const int32_t affixID : weapon_.AffixesIDs()) {
            rows.push_back({static_cast<config::AffixesType>(slot), affixID, !IsAffixSlotActive(slot)});
            slot++;
        }
        return rows;
    }

    bool IsLock() const override { return owned_ && owned_->IsLocked; }
    int32_t EnhanceLv() const override { return weapon_.StrengthenLevel; }
    int32_t CurEnhanceMaxLv() const override { return weapon_.MaxStrengthenLevel(); }
    // Compares with the highest level any weapon can reach, whereas CurEnhanceMaxLv is the limit
    // of this weapon at present.
    bool IsMaxEnhanceLv() const override { return EnhanceLv() >= WeaponData::LogicMaxStrengthenLevel(); }
    bool CanEnhance() const override { return owned_ && owned_->CanStrengthen(); }

    StuffData::Stuffs GrowStuffData() const override {
        return GrowCost(weapon_.StrengthenCostGold(), weapon_.WeaponDefine()->GrowCostFodderID,
                        weapon_.StrengthenCostFodderNum());
    }

    FastForward FastForwardEnhancement() const override {
        const LevelCosts costs = LevelCosts::OfWeapon(weapon_.WeaponDefine()->GrowCostFodderID);
        // The reachable level is found first, and the cost is then summed from the present level
        // up to it, so the two always belong together.
        const int32_t level = costs.AffordableLevel(EnhanceLv(), WeaponHelper::MaxStrengthenLevel(0));
        return {level, costs.AsStuffs(costs.Between(EnhanceLv(), level))};
    }

    bool CheckEnhance() const override {
        // The absolute maximum is tested before the present limit, since a weapon at the top is at
        // both and needs the final tip. At level 40 with a limit of 40 and a maximum of 80, the
        // tip is about the present limit; at level 39 gold and fodder decide.
        if (IsMaxEnhanceLv())
            MessageBoxView::ShowTips(MessageType::WeaponStrengthenMaxLevel);
        else if (EnhanceLv() < CurEnhanceMaxLv())
            return CheckGrowCost(GrowStuffData(), MessageType::WeaponStrengthenNotEnoughGold,
                                 MessageType::WeaponStrengthenNotEnoughFodder);
        else
            MessageBoxView::ShowTips(MessageType::WeaponStrengthenCurrentMaxLevel);
        return false;
    }

    void RequestEnhance(bool fastForward, Action onEnhanced) override {
        // For a weapon that is not owned nothing is sent, and onEnhanced is not called.
        if (owned_)
            WeaponController::Instance().RequestStrengthenWeapon(weapon_.UID, fastForward, std::move(onEnhanced));
    }

private:
    bool IsAffixSlotActive(int32_t slot) const override { return slot < weapon_.ActiveAffixesCount(); }

    WeaponData& weapon_;
    Weapon* owned_;
};

} // namespace

Ref<ICultivatePopupInfoHelper> ICultivatePopupInfoHelper::Of(StuffData& stuff) {
    // An item without configuration is refused like an unsupported type: the error is reported and
    // the result is null, which callers have to test for.
    if (stuff.IsConfigured()) {
        if (auto* weapon = dynamic_cast<WeaponData*>(&stuff)) return Make<WeaponPopupInfoHelper>(*weapon);
        if (auto* stone = dynamic_cast<SkillStoneBase*>(&stuff)) return Make<SkillStonePopupInfoHelper>(*stone);
    }
    GAME_ERROR("通用界面暂不支持类型{0}", stuff.Type);
    return nullptr;
}

std::vector<AffixViewData> ICultivatePopupInfoHelper::MorphAffixesInfo() const {
    std::vector<AffixViewData> rows;
    for (int32_t slot = 0; const int32_t affixID : stuff_->MorphData().AffixesID()) {
        // The morph level is tested first and opens one slot per level. At level 1 slot 0 depends
        // on IsAffixSlotActive, while slot 1 is NeedsMorph even if that slot counts as active; at
        // level 0 all slots are NeedsMorph.
        const auto state = stuff_->MorphLv() <= slot ? AffixViewData::NeedsMorph
                           : IsAffixSlotActive(slot) ? AffixViewData::Active
                                                     : AffixViewData::Inactive;
        // The state was worked out above with the old slot number, so the increment must not move
        // ahead of it.
        rows.push_back({static_cast<config::AffixesType>(slot++), affixID, state});
    }
    return rows;
}

void ICultivatePopupInfoHelper::OnBtnResReturnEntryClicked() {
    GeneralReturnView::Show(*stuff_);
}

} // namespace client
