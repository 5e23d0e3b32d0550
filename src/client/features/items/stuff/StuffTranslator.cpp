/*
 * Converts server records to items in two stages: the FromMessage hook of the type gets the first
 * try, then the factory makes the item from type, id and count. Values from the message are
 * written last and override what either stage set. The list version keeps the order of the records
 * and leaves out those that give no item.
 */
#include "client/features/items/stuff/StuffTranslator.h"

#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "protocol/Types.h"

namespace client {

using config::GoodsType;

namespace {

// Decides just whether a missing record is worth a warning; the item is made from the tables
// either way.
bool ExpectsRecord(GoodsType type, bool isOrigin) {
    return type == GoodsType::Equip || type == GoodsType::Weapon || (type == GoodsType::Hero && !isOrigin);
}

bool IsRandomEquipPreview(const protocol::Stuff& stuff) {
    return static_cast<GoodsType>(stuff.Type) == GoodsType::Equip && !stuff.Equip &&
           stuff.Id < config::Global::Define()->EquipStaticBaseMinID;
}

} // namespace

Ref<StuffData> StuffTranslator::ToGamePlay(const protocol::Stuff& stuff, bool isOrigin) {
    const auto type = static_cast<GoodsType>(stuff.Type);
    if (stuff.Num < 0) {
        GAME_ERROR("An item has a negative count: {0} {1} x{2}", type, stuff.Id, stuff.Num);
        return nullptr;
    }
    const auto fromMessage = StuffKinds::Of(type).FromMessage;
    Ref<StuffData> item = fromMessage ? fromMessage(stuff) : nullptr;
    if (!item) {
        if (ExpectsRecord(type, isOrigin))
            GAME_WARNING("类型为{0}但是数据为空, ID: {1}, isOrigin: {2}", type, stuff.Id, isOrigin);
        item = StuffFactory::Generate(type, stuff.Id, stuff.Num);
    }
    // Tested after both stages, so an item from a message must be configured too.
    if (!item || !item->IsConfigured()) return nullptr;
    item->Num = stuff.Num;
    item->JackpotID = stuff.JackpotId;
    // The original is converted by the same rules, but as an origin, so a hero without a record
    // causes no warning there. It may come back null.
    if (stuff.Origin) item->OriginData = ToGamePlay(*stuff.Origin, true);
    return item;
}

StuffData::Stuffs StuffTranslator::ToGamePlay(const std::vector<protocol::Stuff>& stuffList, bool skipZeroNum) {
    StuffData::Stuffs items;
    items.reserve(stuffList.size());
    for (const protocol::Stuff& stuff : stuffList) {
        if (skipZeroNum && stuff.Num == 0) continue;
        Ref<StuffData> item = ToGamePlay(stuff);
        if (!item) continue;
        // A preview record with a count of 3 becomes three items of count 1, since equipment isn't
        // mergeable. Equipment with a record of its own stays one item.
        if (stuff.Num > 1 && IsRandomEquipPreview(stuff)) {
            const StuffData::Stuffs pieces = StuffFactory::CombineNew({}, *item);
            items.insert(items.end(), pieces.begin(), pieces.end());
        } else {
            items.push_back(std::move(item));
        }
    }
    return items;
}

} // namespace client
