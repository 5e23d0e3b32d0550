/*
 * Links a relic to its configuration and derives its id. SetCfg fetches the card once, and the
 * getters fall back to default values while no configuration is set.
 */
#include "battle/rundata/RelicProto.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "config/records/RelicDefine.h"

namespace battle {

void RelicProto::SetCfg(const RelicDefine* cfg) {
    cfg_ = cfg;
    cardCfg_ = cfg ? ConfigData().GetCardRelicByID(cfg->CardID) : nullptr;
    // The relic stays usable with its configuration, but CardCfg is null.
    if (cfg && !cardCfg_) GAME_ERROR("找不到对应的CardRelic，RelicID：{0}，CardRelicID：{1}", cfg->ID, cfg->CardID);
}

config::Quality RelicProto::Quality() const {
    return cfg_ ? cfg_->Quality : config::Quality{};
}

int32_t RelicProto::CoreAffix() const {
    return cfg_ ? cfg_->CoreAffix : 0;
}

int32_t RelicProto::UniqueID() const {
    int32_t hash = 17;
    // The order of the values is part of the id. Level 1 gives 17 * 31 + 1 = 528, and a
    // configuration id of 2 then gives 528 * 31 + 2 = 16370. The parameter goes in as two halves
    // so that all its 64 bits count.
    for (const int32_t one : {Level, cfg_ ? cfg_->ID : 0, static_cast<int32_t>(Correction),
                              static_cast<int32_t>(AttributeParam.raw >> 32), static_cast<int32_t>(AttributeParam.raw)})
        hash = hash * 31 + one; // wraps around
    return hash;
}

std::string ToText(const RelicProto& relic) {
    return Format("RelicProto UniqueID:{0} CfgID:{1}", relic.UniqueID(), relic.Cfg() ? relic.Cfg()->ID : 0);
}

} // namespace battle
