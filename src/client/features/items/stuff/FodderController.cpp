/*
 * Runs the player's stock of upgrade materials: it loads the server's counts, answers how much is
 * held, and books gains and costs. The counts live in FodderModel's entries, and the queries here
 * read them directly. Cost checks the amount and then goes through Add, so both directions share
 * the same clamping, tracking, log and events. The functions registered for the Fodder kind lead
 * general item code to the same methods.
 */
#include "client/features/items/stuff/FodderController.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/FodderModel.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/services/NamedSteps.h"
#include "config/records/EquipLvDataDefine.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"
#include "protocol/Types.h"

namespace client {

using config::ItemChangeReason;

CONTROLLER(FodderController)

STUFF_KIND(
    Fodder,
    .Store =
        [](StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs& args) {
            FodderController::Instance().Add(stuff.ID, stuff.Num, reason, args);
            return true;
        },
    .Count = [](int32_t id) { return FodderController::Instance().GetCount(id); },
    .IsEnough = [](int32_t id, int64_t num) { return FodderController::Instance().IsEnough(id, num); },
    .Spend = [](int32_t id, int32_t num, ItemChangeReason reason,
                const ItemChangeArgs& args) { FodderController::Instance().Cost(id, num, reason, args); })

NAMED_STEP_WITH(FodderController, InitByFodderData, protocol::InitGameInventoryDataS2C) {
    // A message without this part counts as an empty one, and the loop then changes nothing.
    FodderController::Instance().InitByFodderData(data.Stuff.OrEmpty().Fodder.OrEmpty());
}

void FodderController::OnModuleInitialize() {
    fodderModel_ = GetModel<FodderModel>();
}

void FodderController::InitByFodderData(const protocol::FodderData& fodderData) {
    // Each count replaces the one held instead of being added to it. Ids that the message doesn't
    // name keep their count.
    for (const auto& [id, count] : fodderData.Own) {
        // A negative count or an id without a table row is skipped, and the rest still loads.
        // GetFodderBy also creates the entry on first use.
        if (count >= 0 && GetFodderBy(id))
            fodderModel_->Set(id, count);
        else
            GAME_ERROR("Skipped the server's fodder {0} x{1}", id, count);
    }
}

Maybe<Fodder> FodderController::GetFodderBy(int32_t id) const {
    return fodderModel_->GetFodderByID(id);
}

int32_t FodderController::GetCount(int32_t id) const {
    const Maybe<Fodder> fodder = GetFodderBy(id);
    return fodder ? fodder->Num : 0;
}

bool FodderController::IsEnough(int32_t fodderId, int64_t num) const {
    const Maybe<Fodder> fodder = GetFodderBy(fodderId);
    // An id without a table row is never enough, not even for a cost of 0.
    return fodder && fodder->Num >= num;
}

std::vector<Ref<Fodder>> FodderController::GetFodders() const {
    return fodderModel_->AllFodders();
}

int32_t FodderController::GetFirstUpgradeCostFodderCount() const {
    // Takes the first level, in table order, that has a cost list, and only the first id in that
    // list. If no level costs a material, the result is 0.
    for (const config::EquipLvDataDefine& level : battle::ConfigData().EquipLvData)
        if (!level.UpgradeCostFodderID.empty()) return GetCount(level.UpgradeCostFodderID[0]);
    return 0;
}

void FodderController::Add(int32_t id, int32_t addition, ItemChangeReason reason, const ItemChangeArgs& args) {
    // A change of nothing leaves no tracking record, log line or event.
    if (addition == 0) return;
    const Ref<Fodder> fodder = GetFodderBy(id).Get();
    if (!fodder) {
        GAME_ERROR("Fodder表查询失败, ID: {0}", id);
        return;
    }
    // The sum is made in 64 bits so that it can't overflow before it is clamped. FodderModel::Add
    // repeats the same sum on the same old count, so the logged number is the one that gets
    // stored.
    const int32_t newNum = ClampItemCount(int64_t{fodder->Num} + addition);
    // The entry is live, so the old count must be captured before the model changes it. For a cost
    // of 3 out of 5, this records -3, 5 and 2.
    const ItemChange change{reason, JoinChangeArgs(args), config::GoodsType::Fodder, id, addition, fodder->Num, newNum};
    if (addition > 0)
        change.TrackGain();
    else
        change.TrackUse();
    GAME_LOG_T("FodderChange",
               addition > 0 ? "[AddFodder] reason: {0} attr1: {1} id: {2} num: {3} oldNum: {4} newNum: {5}"
                            : "[UseFodder] reason: {0} attr1: {1} id: {2} num: {3} oldNum: {4} newNum: {5}",
               reason, change.Note, id, addition, change.OldNum, newNum);
    // Stored before the events are fired, so listeners that read Num see the new count.
    fodderModel_->Add(id, addition);
    EventDispatcher::TriggerEvent(EventDef::CostStuff, fodder.Get());
    EventDispatcher::TriggerEvent(EventDef::OnFodderChanged, fodder.Get());
}

bool FodderController::Cost(int32_t fodderId, int32_t num, ItemChangeReason reason, const ItemChangeArgs& args) {
    // Without this check a cost of -5 would pass IsEnough and then add 5 units.
    if (num < 0) {
        GAME_ERROR("A cost is negative: fodder {0} x{1}", fodderId, num);
        return false;
    }
    if (!IsEnough(fodderId, num)) return false;
    // A cost of 0 gets here if the id has a row; Add then does nothing and the cost still counts
    // as paid.
    Add(fodderId, -num, reason, args);
    return true;
}

} // namespace client
