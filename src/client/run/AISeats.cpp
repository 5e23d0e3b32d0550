// Computer players for the empty seats of a run.
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/Random.h"
#include "battle/shell/RandomWeightPool.h"
#include "client/run/RogueLikeGame.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

constexpr int64_t FirstPlayerID = 10'000;

} // namespace

// Seat 0 keeps the player who is already there, and seats 1 to playerArrLen - 1 are filled anew. A
// length of 4 makes three computer players, with the ids 10001 to 10003. Without the global config
// or a first player nothing changes.
void RogueLikeGame::GenerateAIPlayers(int32_t playerArrLen, std::vector<Ref<battle::RGPlayer>>& players) {
    const auto global = config::Global::Define();
    if (!global || players.empty()) return;
    // Both pools draw from this one generator, so the order of the draws counts too: swapping name
    // and hero below would change who sits where.
    battle::Random random(1);                         // the same players on every client
    battle::RandomWeightPool<int32_t> heroes(random); // indexes into AIHeroID and AIWeaponID
    for (int32_t i = 0; i < global->AIHeroID.Count(); i++)
        if (global->AIHeroID[i] != players[0]->ConstData.InitHeroID) heroes.Add(100, i);
    battle::RandomWeightPool<std::string> names(random);
    for (const config::I18n& name : global->AINameLoc) names.Add(100, LocalizedStr(name));

    // At least 1, so that a playerArrLen of 0 doesn't drop the first player.
    players.resize(static_cast<size_t>(std::max(1, playerArrLen)));
    for (int32_t i = 1; i < playerArrLen; i++) {
        const Ref<battle::RGPlayer> player = Make<battle::RGPlayer>();
        player->PlayerIndex = i;
        player->ControlByAI = player->IsPartner = true;
        player->ConstData.PlayerID = FirstPlayerID + i;
        // A drawn name leaves the pool and isn't drawn again. Once the pool is empty, PlayerName
        // keeps its default.
        if (names.SelectOne(player->ConstData.PlayerName)) names.DeleteOne(player->ConstData.PlayerName);
        int32_t place = 0;
        if (heroes.SelectOne(place)) heroes.DeleteOne(place); // an empty pool leaves index 0
        const int32_t hero = global->AIHeroID.Get(place);
        player->ConstData.InitHeroID = hero;
        player->InitHeros({GenAIHeroProto(hero, 1, global->AIWeaponID.Get(place))});
        player->SwitchHero(hero, false);
        player->OwnCards = players[0]->OwnCards;
        players[static_cast<size_t>(i)] = player;
    }
}

Ref<battle::HeroProto> RogueLikeGame::GenAIHeroProto(int32_t heroID, int32_t heroLevel, int32_t weaponID) {
    Ref<battle::HeroProto> hero = Make<battle::HeroProto>();
    hero->HeroID = heroID;
    hero->Level = heroLevel;
    hero->BattleData = battle::HeroBattleData::Nothing;
    // The weapon is listed before it is equipped, and the skills are built last, when the
    // equipment is settled.
    hero->Weapons.push_back({.WeaponID = weaponID});
    hero->EquipMainWeapon(weaponID);
    hero->BuildSkillsWithEquipment();
    return hero;
}

} // namespace client
