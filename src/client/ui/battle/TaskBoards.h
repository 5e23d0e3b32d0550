// The in-run tasks on the main battle view. One of three boards is shown: all tasks once the room is cleared, the
// tasks of the current room during its fight, or else a folder with the next open task. Tasks that end while no board
// lists them come in one after another on a fourth board.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestData.h"

#include <deque>
#include <optional>

namespace platform::ui {
class Element;
}
namespace platform::ui::BattleInside {
class UI_GameMain;
}

namespace client {

class TaskBoards {
public:
    explicit TaskBoards(platform::ui::BattleInside::UI_GameMain& main) : main_(main) {}

    // Listens to the tasks' and rooms' events until `shown` ends.
    void OnShow(OwnerScope& shown);
    void OnHide();
    // The main board stays hidden until the next room or gate.
    void HideMainBoard();

private:
    using Quests = std::vector<Ref<QuestData>>;

    const Quests& LevelDpQuests();
    void OnRoomLoaded(bool hasDoneWaves);
    void RefreshDpTaskBoard();
    void RegisterDpTaskBoardBeforeGateOpen();
    void RefreshDpTaskBoardBeforeGateOpen();
    void RefreshDpTaskBoardFolder();
    void ShowNextOpenTaskInFolder();
    void OnDpTaskBoardFolderClicked();
    void OnDpTaskShow(int32_t questID);
    void StartShowGroup();
    void AddNextShow();
    void CheckShowGroup(const platform::ui::Element* item);
    void EndShowGroup();

    platform::ui::BattleInside::UI_GameMain& main_;
    std::optional<Quests> levelDpQuests_;
    Quests curRoomQuests_;
    std::vector<int32_t> folderQuestIDs_;
    std::deque<int32_t> waitingShows_;
    bool isPlayingDpTaskShow_ = false;
    bool showDpTaskBoard_ = false;
};

} // namespace client
