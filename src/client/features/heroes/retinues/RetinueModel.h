// The retinues that the player owns, and their line-up.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/heroes/retinues/RetinueData.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <set>
#include <span>
#include <vector>

namespace protocol {
struct RetinueData;
}

namespace client {

class RetinueModel final : public BaseModel, public IExposable {
public:
    // Position 0 fights, the others support; null where there is none. Empty before the login.
    std::vector<Ref<RetinueData>> ActiveRetinue;

    // The number of support positions.
    static int32_t RetinueHelperNum();
    // Replaces the retinues and the line-up.
    void InitByData(const protocol::RetinueData& data);
    void Reset() override;

    const std::map<int64_t, Ref<RetinueData>>& UIDToRetinueData() const { return owned_; }
    Maybe<RetinueData> Find(int64_t uid) const;
    bool AddRetinue(RetinueData* retinueData, config::ItemChangeReason reason);
    // Doesn't touch the line-up.
    bool RemoveRetinue(int64_t uid, config::ItemChangeReason reason);
    void SetAscendID(int64_t uid, int32_t ascendID);

    const AscensionIndex& Index() const { return index_; }
    // No owned retinue of any type has a higher ascend id, nor the same with a lower unique id.
    bool IsFirstHighest(const RetinueBase& retinue) const;

    // The kinds whose "new" tag the player has seen, by table id. Kept on the device.
    const std::set<int64_t>& ShownNewRetinueID() const { return shownNewRetinueID_; }
    void AddShownNewRetinue(std::span<const int64_t> ids);
    void LoadShownNewRetinues();
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    void ClearOwned();
    void AddToIndexes(const RetinueData& retinue);
    void RemoveFromIndexes(const RetinueData& retinue);

    std::map<int64_t, Ref<RetinueData>> owned_;
    AscensionIndex index_;
    std::set<std::pair<int32_t, int64_t>> ranking_; // negated ascend id and unique id
    std::set<int64_t> shownNewRetinueID_;
};

} // namespace client
