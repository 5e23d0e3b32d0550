// The growth fund's page: rewards for character levels, in a free grade and two that are sold. A label groups the
// grades of one fund.
#pragma once

#include "client/ui/common/ComponentDecorator.h"

namespace client {

struct GrowthRewardRecord {
    int32_t GradeID = 0;
    int32_t ID = 0;
    bool IsClaimable = false; // unlocked and not yet received
    bool IsGradeActive = false;
};

struct GrowthRewardRow {
    enum class Place : int32_t { Middle, First, Last };

    int32_t Lv = 0;
    std::vector<GrowthRewardRecord> Records; // at most three are shown
    Place Order = Place::Middle;
};

class GrowthRewardItemDecorator : public ComponentDecorator {
public:
    void Refresh(int32_t label, const GrowthRewardRow& row);

private:
    void OnInitializeComponent() override {}
};

// The grades' buttons and the list of levels.
class GrowthRewardDecorator : public ComponentDecorator {
public:
    void Refresh(int32_t label, std::vector<GrowthRewardRow> rows);
    static void Purchase(int32_t commodityID);

private:
    void OnInitializeComponent() override {}
    void RefreshGrades(int32_t label);
};

class GrowthRewardComDecorator : public ComponentDecorator {
public:
    // `locate` scrolls to the row that RowToLocate names.
    void Refresh(int32_t label, bool locate);

    // The first row with a reward to claim, or else the last with one that waits for its grade to be bought.
    static std::optional<int32_t> RowToLocate(const std::vector<GrowthRewardRow>& rows);

private:
    void OnInitializeComponent() override {}
    void RefreshPrivilegeDesc(int32_t label);
};

} // namespace client
