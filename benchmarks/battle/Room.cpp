// Logic frames of the heaviest room: three heroes with twenty relics each, among 60 monsters. Dead monsters are
// replaced, and heroes are healed. Targets: a median below 0.5 ms and a 99th percentile below 2.5 ms.
#include "battle/PlayedRun.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/ItemGenerator.h"
#include "benchmarks/Bench.h"
#include "config/records/RelicDefine.h"

namespace battle {
namespace {

constexpr size_t Monsters = 60;
constexpr int Frames = 6000;

class HeavyRoom {
public:
    HeavyRoom() {
        GameCoreProcessRecorder::DisableLog();
        run_.battle.client->Stop();
        while (GameEnvironment::Status() != GameStatus::Battle) run_.battle.Run(1);
        Random random(7);
        const auto& relics = ConfigData().Relic;
        for (const Ref<PlayerCreature>& hero : Heroes())
            for (int32_t i = 0; i < 20; i++)
                GameCoreFacade::AttachRelic(
                    hero.Get(), ItemGenerator::GenerateRelic(relics[random.Next(relics.Count())].ID, 1, random));
        for (int i = 0; i < 300; i++) Step();
    }

    // Returns the frame's duration in seconds.
    double Step() {
        const double seconds = bench::OnOneCore([&] { run_.battle.Run(1); });
        for (const Ref<PlayerCreature>& hero : Heroes()) hero->SetCurHP(hero->BaseProperty()->RealMaxHP(), true);
        std::erase_if(monsters_, [](const Ref<MonsterCreature>& monster) { return monster->IsDead(); });
        while (monsters_.size() < Monsters) AddMonster();
        return seconds;
    }

private:
    const std::vector<Ref<PlayerCreature>>& Heroes() const { return creatures_->playerManager->players; }

    void AddMonster() {
        const int32_t place = added_++;
        const auto monster =
            creatures_->CreateMonster(1, place % 2 == 0 ? 201 + place % 6 : 211 + place % 6,
                                      {FP(1 + place % 11), 0, FP(3 + place / 11 % 10 * 2)}, FPQuaternion::Identity);
        monster->AddAttribute(CreatureFlag::KeyCreature); // so that the room isn't cleared
        monsters_.emplace_back(monster.Get());
    }

    PlayedRun run_{3,
                   {.playerCount = 3,
                    .fightType = FightType::Pve,
                    .heroLevel = 1,
                    .firstRoomID = 102,
                    .heroes = {1, 2, 3},
                    .prepare = [](RGPlayer& player) {
                        player.ControlByAI = true;
                        player.SwitchHero(player.PlayerIndex + 1, true);
                    }}};
    const Maybe<CreatureSubSystem> creatures_ = GameSystemManager::Get<CreatureSubSystem>();
    std::vector<Ref<MonsterCreature>> monsters_;
    int32_t added_ = 0;
};

struct Measured {
    std::vector<double> milliseconds; // in ascending order
    double allocations;               // per frame
};

const Measured& Measure() {
    static const Measured measured = [] {
        UseBattleSample();
        HeavyRoom room;
        Measured all;
        const size_t before = bench::Allocations();
        for (int i = 0; i < Frames; i++) all.milliseconds.push_back(room.Step() * 1e3);
        all.allocations = static_cast<double>(bench::Allocations() - before) / Frames;
        std::ranges::sort(all.milliseconds);
        return all;
    }();
    return measured;
}

} // namespace

BENCH("battle_frame_median_ms", "ms") {
    return Measure().milliseconds[Frames / 2];
}
BENCH("battle_frame_p99_ms", "ms") {
    return Measure().milliseconds[Frames * 99 / 100];
}
BENCH("battle_frame_allocations", "allocations") {
    return Measure().allocations;
}

} // namespace battle
