// The draw of a festival: a board of cards to turn, or a roulette. Complete lines of the board have rewards of their
// own.
#pragma once

#include "base/Task.h"
#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"

namespace config {
struct RewardDrawDefine;
}
namespace protocol {
struct DrawData;
struct ReqDrawBingoCardS2C;
struct ReqDrawBingoRewardS2C;
struct ReqDrawJackpotS2C;
} // namespace protocol

namespace client {

class ActivityModuleDraw final : public ActivityModuleBase {
public:
    struct DrawData {
        Ref<StuffData> Stuff;
        bool Rewarded = false;  // a turned card, or a line whose reward was given
        bool CanReward = false; // a complete line whose reward waits to be claimed
    };

    ActivityModuleDraw(int32_t moduleID, ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dateInfo);

    const config::RewardDrawDefine& Define;
    const StuffData::Stuffs DrawCostStuffs;
    const StuffData::Stuffs JackpotPreviewStuffs; // the prizes of a roulette, by slot

    const std::vector<DrawData>& BingoRewardStuffs() const { return cards_; } // row by row
    // The rows, the main diagonal, the columns.
    const std::vector<DrawData>& BingoCollectionStuffs() const { return lines_; }

    bool CanDraw() const;
    // The next draw starts a new board.
    bool WillReset() const;
    // Draws that are left until the prize that is due at the latest; INT32_MAX without such a prize.
    int32_t MinGuaranteeCount1() const;
    int32_t MinGuaranteeCount2() const;

    void RefreshDrawData(const protocol::DrawData& data);

    // --- requests. The reply is applied even if nobody waits for the task any more. On failure there are no prizes.

    static constexpr int32_t AnyCard = -1;
    struct Turned {
        int32_t Card = AnyCard;
        StuffData::Stuffs Prizes;
        bool CompletesLine = false;
    };
    Task<Turned> DrawCard(int32_t card);
    Task<StuffData::Stuffs> ClaimLine(int32_t line);
    Task<StuffData::Stuffs> DrawJackpot();

    std::string ModuleName() const override;
    bool GetRedDotState() const override;
    std::string GetActivityWndUrl() const override;

private:
    size_t Side() const;
    bool IsComplete(size_t line) const;
    bool CheckCollectionReward();
    void Reset();
    void StartNewBoard();
    void CountDraw();
    Turned OnCardTurned(const protocol::ReqDrawBingoCardS2C& reply);
    StuffData::Stuffs OnLineClaimed(int32_t line, const protocol::ReqDrawBingoRewardS2C& reply);
    StuffData::Stuffs OnJackpotDrawn(const protocol::ReqDrawJackpotS2C& reply);

    std::vector<DrawData> cards_;
    std::vector<DrawData> lines_;
    int32_t luckyPoint1_ = 0;
    int32_t luckyPoint2_ = 0;
};

} // namespace client
