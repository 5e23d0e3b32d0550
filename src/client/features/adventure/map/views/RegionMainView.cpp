/*
 * Runs the window of one region: its model, its levels at a chosen difficulty, the stars collected
 * there and their reward boxes. Show first syncs the star quests and claims the finished ones, and
 * ShowImp then opens the window. OnShow and ChooseDifficulty both go through RefreshDifficulty,
 * which rebuilds what depends on curDifficultType_. newUnlockLevelsID_ marks levels that are drawn
 * locked until their unlocking is played. While m_CtrlShowMask isn't at page 0, closing is
 * refused.
 */
#include "client/features/adventure/map/views/RegionMainView.h"

#include "base/EngineLog.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/LevelItems.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/adventure/ranks/RankEvents.h"
#include "client/features/adventure/ranks/views/PublicRankView.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/popups/ItemListPopups.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/ShowSteps.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/RegionDifficultyDefine.h"
#include "config/records/UIJumpWnd.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>
#include <memory>

namespace client {

VIEW(RegionMainView)

namespace {

// A count and not a flag, because a second Show can start before the first is answered.
int openings = 0; // maps that wait for the server

using config::DifficultyType;
using config::QuestState;
using StarBox = ui::Level::UI_BtnRegionDifficultyReward;

// Null if the region has no row for this difficulty.
Maybe<const config::RegionDifficultyDefine> StarRewardsOf(int32_t regionID, DifficultyType type) {
    return config::DataTableManager::Instance().ConfigData()->GetRegionDifficulty1(regionID, type);
}

int PageOfDifficulty(DifficultyType type) {
    return static_cast<int>(type) - 1;
}

// Only what the server has paid is queued for the reward view.
void QueueStarReward(const config::RegionDifficultyDefine& row, int32_t questID, const StuffData::Stuffs& items) {
    const auto define = QuestController::Instance().GetQuestData(questID)->QuestCfg();
    // Idx is the quest's place in the row and picks its effect: the third quest has Idx 2 and
    // takes effect[2], or none if the row lists just two effects.
    RewardViewData entry{.Idx = row.DifficultyQuest.IndexOf(questID), .QuestId = questID, .Rewards = items};
    if (entry.Idx < row.effect.Count()) entry.EffectName = std::string_view(row.effect[entry.Idx]);
    if (define) entry.StarNum = define->CompleteQuestCondition;
    AdventureController::Instance().RewardViewDataQueue.push_back(std::move(entry));
}

} // namespace

RegionMainView::RegionMainView() = default;
RegionMainView::~RegionMainView() = default;

// --- opening and closing

void RegionMainView::Show(int32_t regionID, LevelIDs newUnlockLevelID) {
    AdventureController& adventure = AdventureController::Instance();
    // A level with progress has been played before, so it is not presented as new.
    std::erase_if(newUnlockLevelID, [&](int32_t id) { return adventure.GetLevelData(id)->GetForemostProgress() > 0; });
    // A map already on screen keeps its queued rewards.
    if (!UIManager::Instance().IsShowing<RegionMainView>()) adventure.ResetRewardViewData();
    const DifficultyType type = RegionController::Instance().GetRegionDifficultyType(regionID);
    // Shared by the copies of open, so the count falls once, either when the map has opened or
    // when the last copy is dropped without a call.
    const auto opening = std::make_shared<Subscription>([] { openings--; });
    openings++;
    const Action open = [regionID, newUnlockLevelID, opening] {
        // Shown before the count falls, so IsOpening has no gap between waiting and showing.
        ShowImp(regionID, newUnlockLevelID);
        opening->Cancel();
    };
    // Each way through this ends in open, so a refused claim can't keep the map shut.
    const auto claim = [regionID, type, open](const QuestController::IDs& questIDs) {
        QuestController& quests = QuestController::Instance();
        QuestController::IDs complete = questIDs;
        std::erase_if(complete, [&](int32_t id) { return quests.GetQuestState(id) != QuestState::Complete; });
        if (complete.empty()) return open();
        const auto onRewarded = [regionID, type, open](int32_t questID, const StuffData::Stuffs& items) {
            QueueStarReward(*StarRewardsOf(regionID, type), questID, items);
            open();
        };
        quests.RequestRewardQuest(complete, onRewarded, [open] {
            RefusalTips::LeaveOut();
            open();
        });
    };
    QuestController::Instance().RequestSyncRegionDifficultyQuest(regionID, type, claim, open);
}

bool RegionMainView::IsOpening() {
    return openings > 0;
}

int32_t RegionMainView::ShownRegionID() {
    const auto view = UIManager::Instance().GetUI<RegionMainView>();
    // A hidden view can still exist with the region of its last showing, so IsShowing is asked as
    // well. 0 stands for no region.
    return view && UIManager::Instance().IsShowing<RegionMainView>() && view->regionData_ ? view->regionData_->ID : 0;
}

void RegionMainView::ShowImp(int32_t regionID, const LevelIDs& newUnlockLevelID) {
    if (RegionController::Instance().GetRegionData(regionID))
        UIManager::Instance().Show<RegionMainView>(regionID, newUnlockLevelID);
    // Outside the check above, so the transition is also ended for an unknown region.
    if (TransitionView::Exit()) TransitionView::Close();
}

void RegionMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_RegionMain>();
    // Kept from the layout, because RefreshDpCollectionInType moves the list and needs the way
    // back.
    levelsTop_ = main_->m_ListLevelItems->Y();
    main_->m_BtnClose->OnClick().Set(Bind<&RegionMainView::CloseSelf>(this));
    main_->m_BtnRankEntry->OnClick().Set([] { PublicRankView::Show(config::PublicRankType::LevelProgress); });
    main_->m_ListRegionDiffReward->OnClickItem().Set(Bind<&RegionMainView::OnStarBoxClicked>(this));
    main_->m_ListLevelItems->OnClickItem().Set(Bind<&RegionMainView::OnLevelItemClicked>(this));
    main_->m_ListLevelItems->OnScroll().Set(Bind<&RegionMainView::PlaceGuidePointer>(this));
    // The rows play their entrance along with the window's, from its Start hook, if there are new
    // levels to present.
    main_->m_in->SetHook("Start", Bind(this, [this] {
                             if (newUnlockLevelsID_.empty()) return;
                             for (const auto& item : LevelItems()) item->m_in->Play();
                         }));
    // The tutorial stays out of the way until the last run's gains are shown.
    for (const auto& controller : pane.Controllers())
        if (controller->Name().find("Guide") != std::string::npos)
            controller->OnChanged().Set(Bind(this, [this, guide = controller.Get()] {
                if (main_->m_CtrlShowMask->SelectedIndex() != 0) guide->SetSelectedIndex(0);
            }));
    // Set after the loop, so it replaces the general handler if this controller matched there.
    main_->m_CtrlGuideNewLevel->OnChanged().Set(Bind<&RegionMainView::OnGuideNewLevelChanged>(this));
}

