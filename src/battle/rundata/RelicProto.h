// A relic that a player has in a run.
#pragma once

#include "base/math/FP.h"
#include "battle/rundata/SkillProto.h"
#include "config/enums/Attribute.h"
#include "config/enums/Correction.h"
#include "config/enums/Quality.h"

#include <string>

namespace battle {

struct RelicProto final : GProto {
    int32_t Level = 0;
    config::Attribute Attribute{};   // the randomly chosen attribute
    config::Correction Correction{}; // position of the parameter in the formula
    FP AttributeParam;

    const RelicDefine* Cfg() const { return cfg_; }
    // Also sets the relic's card.
    void SetCfg(const RelicDefine* cfg);
    const CardRelicDefine* CardCfg() const { return cardCfg_; }
    config::Quality Quality() const;
    int32_t CoreAffix() const;

    // Identifies the relic as a source of triggers and affixes. Relics that differ only in their attribute share an id.
    int32_t UniqueID() const;

private:
    const RelicDefine* cfg_ = nullptr;
    const CardRelicDefine* cardCfg_ = nullptr;
};
std::string ToText(const RelicProto& relic);

} // namespace battle
