// The profile of the player or of another one.
//
//   PlayerInfoView::ShowPlayerInfoView(member.Player);       opens once the server has answered
#pragma once

#include "client/features/heroes/roster/views/HeroStand.h"
#include "client/services/Requests.h"
#include "client/ui/common/FGUIBase.h"

namespace config {
// Declared with its underlying type, which is enough for ShowComparerButton to take it by value
// without the config header.
enum class SkillStoneType : int32_t;
}
namespace platform::ui::PlayerInfo {
class UI_ComPlayerInfo;
class UI_PlayerInfoMain;
} // namespace platform::ui::PlayerInfo

namespace client {

struct PlayerInfoViewData;

class PlayerInfoView final : public FGUIBase {
public:
    static void ShowPlayerInfoView(int64_t playerID) { Show(playerID, false); }
    // Opens the tab with the line-up for the points race.
    static void ShowBattleDeployInfo(int64_t playerID) { Show(playerID, true); }

private:
    // Both public openers end here and differ just in the flag: ShowPlayerInfoView passes false,
    // ShowBattleDeployInfo passes true to land on the line-up tab.
    static void Show(int64_t playerID, bool showsDeploy);
    void RequestRaceDeployInfo();
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    // Takes the data by Ref, so the view shares ownership of it with whoever else holds it.
    void RefreshPlayerInfoView(Ref<PlayerInfoViewData> data);
    void RefreshName(std::string_view name);
    void RefreshPlayerIcon(int32_t headID, int32_t frameID);
    void RefreshRedPoint();
    void RefreshSocialPart();
    void RefreshRanks();
    void RefreshSkillStones();
    void ShowHeroModel();
    bool IsAnother() const;
    bool ShowComparerButton(config::SkillStoneType type) const;
    // Returns a Task, so it can wait for an answer without blocking the window, and the player may
    // act in the meantime.
    Task<> RemoveFriend();

    Maybe<ui::PlayerInfo::UI_PlayerInfoMain> main_;
    Maybe<ui::PlayerInfo::UI_ComPlayerInfo> info_;
    Ref<PlayerInfoViewData> data_;
    // False until the line-up is asked for, in line with the flag that ShowPlayerInfoView passes.
    bool isDeployShown_ = false;
    HeroStand stand_;
    Requests requests_;
};

} // namespace client