void RegionMainView::OnUnbind() {
    model_.Clear();
}

void RegionMainView::OnShow() {
    RegionController& regions = RegionController::Instance();
    regionData_ = regions.GetRegionData(Param<int32_t>(0)).Get();
    if (!regionData_) return;
    // Needed before RefreshDifficulty, because RefreshLevels draws these rows as locked.
    newUnlockLevelsID_ = Param<LevelIDs>(1);
    LoadModel();
    UiToolkitExtension::RefreshValues(main_->m_TxtRegionName,
                                      {{"name", regionData_->Name()}, {"index", regionData_->RegionIndex}});
    curDifficultType_ = regions.GetRegionDifficultyType(regionData_->ID);
    RefreshPassLevelReward();
    RfsRankEntry();
    RefreshDifficulty();
    RefreshRegionDes();
    regions.TrackEnterLevelSelectUI();

    Shown().Add(
        EventDispatcher::Listen(EventDef::PublicRankTypeUnlock, [this](config::PublicRankType) { RfsRankEntry(); }));
    const auto showDescription = [this](bool isOn) { main_->m_CtrlShowWndRegionDes->SetSelectedIndex(isOn); };
    Shown().Add(SwitchManager::Instance().Add(main_->m_BtnRegionDes, showDescription, {main_->m_WndRegionDes.Get()}));
    Shown().Run(PlayReturnSequence());
}

