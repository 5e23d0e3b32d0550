/*
 * Times the encoding and decoding of 100,000 protocol messages in a fixed mix of five types. The
 * messages are built once, before the clock starts, and RoundTrip then sends each through Encode
 * and Decode as often as its share demands. Building them is therefore not part of the result.
 */
#include "benchmarks/Bench.h"
#include "protocol/Fight.h"
#include "protocol/Request.h"

using namespace protocol;

namespace {

// Typical traffic: heartbeats, small requests, replies with a few items, and an occasional fight.
template <class M>
void RoundTrip(const M& message, int count) {
    // Encodes anew in each pass, so both directions are paid for every message.
    for (int i = 0; i < count; i++) bench::Keep(Decode<M>(Encode(message)));
}

} // namespace

BENCH("messages_100k_ms", "ms") {
    const HeartbeatC2S heartbeat{.GameTimeMilliseconds = 1'700'000'000'000, .Tag = 5, .Count = 77};
    const StartFightC2S start{
        .ModeId = 2, .LevelId = 300, .RoomTypes = {1, 4, 2, 9, 1, 1, 3}, .PlayMode = 1, .PickHero = 3};
    UpgradeHeroS2C upgrade{.Lv = 12, .Exp = 3400, .TalentFodder = Stuff{.Type = 4, .Id = 1001, .Num = 30}};
    RewardQuestS2C reward;
    // Gives keys 2000 to 2002 two entries each; only the second entry's Id differs, from 1002 to
    // 1004.
    for (int i = 0; i < 3; i++)
        reward.Stuffs[2000 + i].StuffList_ = {{.Type = 0, .Id = 1, .Num = 500}, {.Type = 4, .Id = 1002 + i, .Num = 3}};
    RGPlayer player{.PlayerName = "Somebody", .PlayerId = 1'000'000'007, .OwnCards = {1, 2, 3, 4, 5, 6, 7, 8}};
    RGHero hero{.HeroId = 3,
                .HeroLv = 40,
                .AwakenId = {1, 2, 3},
                .TalentId = {11, 12, 13, 14},
                .Weapons = {{0, {.WeaponId = 31}}}};
    for (int i = 0; i < 3; i++) hero.Stones[i] = {.StoneId = 50 + i, .StrengthenLv = 9, .Affixes = {{1, 11}, {2, 12}}};
    // The ll suffix is required, as 1 << 40 does not fit an int.
    for (int i = 0; i < 6; i++)
        hero.Equips.push_back(
            {.Part = i,
             .SuitId = 4,
             .Attributes = {{.Type = 1, .FpRawValue = 1ll << 40}, {.Type = 7, .FpRawValue = 1ll << 33}}});
    // This copies the hero, so its stones and equips must be complete by now. The same holds for
    // the player, which is copied into the fight below.
    player.FightHero.push_back(hero);
    const StartFightS2C fight{.Data = RGData{.Level = FightLevel{.LevelId = 300, .ModeId = 2}, .Players = {player}},
                              .FightId = "f1"};

    // The counts below add up to 100,000; change them together to keep the benchmark's name true.
    return bench::Fastest(10,
                          [&] {
                              RoundTrip(heartbeat, 30'000);
                              RoundTrip(start, 25'000);
                              RoundTrip(upgrade, 25'000);
                              RoundTrip(reward, 18'000);
                              RoundTrip(fight, 2'000);
                          }) *
           1e3;
}
