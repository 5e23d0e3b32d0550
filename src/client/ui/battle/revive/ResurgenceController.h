// Decides what follows the death of the local player's hero: another hero takes over (a relay), a fallen hero comes
// back (a revival), or the player's life in the run ends.
//
// A paid choice reaches the battle core first, because the report to the server carries a snapshot of its effect. The
// run then stays paused until the server has accepted the report. After a refusal only the report is repeated, at the
// price of the first try.
#pragma once

#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <utility>

namespace battle {
class IPlayerCreatureInfo;
struct HeroProto;
} // namespace battle
namespace config {
struct GameplayLifeDefine;
enum class Token : int32_t;
} // namespace config

namespace client {

class StuffData;

class ResurgenceController final : public BaseController<ResurgenceController> {
public:
    void OnPlayerHeroDead(battle::IPlayerCreatureInfo* player, const config::GameplayLifeDefine* life);
    // From a paid choice to the server's answer, and while the waiting mask is open.
    bool RelayOrResurgenceProcessing() const;
    // For the local player. The whole team shares its relays and revivals.
    bool HasChanceRevivingOrRelaying() const;
    // After a death.
    bool CanRevive() const;

    // The life rules of the last death.
    Maybe<const config::GameplayLifeDefine> Define;

private:
    enum class Way { Relay, ReviveByFodder, ReviveByScore };
    struct Decision {
        Way way{};
        int32_t heroID = 0;
        int32_t fodderID = 0;
        int32_t fodderNum = 0; // owned fodder that is spent
        int32_t missingFodderNum = 0;
        config::Token token{};
        int32_t tokenNum = 0; // the price of the missing fodder
    };

    void OnModuleUninitialize() override;

    bool CanRelay() const;
    void CheckRelay();
    void CheckRevival();
    void HoldForOffer();
    void FollowTeam();
    void GiveUp();

    // The choices of the pop-ups.
    void Relay(battle::HeroProto* hero);
    void OnRelayAbandon();
    void OnRelayGiveUp();
    void OnRevivalAbandon();
    void EndUnpaidRun();
    void ReviveByFodder(battle::HeroProto* hero) { Choose(Way::ReviveByFodder, hero); }
    void ReviveByCostScore(battle::HeroProto* hero) { Choose(Way::ReviveByScore, hero); }

    void Choose(Way way, const battle::HeroProto* hero);
    void OnPurchaseConfirmed(Way way, int32_t heroID);
    // `isApplied`: the team's count includes this relay or revival already.
    Decision Price(Way way, int32_t heroID, bool isApplied = false) const;
    Ref<StuffData> NeededFodder(Way way) const;
    static void SendInput(const Decision& decision);

    Task<> Decide(Decision decision);
    Task<bool> Apply(Decision decision);
    Task<bool> ReportUntilAccepted(Decision decision);
    Task<bool> Report(const Decision& decision);
    static void Charge(const Decision& decision);
    void Finish();

    std::optional<Decision> unpaid_; // in effect in the battle core, but not yet accepted by the server
    int32_t refusals_ = 0;
    bool isDeciding_ = false;
    Subscription pause_;
    Subscription popupClosed_;
    Subscription team_;
    std::pair<int32_t, int32_t> offeredAt_; // the team's relays and revivals that the open offer takes into account
    Requests requests_;
};

} // namespace client