void RegionMainView::OnHide() {
    RegionController::Instance().TrackLeaveLevelSelectUI();
    // Renewed whenever the mode button is refreshed, so it isn't tied to the showing and has to be
    // ended here.
    modeSwitch_.Cancel();
}

void RegionMainView::CloseSelf() {
    if (main_->m_CtrlShowMask->SelectedIndex() != 0) return;
    RegionController::Instance().MoveOnFromFinishedRegion(*regionData_, curDifficultType_);
    FGUIBase::CloseSelf();
}

// --- the region

void RegionMainView::LoadModel() {
    const config::RegionDefine& define = regionData_->RegionDefine;
    const std::string_view name = regionData_->IsUnlocked() ? define.UnlockRegionCom : define.LockRegionCom;
    if (!model_.Show(main_->m_RegionModel, name, {.yaw = 0, .pool = PoolType::HALL_EFFECT}))
        EngineLog::Error("地区模型加载失败，资源名称：" + std::string(name));
}

void RegionMainView::RefreshPassLevelReward() {
    // Page 1 shows no pending reward and is the result of the early returns below; page 0 comes
    // once there is a reward still to collect.
    main_->m_CtrlPassLevelRewarded->SetSelectedIndex(1);
    const config::List<int32_t> levelIDs = regionData_->AdventureLevelIDList();
    if (levelIDs.empty()) return;
    const int32_t lastLevel = levelIDs[levelIDs.Count() - 1];
    const config::List<int32_t> questIDs = AdventureController::Instance().GetLevelData(lastLevel)->ProgressQuestID();
    if (questIDs.empty()) return EngineLog::Error(Format("该地区最后一关({0})没有配置进度任务", lastLevel));
    // The last progress quest of the last level stands for passing the whole region.
    const Maybe<QuestData> quest = QuestController::Instance().GetQuestData(questIDs[questIDs.Count() - 1]);
    if (!quest || quest->State() == QuestState::Rewarded || quest->GetRewards().empty()) return;
    main_->m_CtrlPassLevelRewarded->SetSelectedIndex(0);
    GeneralStuffShow::RefreshAsReward(main_->m_PassLevelReward->m_Reward, quest->GetRewards().front());
    // With 4 of 10 levels passed, Passed is 4 and LevelNum 10.
    const auto passed =
        std::ranges::count_if(levelIDs, [](int32_t id) { return AdventureController::Instance().IsLevelPassed(id); });
    UiToolkitExtension::RefreshValues(main_->m_PassLevelReward->m_TxtDesc, {{"RegionID", regionData_->RegionIndex},
                                                                            {"Passed", static_cast<int32_t>(passed)},
                                                                            {"LevelNum", levelIDs.Count()}});
}

void RegionMainView::RfsRankEntry() {
    main_->m_CtrlShowRankEntry->SetSelectedIndex(
        PublicRankHelper::IsPublicRankTypeUnlocked(config::PublicRankType::LevelProgress));
}

void RegionMainView::RefreshRegionDes() {
    const config::I18n& description = regionData_->RegionDefine.DecText_1;
    main_->m_CtrlShowBtnRegionDes->SetSelectedIndex(description.ID != 0);
    if (description.ID == 0) return;
    ui::Level::UI_WndRegionDes& window = *main_->m_WndRegionDes;
    window.ScrollPane()->ScrollTop();
    window.m_TxtDes->SetText(LocalizedStr(description));
    // The height depends on the text just set. In a window 400 high, a text of 300 starts at 50;
    // one of 600 would start at -100 and is held at 0, so its beginning stays reachable.
    window.m_TxtDes->SetY(std::max(0.0f, (window.Height() - window.m_TxtDes->Height()) * 0.5f));
}

