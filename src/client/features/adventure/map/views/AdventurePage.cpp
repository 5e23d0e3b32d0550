#include "client/features/adventure/map/views/AdventurePage.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/EngineLog.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/ChapterSelectorView.h"
#include "client/features/adventure/map/views/RegionCard.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/UIFeelConfig.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/UniversalUnlockDefine.h"
#include "framework/mvc/ModelEvent.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Adventure {

using namespace client;

COMPONENT(UI_ComChapter)
COMPONENT(UI_Main)

namespace {

// Once any chapter or difficulty after the first is open and has been announced; they needn't open in table order.
bool IsChapterSelectorOpen() {
    const NewFeatureUnlockController& shows = NewFeatureUnlockController::Instance();
    if (shows.PlayingFeatureUnlockShow() == UnlockFeature::Chapter_1_2) return false;
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto unlock = tables->GetUniversalUnlockByType(config::UniversalUnlockType::ChapterSelectorEntry);
    for (int32_t row = 1; row < tables->Chapter.Count(); row++) {
        if (unlock && unlock->ISShow && !shows.ChapterUnlockState().contains(row)) continue;
        const config::List<int32_t> regionIDs = tables->Chapter[row].RegionID;
        const auto region = regionIDs.empty() ? nullptr : RegionController::Instance().GetRegionData(regionIDs[0]);
        if (region && region->IsUnlocked()) return true;
    }
    return false;
}

[[nodiscard]] Subscription RaiseWhile(bool& flag) {
    return Subscription([&flag, before = std::exchange(flag, true)] { flag = before; });
}

} // namespace

void UI_ComChapter::Refresh() {
    const auto chapter = RegionController::Instance().SelectedChapterDifficulty();
    if (!chapter) return;
    m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(chapter->GetChapterDefine().UnlockIcon));
    UiToolkitExtension::RefreshValue(m_TxtChapterIndex, "chapter", chapter->ID);
    m_CtrlDifficultyLevel->SetSelectedIndex(chapter->DifficultyLevel == 2);
    OnClick().Set(Bind(this, [this] { ChapterSelectorView::Show(GetMiddlePos().y); }));
}

void UI_Main::Init() {
    m_CtrlGuideChapterSelector->OnChanged().Set(
        Bind(this, [this] { m_guideText2->m_t1->RecoverStateFromRestoreTargetState(); }));
    regionList_ = m_ComRegionList->m_regionList;
    regionList_->ScrollPane()->SetSensitivity(UIFeelConfig::HCustomScrollSensitive(),
                                              UIFeelConfig::VCustomScrollSensitive());
    regionList_->OnScroll().Set(Bind(this, [this] {
        OnRegionPageChanged();
        OnRegionPageScrolling();
    }));
    regionList_->OnScrollEnd().Set([] { GuideManager::Trigger(GuideOccasion::UIChanged); });
    m_previousBtn->OnClick().Set(Bind(this, [this] { TurnPage(-1); }));
    m_nextBtn->OnClick().Set(Bind(this, [this] { TurnPage(1); }));
    m_btnExplore->OnClick().Set(Bind<&UI_Main::OnExploreClicked>(this));
    m_BtnAfk->OnClick().Set([] { AfkMainView::ShowFromEntry(); });
    AnnounceController::Instance().ShowHeldBackMaintainPlan();
}

void UI_Main::UnInit() {
    for (int i = 0; regionList_ && i < regionList_->NumChildren(); i++) CardAt(i)->UnloadAllModel();
}

void UI_Main::OnShow() {
    RefreshRegionList();
    ResetGuideControllerState();
}

void UI_Main::OnModelChangedEvent(const framework::ModelEventArgs& args) {
    if (args.EventID == framework::ModelEvent::OnFodderChanged) RefreshAfkBtn();
}

