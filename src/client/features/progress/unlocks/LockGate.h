// The conditions that open a feature, with the texts that tell the player what is missing.
//
//   if (!LockGate::Of(Feature::Shop).TryPass()) return;          shows the first unmet condition as a tip
//   lock->SetVisible(!LockGate::Of(*levelRow).IsOpen());
//   label->SetText(LockGate{row.ShowCondition, row.ShowConditionOperation, row.ShowText}.LockedText());
#pragma once

#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/records/I18n.h"

#include <optional>
#include <string>

namespace client {

// The features whose conditions are among the global constants.
enum class Feature {
    Achievement,
    Afk,
    AutoCombatEvent,
    BattlePassEntry,
    BossRush,
    BranchRegion,
    Canteen,
    Challenge,
    Chat,
    DailyQuest,
    Element,
    EquipStrengthen,
    ExposurePosition,
    Friend,
    Gashapon,
    GiftBagShop,
    GrowthReward,
    HeroAbilityTab,
    HeroEquipTab,
    HeroImproveTab,
    HeroSkin,
    HeroTab,
    HeroTest,
    Knapsack,
    LiveEvent,
    Manual,
    Morph,
    PlotRegion,
    PublicRank,
    PublicTalent,
    Racing,
    RelicAttribute,
    Retinue,
    Shop,
    ShopDraw,
    SkillStoneReset,
    TeamSet2,
    TeamSet3,
    Territory,
    Trophy,
};

struct LockGate {
    UnlockConditions Conditions;
    config::ConditionRelation Relation = config::ConditionRelation::And;
    config::List<config::I18n> Texts = {}; // one for each condition

    static LockGate Of(Feature feature);
    // Of a table row with the fields UnlockCondition and UnlockConditionOperation.
    template <class Row>
    static LockGate Of(const Row& row) {
        LockGate gate{row.UnlockCondition, row.UnlockConditionOperation};
        if constexpr (requires { row.UnlockConditionText; }) gate.Texts = row.UnlockConditionText;
        return gate;
    }

    bool IsOpen() const;
    // IsOpen, with a tip when it is locked.
    bool TryPass() const;

    // The text of the first unmet condition, also if one of several would do. Empty if all are met.
    std::optional<config::I18n> GetLockedText() const;
    std::string LockedText() const;
    void ShowLockedText() const;

    // Tells of each unmet condition, one tip after the other.
    void ShowAllLockedTexts() const;
};

} // namespace client
