// Activates talents of any tree, and resets those of heroes.
#pragma once

#include "base/Delegate.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <vector>

namespace client {

class TalentNodeData;
class TalentSetData;

class TalentController final : public BaseController<TalentController> {
public:
    // `heroID` is 0 for the shared tree. The caller checks the cost; the callback runs on success only.
    void RequestActivateTalent(TalentSetData* talentSetData, int32_t nodeID, protocol::TalentType type, int32_t heroID,
                               Action activateTalentCall = {});
    // Resets the nodes that PublicTalentController::GetResetNodeIDs named; `nodeID` 0 is the whole tree. Returns the
    // refund, or nullopt if the server refuses.
    Task<std::optional<StuffData::Stuffs>> RequestResetTalent(int32_t heroID, StuffData::Stuffs paid,
                                                              std::vector<int32_t> resetNodeIDs, int32_t nodeID);
    // Grants the items and shows them.
    void ReceiveReward(int32_t questID, const StuffData::Stuffs& stuffs);

    // True if the first of the nodes that is activated or empty leads back to an activated talent.
    static bool FindActivatedPreNode(const std::vector<TalentNodeData*>& preTalentNodeList);
    // The affixes that the talents of the other heroes give to every hero.
    static std::vector<int32_t> GetAllHeroAffectTalentAffixExcludeHeroID(int32_t excludeHeroID);

    // Counts for the log how often talents are looked at during one visit of the talent screen.
    void TrackEnterTalentUI(int32_t /*activeTalentNum*/) {}
    void AddViewTalentInfoCount();
    void TrackLeaveTalentUI(int32_t /*activeTalentNum*/) { viewTalentInfoCount_ = 0; }

private:
    void OnModuleUninitialize() override;
    void ReceiveActivateTalent(TalentSetData& talentSetData, int32_t nodeID, const Action& activateTalentCall);

    int32_t viewTalentInfoCount_ = 0;
    Requests requests_;
};

} // namespace client
