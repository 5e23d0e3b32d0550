/*
 * Plays the stories of a room at points of its timeline by running guide trees. OnStoryEvent
 * filters an event, and TriggerEvent starts the matching entries of the room's lists, either in
 * parallel with the battle or blocking it. A framed blocking story passes through InternalState:
 * opening tree (After1), the story itself (Story) and closing tree (After2); OnTick moves on when
 * all running blocked trees are done. BlockTreeDone then hires the collected NPCs, ends the status
 * Story and requests the check of the gate. OnRoomLoading must come first, as it sets the room
 * that the rest reads.
 */
#include "battle/ai/StorySubSystem.h"

#include "base/Logger.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/GuideBehaviorTree.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/IGuideShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "config/Global.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

#include <algorithm>
#include <optional>

namespace battle {

namespace {

// Lets the boss's death animation finish first.
constexpr FP DelayAfterBoss = 2.5;

// A story parameter for these points: no opening and closing trees.
constexpr int32_t Unframed = -1;

// Stories at these points play in parallel with the battle.
bool IsBlocked(RoomTimeline point) {
    return point != RoomTimeline::BeforeWaveSpawn && point != RoomTimeline::AfterWaveSpawn &&
           point != RoomTimeline::BeforeDoorOpen;
}
// At these points, the entry's parameter is the wave that it belongs to.
bool IsOfWave(RoomTimeline point) {
    return point == RoomTimeline::BeforeWaveSpawn || point == RoomTimeline::AfterWaveSpawn;
}

// The trees that play before and after the stories of a point in every room.
struct DefaultTrees {
    RoomTimeline point;
    // Pointers to members keep the table constant; the text itself is read from the global record
    // on use.
    config::Text GlobalDefine::*opening;
    config::Text GlobalDefine::*closing;
};
constexpr DefaultTrees AllDefaultTrees[] = {
    {RoomTimeline::AfterEnterRoom, &GlobalDefine::StoryAfterEnterRoom_1, &GlobalDefine::StoryAfterEnterRoom_2},
    {RoomTimeline::AfterInitNPCSpawned, &GlobalDefine::StoryAfterInitNPCSpawned_1,
     &GlobalDefine::StoryAfterInitNPCSpawned_2},
    {RoomTimeline::BeforeInitNPCLeave, &GlobalDefine::StoryBeforeInitNPCLeave_1,
     &GlobalDefine::StoryBeforeInitNPCLeave_2},
    {RoomTimeline::BattleStoryEventHappend, &GlobalDefine::StoryBattleStoryEventHappend_1,
     &GlobalDefine::StoryBattleStoryEventHappend_2},
    {RoomTimeline::AfterRoomCleaned, &GlobalDefine::StoryAfterRoomCleaned_1, &GlobalDefine::StoryAfterRoomCleaned_2},
    {RoomTimeline::AfterEndNPCSpawned, &GlobalDefine::StoryAfterEndNPCSpawned_1,
     &GlobalDefine::StoryAfterEndNPCSpawned_2},
    {RoomTimeline::BeforeEndNPCLeave, &GlobalDefine::StoryBeforeEndNPCLeave_1, &GlobalDefine::StoryBeforeEndNPCLeave_2},
};
const DefaultTrees* DefaultTreesOf(RoomTimeline point) {
    const auto found = std::ranges::find(AllDefaultTrees, point, &DefaultTrees::point);
    // Null for a point without default trees; its opening and closing names then become empty,
    // which the callers treat as nothing to play.
    return found == std::end(AllDefaultTrees) ? nullptr : found;
}

std::string OpeningTree(RoomTimeline point) {
    const DefaultTrees* trees = DefaultTreesOf(point);
    // The dereference binds tighter than the access through the member pointer, so the record
    // comes first and the member is then picked from it.
    return trees ? std::string(*Global::Define().*(trees->opening)) : std::string();
}
std::string ClosingTree(RoomTimeline point, const Room& room) {
    // The last room ends with a tree of its own, which takes precedence over the table.
    if (point == RoomTimeline::AfterRoomCleaned && room.IsLastRoom())
        return std::string(Global::Define()->StoryAfterRoomCleaned_3);
    const DefaultTrees* trees = DefaultTreesOf(point);
    return trees ? std::string(*Global::Define().*(trees->closing)) : std::string();
}

// Returns the event that guides wait for when they ask the player to use such a skill.
std::optional<GuideEvent> EventOf(SkillType used) {
    switch (used) {
    case SkillType::Normal: return GuideEvent::PlayerAttack;
    case SkillType::Powerful: return GuideEvent::PlayerSmash;
    case SkillType::Ultimate: return GuideEvent::PlayerSpecial;
    case SkillType::Roll: return GuideEvent::PlayerDodge;
    default: return {};
    }
}

// Destroys finished trees, or all trees after the end of the run.
void Sweep(std::vector<Ref<GuideBehaviorTree>>& trees) {
    const bool isOver = GameEnvironment::Status() == GameStatus::End;
    // Runs backwards, so that erasing an element shifts only those already checked.
    for (size_t i = trees.size(); i-- > 0;) {
        if (!isOver && !trees[i]->HasDone()) continue;
        trees[i]->actor->DestroySelf();
        trees.erase(trees.begin() + static_cast<ptrdiff_t>(i));
    }
}

Maybe<CreatureSubSystem> Creatures() {
    return GameSystemManager::Get<CreatureSubSystem>();
}

} // namespace

StorySubSystem::StorySubSystem() = default;
StorySubSystem::~StorySubSystem() = default;

void StorySubSystem::Initialize() {
    Register<&StorySubSystem::OnRoomLoading>(GameEventDef::RoomLoading);
    Register<&StorySubSystem::OnRoomWaveCleaned>(GameEventDef::RoomWaveCleaned);
    Register<&StorySubSystem::OnSkillConstructed>(GameEventDef::SkillCreated);
    Register<&StorySubSystem::OnStoryEvent>(GameEventDef::StoryEvent);
    Register<&StorySubSystem::OnStoryChoice>(GameEventDef::StoryChoice);
    Register<&StorySubSystem::OnDialogSentenceEnd>(GameEventDef::DialogSentenceEnd);
    Register<&StorySubSystem::OnNarrationEnd>(GameEventDef::NarrationEnd);
    Register<&StorySubSystem::OnPlayerBeCollected>(GameEventDef::PlayerBeCollected);
    Register<&StorySubSystem::OnGameEnd>(GameEventDef::OnGameEnd);
    Register<&StorySubSystem::OnPlayerRoleSwitch>(GameEventDef::PlayerRoleSwitch);
}

void StorySubSystem::AddNpc(Ref<NPCProto> npc) {
    storyCreatedNpcs_.push_back(std::move(npc));
}
bool StorySubSystem::AreAllTreesDone() const {
    // A delayed event counts as unfinished although it has no tree yet.
    return !HasBlockedTrees() && noneBlockedRuningTrees_.empty() && !hasEventDelaying_;
}
bool StorySubSystem::HasBlockedTrees() const {
    // Stories that wait for their opening tree also block.
    return !blockedRunningTrees_.empty() || !delayedTrees_.empty();
}

bool StorySubSystem::IsPlayerMatched() const {
    const auto& heroes = room_->extRoomDef->StoryHeroID;
    // An empty list admits every hero, even with several players; with a list, several players
    // never match.
    if (heroes.empty()) return true;
    if (!RGDataManager::Instance().IsSinglePlayerMode()) return false;
    const Maybe<RGPlayer> me = RGDataManager::Instance().MyOwnPlayer();
    // Without an own player there is nobody to compare, and the story may play.
    return !me || heroes.Contains(me->CurrentHero->HeroID);
}

// Battle events.

void StorySubSystem::OnRoomLoading(Room* room, bool, bool) {
    room_ = room;
    ResetSettings();
    CleanAll();
    // This also cancels a pending delayed event, whose callback checks the flag.
    hasEventDelaying_ = false;
    storyCreatedNpcs_.clear(); // they enter the room with the hero, like all hired followers
}

template <class Call>
void StorySubSystem::ForRunningTrees(Call&& call) {
    // Iterates over a copy, because a tree may react by changing the lists; the copied references
    // also keep the trees alive. Delayed trees are left out, as they aren't loaded yet.
    for (const Trees* trees : {&blockedRunningTrees_, &noneBlockedRuningTrees_})
        for (const Ref<GuideBehaviorTree>& tree : Trees(*trees)) call(*tree);
}

void StorySubSystem::OnRoomWaveCleaned(Room*, int32_t, int32_t) {
    ForRunningTrees([](GuideBehaviorTree& tree) { tree.SendEvent(GuideEvent::ClearnedWave); });
}
void StorySubSystem::OnPlayerBeCollected() {
    ForRunningTrees([](GuideBehaviorTree& tree) { tree.SendEvent(GuideEvent::PlayerBeCollected); });
}
void StorySubSystem::OnStoryChoice(int32_t choiceIndex) {
    ForRunningTrees([&](GuideBehaviorTree& tree) { tree.SetStoryChoiceIndex(choiceIndex); });
}
void StorySubSystem::OnDialogSentenceEnd() {
    ForRunningTrees([](GuideBehaviorTree& tree) { tree.SetDialogSentenceEnd(); });
}
void StorySubSystem::OnNarrationEnd() {
    ForRunningTrees([](GuideBehaviorTree& tree) { tree.SetNarrationEnd(); });
}
void StorySubSystem::OnGameEnd() {
    CleanAll();
    hasEventDelaying_ = false;
}

// Notifies guides of the player's action, and resumes the game if a guide paused it for that.
void StorySubSystem::OnSkillConstructed(Skill* skill) {
    const bool isRunning = !blockedRunningTrees_.empty() || !noneBlockedRuningTrees_.empty();
    if (!isRunning || skill->Type() == SkillType::Effect || skill->owner->GetCreatureType() != CreatureType::Player)
        return;
    if (const std::optional<GuideEvent> event = EventOf(skill->Type()))
        ForRunningTrees([&](GuideBehaviorTree& tree) { tree.SendEvent(*event); });
    // A skill without an event of its own, for which EventOf returns nothing, also resumes the
    // game.
    if (!GameEnvironment::IsGuideAwaitingInput()) return;
    GameEnvironment::IsGuideAwaitingInput() = false;
    Shows::GameShows()->ComplexShows()->ContinueGame();
}

void StorySubSystem::OnStoryEvent(RoomTimeline point, int32_t argument) {
    // Events during a delay are dropped, not queued.
    if (GameSystemManager::Get<LevelSubSystem>()->IsStoryForbidden() || hasEventDelaying_) return;
    // Precedes the checks below, so the old trees and flags go even if this room has no story to
    // play.
    if (point == RoomTimeline::AfterEnterRoom) CleanAll();
    if (point == RoomTimeline::BattleStoryEventHappend && GameEnvironment::Status() != GameStatus::Battle) return;
    if (Settings::Instance().SkipStory || room_->extRoomDef->StoryTimeline.empty()) return;
    if (!RGDataManager::Instance().IsSinglePlayerMode() || !IsPlayerMatched()) return;
    if (point == RoomTimeline::AfterRoomCleaned && room_->playBossDead)
        DelayEvent(point, argument);
    else
        TriggerEvent(point, argument);
}

void StorySubSystem::DelayEvent(RoomTimeline point, int32_t argument) {
    const auto& points = room_->extRoomDef->StoryTimeline;
    const auto entry = std::ranges::find(points, point) - points.begin();
    // Without an entry that can still play, the game must not enter the status Story and wait for
    // nothing.
    if (entry == points.end() - points.begin() || triggerFlags_.contains(static_cast<size_t>(entry))) return;
    hasEventDelaying_ = true;
    // The status is set before the wait, so that Story already applies during the 2.5 seconds.
    GameEnvironment::SetStatus(GameStatus::Story);
    GameEnvironment::StoryTime() = point;
    GameSystemManager::Invoke(DelayAfterBoss, Bind(this, [this, point, argument] {
                                  // The flag is false if a new room, the end of the game or a
                                  // switch of hero cancelled the event during the wait.
                                  if (!std::exchange(hasEventDelaying_, false)) return;
                                  TriggerEvent(point, argument);
                                  // If no blocking tree was started, nothing else would end the
                                  // status Story that was set above.
                                  if (!HasBlockedTrees()) BlockTreeDone();
                              }));
}

void StorySubSystem::TriggerEvent(RoomTimeline point, int32_t argument) {
    const RoomDefine& define = *room_->extRoomDef;
    // With lists of 3, 3 and 2 elements, only the entries 0 and 1 can play; the shortest list
    // keeps each index valid.
    const size_t count =
        std::min({define.StoryTimeline.size(), define.StoryTimelineParam.size(), define.StoryBehaviorTree.size()});
    const size_t longest =
        std::max({define.StoryTimeline.size(), define.StoryTimelineParam.size(), define.StoryBehaviorTree.size()});
    if (count != longest)
        GAME_ASSERT(false, Format("The lists of the stories of room {0} differ in length.", define.ID));
    const bool isBlocked = IsBlocked(point);
    for (size_t i = 0; i < count; i++) {
        const int32_t parameter = define.StoryTimelineParam[i];
        if (triggerFlags_.contains(i) || define.StoryTimeline[i] != point) continue;
        // With a parameter of 2, the entry plays only if the event's argument is 2.
        if (IsOfWave(point) && argument != parameter) continue;
        const std::string behavior(define.StoryBehaviorTree[i]);
        if (!isBlocked) {
            // Parallel stories have no opening or closing tree and don't touch InternalState.
            noneBlockedRuningTrees_.push_back(StartTree(false, behavior));
        } else if (parameter == Unframed) {
            blockedRunningTrees_.push_back(StartTree(true, behavior));
            // If a story still waits for its opening tree, its state must not change.
            if (delayedTrees_.empty()) InternalState = StoryStageInternalState::Story;
        } else {
            // The story is only named here, not loaded: UpdateBlockedTrees loads it by that name
            // when the opening tree has finished.
            const Ref<GuideBehaviorTree> tree = CreateTree(true);
            tree->SetBehaviorName(behavior);
            tree->isWithDefaultTree = true;
            delayedTrees_.push_back(tree);
            blockedRunningTrees_.push_back(StartTree(true, OpeningTree(point)));
            InternalState = StoryStageInternalState::After1;
            roomTimeline_ = point;
        }
        // Each entry plays once until CleanAll empties the flags.
        triggerFlags_.insert(i);
    }
    // An unframed story leaves the game's status as it is; a framed one sets Story here, and
    // BlockTreeDone ends it.
    if (delayedTrees_.empty() || !isBlocked) return;
    GameEnvironment::SetStatus(GameStatus::Story);
    GameEnvironment::StoryTime() = point;
}

Ref<GuideBehaviorTree> StorySubSystem::CreateTree(bool isBlocked) {
    const Ref<Actor> actor = Make<Actor>();
    actor->name = "Story";
    const Ref<GuideBehaviorTree> tree = actor->AddComponent<GuideBehaviorTree>().Get();
    tree->isBlocked = isBlocked;
    return tree;
}
Ref<GuideBehaviorTree> StorySubSystem::StartTree(bool isBlocked, const std::string& behavior) {
    const Ref<GuideBehaviorTree> tree = CreateTree(isBlocked);
    // An empty name gives a tree without an agent. HasDone is then true, so a missing opening tree
    // is swept on the next tick and the story follows.
    if (!behavior.empty()) tree->LoadBehavior(behavior, false);
    return tree;
}

// Starting and finishing stories.

void StorySubSystem::OnTick(FP) {
    UpdateNoneBlockedTrees();
    if (!blockedRunningTrees_.empty()) UpdateBlockedTrees();
}

void StorySubSystem::UpdateNoneBlockedTrees() {
    // Returning here limits the message below to the tick in which the last parallel tree ends.
    if (noneBlockedRuningTrees_.empty()) return;
    Sweep(noneBlockedRuningTrees_);
    if (noneBlockedRuningTrees_.empty() && !HasBlockedTrees())
        GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
}

void StorySubSystem::UpdateBlockedTrees() {
    // Read before Sweep, which may destroy the front tree. The caller ensures that there is one.
    const bool isFramed = blockedRunningTrees_.front()->isWithDefaultTree;
    if (InternalState == StoryStageInternalState::None) return;
    Sweep(blockedRunningTrees_);
    if (!blockedRunningTrees_.empty()) return;

    if (InternalState == StoryStageInternalState::After1) {
        for (const Ref<GuideBehaviorTree>& tree : delayedTrees_) tree->LoadBehavior(tree->BehaviorName(), false);
        // The waiting stories become the running ones, so HasBlockedTrees stays true between the
        // stages.
        blockedRunningTrees_ = std::exchange(delayedTrees_, {});
        GameSystemManager::SendMessage(GameEventDef::BeforeMainStoryBegin);
        InternalState = StoryStageInternalState::Story;
    } else if (InternalState == StoryStageInternalState::Story) {
        GameSystemManager::SendMessage(GameEventDef::BeforeMainStoryEnd);
        const std::string closing = isFramed ? ClosingTree(roomTimeline_, *room_) : std::string();
        // Without a closing tree, the stage After2 is skipped.
        if (closing.empty()) return BlockTreeDone();
        blockedRunningTrees_.push_back(StartTree(true, closing));
        InternalState = StoryStageInternalState::After2;
    } else {
        BlockTreeDone();
        // A listener of the messages may have started another story, whose stage must then stay.
        if (!HasBlockedTrees()) InternalState = StoryStageInternalState::None;
    }
}

void StorySubSystem::BlockTreeDone() {
    // Another blocking story keeps the status, so stories that overlap end with one StoryEnd.
    if (GameEnvironment::Status() == GameStatus::Story && !HasBlockedTrees()) {
        Summon();
        GameEnvironment::SetStatus(GameStatus::StoryEnd);
        GameSystemManager::SendMessage(GameEventDef::StoryEnd, GameEnvironment::StoryTime());
    }
    // Tested again, because the listeners of StoryEnd may have started a new story.
    if (!HasBlockedTrees()) GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
}

void StorySubSystem::Summon() {
    // The list is emptied at once, so a second call can't hire the same NPCs again.
    const auto npcs = std::exchange(storyCreatedNpcs_, {});
    const Maybe<PlayerCreature> me = Creatures()->playerManager->Leader();
    if (!me) return;
    for (const Ref<NPCProto>& npc : npcs)
        me->attendant->CreateFriendToken(npc, SpawnReason::Hire, me->transform->Position() + FPVector3(2, 0, 0),
                                         FPQuaternion::Identity, true);
}

// Aborts the story if it isn't for the new hero.
void StorySubSystem::OnPlayerRoleSwitch(PlayerCreature*) {
    // The order matters: IsPlayerMatched needs a room, which is set if a story is under way.
    if (AreAllTreesDone() || IsPlayerMatched()) return;
    // The trees end midway and can't undo what they changed, so the steps below restore the
    // interface, input, camera and creatures.
    CleanAll();
    IComplexShows* shows = Shows::GameShows()->ComplexShows();
    shows->CloseAllUI();
    shows->ShowBattleUI(true, true, true);
    for (const InputType input : {InputType::Slide, InputType::Drag, InputType::Click}) shows->EnableInput(input, true);
    shows->ContinueGame();
    BehaviourTreeUtil::ResetCameraToBattle(0);
    const Maybe<CreatureSubSystem> creatures = Creatures();
    creatures->ShowAllCreaturesThoseArentActor(true);
    creatures->DestroyActors();
    creatures->DestroyDeadPlayers();
    creatures->EnableAllBehaviors(true);
    hasEventDelaying_ = false;
    // Ends the status Story, which the destroyed trees can no longer do.
    BlockTreeDone();
    InternalState = StoryStageInternalState::None;
}

void StorySubSystem::ResetSettings() {
    GameEnvironment::IsGuideAwaitingInput() = false;
    BattleSettings::Instance().AutoDoorOpenning = true;
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = true;
    if (!GameCoreFacade::Racing.IsAutoCombat()) Shows::GameShows()->GuideShows()->ResetSettings();
}

void StorySubSystem::CleanAll() {
    for (Trees* trees : {&blockedRunningTrees_, &noneBlockedRuningTrees_, &delayedTrees_}) {
        for (const Ref<GuideBehaviorTree>& tree : *trees) tree->actor->DestroySelf();
        trees->clear();
    }
    // The flags are indices into the lists of one room; if kept, they would suppress the same
    // entries of the next.
    triggerFlags_.clear();
}

} // namespace battle
