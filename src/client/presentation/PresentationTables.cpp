#include "client/presentation/PresentationTables.h"

#include "client/presentation/EffectEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

// The core calls in the middle of a logic frame, which a broken file must not end.
template <class Table>
auto FindInTable(int32_t id) {
    const Table* table = nullptr;
    platform::Loop::Fence(Table::Scriptable.path, [&] { table = Table::Instance(); });
    return table ? table->Get(id) : nullptr;
}

} // namespace

const CurveConfig* CurveTable::Find(int32_t id) {
    return FindInTable<CurveTable>(id);
}

const FillShape* FillShapeTable::Find(int32_t id) {
    return FindInTable<FillShapeTable>(id);
}

void DarkConfig::Preview() const {
    framework::EventDispatcher::TriggerEvent(framework::EventDef::PlayScreenEffect, ScreenEffectType::Dark, id);
}

} // namespace client
