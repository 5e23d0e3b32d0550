/*
 * Connects an equipped relic's record with its hero: it lends the hero an affix and a property
 * effect, takes both back, and logs the relic's creation and release.
 */
#include "battle/creatures/Relic.h"

#include "battle/combat/AffixeTable.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/RelicDefine.h"

#include <algorithm>
#include <utility>

namespace battle {

namespace {

void Record(LogRecordType type, const RelicProto& relic, int32_t playerIndex) {
    GameCoreProcessRecorder::RecordAction(type, playerIndex, {relic.UniqueID(), relic.Cfg()->ID, relic.Level});
}

} // namespace

Relic::Relic(Ref<RelicProto> relicProto, int32_t playerIndex)
    : proto(std::move(relicProto)),
      // Both enumerations have the same order. The parameter is rounded to the precision of the tables.
      effect{proto->Attribute, static_cast<BuffPropertyFormulaPos>(proto->Correction), proto->AttributeParam.ToFloat()},
      playerIndex_(playerIndex) {
    Record(LogRecordType::GenRelic, *proto, playerIndex_);
}
// The class never calls this itself, so the owner must, or the log shows a relic that was
// generated but not destroyed.
void Relic::Release() {
    Record(LogRecordType::DesRelic, *proto, playerIndex_);
}

int32_t Relic::NameID() const {
    return proto->CardCfg() ? proto->CardCfg()->Name.ID : 0;
}

void Relic::AttachAffixes(AffixeTable& table, bool triggerPropertyChanged) {
    // A core affix of 0 means none. affixe_ then stays null and TriggerCount reports no limit.
    if (proto->CoreAffix() != 0)
        affixe_ =
            table.AttachAffixe(TriggerSourceType::Relic, proto->UniqueID(), proto->CoreAffix(), triggerPropertyChanged)
                .Get();
}
void Relic::DetachAffixes(AffixeTable& table) {
    // The exchange forgets the affix, so TriggerCount returns -1 afterwards.
    table.DetachAffixe(std::exchange(affixe_, nullptr));
}
int32_t Relic::TriggerCount() const {
    return affixe_ ? affixe_->GetTriggerCount() : -1;
}

void Relic::ApplyPropertyEffect(std::vector<PropertyEffect>& effects) {
    effects.push_back(effect);
}
void Relic::AnnulPropertyEffect(std::vector<PropertyEffect>& effects) {
    // Erases a single equal entry, because another relic may have added the same effect and must
    // keep its own.
    if (const auto found = std::ranges::find(effects, effect); found != effects.end()) effects.erase(found);
}

} // namespace battle
