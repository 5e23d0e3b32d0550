/*
 * Starts a run through the client and lets a computer player play it frame by frame. ShownRun sets
 * the global settings, requests the fight and steps the game until the hero exists; PlayUntil then
 * alternates one act of RunPlayer with one step of the game. RunPlayer sends its inputs through
 * InputDispacher and confirms open rifts near the hero. The settings are shared by the whole
 * process, so the destructor has to reset them.
 */
#include "client/support/ShownRun.h"

#include "battle/ComputerPlayer.h"
#include "battle/rundata/RGDataManager.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

#include <stdexcept>

namespace client {

namespace {

bool HasLivingBattle() {
    return battle::GameSystemManager::Initialized();
}

// Index 0 stands in while no own player is known. ShownRun constructs its RunPlayer before it
// requests the fight, so that case matters.
int32_t OwnIndex() {
    const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
    return own ? own->PlayerIndex : 0;
}

void ConfirmRiftUnderfoot() {
    if (battle::GameEnvironment::Status() != battle::GameStatus::Cleared) return;
    const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(OwnIndex());
    if (!hero) return;
    constexpr float Near = 0.6f; // a companion may keep the hero from the middle
    for (const Ref<battle::Portal>& portal : battle::GameSystemManager::Get<battle::LevelSubSystem>()->room->Portals())
        if (portal->state == battle::PortalState::Open &&
            (portal->transform->Position() - hero->transform->Position()).Length() < FP(Near))
            InputDispacher::ConfirmRiftInteraction(portal->index);
}

} // namespace

RunPlayer::RunPlayer()
    : player_(std::make_unique<battle::ComputerPlayer>(
          [](battle::GameInputType type, const battle::InputArguments& arguments) {
              InputDispacher::HandleInput(type, arguments, false);
          },
          OwnIndex())) {}
// Defined here because unique_ptr needs the complete ComputerPlayer to delete it, and the header
// only declares that class.
RunPlayer::~RunPlayer() = default;

void RunPlayer::Act() {
    if (!HasLivingBattle()) return;
    player_->Act();
    ConfirmRiftUnderfoot();
}

void RunPlayer::Dodge(float attention) {
    player_->reflexes.emplace(attention);
}

ShownRun::ShownRun(TestGame& game, const ShownRunOptions& options) : game_(game) {
    engine::Settings& settings = engine::Settings::Instance();
    settings.SkipStory = !options.hasStories;
    settings.PlayerNoHurt = options.isInvulnerable;
    settings.AssignedRoomID = options.rooms;
    RogueLikeGame::MakeShows = {};
    AdventureController::Instance().RequestStartFight(options.level, options.seed);
    // The order matters: the creature info is only asked for once the battle exists.
    const auto isLoaded = [] { return HasLivingBattle() && battle::GameCoreFacade::Creature.GetPlayerCreatureInfo(); };
    if (!game.RunUntil(isLoaded)) throw std::runtime_error("The run didn't start.");
}

ShownRun::~ShownRun() {
    // Writes fixed defaults, not the values found before the run.
    engine::Settings& settings = engine::Settings::Instance();
    settings.SkipStory = settings.PlayerNoHurt = false;
    settings.AssignedRoomID.clear();
}

void ShownRun::Play(double seconds) {
    PlayUntil([] { return false; }, seconds);
}

// Seconds are game time in frames of 1/30, so 2 seconds take about 60 steps. The condition is
// checked before the player acts, and only while a battle exists; one that already holds costs no
// step.
bool ShownRun::PlayUntil(const std::function<bool()>& condition, double seconds) {
    constexpr double Frame = 1.0 / 30;
    for (double passed = 0; passed < seconds && game_.IsInBattle(); passed += Frame) {
        if (HasLivingBattle() && condition()) return true;
        player_.Act();
        game_.Step(Frame);
    }
    return false;
}

void ShownRun::Leave() {
    RogueLikeGame& run = RogueLikeGame::Instance();
    run.RequestQuit(QuitReason::Manual, true);
    game_.RunUntil([this] { return !game_.IsInBattle(); });
    // Quitting can end in the balance stage, which has to be left for the hall separately.
    if (IsInBattleBalanceStage()) GoToHall();
    if (!game_.BackOutUntil([this] { return game_.IsInHall(); })) throw std::runtime_error("The run can't be left.");
}

bool ShownRun::IsFighting() {
    if (battle::GameEnvironment::Status() != battle::GameStatus::Battle) return false;
    for (const battle::BattleCreature* monster :
         battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
        if (monster->IsState(battle::CharacterState::Fighting)) return true;
    return false;
}

} // namespace client
