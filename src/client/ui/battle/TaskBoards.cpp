/*
 * Decides from the run's events which task board is visible, and fills it. Two flags steer this:
 * showDpTaskBoard_ goes up with a cleared room or an opened gate, and isPlayingDpTaskShow_ keeps
 * the other boards hidden while the completion show runs. The level's quests are cached from their
 * first use until OnHide, while the room's are fetched again when a fight's room loads or an NPC's
 * quest is accepted. Ended tasks wait in a queue, and each item of the show gets a callback that
 * brings in the next.
 */
#include "client/ui/battle/TaskBoards.h"

#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/ui/battle/hud/DPTaskItem.h"
#include "client/ui/common/FillList.h"
#include "config/enums/PlayMode.h"
#include "config/records/RegionDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

using ui::BattleInside::UI_DPTaskItem;

namespace {

// Page indices of the folder's m_CtrlFoldState.
enum FolderPage { FolderUnfolded, FolderFolded };

// Compares IDs, so that a quest matches across lists even if they hold separate objects for it.
bool ListsQuest(const std::vector<Ref<QuestData>>& quests, int32_t id) {
    return std::ranges::any_of(quests, [&](const Ref<QuestData>& quest) { return quest->ID == id; });
}

bool IsEndless() {
    return CurrentRun::Instance().PlayMode == config::PlayMode::Infinite;
}

// The tasks of the level aren't asked for in its endless mode. What counts there is the next floor with a reward.
std::string NextEndlessReward() {
    constexpr int32_t NextRewardText = 46201;
    constexpr int32_t AllReachedText = 46202;
    const int32_t levelID = CurrentRun::Instance().LevelID;
    const auto region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
    // Without a room the floor counts as 0, which leaves the region's reached floor as the bar to
    // pass.
    const int32_t current = room ? room->GetInfiniteFloor() : 0;
    // Takes the first listed floor beyond both the current and the reached one, so the list has to
    // rise for this to be the nearest. With 12 as the current floor, 20 as the reached one and
    // rewards at 10, 20 and 30, the text names 30.
    if (region)
        for (const int32_t floor : region->RegionDefine.InfRewardProgress)
            if (floor > std::max(current, region->GetInfiniteModeReachedFloor()))
                return Format(LocalizedStr(NextRewardText), floor);
    // Also the answer for a level without a region.
    return LocalizedStr(AllReachedText);
}

void FillTaskList(Maybe<ui::List> list, const std::vector<Ref<QuestData>>& quests) {
    const auto fill = [](UI_DPTaskItem& item, const Ref<QuestData>& quest) { item.Refresh(quest->ID, false); };
    FillList<UI_DPTaskItem>(list, quests, fill, {.url = UI_DPTaskItem::URL, .resize = true});
}

} // namespace

void TaskBoards::OnShow(OwnerScope& shown) {
    main_.m_DpTaskBoardFolder->OnClick().Set([this] { OnDpTaskBoardFolderClicked(); });
    shown.Add(EventDispatcher::Listen(EventDef::DpTaskComplete, [this](int32_t id) { OnDpTaskShow(id); }));
    shown.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [this](int32_t id) { OnDpTaskShow(id); }));
    shown.Add(EventDispatcher::Listen(EventDef::OnAcceptNPCQuest, [this] { RegisterDpTaskBoardBeforeGateOpen(); }));
    shown.Add(EventDispatcher::Listen(
        EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool hasDoneWaves, bool) { OnRoomLoaded(hasDoneWaves); }));
    shown.Add(EventDispatcher::Listen(EventDef::OpenDoor, [this] {
        showDpTaskBoard_ = true;
        RefreshDpTaskBoard();
    }));
    // Folded, the folder shows just the next open task. The page has to be set before the calls
    // below, which read it.
    main_.m_DpTaskBoardFolder->m_CtrlFoldState->SetSelectedIndexSilently(FolderFolded);
    RegisterDpTaskBoardBeforeGateOpen();
    // Comes last: if the main board is due, it hides the two boards of which the call before may
    // have shown one.
    RefreshDpTaskBoard();
}

// Ends the shows and time limits, which would otherwise read a run that is gone.
void TaskBoards::OnHide() {
    main_.m_DpTaskCompleteShow->m_disappear->Stop();
    for (ui::List* list : {main_.m_DpTaskCompleteShow->m_ListDpTaskItem, main_.m_DpTaskBoardCurRoom->m_ListDpTaskItem,
                           main_.m_DpTaskBoardFolder->m_ListDpTaskItem}) {
        // A row's animation is stopped before the row returns to the pool, from which it may be
        // taken again for another task.
        for (const Ref<ui::Element>& row : list->Children())
            if (const auto item = row->As<UI_DPTaskItem>()) item->m_in->Stop();
        list->RemoveChildrenToPool();
    }
    // Queue and flag are cleared together. A flag left set would make StartShowGroup return at
    // once and keep the boards hidden at the next showing.
    waitingShows_.clear();
    isPlayingDpTaskShow_ = false;
    levelDpQuests_.reset();
}

