// What can be read off a skill stone's table rows, and the stone as a reward or preview. For owned stones see
// SkillStone.h.
#pragma once

#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/items/stuff/Ascension.h"
#include "config/enums/AffixesType.h"
#include "config/enums/SkillStoneType.h"

#include <array>

namespace config {
struct SkillCollectionDefine;
struct SkillStoneAscendDefine;
struct SkillStoneBaseDefine;
struct SkillStoneDefine;
struct SkillStoneGrowDefine;
} // namespace config

namespace client {

inline constexpr std::array AffixTypes{config::AffixesType::Addition, config::AffixesType::Core,
                                       config::AffixesType::Advanced, config::AffixesType::Legend,
                                       config::AffixesType::Ancient};

class SkillStoneBase : public IMorphable {
public:
    int32_t EnhanceLv = 1;

    int32_t StoneID() const { return stoneID_; }
    Maybe<const config::SkillStoneDefine> SkillStoneCfg() const { return skillStoneDefine_; }
    Maybe<const config::SkillStoneAscendDefine> SkillStoneAscendDefine() const;
    Maybe<const config::SkillStoneGrowDefine> SkillStoneGrowDefine() const;

    // Name, texts, icon, element and skill are the morph's while it is morphed.
    std::string Name() const override;
    std::string TagText() const;
    std::string Describe() const override;
    std::string DetailDescribe() const override;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override;
    config::ElementType ElementType() const;
    int32_t SkillCollectionID() const;
    Maybe<const config::SkillCollectionDefine> SkillCfg() const;
    config::SkillStoneType SkillStoneType() const;
    config::Quality Quality() const override;
    config::Quality OriginQuality() const override;
    bool IsConfigured() const override;

    // The only hero that can wear it, or 0.
    int32_t DedicatedToHeroID() const;
    bool IsDedicated() const { return DedicatedToHeroID() != 0; }

    int32_t AscendLevel() const;
    bool IsMaxAscend() const;
    AscensionKey Key() const { return {UID, stoneID_, static_cast<int32_t>(SkillStoneType()), AscendID}; }
    AscensionNeeds Needs() const;

    // The price of the next level.
    int32_t GrowCostFodderID() const;
    int32_t GrowCostFodderNum() const;
    int32_t GrowCostGoldNum() const;
    // The cap at its owner's character level.
    int32_t MaxEnhanceLv() const;

    // 0 for an empty slot.
    virtual int32_t GetAffixInitialIDByType(config::AffixesType type) const = 0;
    // Whether its ascension has opened the slot.
    bool GetAffixActiveStateByType(config::AffixesType type) const;
    // Slots that are open and filled.
    int32_t GetActiveAffixesNum() const;
    // True while the ascension allows one more morph level.
    bool IsMorphLvGreaterThanAscend() const { return MorphLv() < GetActiveAffixesNum(); }

protected:
    SkillStoneBase(int32_t id, int32_t stoneID);

private:
    int32_t OpenMorphLevels() const override { return GetActiveAffixesNum(); }

    int32_t stoneID_;
    Maybe<const config::SkillStoneDefine> skillStoneDefine_;
};

// Its ID is a row of the stone-base table, which names the stone, its ascension and its affixes.
class SkillStonePreview final : public SkillStoneBase {
public:
    explicit SkillStonePreview(int32_t baseID);
    SkillStonePreview(int32_t baseID, int32_t ascendID) : SkillStonePreview(baseID) { AscendID = ascendID; }

    int32_t SkillStoneBaseID() const { return ID; }
    Maybe<const config::SkillStoneBaseDefine> SkillStoneBaseDefine() const { return skillStoneBaseDefine_; }
    int32_t GetAffixInitialIDByType(config::AffixesType type) const override;

private:
    SkillStonePreview(int32_t baseID, Maybe<const config::SkillStoneBaseDefine> row);

    Maybe<const config::SkillStoneBaseDefine> skillStoneBaseDefine_;
};

} // namespace client
