/*
 * Keeps the new marks in two ways: ids in two lists for fodder and gift packs, and a flag on the
 * object itself for weapons. Init fills the lists from the player's archive, and AddNew and
 * RemoveNew write them back when an id was really added or erased. Both loading and adding go
 * through AddID, which holds the rules for what may enter a list.
 */
#include "client/features/hall/bag/NewStuffManager.h"

#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "config/records/FodderDefine.h"

namespace client {

using config::GoodsType;

namespace {

// Ids by the number of their goods type.
using ArchivedMarks = OrderedMap<int32_t, std::optional<std::vector<int32_t>>>;
// Loading and saving share these two names. Marks saved under other names would no longer be
// found.
constexpr std::string_view MarksTable = "Knapsack";
constexpr std::string_view MarksLabel = "_newStuffGroups";

} // namespace

void NewStuffManager::Init() {
    // Without this, a second Init would mix the marks in memory with the archived ones.
    Clear();
    ArchivedMarks marks;
    Archive::LoadObject(marks, MarksTable, MarksLabel, ArchiveType::Player);
    // AddID filters the archive too: types without a list, repeated ids and fodder missing from
    // the config are dropped. A missing list reads as an empty one.
    for (const auto& [type, ids] : marks)
        for (const int32_t id : ids.value_or(std::vector<int32_t>())) AddID(static_cast<GoodsType>(type), id);
}

void NewStuffManager::Clear() {
    fodderIds_.clear();
    giftPackIds_.clear();
}

// Fodder marks are never shown, so they can wait for the archive's next flush.
void NewStuffManager::SaveArchive(GoodsType changed) const {
    // Writes the whole set whichever type changed. The Token and Weapon entries hold no ids, and
    // Init gets nothing from them.
    const ArchivedMarks marks{{static_cast<int32_t>(GoodsType::Fodder), fodderIds_},
                              {static_cast<int32_t>(GoodsType::GiftPack), giftPackIds_},
                              {static_cast<int32_t>(GoodsType::Token), std::vector<int32_t>()},
                              {static_cast<int32_t>(GoodsType::Weapon), std::nullopt}};
    Archive::SaveObject(marks, MarksTable, MarksLabel, ArchiveType::Player, changed == GoodsType::GiftPack);
}

std::vector<int32_t>* NewStuffManager::IdsOf(GoodsType type) {
    return type == GoodsType::Fodder ? &fodderIds_ : type == GoodsType::GiftPack ? &giftPackIds_ : nullptr;
}

bool NewStuffManager::AddID(GoodsType type, int32_t id) {
    std::vector<int32_t>* const ids = IdsOf(type);
    // False means that the lists haven't changed, and AddNew then skips the save.
    if (!ids || std::ranges::find(*ids, id) != ids->end()) return false;
    if (type == GoodsType::Fodder) {
        const auto row = battle::ConfigData().GetFodderByID(id);
        if (!row || row->BagType == config::BagType::Token) return false;
    }
    ids->push_back(id);
    return true;
}

void NewStuffManager::AddNew(StuffData& stuff) {
    // Tokens and weapons pass although they have no id list: a weapon gets its flag below, a token
    // only the log line.
    if (!IdsOf(stuff.Type) && stuff.Type != GoodsType::Token && stuff.Type != GoodsType::Weapon) return;
    GAME_LOG_T("背包", "添加物品:{0}", stuff.Format());
    if (auto* weapon = dynamic_cast<Weapon*>(&stuff)) weapon->SetIsNew(true);
    if (AddID(stuff.Type, stuff.ID)) SaveArchive(stuff.Type);
}

bool NewStuffManager::IsNew(const StuffData& stuff) const {
    if (const auto* weapon = dynamic_cast<const Weapon*>(&stuff)) return weapon->IsNew();
    return stuff.Type == GoodsType::GiftPack && std::ranges::find(giftPackIds_, stuff.ID) != giftPackIds_.end();
}

void NewStuffManager::RemoveNew(StuffData& stuff) {
    // The flag isn't cleared here; the request asks the server to do it.
    if (const auto* weapon = dynamic_cast<const Weapon*>(&stuff); weapon && weapon->IsNew())
        WeaponController::Instance().RequestUnsetWeaponStuffNewState({weapon->UID});
    // Saves only if the id was in the list, so looking at an item again writes nothing.
    if (std::vector<int32_t>* const ids = IdsOf(stuff.Type); ids && std::erase(*ids, stuff.ID) > 0)
        SaveArchive(stuff.Type);
}

} // namespace client
