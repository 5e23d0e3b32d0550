// A rest place, where players can also switch to another hero. A hero with the room's element brings a relic, and
// waiting heroes recover a little.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomRelayDefine;
}

namespace battle {

class RelayEvent final : public RogueEventBase {
public:
    static constexpr int32_t Rest = -1; // value for Select; all others are hero ids

    using RogueEventBase::RogueEventBase;
    Value OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const override;

private:
    struct RelayEventContext final : RogueEventContextBase {
        bool hasRelayed = false;
        int32_t oldHeroID = 0;
        int32_t newHeroID = 0;
    };

    Ref<RogueEventContextBase> CreateContext() const override { return Make<RelayEventContext>(); }
    Keeper OnInitEvent() override;
    void OnCreatedCommodities() override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;
    void OnFinished() override;

    void SelectHero(RelayEventContext& context, int32_t heroID);

    const RoomRelayDefine* define_ = nullptr;
};

} // namespace battle
