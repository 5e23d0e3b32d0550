/*
 * Stores the owned stones and announces changes to them. Add and ReplaceAll both store through
 * Put, which checks a stone but raises no event, so that a list is announced once and not per
 * stone.
 */
#include "client/features/heroes/stones/SkillStoneModel.h"

#include "base/Logger.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "framework/event/EventDispatcher.h"

namespace client {

MODEL(SkillStoneModel)

bool SkillStoneModel::Put(SkillStone* stone) {
    if (!stone || stone->UID == 0) {
        GAME_ERROR(stone ? "正在添加一个无UID实例化的技能石" : "正在添加一个NULL的技能石");
        return false;
    }
    if (!stone->IsConfigured()) return false;
    SkillStones.Put(*stone);
    return true;
}

bool SkillStoneModel::Add(SkillStone* stone) {
    if (!Put(stone)) return false;
    EventDispatcher::TriggerEvent(EventDef::SkillStoneAdded);
    return true;
}

void SkillStoneModel::Remove(int64_t uid) {
    SkillStones.Remove(uid);
    // Raised even if no stone had this unique id.
    EventDispatcher::TriggerEvent(EventDef::SkillStoneRemoved);
}

void SkillStoneModel::ReplaceAll(const std::vector<Ref<SkillStone>>& stones) {
    SkillStones.Clear();
    for (const Ref<SkillStone>& stone : stones) Put(stone);
    // A list that leaves the model empty raises nothing.
    if (SkillStones.Count() > 0) EventDispatcher::TriggerEvent(EventDef::SkillStoneAdded);
}

} // namespace client
