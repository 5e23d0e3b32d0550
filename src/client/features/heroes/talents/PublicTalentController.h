// The talent tree that all heroes share. Its nodes are activated through TalentController.
#pragma once

#include "client/features/heroes/talents/PublicTalentModel.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <span>
#include <vector>

namespace client {

enum class TalentSizeFilter : int32_t { All, Small, NotSmall };

class PublicTalentController final : public BaseController<PublicTalentController> {
public:
    void Init(std::span<const int32_t> activatedIDs) { model_->Init(activatedIDs); }
    // Null before the login.
    Maybe<client::TalentSetData> TalentSetData() const { return model_->TalentSetData; }
    const std::vector<PublicTalentLineData>& LineDataList() const { return model_->LineDataList; }

    int32_t GetActivatedNum(TalentSizeFilter filter) const;
    // Includes the test that the cost is held.
    bool HasAnyCanActive(TalentSizeFilter filter) const;
    std::vector<int32_t> GetAffixesIDFromTalent() const;

    // The price of resetting talents that cost `num` fodder in all.
    static int32_t GetResetTalentCostFodderNum(int32_t num);
    // The node and the activated talents that have no other activated prerequisite. For heroes' trees too.
    static std::vector<int32_t> GetResetNodeIDs(const TalentNodeData& root);
    static std::vector<int32_t> GetResetNodeIDs(const client::TalentSetData& set, int32_t nodeID);
    // The activated talents that cost fodder, and those that depend on them.
    static std::vector<int32_t> GetResetAllNodeIDs(const client::TalentSetData& set);
    // The talent at which the line through an empty cell begins.
    static Maybe<TalentNodeData> FindNotEmptyNode(const TalentNodeData& empty);

    // `nodeID` 0 is the whole tree. Returns the refund, or nullopt if the server refuses.
    Task<std::optional<StuffData::Stuffs>> RequestResetPublicTalent(StuffData::Stuffs paid,
                                                                    std::vector<int32_t> resetNodeIDs, int32_t nodeID);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void OnCharacterLvChanged(int32_t oldLv, int32_t oldExp, int32_t oldWorldLv, int32_t oldTopWorldLv);

    Ref<PublicTalentModel> model_ = Make<PublicTalentModel>();
    Subscription characterUpgrade_;
    Requests requests_;
};

} // namespace client
