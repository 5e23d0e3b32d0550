/*
 * Holds one slot for each player of the run, filled with that player's creature, and passes room
 * events, game messages and questions on to the creatures. OnInit sizes the slots from the run
 * data and subscribes to the messages; it has to run before SetPlayer, which accepts only existing
 * slots. A slot may be null, so ForEach and Any skip empty ones and most methods go through them.
 * Many handlers merely hand the message to a part of each creature, such as its skills. In single
 * player, the methods about death and a cleared room look at the user's own creature.
 */
#include "battle/creatures/PlayerManager.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Retinue.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/levels/RoomChallenge.h"
#include "battle/levels/RoomSpawning.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/enums/Attribute.h"
#include "config/enums/Token.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/FloorDefine.h"
#include "engine/core/Transform.h"

namespace battle {

PlayerManager::PlayerManager() = default;
PlayerManager::~PlayerManager() = default;

// By index and with a reference, because players may be replaced during the calls.
template <class Call>
void PlayerManager::ForEach(Call&& call) const {
    // The size is read again in each round, so a call that changes the number of slots doesn't
    // lead past the end.
    for (size_t i = 0; i < players.size(); i++)
        if (const Ref<PlayerCreature> player = players[i]) call(*player);
}
template <class Test>
bool PlayerManager::Any(Test&& test) const {
    // Unlike ForEach, this iterates directly, so the test must not change the list. Without
    // players the result is false.
    return std::ranges::any_of(players, [&](const Ref<PlayerCreature>& player) { return player && test(*player); });
}

void PlayerManager::OnInit() {
    players.assign(static_cast<size_t>(RGDataManager::Instance().PlayerCount()), nullptr);
    const auto listen = [this](const auto& message, auto handler) {
        // The scope collects the subscriptions so that OnUninit can end them together.
        scope_.Add(GameSystemManager::Subscribe(message, handler));
    };
    listen(GameEventDef::SkillDestroyed, Bind<&PlayerManager::OnSkillDestroyed>(this));
    listen(GameEventDef::SkillCreated, Bind<&PlayerManager::OnSkillCreated>(this));
    listen(GameEventDef::TokenBeginToSpawnEvent, Bind<&PlayerManager::OnTokenBeginToSpawnEvent>(this));
    listen(GameEventDef::TokenSpawnedEvent, Bind<&PlayerManager::OnTokenSpawnedEvent>(this));
    listen(GameEventDef::UnloadRoom, Bind<&PlayerManager::OnUnloadRoom>(this));
    listen(GameEventDef::OnAdventureTokenChanged, Bind<&PlayerManager::OnAdventureTokenChanged>(this));
}
void PlayerManager::OnUninit() {
    scope_.End();
}

void PlayerManager::ResetPlayerCount(int32_t playerCount) {
    const auto count = static_cast<size_t>(playerCount);
    // With the same count the creatures stay; any other count empties all slots. Going from 2 to 3
    // players leaves three null slots, not two creatures and a gap.
    if (players.size() != count) players.assign(count, nullptr);
}
void PlayerManager::SetPlayer(int32_t playerIndex, PlayerCreature* player) {
    // at() throws for an index outside the slots. A negative index turns into a huge number in the
    // cast and is caught in the same way.
    players.at(static_cast<size_t>(playerIndex)) = player;
}
Maybe<PlayerCreature> PlayerManager::MyOwnPlayer() const {
    const Maybe<RGPlayer> me = RGDataManager::Instance().MyOwnPlayer();
    // Without a user of one's own, the index is set to the number of slots, so the one range check
    // below covers this case too.
    const size_t index = me ? static_cast<size_t>(me->PlayerIndex) : players.size();
    return index < players.size() ? players[index].Get() : nullptr;
}

// The first filled slot, whatever the state of its creature: a dead player or a ghost can still be
// the leader.
Maybe<PlayerCreature> PlayerManager::Leader() const {
    const auto first = std::ranges::find_if(players, [](const Ref<PlayerCreature>& player) { return bool(player); });
    return first == players.end() ? nullptr : first->Get();
}
// Leaves out team members and creatures without a client. The copies hold references, so the
// creatures live on even if their slots change while the caller works with the list.
std::vector<Ref<PlayerCreature>> PlayerManager::Heroes() const {
    std::vector<Ref<PlayerCreature>> heroes;
    std::ranges::copy_if(players, std::back_inserter(heroes), [](const Ref<PlayerCreature>& player) {
        return player && player->client && !player->client->IsTeamMember;
    });
    return heroes;
}

bool PlayerManager::IsPlayerInState(CharacterState state) const {
    return Any([&](const PlayerCreature& player) { return player.state == state; });
}
bool PlayerManager::DoesPlayerHaveFlag(CreatureFlag flag) const {
    return Any([&](const PlayerCreature& player) { return player.HasAttribute(flag); });
}
// Tells whether anyone can still carry on the fight. Players who are knocked down, at 0 HP or
// partners don't count; ghosts count only if the caller allows it. PlayerDeadProcess relies on the
// HP test to leave out the player who is dying at that moment.
bool PlayerManager::IsPlayerNotDead(bool treatingGhostsAsDead) const {
    return Any([&](const PlayerCreature& player) {
        return !player.IsDead() && player.state != CharacterState::Knockdown && player.BaseProperty()->CurHP() > 0 &&
               !(treatingGhostsAsDead && player.IsGhost()) && !player.IsPartner();
    });
}

bool PlayerManager::GetAverageGeometryInfo(FP& radius, FPVector3& position, FPVector3& forward) const {
    radius = 0;
    position = forward = {};
    int32_t count = 0;
    ForEach([&](const PlayerCreature& player) {
        radius = player.humanBody->Radius();
        position += player.transform->Position();
        forward += player.transform->Forward();
        count++;
    });
    if (count == 0) return false;
    // Two players at x = 2 and x = 6 sum to 8, and a share of 0.5 gives 4. The averaged forward is
    // shorter than 1 when players face different ways, so it is normalized.
    const FP share = 1.0 / count;
    position *= share;
    forward = (forward * share).Normalized();
    return true;
}

void PlayerManager::SetOutOfBattle(bool outOfBattle) {
    ForEach([&](PlayerCreature& player) { player.SetOutOfBattle(outOfBattle); });
}
void PlayerManager::AbortMoves() {
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    ForEach([&](PlayerCreature& player) { skills->AbortAllMoves(&player, 0, true, true, true); });
}

// Works out the silver for each player separately, since the rate, the challenge and the inventory
// differ. The creature is only passed on as the origin of the coins.
void PlayerManager::Drop(BattleCreature* creature, const ChallengeExtraDrop& challengeExtraDrop, float costValue) {
    const Ref<Room> room = GameSystemManager::Get<LevelSubSystem>()->room;
    ForEach([&](PlayerCreature& player) {
        const int32_t playerIndex = player.client->PlayerIndex;
        int32_t amount = 0;
        if (challengeExtraDrop.available) {
            const FP rate = player.AffectedProperty().Get(Attribute::GainSilverRate);
            // The player's gain rate scales the base amount, so 10 silver at a rate of 1.5 becomes
            // 15. The challenge then decides how much of it this player gets; without a challenge
            // the amount stays 0.
            const int32_t silver = (challengeExtraDrop.silver * rate).ToInt();
            if (challengeExtraDrop.challenge) amount = challengeExtraDrop.challenge->GetSilver(playerIndex, silver);
        } else {
            amount = room->roomSpawning->DropSilver(playerIndex, costValue);
        }
        // Checked after the amount is found, so DropSilver is called on floors with another token
        // too, but nothing is added there.
        if (room->floorDef->Token != Token::Silver) return;
        Inventory& inventory = player.client->Inventory;
        inventory.AddToken(Token::Silver, amount, false);
        // The coin event needs a real gain, whereas the notice after it is sent for an amount of 0
        // as well and carries the new total.
        if (amount > 0) GameRisingEvent::RiseCoinDropped(creature, &player);
        inventory.NoticeTokenChange(Token::Silver, amount, inventory.GetToken(Token::Silver));
    });
}

void PlayerManager::OnRoomCleaned(Room* room, bool, RoomClearEvent, int32_t) {
    if (RGDataManager::Instance().IsSinglePlayerMode()) {
        const Maybe<PlayerCreature> me = MyOwnPlayer();
        // With no creature of one's own, nobody can walk on to the next room, so the status is set
        // to Cleared directly.
        if (!me) {
            GameEnvironment::SetStatus(GameStatus::Cleared);
            return;
        }
        // A player who has quit has already left the game, so the room's end no longer concerns
        // them.
        if (me->DeadReason() == PlayerDeadReason::Quit) return;
    }
    ForEach([&](PlayerCreature& player) {
        player.attendant->OnRoomCleaned(*room);
        // An empty input stops the movement before the triggers for the open gate run.
        player.Move({});
        player.Trigger(TriggerOccasion::OpenGate);
    });
}

// Picks up a death that is already decided: with isPlayerDead the game ends without a further
// chance, while 0 HP alone leads to FallAgain, which may still offer a return. With HP left and
// the flag false, nothing happens.
void PlayerManager::SingleMode_CheckIsPlayerDead(bool isPlayerDead) {
    const Maybe<PlayerCreature> me = MyOwnPlayer();
    if (!me || (!isPlayerDead && me->BaseProperty()->CurHP() != 0)) return;
    const Action fall = isPlayerDead ? Action(Bind<&PlayerCreature::DieAndEndGame>(me.Get()))
                                     : Action(Bind<&PlayerCreature::FallAgain>(me.Get()));
    // Delayed slightly, so that the fall doesn't run inside the caller.
    GameSystemManager::Invoke(0.01, fall);
}

void PlayerManager::KillAllMyOwnAttendants() {
    const Maybe<PlayerCreature> me = MyOwnPlayer();
    if (!me) return;
    me->attendant->KillAllAttendants();
    // Not every player has a retinue, and its creature may be absent, so both are checked.
    if (me->retinue && me->retinue->RetinueCreature()) me->retinue->RetinueCreature()->Kill();
}

void PlayerManager::OnSkillCreated(Skill* skill) {
    ForEach([&](PlayerCreature& player) { player.playerSkill->OnSkillCreated(skill); });
}
void PlayerManager::OnSkillDestroyed(Skill* skill) {
    ForEach([&](PlayerCreature& player) { player.playerSkill->OnSkillDestroyed(skill); });
}
void PlayerManager::OnTokenBeginToSpawnEvent(int32_t tokenID, BattleCreature* summoner, SpawnReason reason) {
    ForEach([&](PlayerCreature& player) { player.playerSkill->OnTokenBeginToSpawnEvent(tokenID, summoner, reason); });
}
void PlayerManager::OnTokenSpawnedEvent(BattleCreature* token, SpawnReason reason) {
    ForEach([&](PlayerCreature& player) { player.playerSkill->OnTokenSpawnedEvent(token, reason); });
}
void PlayerManager::OnUnloadRoom() {
    ForEach([](PlayerCreature& player) { player.OnUnloadRoom(); });
}
void PlayerManager::OnAdventureTokenChanged(RGPlayer* client, Token, int32_t, int32_t) {
    // A client belongs to one creature, so the search ends at the first match. Returning right
    // after Trigger also means that the loop never continues over slots that the trigger may have
    // changed.
    for (const Ref<PlayerCreature>& player : players) {
        if (!player || player->client != client) continue;
        player->Trigger(TriggerOccasion::AfterTokenChange);
        return;
    }
}

} // namespace battle