// --- difficulties

void RegionMainView::RefreshDifficulty() {
    RefreshModeSelectBtn();
    // The order matters: the star count looks for the fought level among the rows, and the boxes
    // use the star count.
    RefreshLevels();
    RefreshNextRegion();
    RefreshDpCollectionInType();
    RefreshRegionDifficultyReward();
}

Ref<LevelData> RegionMainView::FirstLevelOf(DifficultyType type) const {
    return regionData_->GetLevelsByDifficultyMode(type).at(0);
}

bool RegionMainView::IsNewDifficulty(DifficultyType type) const {
    // Having switched to a difficulty once takes the mark off, even while its first level is still
    // new.
    return FirstLevelOf(type)->IsNew() &&
           RegionController::Instance().IsNeverSwitchToTheDifficultyType(regionData_->ID, type);
}

void RegionMainView::RefreshModeSelectBtn() {
    // The old switch goes first, so that no toggle is left over when the button gets hidden or a
    // new one is added.
    modeSwitch_.Cancel();
    const auto types = RegionController::Instance().GetUnlockDifficultyTypes(regionData_->ID);
    ui::Level::UI_ModeSelect& select = *main_->m_ModeSelect;
    select.SetVisible(types.size() >= 2);
    if (types.size() < 2) return;
    select.m_BtnModeSelect->m_CtrlMode->SetSelectedIndex(PageOfDifficulty(curDifficultType_));
    // The dot looks at the last difficulty in the list; a new one before it is marked just in the
    // dropdown.
    select.m_BtnModeSelect->m_CtrlRedDot->SetSelectedIndex(IsNewDifficulty(types.back()));
    select.m_ModeDropdown->SetVisible(false);
    modeSwitch_ = SwitchManager::Instance().Add(select.m_BtnModeSelect, Bind<&RegionMainView::OnDropdownToggled>(this),
                                                {select.m_ModeDropdown.Get()});
}

