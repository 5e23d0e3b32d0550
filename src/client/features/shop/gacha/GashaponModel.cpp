/*
 * Holds the pools and the draw history that the server reports, and the times at which the player
 * last looked at activity pools. Only these times are archived; pools and history are filled anew
 * from the server's data.
 */
#include "client/features/shop/gacha/GashaponModel.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

void GashaponModel::AddPool(int32_t id, const protocol::JackpotInfo& info) {
    // A pool that the config table doesn't know is left out.
    if (const auto define = battle::ConfigData().GetGashaponByID(id))
        GashaponPools[id] = Make<GashaponPool>(*define, info);
}

void GashaponModel::AddRecord(const protocol::GashaponRecord& record) {
    const auto most = static_cast<size_t>(std::max(0, config::Global::Define()->GashaponRecordNum));
    for (const protocol::Stuff& reward : record.Rewards) {
        const Ref<StuffData> stuff = StuffTranslator::ToGamePlay(reward);
        if (!stuff) {
            GAME_ERROR("抽卡记录怎么会有空的物品!");
            continue;
        }
        // Records may come in any order; equal times keep their order of arrival. Each reward
        // takes a place of its own, so a draw of ten uses up ten of the limit.
        const auto place = std::ranges::upper_bound(GachaHistoryList, record.Time, {}, &GashaponHistory::Time);
        GachaHistoryList.insert(place, {record.Id, stuff, record.Time});
        if (GachaHistoryList.size() > most) GachaHistoryList.pop_front();
    }
}

void GashaponModel::Reset() {
    GashaponPools.Clear();
    ActivityGashaponPools.Clear();
    GachaHistoryList.clear();
    UpPoolSelectedDictionary.clear();
}

void GashaponModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(UpPoolSelectedDictionary, "UpPoolSelectedDictionary", "PlayerData", ArchiveType::Player);
}

} // namespace client
