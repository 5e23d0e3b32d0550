/*
 * Keeps two versions of each wish list: the edited one, which callers change through a reference,
 * and the confirmed one. Server data enters through Receive and ends in Confirm, which makes both
 * equal. RequestSetWishSlots sends the edited version, and the reply either replaces both with the
 * server's slots or brings the confirmed ones back. The lists can't be used before
 * OnModuleInitialize has set model_.
 */
#include "client/features/shop/wishes/WishController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/wishes/WishEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/WishDefine.h"

namespace client {

MODEL(WishModel)
CONTROLLER(WishController)

NAMED_STEP_WITH(WishController, RefreshWishData, protocol::InitGamePlayDataS2C) {
    WishController::Instance().RefreshWishData(data.Wish.OrEmpty().Data);
}

namespace {

size_t WishSlotCount(int32_t id) {
    const auto wish = battle::ConfigData().GetWishByID(id);
    // A negative number in the table becomes 0; cast directly, it would turn into a huge size.
    return wish ? static_cast<size_t>(std::max(0, wish->WishSlotNum)) : 0;
}

// An item that the tables don't know leaves its slot empty.
WishData ToWishSlot(const protocol::WishGoods& goods) {
    WishData slot{static_cast<config::GoodsType>(goods.Type), goods.Id, goods.LuckPoint};
    if (goods.Id != 0 && (slot.WeaponDefine() || slot.SkillStoneDefine())) return slot;
    if (goods.Id != 0) GAME_ERROR("Skipped the server's wish for {0} {1}", *slot.Type, goods.Id);
    // LuckPoint survives, since SetNull clears only the type and the ID.
    slot.SetNull();
    return slot;
}

} // namespace

WishController::WishController() : requests_(std::make_unique<Requests>()) {}
// Defined here, where Requests is a complete type, as unique_ptr needs for deleting it; the header
// only declares the class.
WishController::~WishController() = default;

void WishController::OnModuleInitialize() {
    model_ = GetModel<WishModel>();
}

void WishController::OnModuleUninitialize() {
    requests_->Cancel();
}

std::vector<WishData>& WishController::GetWishDataListByID(int32_t id) {
    if (!model_->WishDataDic.contains(id)) Confirm(id, {});
    return model_->WishDataDic[id].Edited;
}

bool WishController::HasRedDot(int32_t wishID) {
    return std::ranges::any_of(GetWishDataListByID(wishID), [](const WishData& slot) { return slot.Type || slot.ID; });
}

void WishController::Confirm(int32_t id, std::vector<WishData> slots) {
    // Pads and never cuts. With 3 slots in the table, 2 become 3 and 5 stay 5.
    slots.resize(std::max(slots.size(), WishSlotCount(id)));
    model_->WishDataDic[id] = {slots, slots};
}

void WishController::Receive(int32_t id, const std::vector<protocol::WishGoods>& goods) {
    if (goods.size() < WishSlotCount(id))
        GAME_ERROR("服务端传来的许愿数据与配置不匹配,配置为:{0}个,服务端传来的为:{1}个", WishSlotCount(id),
                   goods.size());
    std::vector<WishData> slots;
    for (const protocol::WishGoods& one : goods) slots.push_back(ToWishSlot(one));
    Confirm(id, std::move(slots));
}

void WishController::RefreshWishData(const OrderedMap<int32_t, protocol::Wish>& wishes) {
    // These ids are already in the map, so Confirm adds no entry while the loop walks over it.
    for (const auto& [id, slots] : model_->WishDataDic) Confirm(id, {}); // an open window may refer to the list
    for (const auto& [id, wish] : wishes) Receive(id, wish.Slots);
}

void WishController::RequestSetWishSlots(int32_t id, Action cb) {
    protocol::SetWishSlotsC2S request{.WishId = id};
    // An empty slot goes out as type 0 with ID 0, the ID that ToWishSlot reads as empty.
    for (const WishData& slot : GetWishDataListByID(id))
        request.Slots.push_back({.Type = static_cast<int32_t>(slot.Type.value_or(config::GoodsType{})),
                                 .Id = slot.ID.value_or(0),
                                 .LuckPoint = slot.LuckPoint});
    const auto receive = [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) {
            GAME_ERROR(reply.Code == protocol::Code::Success ? "设置许愿单返回值为空" : "设置许愿单错误,错误代码:{0}",
                       reply.Code);
            // Confirm takes the list by value, so it works on a copy while the entry is
            // overwritten.
            Confirm(id, model_->WishDataDic[id].Confirmed);
            SendCmd(UICMD::SetWishList);
            return;
        }
        // Edits made while the request was under way are replaced as well.
        Receive(reply->WishId, reply->Slots);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WishingSuccess);
        SendCmd(UICMD::SetWishList);
        if (cb) cb();
    };
    requests_->Ask<protocol::MessageID::SetWishSlots>(request, receive, {.timeoutSeconds = 0});
}

} // namespace client
