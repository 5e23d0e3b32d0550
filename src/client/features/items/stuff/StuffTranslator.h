// Turns the server's item records into item values.
//
//   SettlementController::Instance().AddStuffs(StuffTranslator::ToGamePlay(reply->StuffList), reason);
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <vector>

namespace protocol {
struct Stuff;
}

namespace client::StuffTranslator {

// Logs and returns null for an unknown type or id, or a negative count. `isOrigin` marks the item that a converted
// reward stands for.
Ref<StuffData> ToGamePlay(const protocol::Stuff& stuff, bool isOrigin = false);
// Never contains null. Previews of random equipment come one for each piece.
StuffData::Stuffs ToGamePlay(const std::vector<protocol::Stuff>& stuffList, bool skipZeroNum = false);

} // namespace client::StuffTranslator
