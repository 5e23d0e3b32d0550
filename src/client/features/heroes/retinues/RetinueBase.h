// A retinue as an item: a follower that fights beside the hero or supports from the line-up. Everything but its ids is
// read from the tables and from RetinueController when it is asked for.
#pragma once

#include "client/features/items/stuff/Ascension.h"
#include "client/features/items/stuff/IconStuff.h"
#include "config/List.h"
#include "config/enums/AffixesEffectType.h"
#include "config/enums/AffixesType.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/RetinueType.h"

#include <optional>
#include <vector>

namespace config {
struct RetinueAscendDefine;
struct RetinueDefine;
struct RoleDefine;
} // namespace config

namespace client {

// The share of one of the hero's attributes that a retinue has when it fights, or adds when it supports.
struct RetinueAttr {
    config::Attribute AttributeType{};
    float FightValue = 0;
    float SupportValue = 0;
};

class RetinueBase : public IconStuff {
public:
    struct Affixes {
        int32_t ID = 0;
        config::AffixesEffectType EffectType{};
    };
    struct AffixViewData {
        config::AffixesType Type{};
        int32_t AffixID = 0;
        int32_t LockState = 0; // 1: locked
    };

    int32_t RetinueID() const { return retinueID_; }
    int32_t AscendID() const { return ascendID_; }
    Maybe<const config::RetinueDefine> Define() const;
    Maybe<const config::RetinueAscendDefine> AscendDefine() const;
    Maybe<const config::RoleDefine> RoleDefine() const;
    config::RetinueType RetinueType() const;
    config::ElementType ElementType() const;
    std::string ModelName() const;

    bool IsFightRetinue() const;
    bool IsSupportRetinue() const;
    bool IsNew() const;
    // Clearing the mark tells the server.
    void SetNew(bool isNew);

    // --- ascension

    AscensionKey Key() const { return {UID, retinueID_, static_cast<int32_t>(RetinueType()), ascendID_}; }
    AscensionNeeds Needs() const;
    int32_t AscendLevel() const;
    bool NeedSameRetinueID() const;
    int32_t NeedRetinueAscendID() const;
    bool IsMaxAscendID() const;
    // Other retinues, those of the line-up included, and the general material suffice.
    bool CanAscend() const;
    // Copies of the same retinue suffice, without the fighting one.
    bool CanQuickAscend() const;
    // A reset leads back to the first step of the current quality.
    bool CanResetAscendID() const { return AscendLevel() > GetMinResetLevel(); }
    int32_t GetMinResetLevel() const;
    int32_t GetMinResetAscendID() const;

    // --- affixes

    config::List<int32_t> AffixesID() const;
    int32_t UnlockAffixesNum() const;
    // The unlocked ones.
    std::vector<Affixes> AllAffixes() const { return UnlockedAffixes({}); }
    std::vector<Affixes> SelfAffixes() const { return UnlockedAffixes(config::AffixesEffectType::Self); }
    std::vector<Affixes> TeamAffixes() const { return UnlockedAffixes(config::AffixesEffectType::Team); }
    std::vector<Affixes> GlobalAffixes() const { return UnlockedAffixes(config::AffixesEffectType::Global); }
    // Both are empty unless it is in the line-up.
    std::vector<int32_t> ActiveToHeroAffixesID() const;
    std::vector<int32_t> ActiveToFightRetinueAffixesID() const;
    // Also the locked ones.
    std::vector<AffixViewData> AffixesViewData() const;
    int32_t NormalAffixes() const;
    int32_t FightAffixes() const;
    int32_t AdvanceAffixes() const;

    // --- attributes

    const std::vector<config::Attribute>& AttributeTypeList() const;
    // Its own rates; an attribute that it lacks in either role is left out.
    std::vector<RetinueAttr> BaseAttributes() const;
    // FightValue includes what the support retinues add.
    std::vector<RetinueAttr> TotalRetinueAttr() const;

    std::string Name() const override;
    std::string Describe() const override;
    std::string DetailDescribe() const override { return Describe(); }
    config::Quality Quality() const override;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override { return Name(); }
    bool IsConfigured() const override { return Define() && AscendDefine() && RoleDefine(); }

protected:
    RetinueBase(int64_t uid, int32_t retinueID, int32_t ascendID);

private:
    friend class RetinueModel; // changes the ascend id of an owned retinue together with its counts

    std::vector<Affixes> UnlockedAffixes(std::optional<config::AffixesEffectType> scope) const;

    int32_t retinueID_;
    int32_t ascendID_;
};

} // namespace client