void RegionMainView::OnDropdownToggled(bool isOn) {
    ui::Level::UI_ModeDropdown& dropdown = *main_->m_ModeSelect->m_ModeDropdown;
    dropdown.SetVisible(isOn);
    const auto fill = [this](ui::Level::UI_BtnModeDropdownItem& item, DifficultyType type) {
        item.m_CtrlMode->SetSelectedIndex(PageOfDifficulty(type));
        item.m_CtrlNewMode->SetSelectedIndex(IsNewDifficulty(type));
        // The list can hold a difficulty whose first level is locked; clicking it makes
        // ChooseDifficulty explain why.
        item.m_CtrlUnlock->SetSelectedIndex(FirstLevelOf(type)->IsUnlocked());
        item.m_CtrlSelect->SetSelectedIndex(type == curDifficultType_);
        item.OnClick().Set(Bind(this, [this, type] { ChooseDifficulty(type); }));
    };
    // Filled on opening, so the marks are current; closing just hides it.
    if (isOn)
        FillList<ui::Level::UI_BtnModeDropdownItem>(
            dropdown.m_ListModes, RegionController::Instance().GetUnlockDifficultyTypes(regionData_->ID), fill,
            {.resize = true});
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void RegionMainView::ChooseDifficulty(DifficultyType type) {
    const Ref<LevelData> first = FirstLevelOf(type);
    if (!first->IsUnlocked()) return LockGate::Of(first->LevelDefine()).ShowLockedText();
    curDifficultType_ = type;
    RegionController::Instance().SetDifficultyTypeDirty(regionData_->ID, type);
    RefreshDifficulty();
    // RefreshLevels has just drawn new levels as locked, and they would stay so without this.
    if (!NewLevelItems().empty()) Shown().Run(PlayUnlocksMasked());
}

// --- stars

void RegionMainView::RefreshDpCollectionInType() {
    const AdventureController& adventure = AdventureController::Instance();
    curDpNum_ = maxDpNum_ = 0;
    for (const auto& level : regionData_->GetLevelsByDifficultyMode(curDifficultType_)) {
        const DpCollection stars = adventure.GetLevelDpCollection(level->ID());
        curDpNum_ += stars.Collected;
        maxDpNum_ += stars.Total;
    }
    // Takes back the stars gained in the last fight, so the count starts from its earlier value:
    // with a sum of 20 and the level going from 1 to 3, it shows 18. The clamp ignores a loss and
    // keeps the result at 0 or more.
    if (FoughtLevelItem())
        curDpNum_ -= std::clamp(adventure.CurrentChallengeLevelDpNum - adventure.LastChallengeLevelDpNum, 0, curDpNum_);
    ShowDpNum();
    main_->m_GroupReward->SetVisible(maxDpNum_ > 0);
    // Without stars the reward group is gone, and the list moves to the position of "strip"
    // instead.
    main_->m_ListLevelItems->SetY(maxDpNum_ > 0 ? levelsTop_ : main_->GetChild("strip")->Y());
}

void RegionMainView::ShowDpNum() {
    UiToolkitExtension::RefreshValues(main_->m_TxtRegionDPProcess, {{"cur", curDpNum_}, {"max", maxDpNum_}});
}

void RegionMainView::RefreshRegionDifficultyReward() {
    const auto row = StarRewardsOf(regionData_->ID, curDifficultType_);
    // A missing row becomes an empty list, so no box is left whose refresh would dereference it.
    FillList<StarBox>(main_->m_ListRegionDiffReward, row ? row->DifficultyQuest : config::List<int32_t>(),
                      [](StarBox& box, int32_t) { UiComponentExtension::RecoverStateFromRestoreTargetState(box); });
    RefreshRegionDifficultyRewardState();
}

void RegionMainView::RefreshRegionDifficultyRewardState() {
    int index = 0;
    // The boxes were filled in the order of DifficultyQuest, so the index is the quest's place in
    // the row.
    for (const auto& box : UiComponentExtension::GetChildren<StarBox>(*main_->m_ListRegionDiffReward))
        box->Refresh(index++, *StarRewardsOf(regionData_->ID, curDifficultType_), curDpNum_);
}

void RegionMainView::OnStarBoxClicked(ui::EventContext& context) {
    const Maybe<QuestData> quest = QuestController::Instance().GetQuestData(context.Data<StarBox>()->QuestID);
    if (!quest || !quest->QuestCfg()) return;
    // Checked before the stars, because a claimed box usually has enough of them too.
    if (quest->State() == QuestState::Rewarded) return MessageBoxView::ShowTips(config::MessageType::RewardHasReceived);
    // A goal of 10 is met by 10 stars; with 9 the click previews the reward.
    if (curDpNum_ >= quest->QuestCfg()->CompleteQuestCondition) return ClaimStarReward(quest->ID);
    GeneralPreviewRewardWnd::Show(quest->GetRewards(), LocalizedStr(quest->QuestCfg()->DecText));
}

// The map has tried it while it opened, and was refused.
void RegionMainView::ClaimStarReward(int32_t questID) {
    // Looked up at the click, so a change of difficulty before the answer doesn't swap the row.
    const auto row = StarRewardsOf(regionData_->ID, curDifficultType_);
    // The guard drops the call once this showing has ended, since there is then no map to play the
    // rewards on.
    const Action show = Shown().Guard([this] { Shown().Run(ShowDifficultyRewards()); });
    const auto onRewarded = [row, show](int32_t id, const StuffData::Stuffs& items) { // also if the map has closed
        QueueStarReward(*row, id, items);
        show();
    };
    const auto claim = [questID, onRewarded] { QuestController::Instance().RequestRewardQuest(questID, onRewarded); };
    QuestController::Instance().RequestSyncQuest({questID}, claim);
}

// --- levels

void RegionMainView::RefreshLevels() {
    const config::List<int32_t> worldNeeds = regionData_->ShowNeedWorldLvList();
    std::vector<int32_t> listed;
    originTargetIdx_ = 0;
    for (const auto& level : regionData_->GetLevelsByDifficultyMode(curDifficultType_)) {
        // Levels past the end of worldNeeds use its last entry: with needs {10, 20}, the level at
        // index 4 needs 20. An empty list or a level not in AdventureLevelIDList gives -1 and
        // needs nothing.
        const int place = std::min(regionData_->AdventureLevelIDList().IndexOf(level->ID()), worldNeeds.Count() - 1);
        if (place >= 0 && worldNeeds[place] > CharacterController::Instance().TopWorldLv()) continue;
        listed.push_back(level->ID());
        // The first locked level is still listed, as the next goal, and ends the list. With two
        // open levels and two locked ones, three rows appear and originTargetIdx_ is 1. The level
        // being challenged doesn't end it.
        if (!level->IsUnlocked() && level->ID() != AdventureController::Instance().ChallengeLevelID()) break;
        originTargetIdx_ = static_cast<int>(listed.size()) - 1;
    }
    FillList<LevelItem>(main_->m_ListLevelItems, listed, [](LevelItem& item, int32_t levelID) {
        // A reused row may still be in the state an animation left, or hidden by the loop below.
        UiComponentExtension::RecoverStateFromRestoreTargetState(item);
        item.SetVisible(true);
        item.Refresh(levelID);
    });
    // New levels look locked, and the locked level behind them is hidden, until PlayUnlocks.
    const auto newItems = NewLevelItems();
    for (const auto& item : newItems) item->m_CtrlUnlock->SetSelectedIndex(0);
    // LvData knows the real state, so the new levels stay visible although they look locked.
    if (!newItems.empty())
        for (const auto& item : LevelItems()) item->SetVisible(item->LvData()->IsUnlocked());
    main_->m_ListLevelItems->ScrollToView(originTargetIdx_);
    main_->GetChild("pointLevel")->SetCustomData(Format("ListLevelItems/{0}/TxtLevelNum", originTargetIdx_));
}

// Once nothing is left to pass here, a button leads on, or says what opens the next level.
void RegionMainView::RefreshNextRegion() {
    ui::Level::UI_BtnNextRegion& button = *main_->m_BtnNextRegion;
    const Maybe<LevelData> next =
        regionData_->IsFinished(curDifficultType_)
            ? RegionController::Instance().NextLevelAfterRegion(*regionData_, curDifficultType_)
            : nullptr;
    button.SetVisible(static_cast<bool>(next));
    if (!next) return;
    const bool isHere = next->RegionID() == regionData_->ID; // of another difficulty
    UiToolkitExtension::RefreshValue(button.m_TxtRegion, "name",
                                     isHere ? next->Name() : next->GetBelongRegionData()->Name());
    button.m_TxtLocked->SetText(LockGate::Of(next->LevelDefine()).LockedText());
    // The handler holds a Ref, which keeps the level alive until the click.
    button.OnClick().Set(Bind(this, [this, next = Ref(next.Get())] { GoOnTo(*next); }));
}

void RegionMainView::GoOnTo(const LevelData& next) {
    if (!LockGate::Of(next.LevelDefine()).TryPass()) return;
    if (next.RegionID() == regionData_->ID) return ChooseDifficulty(next.LevelDefine().Difficulty);
    // Selected before the jump, because Show asks RegionController which difficulty to open.
    RegionController::Instance().SelectDifficultyOfLevel(next);
    UiJumper::Jump(config::UIJumpWnd{.WndType = config::UIJumpWndType::RegionMain, .RegionID = next.RegionID()});
}

std::vector<Ref<RegionMainView::LevelItem>> RegionMainView::LevelItems() const {
    return UiComponentExtension::GetChildren<LevelItem>(*main_->m_ListLevelItems);
}

std::vector<Ref<RegionMainView::LevelItem>> RegionMainView::NewLevelItems() const {
    auto items = LevelItems();
    // Rows exist for the current difficulty alone, so new levels of another one don't appear here
    // until it is chosen.
    std::erase_if(items,
                  [this](const auto& item) { return std::ranges::count(newUnlockLevelsID_, item->LevelID) == 0; });
    return items;
}

Ref<RegionMainView::LevelItem> RegionMainView::FoughtLevelItem() const {
    for (const auto& item : LevelItems())
        if (item->LevelID == AdventureController::Instance().RecordChallengeLevelID) return item;
    return nullptr;
}

void RegionMainView::OnLevelItemClicked(ui::EventContext& context) {
    const Ref<LevelItem> item = context.Data<LevelItem>().Get();
    if (item->LvData()->IsUnlocked())
        Shown().Run(OpenLevel(item));
    else
        LockGate::Of(item->LvData()->LevelDefine()).ShowLockedText();
    RegionController::Instance().AddViewLevelTimes();
}

// A copy of the row rises to where the level window's heading will be.
Task<> RegionMainView::OpenLevel(Ref<LevelItem> item) {
    const Subscription mask = ShowSteps::MaskWhile(main_->m_CtrlShowMask);
    const Ref<LevelItem> copy = main_->m_BtnLevelTransitionItem.Get();
    const Ref<ui::Transition> fadeOut = main_->m_FadeOut.Get();
    // Undoes the animation however the task ends. Declared after mask, so it is destroyed first
    // and the row is back in place before clicks are let through.
    const Subscription restore([item, copy, fadeOut] {
        copy->m_Uprising->Stop();
        copy->SetVisible(false);
        item->SetAlpha(1);
        fadeOut->Stop();
        fadeOut->RecoverStateFromRestoreTargetState();
    });
    main_->m_CtrlGuideNewLevel->SetSelectedIndex(0);
    // The copy stands in for the row, which keeps its place in the list.
    item->SetAlpha(0);
    copy->Refresh(item->LevelID);
    copy->SetPosition(item->LocalTo(main_, {}));
    copy->SetVisible(true);
    // EndPos is a distance from the copy's start, so the position has to be set first: from 700 to
    // 200 gives -500.
    copy->m_Uprising->SetValue("EndPos", 0, main_->m_LevelUprisingEnd->Y() - copy->Y());
    copy->m_Uprising->Play();
    fadeOut->Play();
    co_await ShowSteps::UntilStopped(copy->m_Uprising);
    LevelWndView::Show(item->LevelID);
}

// --- the tutorial's pointer at the last unlocked level

void RegionMainView::OnGuideNewLevelChanged() {
    if (main_->m_CtrlGuideNewLevel->SelectedIndex() != 1) return;
    // The pointer waits while new levels still look locked. Going back to 0 may call this handler
    // again, which then returns above.
    if (!NewLevelItems().empty()) return main_->m_CtrlGuideNewLevel->SetSelectedIndex(0);
    // An empty list leaves the index at 0 with no row to scroll to.
    if (originTargetIdx_ < main_->m_ListLevelItems->NumItems())
        main_->m_ListLevelItems->ScrollToMiddleView(originTargetIdx_);
    PlaceGuidePointer();
}

void RegionMainView::PlaceGuidePointer() {
    if (main_->m_CtrlGuideNewLevel->SelectedIndex() != 1) return;
    ui::Element& pointer = *main_->m_guideNewLevel;
    // Later rows overwrite earlier ones, so the pointer ends at the last unlocked level.
    for (const auto& item : LevelItems())
        if (item->LvData()->IsUnlocked())
            pointer.SetY(item->LocalTo(main_, {0, item->Height() / 2}).y - 0.9f * pointer.Height());
}

} // namespace client