// Builds the list at its first use and keeps it, so the points read here decide just once which
// quests are hidden. In the endless mode the list is empty, and callers that still have something
// to show there test IsEndless as well. The reference holds until OnHide drops the list.
const TaskBoards::Quests& TaskBoards::LevelDpQuests() {
    if (levelDpQuests_) return *levelDpQuests_;
    if (IsEndless()) return levelDpQuests_.emplace();
    levelDpQuests_ = QuestController::Instance().GetLevelQuests(CurrentRun::Instance().LevelID);
    const int32_t points = RoomTrackController::Instance().now_pp();
    std::erase_if(*levelDpQuests_, [&](const auto& quest) { return QuestDataHelper::PPValueHide(quest, points); });
    return *levelDpQuests_;
}

void TaskBoards::OnRoomLoaded(bool hasDoneWaves) {
    showDpTaskBoard_ = hasDoneWaves;
    if (hasDoneWaves) {
        main_.m_DpTaskBoardCurRoom->SetVisible(false);
    } else {
        main_.m_DpTaskBoardFolder->m_CtrlFoldState->SetSelectedIndexSilently(FolderFolded);
        RegisterDpTaskBoardBeforeGateOpen();
    }
    // Needed in both cases, as it also takes down the main board of the room before.
    RefreshDpTaskBoard();
}

// --- the main board

void TaskBoards::HideMainBoard() {
    showDpTaskBoard_ = false;
    RefreshDpTaskBoard();
}

// The main board needs its flag, at least one quest and no running show. If it is due, it replaces
// the other two boards; if not, they are left as they are.
void TaskBoards::RefreshDpTaskBoard() {
    if (!RogueLikeGame::IsStartedForSinglePlayerMode()) return;
    const bool isShown = showDpTaskBoard_ && !LevelDpQuests().empty() && !isPlayingDpTaskShow_;
    main_.m_DpTaskBoard->SetVisible(isShown);
    if (!isShown) return;
    main_.m_DpTaskBoardCurRoom->SetVisible(false);
    main_.m_DpTaskBoardFolder->SetVisible(false);
    RogueLikeGame::Instance().CheckAndRefreshDpQuestProgressCounter();
    FillTaskList(main_.m_DpTaskBoard->m_ListDpTaskItem, LevelDpQuests());
}

// --- during a fight

void TaskBoards::RegisterDpTaskBoardBeforeGateOpen() {
    if (!RogueLikeGame::IsStartedForSinglePlayerMode()) return;
    curRoomQuests_ = RogueLikeGame::Instance().GetDpCurRoomTypeQuestList();
    const int32_t levelID = CurrentRun::Instance().LevelID;
    // LevelDpQuests is empty in the endless mode, so the level's quests are fetched directly here,
    // to be struck from the room's list. In other modes this list is empty and strikes nothing.
    const Quests unasked = IsEndless() ? QuestController::Instance().GetLevelQuests(levelID) : Quests();
    std::erase_if(curRoomQuests_, [&](const Ref<QuestData>& quest) {
        return QuestDataHelper::IsDpQuestInvalid(*quest) || ListsQuest(unasked, quest->ID);
    });
    RefreshDpTaskBoardBeforeGateOpen();
}

// Shows the room's board if the room has quests, else the folder, and neither during the
// completion show. In the endless mode the folder appears even without quests, since it carries
// the next reward.
void TaskBoards::RefreshDpTaskBoardBeforeGateOpen() {
    const bool showsRoom = !curRoomQuests_.empty() && !isPlayingDpTaskShow_;
    main_.m_DpTaskBoardCurRoom->SetVisible(showsRoom);
    main_.m_DpTaskBoardFolder->SetVisible(!showsRoom && !isPlayingDpTaskShow_ &&
                                          (!LevelDpQuests().empty() || IsEndless()));
    if (!showsRoom) return RefreshDpTaskBoardFolder();
    const auto fill = [](UI_DPTaskItem& item, const Ref<QuestData>& quest) { item.RefreshForCurRoomType(quest->ID); };
    FillList<UI_DPTaskItem>(main_.m_DpTaskBoardCurRoom->m_ListDpTaskItem, curRoomQuests_, fill, {.resize = true});
}

// Unfolded, the folder lists the level's quests; folded or endless, it holds a single entry.
// folderQuestIDs_ is rebuilt along with the rows, as OnDpTaskShow asks it whether an ended task
// already has a row here.
void TaskBoards::RefreshDpTaskBoardFolder() {
    const auto& folder = *main_.m_DpTaskBoardFolder;
    if (!RogueLikeGame::IsStartedForSinglePlayerMode() || !folder.IsVisible()) return;
    if (LevelDpQuests().empty() && !IsEndless()) return;
    folder.GetChild("fold")->SetVisible(!IsEndless());
    folderQuestIDs_.clear();
    if (IsEndless() || folder.m_CtrlFoldState->SelectedIndex() == FolderFolded) return ShowNextOpenTaskInFolder();
    FillTaskList(folder.m_ListDpTaskItem, LevelDpQuests());
    for (const Ref<QuestData>& quest : LevelDpQuests()) folderQuestIDs_.push_back(quest->ID);
}