void UI_Main::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::AfkUnlockStateChanged || cmd.Cmd == UICMD::AFKEventStateChange ||
        cmd.Cmd == UICMD::AfkRefreshProduction || cmd.Cmd == UICMD::AfkAdAccelerateReady)
        RefreshAfkBtn();
    else if (cmd.Cmd == UICMD::ScrollToRegion)
        ScrollRegion(cmd.Arg(UICMD::ScrollToRegion), cmd.Arg<1>(UICMD::ScrollToRegion));
    else if (cmd.Cmd == UICMD::RefreshRegionList)
        RefreshRegionList();
    else if (cmd.Cmd == UICMD::RefreshChapterSelectorBtn)
        RefreshChapterSelectorBtn();
    else if (cmd.Cmd == UICMD::PlayChapterSelectorBtnTransition)
        m_BtnChapterSelelctor->m_Unlock->Play();
    else if (cmd.Cmd == UICMD::UnlockedNewAdventureLevel)
        OnUnlockedNewAdventureLevel();
}

// --- the regions

Maybe<RegionData> UI_Main::CurRegionData() const {
    return currentPageIdx_ < std::ssize(regionDataList_) ? regionDataList_[currentPageIdx_].Get() : nullptr;
}

Maybe<UI_RegionInfo> UI_Main::CardAt(int index) const {
    return regionList_->GetChildAt(index)->As<UI_RegionInfo>();
}

int UI_Main::IndexOf(int32_t regionID) const {
    const auto found = std::ranges::find(regionDataList_, regionID, [](const auto& region) { return region->ID; });
    return found == regionDataList_.end() ? -1 : static_cast<int>(found - regionDataList_.begin());
}

// The cards stay in place, so their models are only reloaded when the chapter changes.
void UI_Main::RefreshRegionList() {
    if (isUpdating_) return;
    const Subscription updating = RaiseWhile(isUpdating_);
    regionDataList_ = RegionController::Instance().GetAllRegionData();
    const int count = static_cast<int>(regionDataList_.size());
    for (int i = count; i < regionList_->NumChildren(); i++) CardAt(i)->UnloadAllModel();
    while (regionList_->NumChildren() > count) regionList_->RemoveChildToPoolAt(count);
    for (int i = regionList_->NumChildren(); i < count; i++) regionList_->AddItemFromPool();
    for (int i = 0; i < count; i++) CardAt(i)->Init(regionDataList_[i].Get());

    const int selected = IndexOf(RegionController::Instance().SelectedRegionID());
    currentPageIdx_ = selected >= 0 ? selected : std::max(0, std::min(currentPageIdx_, count - 1));
    if (regionList_->ScrollPane()->CurrentPageX() != currentPageIdx_) regionList_->ScrollToView(currentPageIdx_);
    RefreshButton();
}

void UI_Main::ScrollRegion(int32_t regionID, bool isAnimated) {
    if (IndexOf(regionID) < 0) RefreshRegionList();
    if (IndexOf(regionID) < 0) EngineLog::Error(Format("找不到地区所在列表中的索引, regionId: {0}", regionID));
    const int index = std::max(0, IndexOf(regionID));
    if (regionList_->ScrollToView(index, isAnimated)) CardAt(index)->Refresh();
    RefreshButton();
}

void UI_Main::TurnPage(int step) {
    regionList_->ScrollToView(currentPageIdx_ + step, true);
}

