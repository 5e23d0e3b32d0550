// Keeps what the result screens need of the last run after the battle core is gone: its score parts, relics and rules.
#pragma once

#include "battle/levels/ScoreStructure.h"
#include "battle/rundata/RGData.h"
#include "client/Names.h"
#include "config/enums/Token.h"
#include "framework/mvc/BaseController.h"

#include <string>
#include <vector>

namespace battle {
class IPlayerCreatureInfo;
}

namespace client {

// A new player may not have a name yet, but the hero has one.
std::string NameInRun(const battle::IPlayerCreatureInfo& player);
// Of the player who has given a shared run up for all; empty if nobody has, or it was the local player.
std::string NameOfQuitter();

class PlayerRecordController final : public BaseController<PlayerRecordController> {
public:
    void OnModuleUninitialize() override;

    // Replaces the whole record. Call while the battle core still runs.
    void RecordPlayerData(Ref<battle::RGData> rgdata);

    // Before the first recording these return 0, null or an empty list.
    int32_t ChallengeLevelID() const { return rgdata_ ? rgdata_->LevelConstData.LevelID : 0; }
    FP Score() const { return TokenCount(config::Token::ScoreWithExtra); }
    FP ScoreNotBoss() const { return TokenCount(config::Token::ScoreNotBoss); }
    FP ScoreBoss() const { return TokenCount(config::Token::ScoreBoss); }
    FP ScoreQuick() const { return TokenCount(config::Token::ScoreQuick); }
    FP ScoreDeathReduction() const { return TokenCount(config::Token::SocreDeathReduction); } // positive
    FP ScoreSpecial() const { return TokenCount(config::Token::ScoreSpecial); }
    Ref<battle::SkillProto> GetWeaponProto(config::SkillSlot slot) const;
    const std::vector<Ref<battle::RelicProto>>& GetRelicProtos() const;

    bool IsGameStartedAsBattle = false; // a single-player run
    bool IsTimeLimitModeEnabled = false;
    FP TimeLimitModeDuration;
    int64_t ClearLevelSeconds = 0;
    std::string DuelWinner; // the player's name; empty after other runs, and after a duel that was given up
    battle::ScoreStructure ScoreStructure;

private:
    FP TokenCount(config::Token token) const { return playerData_ ? playerData_->Inventory.GetTokenFP(token) : FP(); }

    Ref<battle::RGPlayer> playerData_;
    Ref<battle::RGData> rgdata_;
};

} // namespace client
