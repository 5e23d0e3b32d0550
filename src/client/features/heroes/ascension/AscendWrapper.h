// What the ascension, reset and result screens ask of a weapon, a skill stone or a retinue, whichever it is.
//
//   const Ref<AscendWrapper> target = AscendWrapper::Of(*stuff);
//   if (target->CanAscend()) Show(*target->PreviewStuffData());
#pragma once

#include "base/Task.h"
#include "base/math/FP.h"
#include "client/Names.h"
#include "client/features/items/stuff/Ascension.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillStoneType.h"

#include <optional>
#include <string>
#include <vector>

namespace client {

class HeroData;

// The kinds that the ascension bag filters by. The skill-stone types are in their own order.
enum class AscendPart : int32_t { Weapon, Smash, Special, Amulet, Retinue };
BASE_ENUM(AscendPart, Weapon, Smash, Special, Amulet, Retinue)

// A row of an ascension table as the player sees it: "Epic", "+2".
struct AscendRank {
    config::Quality Quality{};
    int32_t Level = 0;

    // Both in the quality's colour. The level is empty at 0.
    std::string QualityText() const;
    std::string LevelText() const;
};

// "Rolling Pin ×2, Teddy": items of one name together.
std::string NamesOf(const StuffData::Stuffs& items);
// Whether the player is asked before it is used up: it is of more than rare quality by now, or was strengthened.
bool IsExpensiveMaterial(StuffData& stuff);
// The names of the expensive ones, for the question. Empty if the player needn't be asked.
std::string NamesOfExpensive(StuffData::Stuffs materials);

struct AscendPropertyChangeData {
    config::Attribute Attribute{};
    FP Value;             // of weapons and skill stones
    float FightValue = 0; // of retinues
    float SupportValue = 0;
};

class AscendWrapper : public Object {
public:
    using Stuffs = StuffData::Stuffs;
    using Properties = std::vector<AscendPropertyChangeData>;
    struct NewAffix {
        config::Quality Quality{};
        int32_t ID = 0; // 0: not known yet
    };

    // Logs and returns null for another kind of item.
    static Ref<AscendWrapper> Of(StuffData& stuff);
    static AscendPart PartOf(config::SkillStoneType type);

    const Ref<StuffData> Stuff;
    const AscendPart Part;

    // --- its step, and the price of the next

    virtual AscensionKey Key() const = 0;
    virtual AscensionNeeds Needs() const = 0;
    int32_t AscendID() const { return Key().AscendID; }
    // Default values for an unknown row.
    virtual AscendRank RankOf(int32_t ascendID) const = 0;
    virtual bool IsMaxAscend() const = 0;
    // With all that the player owns.
    virtual bool CanAscend() const = 0;
    virtual bool MeetAscendRequest(const StuffData* material) const = 0;
    virtual int32_t EnhanceLv() const { return 1; }
    virtual Maybe<HeroData> Owner() const { return nullptr; }
    // In use without an owner.
    virtual bool IsUsed() const { return false; }
    // The server uses up no locked items.
    virtual bool IsLocked() const { return false; }
    // Orders items that can ascend equally well.
    virtual int32_t CustomSortRule() const { return 0; }
    virtual std::string ThisTypeName() const = 0;
    virtual std::string NeedCostTypeName() const { return ThisTypeName(); }
    // Not that of its morph.
    virtual std::string OriginIcon() const = 0;

    // --- what the next step brings

    Ref<StuffData> PreviewStuffData() const { return CopyAt(AscendID() + 1, EnhanceLv()); }
    virtual Properties PropertiesAt(int32_t ascendID) const = 0;
    // The affixes that open on the way from one step to another.
    virtual std::vector<NewAffix> NewAffixesInfo(int32_t fromAscendID, int32_t toAscendID) const = 0;

    // --- resets

    virtual bool CanResetEnhanceLevel() const { return false; }
    virtual bool CanResetAscend() const = 0;
    // The first step of its quality.
    virtual int32_t MinResetAscendID() const = 0;
    virtual Ref<StuffData> CopyAt(int32_t ascendID, int32_t enhanceLv) const = 0;
    virtual Stuffs EnhanceRefund() const { return {}; }
    // The server's preview; nullopt if it refuses.
    virtual Task<std::optional<Stuffs>> RequestResetPreview() const = 0;
    // What comes back is shown in the reward window, and UICMD::OnActiveReturnMaterial closes the reset view.
    virtual void RequestResetEnhanceLevel() const {}
    virtual void RequestResetAscend() const = 0;
    // False if the server refuses, or if the kind has no morphs.
    virtual Task<bool> RequestResetMorph() const;

protected:
    AscendWrapper(StuffData& stuff, AscendPart part) : Stuff(&stuff), Part(part) {}
};

// Items in the order in which resets show them: those of the kind, those in use, its general material, the rest.
StuffData::Stuffs SortByCultivation(StuffData::Stuffs stuffs, config::GoodsType kind);

} // namespace client
