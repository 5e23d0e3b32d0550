/*
 * Holds one entry per material id and creates it when it is first asked for. Add goes through Set,
 * so each write to a count here also notifies both the model's listeners and the global ones.
 */
#include "client/features/items/stuff/FodderModel.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/ItemChange.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"

namespace client {

MODEL(FodderModel)

std::vector<Ref<Fodder>> FodderModel::AllFodders() const {
    // Lists only the ids that have been asked for so far, including entries whose count is 0.
    std::vector<Ref<Fodder>> fodders;
    fodders.reserve(idToFodders_.size());
    for (const auto& [id, fodder] : idToFodders_) fodders.push_back(fodder);
    return fodders;
}

Maybe<Fodder> FodderModel::GetFodderByID(int32_t id) {
    if (const Ref<Fodder>* fodder = idToFodders_.Find(id)) return *fodder;
    // Checked before anything is made, so an unknown id gets null and leaves no entry behind.
    if (!battle::ConfigData().GetFodderByID(id)) return nullptr;
    return idToFodders_.Add(id, Make<Fodder>(id));
}

void FodderModel::Set(int32_t id, int32_t count) {
    const Maybe<Fodder> fodder = GetFodderByID(id);
    if (!fodder) return;
    // Changes the shared entry in place, so whoever holds it sees the new count. The events follow
    // the write, and they are sent even if the count stays the same.
    fodder->Num = count;
    SendEvent(ModelEvent::OnFodderChanged);
    EventDispatcher::TriggerEvent(EventDef::OnFodderChanged, fodder.Get());
}

void FodderModel::Add(int32_t id, int32_t amount) {
    // Widened to 64 bits so that the sum can't overflow before the clamp. Unknown ids are ignored.
    if (const Maybe<Fodder> fodder = GetFodderByID(id)) Set(id, ClampItemCount(int64_t{fodder->Num} + amount));
}

} // namespace client
