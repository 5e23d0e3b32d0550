// Levels, and the runs in them: started, saved, resumed and settled.
#include "sandbox/rules/Fights.h"

#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/LevelDefine.h"

#include <algorithm>
#include <random>

namespace sandbox {

namespace {

enum QuitType { Manual = 1, Died = 2, Dropped = 3, Passed = 4 };

// A run that can be resumed, by play mode and level.
std::string SavedRun(int32_t playMode, int32_t level) {
    return base::Format("run {0} {1}", playMode, level);
}

// The client's files of the run are encrypted with it: 32 letters.
std::string NewKey() {
    std::random_device random;
    return base::Format("{0:X8}{1:X8}{2:X8}{3:X8}", random(), random(), random(), random());
}

void ForgetRun(Account& account, int32_t playMode, int32_t level) {
    std::erase_if(account.Change<PlayData>().Bps,
                  [&](const PlayData_Bp& bp) { return bp.PlayMode == playMode && bp.LevelId == level; });
}

RGHero FightHero(Account& account, const Hero& hero) {
    const StuffCollection& own = account.Get<StuffCollection>();
    RGHero fighting{.HeroId = hero.Id, .HeroLv = hero.Level, .TalentId = hero.Talent, .SkinId = hero.Skin};
    if (const auto config = Tables().GetHeroByID(hero.Id))
        for (int32_t i = 0; i <= hero.AwakenIdx && i < config->AwakenID.Count(); i++)
            fighting.AwakenId.push_back(config->AwakenID[i]);
    for (const auto& [slot, uid] :
         {std::pair(WeaponEquipType::Main, hero.Weapon), {WeaponEquipType::Secondary, hero.SecondWeapon}})
        if (const Weapon* weapon = own.Weapon.OrEmpty().Own.Find(uid))
            fighting.Weapons[static_cast<int32_t>(slot)] = {.WeaponId = weapon->Id,
                                                            .StrengthenLv = weapon->StrengthenLv,
                                                            .AscendLv = weapon->AscendLv,
                                                            .MorphLv = weapon->MorphLv};
    for (const auto& [slot, uid] : hero.Stone)
        if (const SkillStone* stone = own.SkillStone.OrEmpty().Own.Find(uid))
            fighting.Stones[slot] = {.StoneId = stone->Id,
                                     .StrengthenLv = stone->StrengthenLv,
                                     .AscendLv = stone->AscendId,
                                     .Affixes = stone->InitAffixes,
                                     .MorphLv = stone->MorphLv};
    for (const auto& [part, uid] : hero.AttachedEquips)
        if (const Equip* equip = own.Equip.OrEmpty().Own.Find(uid))
            fighting.Equips.push_back({.Part = part,
                                       .SuitId = equip->SuitId,
                                       .InitLv = equip->InitLevel,
                                       .StrengthenLv = equip->StrengthenLevel,
                                       .Attributes = equip->Attributes});
    return fighting;
}

} // namespace

RGPlayer FightPlayer(Account& account) {
    const StuffCollection& own = account.Get<StuffCollection>();
    const GlobalData& global = account.Get<GlobalData>();
    RGPlayer player{.PlayerName = global.PlayerName,
                    .PlayerId = account.PlayerId,
                    .CharacterLv = global.CharacterLv,
                    .WorldLv = global.WorldLv,
                    .InitHeroId = own.Hero.OrEmpty().Current,
                    .IsUnlockSmashStone = true,
                    .IsUnlockScienceStone = true};
    for (const auto& [card, isOwned] : own.Relic.OrEmpty().Own)
        if (isOwned) player.OwnCards.push_back(card);
    for (const auto& [skin, item] : own.Hero.OrEmpty().OwnSkin) player.OwnSkin.push_back(skin);
    if (const Hero* hero = FindHero(account, player.InitHeroId)) player.FightHero = {FightHero(account, *hero)};
    for (const auto& [level, state] : account.Get<LevelData>().Levels) player.UnlockMainlineLevel.push_back(level);
    for (const auto& [slot, uid] : own.Retinue.OrEmpty().Retinue)
        if (const Retinue* retinue = own.Retinue->Own.Find(uid))
            player.Retinues[slot] = {.RetinueId = retinue->Id, .AscendLv = retinue->AscendLv};
    return player;
}

NEW_PLAYER(Fights) {
    const int32_t first = std::max(1, config::Global::Define()->FirstChallengeLevelID);
    LevelData_Level& level = account.Change<LevelData>().Levels[first];
    if (const auto config = Tables().GetLevelByID(first); config && !config->Modes.empty())
        level.CurrentModeId = config->Modes[0];
    account.Change<PlayData>().Adventure.Make().ChallengeLevelId = first;
}

ANSWER(InitGamePlayData) {
    reply.Level = account.Get<LevelData>();
    reply.Play = account.Get<PlayData>();
    reply.Play->Adventure.Make();
    reply.Wish = account.Get<WishData>();
    return Code::Success;
}

ANSWER(StartFight) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!level || !account.Get<LevelData>().Levels.Contains(request.LevelId)) return Code::NotFound;
    if (std::ranges::find(level->Modes, request.ModeId) == level->Modes.end()) return Code::ParamError;
    const LevelData_Level& state = account.Get<LevelData>().Levels.At(request.LevelId);
    const int32_t cost = state.AlreadyEnter ? level->EnergyCostRepeat : level->EnergyCost;
    if (Owned(account, GoodsType::Token, static_cast<int32_t>(level->EnergyType)) < cost)
        return Code::DrawCostNotEnough;

    reply.FightId = base::Format("{0}-{1}", account.PlayerId, account.Count("fights"));
    reply.SecretKey = NewKey();
    RGData& data = reply.Data.Make();
    data.Level = FightLevel{.LevelId = request.LevelId, .ModeId = request.ModeId};
    if (state.CustomChallenge)
        for (const CustomChallengeItem& item : state.CustomChallenge->Settings.OrEmpty().List)
            data.Level->Challenges.push_back({.ChallengeId = item.ChallengeId, .ChallengeLv = item.Level});
    data.Players = {FightPlayer(account)};
    if (request.PickHero != 0) {
        const Hero* hero = FindHero(account, request.PickHero);
        if (!hero) return Code::ParamError;
        data.Players[0].FightHero = {FightHero(account, *hero)};
        data.Players[0].InitHeroId = request.PickHero;
    }

    ForgetRun(account, request.PlayMode, request.LevelId);
    ResumeFightResult& run = account.Change<ResumeFightResult>(SavedRun(request.PlayMode, request.LevelId)) = {};
    run.SecretKey = reply.SecretKey;
    run.BreakpointUniform = BattleBreakpointUniform{
        .LevelId = request.LevelId, .ModeId = request.ModeId, .HeroId = data.Players[0].InitHeroId, .EnergyCost = cost};
    run.Breakpoint.Make();
    return Code::Success;
}

