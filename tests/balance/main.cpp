// Plays levels in the battle core and prints who wins: `./test balance` after a change of monsters, heroes, relics or
// levels.
//
//   balance [OPTION=VALUE...] LEVEL:HEROLEVEL... LEVEL:dayN...
//
// With a level, heroes have what they begin with, at that level. With dayN, they have what a daily player owns on day
// N: gear, talents, stones and a companion make them several times as strong.
//
//   heroes=1,2,3              each plays alone
//   styles=dodge,plain,still  dodging; only hitting; using every skill, but standing still at bosses
//   seeds=6                   runs of each
//   attention=80              percent of the attacks that a dodging player notices in time
//   relics=42,72              with which they set out: ids of the table Relic
//   room=21                   only this room
//   world=4                   the world level, otherwise the daily player's, or 1
//   ascended=6                the ascension of their weapons
//   mode=12                   one of the level's other modes
//   challenges=9:3,2:1        with their levels
//   uses=1                    also prints how often bosses used each skill
//   jobs=2                    processes
//
// Heroes get up again after a fall, and a run counts as won with at most one. The table shows the runs won of all, the
// falls in a run, the minutes of fighting in a run and with its bosses, the lives lost in both, the percent of a life
// that a hit takes in rooms without a boss and with one, and the percent of its life that a boss loses to a special.
#include "balance/DailyAccount.h"
#include "battle/PlayedRun.h"

#include "base/ParseNumber.h"
#include "base/Text.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RelicProto.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <map>
#include <span>
#include <sstream>
#include <string>
#include <vector>

namespace battle {
namespace {

constexpr int32_t FramesPerMinute = 30 * 60;
constexpr int32_t LongestRun = 25 * FramesPerMinute;
constexpr int32_t MostFalls = 5;
constexpr int32_t AfterSpecial = 15; // frames

struct Wishes {
    std::vector<int32_t> heroes{1, 2, 3}, relics;
    std::vector<std::string> styles{"dodge", "plain", "still"};
    std::vector<ChallengeProto> challenges;
    int32_t seeds = 6, attention = 80, room = 0, world = 0, ascended = 0, mode = 0, jobs = 2;
    bool showsUses = false;
};

struct Plan {
    int32_t levelID, heroLevel;
    const DailyAccount* account; // or null
    int32_t heroID;
    std::string style;
    int32_t seed;
};

// Written by a child process.
struct Outcome {
    struct Use {
        int32_t skill, count;
    };
    bool isWon = false;
    int32_t falls = 0, fightFrames = 0, bossFrames = 0;
    float lost = 0, lostToBosses = 0; // in lives
    int32_t hits = 0, bossHits = 0, specials = 0;
    float lostToSpecials = 0; // by bosses, in lives
    Use uses[32] = {};
};

class Observer {
public:
    explicit Observer(PlayedRun& run) : run_(run) {}

    void Watch() {
        const Context::Scope inside(run_.battle.context);
        const auto hero = run_.Hero();
        if (!hero) return;
        if (hero->IsDead() && !wasDead_) outcome.falls++;
        wasDead_ = hero->IsDead();
        const float life = hero->LifeRate().ToFloat(), lost = std::max(0.0f, std::exchange(life_, life) - life);
        outcome.lost += lost;
        if (boss) outcome.lostToBosses += lost;
        (boss ? outcome.bossHits : outcome.hits) += lost > 0;
        boss = nullptr;
        if (GameEnvironment::Status() != GameStatus::Battle) return;
        outcome.fightFrames++;
        for (BattleCreature* enemy :
             GameSystemManager::Get<CreatureSubSystem>()->GetTargetCreatures(&*hero, Target::Oppsite))
            if (enemy->externalCfg->Rank == MonsterRank::Boss) CountUses(*(boss = enemy));
        outcome.bossFrames += boss != nullptr;
        WatchSpecials(*hero);
    }

    Outcome outcome;
    const BattleCreature* boss = nullptr;

private:
    // What a special throws still lands a moment after it.
    void WatchSpecials(const BattleCreature& hero) {
        const auto skill = GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(&hero);
        const bool isSpecial = skill && skill->GetSkillData()->type == SkillType::Ultimate;
        const float life = boss ? boss->LifeRate().ToFloat() : 0, lost = std::exchange(bossLife_, life) - life;
        if (boss && isSpecial && specialFrames_ < AfterSpecial) outcome.specials++;
        if (isSpecial) specialFrames_ = AfterSpecial + 1;
        if (boss && specialFrames_ > 0) outcome.lostToSpecials += std::max(0.0f, lost);
        specialFrames_ -= specialFrames_ > 0;
    }
    void CountUses(const BattleCreature& creature) {
        const auto skill = GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(&creature);
        if (!skill || skill.Get() == lastUse_[creature.ID]) return;
        lastUse_[creature.ID] = skill.Get();
        const auto same = std::ranges::find_if(
            outcome.uses, [&](const Outcome::Use& use) { return use.skill == skill->DataID() || use.skill == 0; });
        if (same == std::end(outcome.uses)) return;
        *same = {skill->DataID(), same->count + 1};
    }

