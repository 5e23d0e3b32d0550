/*
 * Builds retinue items from server messages, from base table rows and from other items, and
 * registers these ways for the retinue kind. Owned retinues carry the server's unique id, while
 * previews share a fixed one and take their values from a row.
 */
#include "client/features/heroes/retinues/RetinueData.h"

#include "client/features/items/stuff/StuffKinds.h"
#include "config/DataTableManager.h"
#include "config/records/RetinueBaseDefine.h"
#include "protocol/Types.h"

namespace client {

namespace {

// Shared by all previews, so a unique id can't tell two previews apart.
constexpr int64_t PreviewRetinueUID = -1;

const config::RetinueBaseDefine* RetinueBaseRow(int32_t id) {
    return config::DataTableManager::Instance().ConfigData()->GetRetinueBaseByID(id);
}

Ref<StuffData> RetinueFromMessage(const protocol::Stuff& stuff) {
    return stuff.Retinue ? Make<RetinueData>(*stuff.Retinue) : nullptr;
}

// A copied preview keeps its row and step, a copied owned retinue its unique id. Any other item
// gives null.
Ref<StuffData> CopyRetinue(const StuffData& origin) {
    if (const auto* preview = dynamic_cast<const RetinuePreviewData*>(&origin))
        return Make<RetinuePreviewData>(preview->RetinueBaseID, preview->AscendID());
    const auto* owned = dynamic_cast<const RetinueData*>(&origin);
    return owned ? Make<RetinueData>(owned->UID, owned->RetinueID(), owned->AscendID()) : nullptr;
}

} // namespace

STUFF_KIND(Retinue, .Make = &MakeStuff<RetinuePreviewData>, .FromMessage = &RetinueFromMessage, .Copy = &CopyRetinue)

RetinueData::RetinueData(const protocol::Retinue& retinue) : RetinueBase(retinue.Uid, retinue.Id, retinue.AscendLv) {}

RetinuePreviewData::RetinuePreviewData(int32_t retinueBaseID, std::optional<int32_t> ascendID)
    : RetinuePreviewData(retinueBaseID, RetinueBaseRow(retinueBaseID), ascendID) {}

// Takes the row already looked up, so both values come from one search. For a row at step 3, no
// `ascendID` gives 3 but an explicit 0 stays 0. Without a row, the missing values become 0.
RetinuePreviewData::RetinuePreviewData(int32_t retinueBaseID, const config::RetinueBaseDefine* row,
                                       std::optional<int32_t> ascendID)
    : RetinueBase(PreviewRetinueUID, row ? row->RetinueID : 0, ascendID.value_or(row ? row->AscendID : 0)),
      RetinueBaseID(retinueBaseID) {}

Maybe<const config::RetinueBaseDefine> RetinuePreviewData::BaseDefine() const {
    return RetinueBaseRow(RetinueBaseID);
}

} // namespace client
