/*
 * Distributes buffs over rows of icons and keeps two records by kind: what the rows show and what
 * waits for a place. An added group goes to the first row that accepts it, or else waits. A row
 * may throw a kind out while it handles a change, which sends the whole group through AddBuffs
 * again. The rows read their counts from displayedBuffs_, so that record must change before a row
 * is called.
 */
#include "client/ui/battle/hud/BuffBar.h"

#include "base/Logger.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/config/BuffData.h"
#include "battle/config/DisplayConfig.h"
#include "client/ui/battle/hud/BuffLines.h"

#include <optional>

namespace client {

namespace {

std::optional<BuffIcon> IconOfBuff(const battle::IBuffInfo* buff) {
    if (!buff || !buff->display || buff->display->icon.empty()) return std::nullopt;
    return BuffIcon{buff->BuffConfig().id, buff->display->icon};
}

} // namespace

BuffBar::BuffBar() = default;
BuffBar::~BuffBar() = default;

void BuffBar::Init(const std::vector<ui::Component*>& buffBarList) {
    if (buffBarList.empty()) {
        GAME_LOG_T("BuffBar", "传入的buff bar list 为空");
        return;
    }
    // The first widget's row is asked last because it accepts any small group. Asked earlier, it
    // would take one more buff of a kind that is already stacked in another row and show it as a
    // separate icon.
    for (size_t i = 1; i < buffBarList.size(); i++)
        lines_.push_back(std::make_unique<OtherBuffLine>(*buffBarList[i], displayedBuffs_));
    lines_.push_back(std::make_unique<FirstBaseBuffLine>(*buffBarList[0], displayedBuffs_));
    for (const auto& line : lines_)
        line->OnDiscardBuff = [this](const BuffIcon& kind, int32_t num) { HandleDiscardBuff(kind, num); };
}

void BuffBar::CreateBuff(const battle::IBuffInfo* buff) {
    if (const auto kind = IconOfBuff(buff)) AddBuffs(*kind, 1);
}

void BuffBar::DestroyBuff(const battle::IBuffInfo* buff) {
    if (const auto kind = IconOfBuff(buff)) RemoveBuffs(*kind, 1);
}

void BuffBar::AddBuffs(const BuffIcon& kind, int32_t num) {
    if (num < 1) {
        GAME_LOG_T("BuffBar", "添加的buff小于1 或 buffinfo为空");
        return;
    }
    // A kind that already waits keeps waiting with its whole count. If 5 wait and 1 more were
    // shown directly, TryShow would drop the waiting 5 from the record.
    if (unDisplayBuffs_.ContainsBuff(kind.TypeId) || !TryShow(kind, num)) unDisplayBuffs_.AddBuff(kind, num);
}

bool BuffBar::TryShow(const BuffIcon& kind, int32_t num) {
    for (const auto& line : lines_) {
        if (!line->IsSatisfyAddCondition(kind, num)) continue;
        unDisplayBuffs_.RemoveType(kind.TypeId);
        displayedBuffs_.AddBuff(kind, num);
        line->AddBuffs(kind, num);
        return true;
    }
    return false;
}

void BuffBar::RemoveBuffs(const BuffIcon& kind, int32_t num) {
    if (num < 1) {
        GAME_LOG_T("BuffBar", "删除的buff小于1 或 buffinfo为空");
        return;
    }
    // Also where no row has an icon for it, because the pool was exhausted.
    displayedBuffs_.RemoveBuff(kind.TypeId, num);
    for (const auto& line : lines_) {
        if (!line->IsSatisfyRemoveCondition(kind, num)) continue;
        line->RemoveBuffs(kind, num);
        return AddBuffFromUnDisplayIcons();
    }
    unDisplayBuffs_.RemoveBuff(kind.TypeId, num);
}

// Shows at most one waiting kind.
void BuffBar::AddBuffFromUnDisplayIcons() {
    // A copy, because TryShow removes entries from the record during the loop.
    const std::vector<BuffInfoManager::Entry> waiting = unDisplayBuffs_.Entries();
    for (const auto& [kind, count] : waiting)
        if (TryShow(kind, count)) return;
}

void BuffBar::HandleDiscardBuff(const BuffIcon& kind, int32_t num) {
    GAME_LOG_T("BuffBar", "有buff抛出,抛出数量{0}", num);
    // The record is emptied first because TryShow adds the count again: a discarded group of 4
    // would otherwise count as 8.
    displayedBuffs_.RemoveType(kind.TypeId);
    AddBuffs(kind, num);
}

void BuffBar::Clear() {
    for (const auto& line : lines_) line->Clear();
    unDisplayBuffs_.Clear();
    displayedBuffs_.Clear();
}

} // namespace client