    PlayedRun& run_;
    bool wasDead_ = false;
    float life_ = 1, bossLife_ = 0;
    int32_t specialFrames_ = 0;
    std::map<int32_t, const Skill*> lastUse_;
};

Outcome Play(const Plan& plan, const Wishes& wishes) {
    LevelRun::Options options{.seed = plan.seed,
                              .heroLevel = plan.heroLevel,
                              .firstRoomID = wishes.room,
                              .heroes = {plan.heroID},
                              .modeID = wishes.mode,
                              .challenges = wishes.challenges};
    options.prepare = [&](RGPlayer& player) {
        if (plan.account) plan.account->Equip(player, plan.heroID);
        if (wishes.world != 0) player.ConstData.WorldLv = wishes.world;
        for (const Ref<HeroProto>& hero : player.Heros)
            for (WeaponProto& weapon : hero->Weapons)
                if (wishes.ascended != 0) weapon.AscendLv = wishes.ascended;
        Random random(3);
        for (const int32_t relic : wishes.relics)
            if (relic != 0) player.Relics.push_back(ItemGenerator::GenerateRelic(relic, 1, random));
    };
    PlayedRun run(plan.levelID, options);
    Observer observer(run);
    const bool isStill = plan.style == "still";
    const auto isRoomOver = [&] {
        const Context::Scope inside(run.battle.context);
        return wishes.room != 0 && GameEnvironment::Status() == GameStatus::Cleared;
    };
    while (run.frames < LongestRun && observer.outcome.falls < MostFalls && !run.IsOver() && !isRoomOver()) {
        if (isStill && observer.boss) {
            run.players.clear();
            if (run.frames % 15 == 0)
                run.battle.Input(run.frames % 30 ? GameInputType::PlayerUseSmash : GameInputType::PlayerUseSpecial);
        } else if (run.players.empty()) {
            run.SeatPlayers();
        }
        if (plan.style == "dodge" && !run.players[0].reflexes)
            run.players[0].reflexes.emplace(static_cast<float>(wishes.attention) / 100);
        run.Step();
        observer.Watch();
    }
    observer.outcome.isWon = observer.outcome.falls <= 1 && (run.client->passed || isRoomOver());
    return observer.outcome;
}

// In several processes, each of which takes the next plan.
std::span<const Outcome> PlayAll(const std::vector<Plan>& plans, const Wishes& wishes) {
    struct Shared {
        std::atomic<size_t> next;
        Outcome outcomes[1];
    };
    const size_t size = sizeof(Shared) + plans.size() * sizeof(Outcome);
    auto* shared = static_cast<Shared*>(mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (int32_t job = 0; job < wishes.jobs; job++) {
        if (fork() != 0) continue;
        for (size_t i; (i = shared->next++) < plans.size();) shared->outcomes[i] = Play(plans[i], wishes);
        _exit(0);
    }
    while (wait(nullptr) > 0) {}
    return {shared->outcomes, plans.size()};
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::stringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}
int32_t Number(const std::string& text) {
    const auto number = ParseNumber<int32_t>(text);
    if (!number) throw std::invalid_argument("not a number: " + text);
    return *number;
}
std::vector<int32_t> Numbers(const std::string& text) {
    std::vector<int32_t> numbers;
    for (const std::string& part : Split(text, ',')) numbers.push_back(Number(part));
    return numbers;
}

std::vector<ChallengeProto> Challenges(const std::string& text) {
    std::vector<ChallengeProto> challenges;
    for (const std::string& one : Split(text, ',')) {
        const std::vector<std::string> parts = Split(one, ':');
        challenges.push_back({Number(parts.at(0)), Number(parts.at(1))});
    }
    return challenges;
}

// Recorded days are a while apart later on.
const DailyAccount& AccountOf(int32_t day) {
    static const auto accounts = FromJson<std::vector<DailyAccount>>(ReadFile("tests/balance/daily.json").value());
    const auto later = std::ranges::find_if(accounts, [=](const DailyAccount& one) { return one.Day > day; });
    return later == accounts.begin() ? *later : *std::prev(later);
}

void Print(const Plan& plan, std::span<const Outcome> outcomes, bool showsUses) {
    double won = 0, falls = 0, fight = 0, boss = 0, lost = 0, lostToBosses = 0;
    double hits = 0, bossHits = 0, specials = 0, lostToSpecials = 0;
    std::map<int32_t, int32_t> uses;
    for (const Outcome& outcome : outcomes) {
        won += outcome.isWon;
        falls += outcome.falls;
        fight += outcome.fightFrames;
        boss += outcome.bossFrames;
        lost += static_cast<double>(outcome.lost);
        lostToBosses += static_cast<double>(outcome.lostToBosses);
        hits += outcome.hits;
        bossHits += outcome.bossHits;
        specials += outcome.specials;
        lostToSpecials += static_cast<double>(outcome.lostToSpecials);
        for (const auto& [skill, count] : outcome.uses) uses[skill] += count;
    }
    const double runs = static_cast<double>(outcomes.size());
    std::printf("%5d  %10d  %4d  %-5s  %2.0f/%.0f  %5.1f  %5.2f  %6.2f  %5.1f  %6.1f  %4.1f  %6.1f  %7.1f",
                plan.levelID, plan.heroLevel, plan.heroID, plan.style.c_str(), won, runs, falls / runs,
                fight / runs / FramesPerMinute, boss / runs / FramesPerMinute, lost / runs, lostToBosses / runs,
                100 * (lost - lostToBosses) / std::max(1.0, hits), 100 * lostToBosses / std::max(1.0, bossHits),
                100 * lostToSpecials / std::max(1.0, specials));
    for (const auto& [skill, count] : uses)
        if (showsUses && skill != 0) std::printf("  %d:%.0f", skill, count / runs);
    std::printf("\n");
    std::fflush(stdout);
}

void Require(bool isKnown, const std::string& what) {
    if (!isKnown) throw std::invalid_argument(what + "; the top of tests/balance/main.cpp lists the arguments");
}

int Main(std::span<char*> arguments) {
    Wishes wishes;
    std::vector<Plan> levels;
    for (const std::string argument : arguments) {
        const std::vector<std::string> option = Split(argument, '=');
        if (option.size() != 2) {
            const std::vector<std::string> level = Split(argument, ':');
            Require(level.size() == 2, argument + " is neither an option nor a level such as 2:2 or 5:day3");
            const std::string& strength = level[1];
            if (strength.starts_with("day"))
                levels.push_back({Number(level[0]), 0, &AccountOf(Number(strength.substr(3)))});
            else
                levels.push_back({Number(level[0]), Number(strength)});
        } else if (option[0] == "heroes") {
            wishes.heroes = Numbers(option[1]);
        } else if (option[0] == "relics") {
            wishes.relics = Numbers(option[1]);
        } else if (option[0] == "styles") {
            wishes.styles = Split(option[1], ',');
            for (const std::string& style : wishes.styles)
                Require(style == "dodge" || style == "plain" || style == "still", "unknown style " + style);
        } else if (option[0] == "seeds") {
            wishes.seeds = Number(option[1]);
        } else if (option[0] == "attention") {
            wishes.attention = Number(option[1]);
        } else if (option[0] == "room") {
            wishes.room = Number(option[1]);
        } else if (option[0] == "world") {
            wishes.world = Number(option[1]);
        } else if (option[0] == "ascended") {
            wishes.ascended = Number(option[1]);
        } else if (option[0] == "mode") {
            wishes.mode = Number(option[1]);
        } else if (option[0] == "challenges") {
            wishes.challenges = Challenges(option[1]);
        } else if (option[0] == "jobs") {
            wishes.jobs = Number(option[1]);
        } else if (option[0] == "uses") {
            wishes.showsUses = Number(option[1]) != 0;
        } else {
            Require(false, "unknown option " + option[0]);
        }
    }
    Require(!levels.empty(), "no level to play");
    std::vector<Plan> plans;
    for (Plan plan : levels)
        for (const int32_t hero : wishes.heroes) {
            plan.heroID = hero;
            if (plan.account) plan.heroLevel = plan.account->LevelOf(hero);
            if (plan.heroLevel == 0) continue; // not owned yet
            for (const std::string& style : wishes.styles) {
                plan.style = style;
                for (plan.seed = 1; plan.seed <= wishes.seeds; plan.seed++) plans.push_back(plan);
            }
        }
    UseBattleSample();
    for (const Plan& plan : levels)
        Require(ConfigData().GetLevelByID(plan.levelID), "there is no level " + std::to_string(plan.levelID));
    for (const int32_t hero : wishes.heroes)
        Require(ConfigData().GetHeroByID(hero), "there is no hero " + std::to_string(hero));
    for (const int32_t relic : wishes.relics)
        Require(relic == 0 || ConfigData().GetRelicByID(relic), "there is no relic " + std::to_string(relic));
    Require(wishes.room == 0 || ConfigData().GetRoomByID(wishes.room),
            "there is no room " + std::to_string(wishes.room));
    const std::span<const Outcome> outcomes = PlayAll(plans, wishes);
    std::printf("level  hero level  hero  style  won   falls  fight  bosses   lost  bosses   hit  bosses  special\n");
    const auto seeds = static_cast<size_t>(wishes.seeds);
    for (size_t i = 0; i < plans.size(); i += seeds) Print(plans[i], outcomes.subspan(i, seeds), wishes.showsUses);
    return 0;
}

} // namespace
} // namespace battle

int main(int count, char** arguments) {
    try {
        return battle::Main({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
