/*
 * Draws a growth fund as a table with levels as rows and up to three grades as columns.
 * GrowthRewardComDecorator is the entry: it writes the texts, builds the rows with FundRows, hands
 * them to GrowthRewardDecorator, and may then scroll to a reward worth claiming.
 * GrowthRewardDecorator fills the buy buttons and gives each row to a GrowthRewardItemDecorator.
 * Child names are built from the column index plus one, so the order of grades and records decides
 * which button or cell they land in.
 */
#include "client/features/shop/purchase/views/GrowthRewardDecorators.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/shop/growthfund/views/GrowthRewardItems.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/Privilege.h"
#include "config/records/GlobalDefine.h"
#include "config/records/GrowthRewardDefine.h"
#include "config/records/SubscriptionServiceDefine.h"

#include <algorithm>

namespace client {
namespace {

constexpr size_t GradesOfAFund = 3;

std::vector<int32_t> FundGradeIDs(int32_t label) {
    return GrowthRewardController::Instance().GetGradeIds(label);
}

// Null if the label has no such grade, or the grade no commodity.
Ref<Commodity> FundCommodity(int32_t label, size_t gradeIndex) {
    const std::vector<int32_t> grades = FundGradeIDs(label);
    return gradeIndex < grades.size() ? GrowthRewardController::Instance().GetCommodity(grades[gradeIndex]).Get()
                                      : nullptr;
}

// By ascending level.
std::vector<GrowthRewardRow> FundRows(int32_t label) {
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    std::vector<GrowthRewardRow> rows;
    for (const auto& [level, rewards] : funds.GetCharacterLvToRewards(label)) {
        GrowthRewardRow& row = rows.emplace_back(GrowthRewardRow{.Lv = level});
        for (const Ref<GrowthRewardData>& reward : rewards) {
            const int32_t grade = reward->Define.GradeID;
            // A fourth reward for the same level is logged and dropped, which keeps Records within
            // the cells of a row.
            if (row.Records.size() < GradesOfAFund)
                row.Records.push_back({grade, reward->Define.ID,
                                       reward->State() == GrowthRewardData::RewardState::Claimable,
                                       funds.IsActive(grade)});
            else
                GAME_ERROR("每个等级对应的成长奖励数量不应该超过3个, lv: {0}, gradeID: {1}, ID: {2}", level, grade,
                           reward->Define.ID);
        }
    }
    // Calling front or back on an empty vector is undefined, so a label without rewards leaves
    // here.
    if (rows.empty()) return rows;
    rows.front().Order = GrowthRewardRow::Place::First;
    // Written second, so a fund with a single row ends up as Last.
    rows.back().Order = GrowthRewardRow::Place::Last;
    return rows;
}

} // namespace

void GrowthRewardItemDecorator::Refresh(int32_t label, const GrowthRewardRow& row) {
    // Labels count from 1 and pages from 0, so label 2 selects page 1.
    SelectPage(GetController("CtrlLabel"), label - 1);
    UiToolkitExtension::Set(GetComponent<ui::TextField>("lv"), row.Lv);
    // Page 1 marks a level not reached yet: at character level 10, row 15 gets page 1 and row 10
    // page 0.
    SelectPage(GetController("CtrlLvState"), CharacterController::Instance().CharacterLv() < row.Lv);
    SelectPage(GetController("CtrlOder"), row.Order);
    SelectPage(GetController("CtrlType"), row.Records.size() < GradesOfAFund);
    for (size_t i = 0; i < std::min(row.Records.size(), GradesOfAFund); i++) {
        const GrowthRewardRecord& record = row.Records[i];
        // Fetches the reward again by its IDs, so the cell doesn't depend on the flags saved when
        // the row was built.
        if (const auto reward = GrowthRewardController::Instance().GetGrowthRewardData(record.GradeID, record.ID))
            GetComponent<ui::GrowthReward::UI_RewardItem>(Format("RewardItem{0}", i + 1))->Refresh(*reward);
    }
}

void GrowthRewardDecorator::Refresh(int32_t label, std::vector<GrowthRewardRow> rows) {
    SelectPage(GetController("CtrlLabel"), label - 1);
    RefreshGrades(label);
    FillVirtualList(GetComponent<ui::List>("List"), std::move(rows),
                    [label](ui::Element& item, const GrowthRewardRow& row) {
                        Create<GrowthRewardItemDecorator>(&item)->Refresh(label, row);
                    });
}

void GrowthRewardDecorator::RefreshGrades(int32_t label) {
    const std::vector<int32_t> grades = FundGradeIDs(label);
    SelectPage(GetController("CtrlType"), grades.size() < GradesOfAFund);
    for (size_t i = 0; i < std::min(grades.size(), GradesOfAFund); i++)
        GetComponent<ui::GrowthReward::UI_BtnBuy>(Format("BtnBuy{0}", i + 1))->Refresh(label, grades[i], &Purchase);
    // Starts at 1 because the first grade is the free one. A grade without a commodity counts as 0
    // and gets page 0.
    for (size_t i = 1; i < GradesOfAFund; i++) {
        const Ref<Commodity> commodity = FundCommodity(label, i);
        const float superValue = commodity ? commodity->SuperValuable() : 0;
        SelectPage(GetController(Format("CtrlShowSuperValue{0}", i)), superValue != 0);
        UiToolkitExtension::RefreshValue(GetComponent<ui::TextField>(Format("TxtSuperValue{0}", i)), "value",
                                         superValue);
    }
}

void GrowthRewardDecorator::Purchase(int32_t commodityID) {
    const auto commodity = ShopController::Instance().GetCommodity(commodityID);
    if (!commodity) return Tips::ShowTips(PurchaseFailedReason::CommodityNotExist);
    const PurchaseFailedReason reason =
        ShopController::Instance().Purchase(*commodity, 0, [](const StuffData::Stuffs& items) {
            RewardFlow::Show(items, [] {
                ShopController::Instance().SendCmd(UICMD::RefreshShop);
                ShopController::Instance().SendCmd(UICMD::RefreshHallViewEntryList);
            });
        });
    if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, commodity, 0);
}

