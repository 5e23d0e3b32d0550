/*
 * Shows how the player's prosperity adds up, in an overview window and two detail windows. The
 * overview reads the prosperity row of the config, gets each quantity from PublicRankHelper and
 * multiplies it by its weight. Its info buttons open the detail windows and hand them the points
 * already worked out, since those windows don't read the weights. Values are collected anew in
 * each OnShow, so a window shows the state at the time it opened.
 */
#include "client/features/adventure/ranks/views/ProsperityViews.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/adventure/ranks/views/RankDecorators.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/PublicRankDataDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(ProsperityDetailView)
VIEW(ArtifactRepairDetailForProsperityRankView)
VIEW(DpCollectDetailForProsperityRankView)

using config::WeightCoeffModel;

namespace {

// The label comes from the enum's text, so the overview and the detail windows name a quantity
// alike.
void ShowContent(ui::TextField* text, WeightCoeffModel model, int32_t value) {
    UiToolkitExtension::RefreshValues(
        text, {{"name", LocalizedStr(config::GameDefEnumExtension::Text(model))}, {"value", value}});
}

} // namespace

// --- the overview

void ProsperityDetailView::Show(int32_t rank, int32_t rankPercent) {
    UIManager::Instance().Show<ProsperityDetailView>(rank, rankPercent);
}

void ProsperityDetailView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_ProsperityDetailView>();
}

void ProsperityDetailView::OnShow() {
    struct Entry {
        WeightCoeffModel Model;
        int32_t Value;
        int32_t Points;
    };
    std::vector<Entry> entries;
    int32_t sum = 0;
    const auto define = battle::ConfigData().GetPublicRankDataByType(config::PublicRankType::KnighthoodProsperity);
    // This repeats the sum of GetLocalSelfProsperityValue but keeps each part for its row; a
    // change to the formula has to be made in both places. A value of 12 with a weight of 50 shows
    // as 600 points. Without a config row the list is empty and the sum 0.
    for (int32_t i = 0; define && i < define->WeightCoeffModel.Count(); i++) {
        const WeightCoeffModel model = define->WeightCoeffModel[i];
        const int32_t value = PublicRankHelper::GetWeightCoeffModelBaseValue(model);
        entries.push_back({model, value, value * define->WeightCoeffValue.Get(i)});
        sum += entries.back().Points;
    }
    using Row = ui::Ranking::UI_ComDetailForProsperityRank;
    // The entries are moved into the list, because a virtual list fills its rows again while
    // scrolling, after this method has returned.
    FillVirtualList<Row>(main_->m_ListDetails, std::move(entries), [](Row& row, const Entry& entry) {
        // The enum's number selects the page, so the pages of the control must follow the enum's
        // values.
        row.m_CtrlWeightModel->TrySetSelectedIndex(static_cast<int>(entry.Model));
        ShowContent(row.m_TxtContent, entry.Model, entry.Value);
        UiToolkitExtension::RefreshValue(row.m_TxtPoints, "value", entry.Points);
        // Only two quantities have a detail window; for the others the pointer is null and the
        // button is hidden.
        const auto open = entry.Model == WeightCoeffModel::DpFinishNumCoeff
                              ? &DpCollectDetailForProsperityRankView::Show
                          : entry.Model == WeightCoeffModel::ArtifactRepairSumLvCoeff
                              ? &ArtifactRepairDetailForProsperityRankView::Show
                              : nullptr;
        row.m_BtnInfo->SetVisible(open != nullptr);
        // Virtual lists reuse row objects, so the handler of the entry shown before has to go even
        // when no new one is set.
        row.m_BtnInfo->OnClick().Clear();
        if (open) row.m_BtnInfo->OnClick().Set([open, points = entry.Points] { open(points); });
    });
    UiToolkitExtension::RefreshValue(main_->m_TxtProsperitySumValue, "value", sum);
    // The parameters are in the order in which Show passed them: the rank, then the share.
    ComponentDecorator::Create<PublicRankPositionDecorator>(main_)->RfsRankPos(Param<int32_t>(0), Param<int32_t>(1));
}

// --- the workshops

void ArtifactRepairDetailForProsperityRankView::Show(int32_t points) {
    UIManager::Instance().Show<ArtifactRepairDetailForProsperityRankView>(points);
}

void ArtifactRepairDetailForProsperityRankView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_ArtifactRepairDetailView>();
}

void ArtifactRepairDetailForProsperityRankView::OnShow() {
    struct Project {
        std::string Name;
        int32_t Level;
    };
    constexpr auto Model = WeightCoeffModel::ArtifactRepairSumLvCoeff;
    // The total adds the levels of all projects, while the list below names only the unlocked
    // ones.
    ShowContent(main_->m_TxtContent, Model, PublicRankHelper::GetWeightCoeffModelBaseValue(Model));
    // The points come from the overview's row, already multiplied by the weight.
    UiToolkitExtension::RefreshValue(main_->m_TxtPoints, "value", Param<int32_t>(0));
    std::vector<Project> projects;
    for (const auto& project : AfkController::Instance().GetAfkProjects())
        if (project->IsUnlock()) projects.push_back({project->Name(), project->Level});
    using Row = ui::Ranking::UI_ComDetailOfArtifactRepair;
    FillVirtualList<Row>(main_->m_ListDetails, std::move(projects), [](Row& row, const Project& project) {
        UiToolkitExtension::Set(row.m_TxtContent, project.Name);
        UiToolkitExtension::RefreshValue(row.m_TxtPoints, "value", project.Level);
    });
}

// --- the quests

void DpCollectDetailForProsperityRankView::Show(int32_t points) {
    UIManager::Instance().Show<DpCollectDetailForProsperityRankView>(points);
}

void DpCollectDetailForProsperityRankView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_DpCollectDetailView>();
}

void DpCollectDetailForProsperityRankView::OnShow() {
    constexpr auto Model = WeightCoeffModel::DpFinishNumCoeff;
    ShowContent(main_->m_TxtContent, Model, PublicRankHelper::GetWeightCoeffModelBaseValue(Model));
    UiToolkitExtension::RefreshValue(main_->m_TxtPoints, "value", Param<int32_t>(0));

    struct Entry {
        // Borrowed from the Ref that the loop below goes through; the entry doesn't keep the
        // region alive.
        const RegionData* Region;
        int32_t Collected;
    };
    std::vector<Entry> entries;
    for (const Ref<RegionData>& region : RegionController::Instance().GetAllRegionData()) {
        int32_t collected = 0;
        for (const int32_t levelID : region->AdventureLevelIDList())
            collected += AdventureController::Instance().GetLevelDpCollection(levelID).Collected;
        // Locked regions and regions with nothing collected get no row. The total above isn't
        // filtered this way: it is summed over the regions of the config.
        if (region->IsUnlocked() && collected > 0) entries.push_back({region.Get(), collected});
    }
    using Row = ui::Ranking::UI_ComDetailOfDpCollect;
    FillList<Row>(main_->m_ListDetails, entries, [](Row& row, const Entry& entry) {
        UiToolkitExtension::RefreshValues(row.m_TxtContent,
                                          {{"index", entry.Region->RegionIndex}, {"name", entry.Region->Name()}});
        UiToolkitExtension::RefreshValue(row.m_TxtPoints, "value", entry.Collected);
    });
}

} // namespace client
