// A relic that a player carries in a run.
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
    config::Attribute Attribute{};   // the one that it was rolled with
    config::Correction Correction{}; // where the parameter enters the formula
    FP AttributeParam;

    const RelicDefine* Cfg() const { return cfg_; }
    // Also finds the card that the relic belongs to.
    void SetCfg(const RelicDefine* cfg);
    const CardRelicDefine* CardCfg() const { return cardCfg_; }
    config::Quality Quality() const;
    int32_t CoreAffix() const;

    // Names the relic where triggers and affixes keep their source. Relics alike in all but the attribute share it.
    int32_t UniqueID() const;

private:
    const RelicDefine* cfg_ = nullptr;
    const CardRelicDefine* cardCfg_ = nullptr;
};
std::string ToText(const RelicProto& relic);

} // namespace battle
