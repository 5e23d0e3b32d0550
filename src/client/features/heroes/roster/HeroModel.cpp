/*
 * Builds the hero and skin records from the config tables and lays the server's lists over them,
 * so that what the player doesn't own has a record too. A full load clears both maps first. Later
 * changes to one hero go through SyncHero to Put, which swaps the whole record and carries over
 * what the old one knew. Server entries that match no record are logged and skipped.
 */
#include "client/features/heroes/roster/HeroModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/progress/character/AppChannels.h"
#include "config/DataTableManager.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(HeroModel)

void HeroModel::InitByHeroData(const protocol::HeroData& data) {
    Reset();
    FirstHeroId = data.FirstHero;
    for (const config::HeroDefine& row : config::DataTableManager::Instance().ConfigData()->Hero) {
        const auto owned = std::ranges::find(data.OwnList, row.ID, &protocol::Hero::Id);
        const Ref<HeroData> hero = owned != data.OwnList.end() ? Make<HeroData>(*owned) : Make<HeroData>(row.ID);
        if (hero->IsConfigured()) HeroDataList[row.ID] = hero;
    }
    // The loop above goes by table rows and never meets an owned hero without one, so these are
    // looked for separately.
    for (const protocol::Hero& hero : data.OwnList)
        if (!HeroDataList.Contains(hero.Id)) EngineLog::Error(Format("Skipped the unknown hero {0}", hero.Id));
    InitHeroSkin(data);
}

void HeroModel::InitHeroSkin(const protocol::HeroData& data) {
    // Records come first, counts second. A skin of another channel gets no record, so owning it
    // ends in the error branch below.
    for (const config::HeroSkinDefine& row : config::DataTableManager::Instance().ConfigData()->HeroSkin)
        if (IsShownInThisChannel(row.ShowChannels)) HeroSkinDic[row.ID] = Make<HeroSkin>(row.ID);
    for (const auto& [key, owned] : data.OwnSkin) {
        if (const Ref<HeroSkin> skin = HeroSkinDic.GetOr(owned.Id))
            skin->Num = owned.Num;
        else
            GAME_ERROR("服务器传了一个客户端没有的皮肤ID:{0},数量为:{1}", owned.Id, owned.Num);
    }
}

void HeroModel::SyncHero(const protocol::Hero& hero) {
    const auto record = Make<HeroData>(hero);
    if (!record->IsConfigured()) return EngineLog::Error(Format("Skipped the unknown hero {0}", hero.Id));
    Put(*record);
}

// The map keeps this very object, not a copy, so the old state has to be carried over before the
// entry is overwritten. For a hero not yet in the map the entry is null and nothing is carried
// over.
void HeroModel::Put(HeroData& hero) {
    Ref<HeroData>& entry = HeroDataList[hero.ID];
    if (entry && entry->ActiveState == HeroActiveState::Fight) hero.ActiveState = HeroActiveState::Fight;
    if (entry) hero.Dispatch(entry->AfkSlotID());
    entry = &hero;
}

void HeroModel::Reset() {
    HeroSkinDic.clear();
    HeroDataList.clear();
}

// Asks the table and not HeroSkinDic, so it needs no loaded model and can serve as the channel
// test of the skin item kind.
bool HeroModel::CheckHeroSkinValidInCurAppChannel(int32_t skinID) {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetHeroSkinByID(skinID);
    return row && IsShownInThisChannel(row->ShowChannels);
}

} // namespace client
