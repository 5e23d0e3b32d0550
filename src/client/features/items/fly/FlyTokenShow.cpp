#include "client/features/items/fly/FlyTokenShow.h"

#include "base/Logger.h"
#include "client/features/items/fly/FlyShowData.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/tokens/TokenController.h"

namespace client {

void FlyTokenShow::AddData(config::GoodsType type, int32_t id, int32_t amount) {
    int32_t& toFly = Data[{type, id}];
    toFly = ClampItemCount(int64_t{toFly} + amount);
    OriginData[{type, id}] = TokenController::Instance().GetToken(static_cast<config::Token>(id)) - amount;
}

bool FlyTokenShow::TryGetOriginNum(config::GoodsType type, int32_t id, int32_t& num) const {
    const auto found = OriginData.find({type, id});
    num = found == OriginData.end() ? 0 : found->second;
    return found != OriginData.end();
}

void FlyTokenShow::Run() {
    BaseShowSys::Run();
    for (const auto& [item, amount] : Data) {
        const auto flight = Make<FlyExpEffectShowData>();
        std::tie(flight->Type, flight->ID) = item;
        flight->Num = amount;
        ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(flight));
    }
}

void FlyTokenShow::ApplyData() {
    GAME_ERROR("未实现");
}

} // namespace client
