/*
 * Keeps the count of each gift pack and has the server open them. The data at login replaces all
 * counts, and packs of the Normal open type are then opened at once without a reward window. A
 * successful reply hands the contents to SettlementController and takes the opened packs away; a
 * failed one changes nothing.
 */
#include "client/features/items/stuff/GiftPackController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/KnapsackEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/services/NamedSteps.h"

#include <algorithm>

namespace client {

CONTROLLER(GiftPackController)
MODEL(GiftPackModel)

NAMED_STEP_WITH(GiftPackController, InitByGiftPackData, protocol::InitGameCommercialDataS2C) {
    // Data without gift packs counts as an empty list, so the old counts are still cleared.
    GiftPackController::Instance().InitByGiftPackData(data.GiftPack.OrEmpty());
}

Maybe<GiftPack> GiftPackModel::GetGiftPack(int32_t id) {
    if (const Ref<GiftPack>* pack = giftPacks_.Find(id)) return *pack;
    // Checked before anything is added, so an unknown id leaves no entry behind.
    if (!battle::ConfigData().GetGiftPackBasicsByID(id)) return nullptr;
    return giftPacks_.Add(id, Make<GiftPack>(id, 0));
}

void GiftPackModel::Add(int32_t id, int32_t num) {
    // The sum is made in 64 bits and then limited at both ends: 3 held and -5 added gives 0, and
    // adding 1 to 2147483647 leaves it as it is.
    if (const auto pack = GetGiftPack(id)) pack->Num = std::max(0, ClampItemCount(int64_t{pack->Num} + num));
}

std::vector<Ref<GiftPack>> GiftPackModel::GetAllGiftPacks() const {
    std::vector<Ref<GiftPack>> held;
    // Looking up a pack or using up the last one leaves an entry with 0 in the map, which is
    // skipped here.
    for (const auto& [id, pack] : giftPacks_)
        if (pack->Num > 0) held.push_back(pack);
    return held;
}

void GiftPackController::InitByGiftPackData(const protocol::GiftPackData& data) {
    model_->Reset();
    for (const auto& [id, num] : data.GiftPack) {
        if (num <= 0) {
            GAME_WARNING("添加非法数量的礼包, id: {0}, num: {1}", id, num);
            continue;
        }
        // Counted before the request, because the reply removes the same number again.
        model_->Add(id, num);
        const auto pack = model_->GetGiftPack(id);
        if (!pack || pack->OpenType() != config::OpenGiftPackType::Normal) continue;
        GAME_LOG_T("礼包", "背包中存在默认打开的礼包, id: {0}, num: {1} 请求服务器打开获得内容", id, num);
        RequestUseGiftPack(id, num, {}, {}, false);
    }
}

int32_t GiftPackController::GetCountBy(int32_t id) const {
    const auto pack = GetGiftPack(id);
    return pack ? pack->Num : 0;
}

void GiftPackController::Remove(int32_t id, int32_t num) {
    model_->Add(id, -num);
    SendCmd(UICMD::RefreshKnapsack);
}

void GiftPackController::RequestUseGiftPack(int32_t id, int32_t num, const std::vector<int32_t>& picks, Action callback,
                                            bool showRewards) {
    protocol::UseGiftPackC2S request{.GiftId = id, .GiftNum = num};
    // A pick is sent with its position: {0, 2} becomes index 0 with 0 and index 1 with 2.
    for (int32_t index = 0; const int32_t picked : picks) request.Pick.push_back({.Index = index++, .Num = picked});
    // Captures copies, as the reply comes after this call has returned. OnModuleUninitialize
    // cancels the requests, whose handlers use `this`.
    const auto receive = [=, this](const auto& reply) {
        if (!reply) {
            // A duplicate request ends quietly, without an error in the log.
            if (!reply.IsDuplicate)
                GAME_ERROR("请求使用礼包失败, code: {0} msg is NULL? {1}", reply.Code, !reply.Get());
            return;
        }
        const StuffData::Stuffs contents = StuffTranslator::ToGamePlay(reply->StuffList);
        SettlementController::Instance().AddStuffs(contents, config::ItemChangeReason::Other);
        // Comes after the contents are handed over, so that the knapsack refresh it sends follows
        // both changes.
        Remove(id, num);
        if (showRewards)
            RewardFlow::Show(contents, callback);
        else if (callback)
            callback();
    };
    requests_.Ask<protocol::MessageID::UseGiftPack>(request, receive);
}

} // namespace client
