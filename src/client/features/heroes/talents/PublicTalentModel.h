// The talent tree that all heroes share, and the rows in which its view lays it out.
#pragma once

#include "client/features/heroes/talents/TalentSetData.h"
#include "framework/mvc/BaseModel.h"

#include <span>
#include <vector>

namespace client {

// A row of the view: a spacer, the announcement of an account level, or a row of nodes.
struct PublicTalentLineData {
    std::vector<Ref<TalentNodeData>> Nodes; // from left to right
    int32_t CharacterLv = 0;
    float LineScale = 1; // the length of a level row's line, in rows
    bool IsEmpty = false;

    bool IsLvLine() const { return CharacterLv != 0; }
    // Puts the node to the left of the others. Only for rows of nodes.
    void AddNodeData(TalentNodeData* node);
};

class PublicTalentModel final : public BaseModel {
public:
    Ref<client::TalentSetData> TalentSetData;       // null before Init
    std::vector<PublicTalentLineData> LineDataList; // from the top of the view down

    static int32_t TalentSetID();
    void Init(std::span<const int32_t> activatedIDs);
    void InitViewData();
    void Reset() override;
};

} // namespace client
