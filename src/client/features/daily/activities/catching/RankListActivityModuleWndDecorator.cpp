// Fills the leaderboard of a hunt.
#include "client/features/adventure/ranks/RankData.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRankListComponent.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/PlayerIconDecorator.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"

#include <algorithm>

namespace client {

// Fill writes the whole board from Data(), and OnCmd runs it again through Refresh. The player's
// own row and the rows of the list go through the same FillRow, so a change there shows in both
// places.
class RankListActivityModuleWndDecorator final : public ActivityWndHelperOf<CatchMonsterModuleRankListComponent> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void OnCmd(const ViewCmd& cmd) override {
        // Other commands are ignored here.
        if (cmd.Cmd == UICMD::OnRefreshRankList) Refresh();
    }

    void Fill() override {
        const Ref<RankData>& self = Data().SelfRankData;
        // Null means that the player has no record yet. The page is then 0, and the row below is
        // left unfilled.
        TrySelectPage(Com(), "CtrlHasData", self != nullptr);
        FillChildren(Com(),
                     {{"ListRankData",
                       [this](ui::List& list) {
                           FillList<ui::Component>(
                               &list, Data().RankList,
                               [this](ui::Component& row, const Ref<RankData>& rank) { FillRow(row, *rank, false); });
                       }},
                      {"ComSelfPlayerRankData",
                       [&](ui::Component& row) {
                           if (self) FillRow(row, *self, true);
                       }},
                      {"ComTime", [this](ui::Component& time) {
                           const ActivityModuleBase* module = Data().ParentModuleBase.Get();
                           // The countdown needs both the time of the next refresh and the module.
                           // If either is missing, the component stays as it is.
                           if (Data().NextRefreshTime && module)
                               ActivityRefreshHelper::RefreshAsTime(time, *Data().NextRefreshTime, *module, Filled());
                       }}});
    }

    void FillRow(ui::Component& row, const RankData& rank, bool isPlayer) const {
        using UiToolkitExtension::Set;
        // Ranks count from 1 and reward indices from 0, so rank 1 asks for index 0. The result can
        // be null, which is handled where the rewards are filled.
        const Maybe<const StuffData::Stuffs> rewards = Data().GetRewardListByRankIndex(rank.Rank - 1);
        constexpr int Others = 3; // after the first three
        // Ranks 1, 2 and 3 select pages 0, 1 and 2. Rank 7 gives 6, which is clamped to 3, the
        // page shared by the rest.
        TrySelectPage(row, "CtrlRank", std::clamp(rank.Rank - 1, 0, Others));
        // The flag becomes the page number: 1 for the player's own row, 0 for a row of the list.
        TrySelectPage(row, "CtrlPlayerType", isPlayer);
        FillChildren(row,
                     {{"TxtRank", [&](ui::TextField& text) { Set(&text, rank.Rank); }},
                      {"TxtPlayerName", [&](ui::TextField& text) { Set(&text, rank.Name()); }},
                      {"TxtServerName",
                       [&](ui::TextField& text) { Set(&text, LogicServerDataHelper::ServerName(rank.LogicServerID)); }},
                      {"TxtScore", [&](ui::TextField& text) { Set(&text, rank.Score); }},
                      {"PlayerIcon",
                       [&](ui::Component& icon) {
                           ComponentDecorator::Create<PlayerIconDecorator>(&icon)->RfsIcon(rank.HeadID(),
                                                                                           rank.AvatarFrameID);
                       }},
                      {"ListReward", [&](ui::List& list) {
                           // A rank without rewards still fills the list, with an empty set, so
                           // that a row used before doesn't keep the rewards of another rank.
                           ActivityRefreshHelper::FillRewards(list, rewards ? *rewards : StuffData::Stuffs());
                       }}});
    }
};
ACTIVITY_WND_HELPER(RankListActivityModuleWndDecorator)

} // namespace client
