// A skill stone that the player owns, or a copy of one.
#pragma once

#include "client/features/heroes/stones/SkillStoneBase.h"

#include <optional>

namespace config {
struct SkillStoneAffixesResetDefine;
}
namespace protocol {
struct SkillStone;
}

namespace client {

// One affix slot.
struct SkillStoneAffix {
    int32_t InitialID = 0; // 0: empty
    config::AffixesType AffixType{};
    int32_t ReplaceTemporaryInitialID = 0; // a re-rolled affix that awaits the player's choice

    bool HasInitialID() const { return InitialID != 0; }
    bool HasReplaceTemporaryInitialID() const {
        return ReplaceTemporaryInitialID != 0 && ReplaceTemporaryInitialID != InitialID;
    }
    std::string Desc() const;

    // Whether slots of this kind can be re-rolled, and at what price.
    Maybe<const config::SkillStoneAffixesResetDefine> AffixResetDefine() const;
    bool CanReset() const;
    int32_t ResetNeedNum() const;
    int32_t ResetNeedFodderID() const;
    int32_t ResetNeedSkillStoneAscendID() const;
};

class SkillStone final : public SkillStoneBase {
public:
    SkillStone(int64_t uid, int32_t stoneId, int32_t ascendID, int32_t enhanceLv, bool isLock,
               std::vector<SkillStoneAffix> affixes, int32_t morphLv);
    Ref<SkillStone> Copy() const;

    bool IsLock;
    bool IsNew() const;
    // With any owned stones, worn and locked ones included.
    bool CanAscend(bool useAscendFodder) const;

    Maybe<const SkillStoneAffix> GetAffixByType(config::AffixesType type) const;
    int32_t GetAffixInitialIDByType(config::AffixesType type) const override;
    // One id, or none if the slot is empty or closed.
    std::vector<int32_t> GetActiveAffixesByType(config::AffixesType type) const;
    // Those of its slots, then those of its morph.
    std::vector<int32_t> GetAllActiveAffixes() const;

    int32_t GetReplaceTemporaryInitialID(config::AffixesType type) const;
    // The kind of the slot whose re-roll awaits the player's choice, if any.
    std::optional<config::AffixesType> HasReplaceTemporaryInitialID() const;
    // Takes (true) or discards the re-rolled affix.
    void SetResetAffixState(bool reset);

    std::string ToString() const override;

private:
    std::vector<SkillStoneAffix> affixes_;
};

Ref<SkillStone> ToSkillStone(const protocol::SkillStone& stone);
// Stones that the tables don't know are skipped.
std::vector<Ref<SkillStone>> ToSkillStoneList(const std::vector<protocol::SkillStone>& stones);

} // namespace client
