// An altar that exchanges relics and silver for other relics, once each time it is opened.
#pragma once

#include "battle/levels/events/RogueEventBase.h"

namespace config {
struct RoomRelicChangeDefine;
}

namespace battle {

class RelicChangeEvent final : public RogueEventBase {
public:
    enum class State : int32_t { Invalid, Prepare, Complete };

    using RogueEventBase::RogueEventBase;
    Value OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const override;
    void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const override;

private:
    struct RelicChangeEventContext final : RogueEventContextBase {
        std::vector<Ref<RelicProto>> relicPackage; // relics that the player can give
        std::vector<Ref<RelicProto>> forExchange;  // relics that the player gives
        State state = State::Invalid;
    };

    Ref<RogueEventContextBase> CreateContext() const override { return Make<RelicChangeEventContext>(); }
    Keeper OnInitEvent() override;
    void OnTriggerShop(int32_t playerIndex) override;
    void OnSetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args) override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;

    const RoomRelicChangeDefine* relicChangeDefine_ = nullptr;
};

} // namespace battle