void UI_Main::OnRegionPageChanged() {
    const int page = regionList_->ScrollPane()->CurrentPageX();
    if (isUpdating_ || page == currentPageIdx_ || page < 0 || page >= std::ssize(regionDataList_)) return;
    currentPageIdx_ = page;
    RefreshButton();
    CardAt(page)->Refresh();
    SelectShownRegion();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// In place of a locked region, the last unlocked one is selected. The page stays where the player turned it.
void UI_Main::SelectShownRegion() {
    RegionData* selected = CurRegionData();
    if (!selected->IsUnlocked())
        for (const auto& region : regionDataList_)
            if (region->IsUnlocked()) selected = region.Get();
    if (!selected->IsUnlocked()) return;
    const Subscription updating = RaiseWhile(isUpdating_);
    RegionController::Instance().SetSelectedRegionID(selected->ID);
}

// Turning the map dismisses the tutorial's hints.
void UI_Main::OnRegionPageScrolling() {
    for (const Maybe<Controller> hint : {m_ctrlUnlockChallenge, m_nextBtn->m_ctrlShowGuide})
        if (hint->SelectedIndex() == 1) hint->SetSelectedIndexSilently(0);
    for (const Maybe<Controller> hint : {m_ctrlGuideProgress, m_CtrlGuideLevelInfo})
        if (hint->SelectedIndex() == 1) hint->SetSelectedIndex(0);
}

void UI_Main::ResetGuideControllerState() {
    for (const auto& controller : Controllers())
        if (FGUIHelper::BelongsToGuide(controller->Name()) && controller->SelectedIndex() == 1)
            controller->SetSelectedIndex(0);
}

// --- the buttons

void UI_Main::RefreshButton() {
    RefreshPageBtn();
    RefreshAfkBtn();
    RefreshChapterSelectorBtn();
    m_BtnChapterSelelctor->Refresh();
}

void UI_Main::RefreshPageBtn() {
    const int count = static_cast<int>(regionDataList_.size());
    bool hasNewBefore = false;
    bool hasNewAfter = false;
    for (int i = 0; i < currentPageIdx_; i++) hasNewBefore |= regionDataList_[i]->HasNewLevel();
    for (int i = currentPageIdx_ + 1; i < count; i++) hasNewAfter |= regionDataList_[i]->HasUnlockedNotPassedLevel();
    m_ctrlIsFirst->SetSelectedIndex(currentPageIdx_ == 0);
    m_ctrlIsLast->SetSelectedIndex(currentPageIdx_ >= count - 1);
    m_previousBtn->m_CtrlShowNew->SetSelectedIndex(hasNewBefore);
    m_nextBtn->m_ctrlIsNew->SetSelectedIndex(!hasNewAfter); // page 0 has the mark
    m_btnExplore->m_CtrlNewLevel->SetSelectedIndex(CurRegionData() && CurRegionData()->HasNewLevel());
    const bool isLocked = !CurRegionData() || !CurRegionData()->IsUnlocked();
    m_ctrlIsLocked->SetSelectedIndex(isLocked);
    m_btnExplore->m_ctrlIsLocked->SetSelectedIndex(isLocked);
}

void UI_Main::RefreshAfkBtn() {
    const AfkController& idle = AfkController::Instance();
    m_CtrlAfkUnlock->SetSelectedIndex(idle.IsUnlocked());
    m_BtnAfk->m_ctrlStatus->SetSelectedIndex(idle.GetBtnAfkCtrlIndex());
}

void UI_Main::RefreshChapterSelectorBtn() {
    m_CtrlShowChapterSelector->SetSelectedIndex(IsChapterSelectorOpen());
}

// --- into a region

void UI_Main::OnUnlockedNewAdventureLevel() {
    const auto show = ShowSysManager::Instance().GetSys<AdventureLevelUnlockShow>();
    if (!show) return;
    for (const int32_t levelID : show->GetDiffData())
        if (std::ranges::count(newUnlockLevelID_, levelID) == 0) newUnlockLevelID_.push_back(levelID);
    for (int i = 0; i < regionList_->NumChildren(); i++) CardAt(i)->Refresh();
    RefreshButton();
}

void UI_Main::OnExploreClicked() {
    const Maybe<RegionData> region = CurRegionData();
    if (!region || region->AdventureLevelIDList().empty()) return;
    const auto first = AdventureController::Instance().GetLevelData(region->AdventureLevelIDList()[0]);
    if (LockGate::Of(first->LevelDefine()).TryPass()) ShowRegionMainView();
}

void UI_Main::ShowRegionMainView() {
    const Maybe<RegionData> region = CurRegionData();
    if (!region) return;
    std::vector<int32_t> newLevels = std::exchange(newUnlockLevelID_, {});
    std::erase_if(newLevels, [&](int32_t id) { return region->AdventureLevelIDList().IndexOf(id) < 0; });
    RegionController::Instance().SetSelectedRegionID(region->ID);
    RegionMainView::Show(region->ID, std::move(newLevels));
}

} // namespace platform::ui::Adventure