void GrowthRewardComDecorator::Refresh(int32_t label, bool locate) {
    SelectPage(GetController("CtrlLabel"), label - 1);
    // Index 1 is the first grade that is sold; its commodity gives the page its name and
    // description.
    const Ref<Commodity> commodity = FundCommodity(label, 1);
    GetComponent<ui::TextField>("TxtName")->SetText(commodity ? commodity->Name() : "");
    GetComponent<ui::TextField>("TxtDesc")->SetText(commodity ? commodity->Desc() : "");
    RefreshPrivilegeDesc(label);

    const std::vector<GrowthRewardRow> rows = FundRows(label);
    const auto fund = Create<GrowthRewardDecorator>(GetComponent<ui::Component>("GrowthReward"));
    // Refresh takes the rows by value, so this copies them and RowToLocate can still read them.
    // Scrolling comes last because the list needs its rows first.
    fund->Refresh(label, rows);
    if (const auto row = RowToLocate(rows); row && locate)
        fund->GetComponent<ui::List>("List")->ScrollToMiddleView(*row);
}

std::optional<int32_t> GrowthRewardComDecorator::RowToLocate(const std::vector<GrowthRewardRow>& rows) {
    std::optional<int32_t> fallback;
    for (int32_t index = 0; const GrowthRewardRow& row : rows) {
        for (const GrowthRewardRecord& record : row.Records) {
            if (record.IsClaimable && record.IsGradeActive) return index;
            // Later rows overwrite the fallback, while an active claimable reward ends the search
            // at once. If rows 0 and 2 hold claimable rewards of inactive grades, the result is 2;
            // an active one in row 1 makes it 1. With nothing to claim it stays empty.
            if (record.IsClaimable) fallback = index;
        }
        index++;
    }
    return fallback;
}

void GrowthRewardComDecorator::RefreshPrivilegeDesc(int32_t label) {
    const auto text = TryGetComponent<ui::TextField>("TxtCharacterExpRate");
    if (!text) return;
    text->SetVisible(
        std::ranges::count(FundGradeIDs(label), config::Global::Define()->GrowthRewardMoreCharacterExpGradeID) > 0);
    const auto service =
        battle::ConfigData().GetSubscriptionServiceByID(config::Global::Define()->GrowthRewardSubscriptionID);
    float rate = 0;
    // The two arrays are paired by index, and the shorter one sets the bound. Without a service
    // the loop doesn't run and the rate stays 0. Two matching values of 0.25 and 0.5 add up to
    // 0.75, shown as 75.
    for (size_t i = 0; service && i < std::min(service->Privilege.size(), service->PrivilegeValue.size()); i++)
        if (service->Privilege[i] == config::Privilege::DailyQuestAddCharacterExpRate)
            rate += service->PrivilegeValue[i];
    UiToolkitExtension::Refresh(text, rate * 100);
}

} // namespace client
