// A place to rest, or to hand over to another hero. One of the room's element brings a relic along, and whoever waits
// in the meantime recovers a little.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomRelayDefine;
}

namespace battle {

class RelayEvent final : public RogueEventBase {
public:
    static constexpr int32_t Rest = -1; // the selection; all others are heroes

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