ANSWER(RaiseFightEvent) {
    const std::string name = SavedRun(request.PlayMode, request.LevelId);
    if (!account.Get<ResumeFightResult>(name).BreakpointUniform) return Code::NotFound;
    for (const RaiseFightEventC2S_Item& item : request.Items) {
        RaiseFightEventS2C_Item told{.Event = item.Event};
        ResumeFightResult& run = account.Change<ResumeFightResult>(name);
        if (item.Event == FightEvent::Save) {
            run.Md5 = item.Md5;
            run.Breakpoint->EndFloorIndex = item.Location.OrEmpty().MainPathFloorIndex;
            auto& saved = account.Change<PlayData>().Bps;
            if (std::ranges::find(saved, PlayData_Bp{.PlayMode = request.PlayMode, .LevelId = request.LevelId}) ==
                saved.end())
                saved.push_back({.PlayMode = request.PlayMode, .LevelId = request.LevelId});
        } else if (item.Event == FightEvent::Resume) {
            told.Resume = run;
        } else if (item.Event == FightEvent::IncrResumeCount) {
            run.ResumeCount++;
        } else if (item.Event == FightEvent::FinalRoomRechallenge) {
            run.Breakpoint->FinalRoomRechallengeCount = std::max(0, run.Breakpoint->FinalRoomRechallengeCount - 1);
        }
        reply.Items.push_back(std::move(told));
    }
    return Code::Success;
}

ANSWER(StopFight) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    const std::string name = SavedRun(request.PlayMode, request.LevelId);
    const ResumeFightResult run = account.Get<ResumeFightResult>(name);
    if (!level || !run.BreakpointUniform) return Code::NotFound;
    account.Change<ResumeFightResult>(name) = {};
    ForgetRun(account, request.PlayMode, request.LevelId);
    if (request.QuitType == Dropped) return Code::Success;

    Take(account, GoodsType::Token, static_cast<int32_t>(level->EnergyType), run.BreakpointUniform->EnergyCost);
    LevelData_Level& state = account.Change<LevelData>().Levels[request.LevelId];
    state.AlreadyEnter = true;
    int32_t& progress = state.ModeProgress[run.BreakpointUniform->ModeId];
    progress = std::max(progress, request.Location.OrEmpty().MainPathFloorIndex + 1);
    if (request.QuitType != Passed) return Code::Success;
    state.IsPassed = reply.IsPassedLevel = true;
    for (int32_t i = 0;
         i < std::min({level->GetGoodsType.Count(), level->GetGoodsID.Count(), level->GetGoodsNum.Count()}); i++)
        Give(account, level->GetGoodsType[i], level->GetGoodsID[i], level->GetGoodsNum[i], reply.Trophies);
    return Code::Success;
}

ANSWER(SetAdventureChallenge) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!level) return Code::NotFound;
    for (const CustomChallengeItem& item : request.List) {
        const auto found = std::ranges::find(level->LevelChallengeID, item.ChallengeId);
        if (found == level->LevelChallengeID.end()) return Code::CompetitionChallengeIDNotFound;
        const auto place = found - level->LevelChallengeID.begin();
        if (place < level->LevelChallengeIDMaxLv.Count() && item.Level > level->LevelChallengeIDMaxLv[place])
            return Code::CompetitionChallengeLvOutRange;
    }
    account.Change<LevelData>().Levels[request.LevelId].CustomChallenge.Make().Settings.Make().List = request.List;
    return Code::Success;
}

} // namespace sandbox