// Takes the first quest of the run's list that is also on the level's list and not invalid. The
// endless mode's empty level list matches nothing, so the tip with the next reward is shown there.
void TaskBoards::ShowNextOpenTaskInFolder() {
    const Quests quests = RogueLikeGame::Instance().GetDpQuestList();
    const auto open = std::ranges::find_if(quests, [this](const Ref<QuestData>& quest) {
        return ListsQuest(LevelDpQuests(), quest->ID) && !QuestDataHelper::IsDpQuestInvalid(*quest);
    });
    ui::List& list = *main_.m_DpTaskBoardFolder->m_ListDpTaskItem;
    list.RemoveChildrenToPool();
    if (open == quests.end()) {
        const auto tip =
            list.AddItemFromPool(ui::BattleInside::UI_ComNoDpTips::URL)->As<ui::BattleInside::UI_ComNoDpTips>();
        if (IsEndless()) tip->m_tips->SetText(NextEndlessReward());
    } else {
        const auto item = list.AddItemFromPool(UI_DPTaskItem::URL)->As<UI_DPTaskItem>();
        item->Refresh((*open)->ID, false);
        // When this item has gone, the folder is filled again and the next open task takes its
        // place.
        item->DisappearAll = [this] { RefreshDpTaskBoardFolder(); };
        folderQuestIDs_.push_back((*open)->ID);
    }
    list.ResizeToFit();
}

void TaskBoards::OnDpTaskBoardFolderClicked() {
    ui::Controller& fold = *main_.m_DpTaskBoardFolder->m_CtrlFoldState;
    fold.SetSelectedIndexSilently(fold.SelectedIndex() == FolderFolded ? FolderUnfolded : FolderFolded);
    RefreshDpTaskBoardFolder();
}

// --- the completion show

void TaskBoards::OnDpTaskShow(int32_t questID) {
    // Passes over tasks that the current room's list holds, and those that aren't on the level's.
    if (ListsQuest(curRoomQuests_, questID) || !ListsQuest(LevelDpQuests(), questID)) return;
    main_.m_DpTaskBoardCurRoom->SetVisible(false);
    // The IDs outlast the hiding of the folder, because its refresh returns early while it is
    // hidden. That is why visibility is tested too.
    const bool isInFolder = main_.m_DpTaskBoardFolder->IsVisible() && std::ranges::count(folderQuestIDs_, questID) > 0;
    if (isInFolder) return; // its item plays the show
    main_.m_DpTaskBoardFolder->SetVisible(false);
    // Queued even while a show runs. StartShowGroup then does nothing, and a later AddNextShow
    // picks the task up.
    waitingShows_.push_back(questID);
    StartShowGroup();
}

// Returns during a running show, since emptying the list would take away the rows on display.
void TaskBoards::StartShowGroup() {
    if (isPlayingDpTaskShow_) return;
    main_.m_DpTaskCompleteShow->m_ListDpTaskItem->RemoveChildrenToPool();
    AddNextShow();
}

void TaskBoards::AddNextShow() {
    if (waitingShows_.empty()) return;
    // The flag must be up before the refresh, which hides the main board because of it.
    isPlayingDpTaskShow_ = true;
    RefreshDpTaskBoard();
    const int32_t questID = waitingShows_.front();
    waitingShows_.pop_front();
    UI_DPTaskItem* item = main_.m_DpTaskCompleteShow->m_ListDpTaskItem->AddItemFromPool()->As<UI_DPTaskItem>();
    // Both callbacks are set before Refresh, so that they are in place whenever the item calls
    // them. Nothing is removed here, so the next task joins this one on the list.
    item->NextDpShow = [this] { AddNextShow(); };
    item->DisappearAll = [this, item] { CheckShowGroup(item); };
    item->Refresh(questID, true);
}

void TaskBoards::CheckShowGroup(const ui::Element* item) {
    const auto& board = *main_.m_DpTaskCompleteShow;
    ui::List* list = board.m_ListDpTaskItem;
    // Of several rows, only the last one may close the board. With A, B and C listed, the ends of
    // A and B are ignored and that of C starts the closing.
    if (list->NumChildren() == 0 || list->Children().back().Get() != item) return;
    board.m_disappear->SetHook("ClearAll", [list] { list->RemoveChildrenToPool(); });
    board.m_disappear->Play([this] { EndShowGroup(); });
}

// Tasks that were queued during the closing animation get a group of their own. The flag has to
// fall first, because StartShowGroup returns while it is set. With an empty queue the boards come
// back, the main one last, so that it can replace the others.
void TaskBoards::EndShowGroup() {
    isPlayingDpTaskShow_ = false;
    if (!waitingShows_.empty()) return StartShowGroup();
    RefreshDpTaskBoardBeforeGateOpen();
    RefreshDpTaskBoard();
}

} // namespace client
