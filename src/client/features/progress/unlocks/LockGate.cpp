/*
 * Turns a feature into its conditions, relation and texts from the global config row, and answers
 * whether it is open or what to tell the player. IsOpen weighs the conditions by their relation,
 * whereas the text methods look at each condition alone and pair it with the text at the same
 * index. TryPass joins the two: it tests the gate and shows a tip if it is locked.
 */
#include "client/features/progress/unlocks/LockGate.h"

#include "base/Logger.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TipsView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/UnlockCondition.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

LockGate LockGate::Of(Feature feature) {
    const config::GlobalDefine& g = *config::Global::Define();
// Most features name their three fields alike.
#define GATE(list) \
    LockGate { \
        g.list, g.list##Operation, g.list##Text \
    }
// For lists whose text field has an extra Condition in its name: RacingUnlock gives
// RacingUnlockOperation and RacingUnlockConditionText, where GATE would look for RacingUnlockText.
#define MODE_GATE(list) \
    LockGate { \
        g.list, g.list##Operation, g.list##ConditionText \
    }
    // There is no default case, so a compiler can warn when a new feature is left out.
    switch (feature) {
    case Feature::Achievement: return GATE(AchievementUnlockCondition);
    case Feature::Afk: return GATE(AfkUnlockCondition);
    // Without texts the gate can be tested, but GetLockedText logs a length mismatch for it if it
    // has any conditions.
    case Feature::AutoCombatEvent: return {g.AutoCombatEventUnlockCondition, g.AutoCombatEventUnlockConditionOperation};
    case Feature::BattlePassEntry: return {g.BattlePassEntryUnlockCondition, g.BattlePassEntryUnlockConditionOperation};
    case Feature::BossRush: return MODE_GATE(BossRushUnlock);
    case Feature::BranchRegion: return MODE_GATE(BranchRegionUnlock);
    case Feature::Canteen: return GATE(CanteenUnlockCondition);
    case Feature::Challenge: return GATE(ChallengeUnlockCondition);
    case Feature::Chat: return GATE(ChatUnlockCondition);
    case Feature::DailyQuest:
        // The relation's field lacks the word Condition that GATE would paste in, so the three
        // fields are written out.
        return {g.DailyQuestUnlockCondition, g.DailyQuestUnlockOperation, g.DailyQuestUnlockConditionText};
    case Feature::Element: return {g.ElementUnlock, g.ElementUnlockOperation};
    case Feature::EquipStrengthen: return GATE(EquipStrUnlockCondition);
    case Feature::ExposurePosition: return GATE(ExposurePositionUnlockCondition);
    case Feature::Friend:
        // The relation's field is spelt differently from its list, so GATE can't build the name.
        return {g.FriendUnlockCondition, g.FriendkUnlockConditionOperation, g.FriendUnlockConditionText};
    case Feature::Gashapon: return MODE_GATE(GashaponUnlock);
    case Feature::GiftBagShop: return GATE(GiftBagShopUnlockCondition);
    case Feature::GrowthReward: return GATE(GrowthRewardUnlockCondition);
    case Feature::HeroAbilityTab: return GATE(BtnAbilityUnlockCondition);
    case Feature::HeroEquipTab: return GATE(BtnEquipUnlockCondition);
    case Feature::HeroImproveTab: return GATE(BtnImproveUnlockCondition);
    case Feature::HeroSkin: return GATE(HeroSkinUnlock);
    case Feature::HeroTab: return GATE(HeroTabUnlock);
    // The relation is fixed here instead of read from the row: all conditions must hold.
    case Feature::HeroTest: return {g.HeroTestUnlockCondition, config::ConditionRelation::And};
    case Feature::Knapsack: return GATE(KnapsackUnlockCondition);
    case Feature::LiveEvent: return {g.LiveEventUnlockCondition, g.LiveEventUnlockOperation};
    case Feature::Manual: return GATE(ManualUnlockCondition);
    case Feature::Morph: return GATE(CanMorphUnlockCondition);
    case Feature::PlotRegion: return MODE_GATE(PlotRegionUnlock);
    case Feature::PublicRank: return GATE(PublicRankUnlockCondition);
    case Feature::PublicTalent: return GATE(PublicTalentUnlockCondition);
    case Feature::Racing: return MODE_GATE(RacingUnlock);
    case Feature::RelicAttribute: return GATE(RelicAttributeUnlockCondition);
    case Feature::Retinue: return GATE(RetinueUnlockCondition);
    case Feature::Shop: return GATE(ShopUnlockCondition);
    case Feature::ShopDraw: return GATE(ShopDrawUnlockCondition);
    case Feature::SkillStoneReset: return GATE(SkillStoneResetUnlockCondition);
    case Feature::TeamSet2: return GATE(TeamSet2Unlock);
    case Feature::TeamSet3: return GATE(TeamSet3Unlock);
    case Feature::Territory: return GATE(TerritoryUnlockCondition);
    // Unlike the other challenge modes, this one follows the plain naming of GATE.
    case Feature::Trophy: return GATE(TrophyUnlockCondition);
    }
#undef GATE
#undef MODE_GATE
    throw ArgumentException("unknown feature");
}

bool LockGate::IsOpen() const {
    return UnlockManager::IsUnlocked(Conditions, Relation);
}

// The answer rests on IsOpen alone; a locked gate with no text to show still returns false, just
// without a tip.
bool LockGate::TryPass() const {
    if (IsOpen()) return true;
    ShowLockedText();
    return false;
}

std::optional<config::I18n> LockGate::GetLockedText() const {
    // The loop below uses one index for both lists, so unequal lengths must stop it first.
    if (Conditions.size() != Texts.size()) {
        GAME_ERROR("解锁文本和解锁条件长度不一");
        return {};
    }
    // Each condition is tested singly, without Relation. If the second and third of three are
    // unmet, the result is Texts[1].
    for (int32_t i = 0; i < Conditions.Count(); i++)
        if (!UnlockManager::IsUnlocked(Conditions[i])) return Texts[i];
    return {};
}

std::string LockGate::LockedText() const {
    // An empty string stands for both cases without a text: everything is met, or the lists don't
    // match.
    const std::optional<config::I18n> text = GetLockedText();
    return text ? LocalizedStr(*text) : std::string();
}

void LockGate::ShowLockedText() const {
    if (const std::string text = LockedText(); !text.empty()) MessageBoxView::ShowTips(text);
}

void LockGate::ShowAllLockedTexts() const {
    TipsView::Texts locked;
    // Goes only as far as the shorter list, so unequal lengths are no error here: with three
    // conditions and two texts, the third condition is passed over.
    for (int32_t i = 0; i < std::min(Conditions.Count(), Texts.Count()); i++)
        if (!UnlockManager::IsUnlocked(Conditions[i])) locked.push_back(LocalizedStr(Texts[i]));
    if (!locked.empty()) TipsView::ShowTipsByMultiple(std::move(locked));
}

} // namespace client
