// What a daily player's account brings into a run: heroes with their gear, stones and talents, the companion, and what
// the town adds. `year daily 60 4 tests/balance/daily.json` records it, `balance LEVEL:dayN` plays with it.
#pragma once

#include "base/TypeInfo.h"
#include "battle/rundata/GameArchive.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

namespace battle {

struct DailyAccount {
    int32_t Day = 0;
    int32_t WorldLv = 0;
    std::vector<BattleHero> Heros;
    std::vector<RetinueProto> Retinues;
    std::vector<int32_t> GlobalTalent;
    std::vector<PropertyEffect> CommonExternalPropertyAdditions;
    BASE_RECORD(DailyAccount, Day, WorldLv, Heros, Retinues, GlobalTalent, CommonExternalPropertyAdditions)

    static DailyAccount Of(int32_t day, const RGData& run) {
        const Ref<BreakPoint> state = GameArchive::GenerateBreakPoint(run, {});
        return {day,
                state->Basic.PlayerConstData.WorldLv,
                state->Heros,
                state->Retinues,
                state->GlobalTalent,
                state->CommonExternalPropertyAdditions};
    }

    int32_t LevelOf(int32_t heroID) const {
        const auto hero = std::ranges::find(Heros, heroID, &BattleHero::HeroID);
        return hero == Heros.end() ? 0 : hero->Level;
    }

    // The hero alone, with everything else of the account.
    void Equip(RGPlayer& player, int32_t heroID) const {
        BreakPoint state;
        state.Basic.HeroID = heroID;
        for (const BattleHero& hero : Heros)
            if (hero.HeroID == heroID) state.Heros.push_back(hero);
        const Ref<RGData> run = GameArchive::GeneratePlayer(state);
        if (!run) throw std::invalid_argument("the daily player has no hero " + std::to_string(heroID));
        player.Heros = run->Players[0]->Heros;
        player.CurrentHero = run->Players[0]->CurrentHero;
        player.HeroID = heroID;
        player.ConstData.WorldLv = WorldLv;
        player.GlobalTalent = GlobalTalent;
        player.CommonExternalPropertyAdditions = CommonExternalPropertyAdditions;
        for (const RetinueProto& one : Retinues) player.Retinues.push_back(Make<RetinueProto>(one));
    }
};

} // namespace battle
