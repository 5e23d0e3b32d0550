/*
 * Turns kills into score tokens and keeps the sums that Parts returns. For each kill that counts,
 * OnEnemyDying adds up to three amounts: the streak bonus from CountStreak, the bonus for an
 * ultimate skill, and the points for the kill itself. Each amount goes to a token of its own kind
 * and also into the total, Token::Score. The base sums in parts_ include the level's rate but not
 * the player's, while the tokens include both. OnTick measures the time since the last streak kill
 * and ends the streak when it gets too long.
 */
#include "battle/levels/modes/ScoreMode.h"

#include "base/Logger.h"
#include "battle/buffs/Buff.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "config/enums/Attribute.h"
#include "config/enums/MonsterRank.h"
#include "config/records/GameplayScoreDefine.h"
#include "config/records/RoleDefine.h"

namespace battle {

namespace {

// A direct hit names its skill, while damage over time leads to it through the buff's source
// skill. The root skill decides, so a skill that stems from an ultimate counts too. Without a
// skill the result is false.
bool IsSkilledBySpecialSkill(const MonsterCreature& monster) {
    const HurtingReason& reason = monster.deadReason;
    Skill* skill = nullptr;
    if (reason.reason == HurtingReasonType::Skill) skill = reason.skill.Get();
    if (reason.reason == HurtingReasonType::Dot && reason.buff) skill = reason.buff->sourceSkill.Get();
    return skill && skill->RootSkill() && skill->RootSkill()->Type() == SkillType::Ultimate;
}

void Add(Token token, FP score, bool riseEvent) {
    RGDataManager::Instance().AddToken(token, score, riseEvent);
}

} // namespace

void ScoreMode::OnTick(FP deltaTime) {
    // The timer stands still during a trade, so the streak survives it.
    if (killMonsterCount_ == NoStreak || GameEnvironment::InteractingWithKeeper() ||
        !ModeUtility::Creatures().playerManager->IsPlayerNotDead(true))
        return;
    lastKillMonsterTimer_ += deltaTime;
    const FP used = lastKillMonsterTimer_ / define.QuickKillGap;
    // Falls from 1 to 0 as the time is used up: with a gap of 4, it is 0.75 after 1 second.
    Shows::GameShows()->ComplexShows()->UpdateQuickKillTimer(FP(1) - std::clamp(used, FP(0), FP(1)));
    if (lastKillMonsterTimer_ > define.QuickKillGap) EndStreak();
}

// lastKillMonsterTimer_ can keep its value, because the next streak kill starts afresh and sets it
// to 0.
void ScoreMode::EndStreak() {
    GAME_LOG("[Score] 连杀次数清0");
    killMonsterCount_ = NoStreak;
    killRound_ = 0;
    Shows::GameShows()->ComplexShows()->UpdateQuickKillTimer(0);
}

void ScoreMode::OnRoomLoaded(Room* room, bool) {
    bossTotalCount_ = room->GetHowManyBossWillBeCreated();
}

void ScoreMode::OnEnemyDying(BattleCreature* monster, int32_t) {
    const MonsterRank rank = monster->externalCfg->Rank;
    // A rank not listed in define.Rank gives no points and doesn't affect the streak.
    if (monster->HasAttribute(CreatureFlag::ForbidDrop) || !define.Rank.Contains(rank)) return;
    const FP levelRate = ModeUtility::Level().ScoreRate;
    const FP roleRate = ModeUtility::PlayerRate(Attribute::RoleScoreRate);

    // Minions neither start nor extend a streak. CountStreak adds its bonus to ScoreQuick itself;
    // only the total is left to do here.
    const FP quick = rank == MonsterRank::Minion ? FP(0) : CountStreak();

    FP special;
    const auto* killed = dynamic_cast<const MonsterCreature*>(monster);
    if (killed && IsSkilledBySpecialSkill(*killed)) {
        const FP base = define.SpecialKillBonus * levelRate;
        parts_.specialKillScoreBase += base;
        special = base * roleRate * ModeUtility::PlayerRate(Attribute::SpecialKillScoreRate);
        Add(Token::ScoreSpecial, special, true);
        parts_.specialKillCount++;
    }

    FP kill;
    if (rank == MonsterRank::Boss) {
        const FP base = define.KillBoss * levelRate;
        parts_.killBossBaseScore += base;
        kill = base * roleRate * ModeUtility::PlayerRate(Attribute::BossKillScoreRate);
        Add(Token::ScoreBoss, kill, true);
        parts_.killBossCount++;
        if (Logger::Inst) {
            GAME_LOG(Tag::RacingScore, "击杀Boss得分（当前个数{0}）: ", parts_.killBossCount);
            GAME_LOG(Tag::RacingScore, "\t单个Boss基础得分: {0} = {1} * {2}", base, define.KillBoss, levelRate);
            GAME_LOG(Tag::RacingScore, "\t当前基础总分: {0}", parts_.killBossBaseScore);
        }
    } else {
        // With KillNotBoss 10, a cost of 5, a parameter of 2 and a level rate of 1.5, the base is
        // (10 + 5 * 2) * 1.5 = 30.
        const FP base =
            (define.KillNotBoss + FP(monster->externalCfg->CostValue) * FP(define.KillNotBossCostParam)) * levelRate;
        parts_.killNormalMonsterBaseScore += base;
        kill = base * roleRate;
        Add(Token::ScoreNotBoss, kill, false);
    }
    // These parts enter the total without asking for an event. The kill's points follow and ask
    // for one, when the total already holds everything.
    if (quick != 0 || special != 0) Add(Token::Score, quick + special, false);
    if (kill != 0) Add(Token::Score, kill, true);
}

// With a QuickKillNum of 5, the fifth kill pays the bonus and also counts as the first of the next
// round. The count therefore restarts at 1, and the next bonus comes with the ninth kill.
FP ScoreMode::CountStreak() {
    FP won;
    if (killMonsterCount_ == NoStreak) {
        killMonsterCount_ = 1;
        ShowStreak(0);
        GAME_LOG("[Score] 开始连杀计数，目前次数:{0} 奖励需要:{1}", killMonsterCount_, define.QuickKillNum);
    } else if (lastKillMonsterTimer_ < define.QuickKillGap) {
        killMonsterCount_++;
        GAME_LOG("[Score] 连杀次数+1，目前次数:{0} 奖励需要:{1}", killMonsterCount_, define.QuickKillNum);
        if (killMonsterCount_ >= define.QuickKillNum) {
            killMonsterCount_ = 1;
            killRound_++;
            const FP base = define.QuickKillBonus * ModeUtility::Level().ScoreRate;
            parts_.quickKillBaseScore += base;
            won = base * ModeUtility::PlayerRate(Attribute::RoleScoreRate) *
                  ModeUtility::PlayerRate(Attribute::QuickKillScoreRate);
            parts_.getQuickKillScoreCount++;
            GAME_LOG("[Score] 连杀得分:{0}", won);
            Add(Token::ScoreQuick, won, true);
            if (auto* tasks = GameRisingEvent::TaskEvent()) tasks->OnQuickKill();
        }
        // Gives the number of kills after the first. With a QuickKillNum of 5, the fourth kill
        // shows 3, the fifth 1 * 4 + 1 - 1 = 4, and the ninth 8.
        ShowStreak(killRound_ * (define.QuickKillNum - 1) + killMonsterCount_ - 1);
    }
    lastKillMonsterTimer_ = 0;
    parts_.killNormalMonsterCount++;
    return won;
}

// Also shows whether the next kill earns the bonus.
void ScoreMode::ShowStreak(int32_t length) const {
    Shows::GameShows()->ComplexShows()->UpdateQuickKillFigure(length,
                                                              killMonsterCount_ == define.QuickKillNum - 1 ? 1 : 0);
}

ScoreStructure ScoreMode::Parts() const {
    ScoreStructure parts = parts_;
    // Stores only the bonus share, so a rate of 1.2 gives 0.2. It is set on the copy, since the
    // attribute can change during the run.
    parts.baseScoreAddRate = ModeUtility::PlayerRate(Attribute::RoleScoreRate) - 1;
    return parts;
}

int32_t ScoreMode::KillBossScore() const {
    // Rounds down once, after all factors: 2 bosses worth 5 each at a combined rate of 1.25 give
    // 12.5, so 12.
    return base::Floor(bossTotalCount_ * FP(define.KillBoss) * ModeUtility::Level().ScoreRate *
                       ModeUtility::PlayerRate(Attribute::RoleScoreRate) *
                       ModeUtility::PlayerRate(Attribute::BossKillScoreRate))
        .ToInt();
}

} // namespace battle
