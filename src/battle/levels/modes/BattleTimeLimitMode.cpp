/*
 * Counts down the fighting time of a run, raises timer events on the way and ends the run at zero
 * by killing the heroes. The countdown runs only in battle while a player is fighting, and it
 * pauses once keyMonsterClear_ is set, until the next room loads. The remaining time and the sent
 * notifications carry over between rooms.
 */
#include "battle/levels/modes/BattleTimeLimitMode.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/skills/SkillSubSystem.h"

namespace battle {

namespace {
// The cues in OnTick take bits 0 to 4 by their position, so this bit has to stay outside their
// range.
constexpr int32_t TimeIsUp = 5;
}

void BattleTimeLimitMode::OnRoomLoaded(Room* room, bool) {
    room_ = Ref<Room>(room);
    keyMonsterClear_ = false;
}

void BattleTimeLimitMode::OnTick(FP deltaTime) {
    if (!room_ || keyMonsterClear_ || GameEnvironment::Status() != GameStatus::Battle ||
        !room_->IsCurrentRoomBattle() || !ModeUtility::IsAnyPlayerFighting())
        return;
    const struct {
        RacingEvent event;
        FP at;
    } cues[] = {{RacingEvent::BeginTimer, FP::MaxValue},
                {RacingEvent::Blink, 10},
                {RacingEvent::Blink, 3},
                {RacingEvent::Blink, 2},
                {RacingEvent::Blink, 1}};
    int32_t flag = 0;
    for (const auto& cue : cues) {
        const int32_t mine = flag++;
        // Tested before the tick is subtracted: if one tick takes countdown from 10.2 to 9.9, the
        // next one raises the blink for 10.
        if (countdown > cue.at || flags_.Get(mine) == Bit::One) continue;
        flags_.Set(mine, Bit::One);
        ModeUtility::Rise(cue.event);
    }
    countdown -= deltaTime;
    if (countdown > 0 || flags_.Get(TimeIsUp) == Bit::One) return;
    flags_.Set(TimeIsUp, Bit::One);
    EndRun();
}

void BattleTimeLimitMode::EndRun() {
    CreatureSubSystem& creatures = ModeUtility::Creatures();
    const std::vector<Ref<PlayerCreature>> heroes = creatures.playerManager->Heroes();
    if (heroes.empty()) return;
    for (const Ref<PlayerCreature>& hero : heroes)
        GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(hero.Get(), 0, true, false, false);
    creatures.EnableAllBehaviors(false);
    for (const Ref<PlayerCreature>& hero : heroes) {
        hero->SetCurHP(0, true);
        hero->UpdateHeroStatus();
    }
    // Called once, on the first hero, after all heroes have been set to 0 health.
    heroes[0]->End();
}

} // namespace battle
