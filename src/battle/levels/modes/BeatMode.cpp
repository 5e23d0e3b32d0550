/*
 * Runs a rhythm chart: it loads the beats, advances a timer, creates actors ahead of their beats
 * and judges the player's commands against the time windows. HandleCommand stores a command with
 * its time, and the next OnTick judges it, so a single slot links input and chart. A beat leaves
 * the list when its late window ends, and an empty list means that the chart is over. The timer
 * moves only after OnRoomLoaded has made the tree and StartBeatLine was called. The score is kept
 * as a token in the players' inventories, not here.
 */
#include "battle/levels/modes/BeatMode.h"

#include "base/Logger.h"
#include "battle/ai/BehaviorTreeManager.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/GuideBehaviorTree.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/TableLimit.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/enums/BeatCommand.h"
#include "config/records/BeatDefine.h"
#include "config/records/BeatLineDefine.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/Int32Range.h"
#include "engine/core/Actor.h"

namespace battle {

template <class... Args>
void BeatMode::Log(std::string_view text, const Args&... args) const {
    GAME_LOG("[Beat][{0}] {1}", timer_, Format(text, args...));
}

BeatMode::BeatMode(const GameplayBeatDefine& define) : RacingModeBase(Gameplay), define_(define) {
    LoadBeatLines();
}

BeatMode::~BeatMode() = default;

void BeatMode::LoadBeatLines() {
    if (!define_.LineID) return;
    FP first;
    // Min and Max are both included: 101 to 105 gives 5 rows. IDs without a row or a known beat
    // are skipped, so the range may have gaps.
    for (int32_t i = 0; i < Limited(define_.LineID->Max - define_.LineID->Min + 1); i++) {
        const auto line = ConfigData().GetBeatLineByID(define_.LineID->Min + i);
        const auto beat = line ? ConfigData().GetBeatByID(line->BeatID) : nullptr;
        if (!beat) continue;
        try {
            rollList_.emplace_back(*line, *beat);
        } catch (const FormatException& error) { // the other beats can still be played
            GAME_ERROR("BeatLine {0} is left out: {1}", line->ID, std::string(error.what()));
            continue;
        }
        // Counted only after the node was built, so a row with an unreadable time adds nothing to
        // the attainable score or to the counts in the result.
        totalScore_ += beat->TargetScore;
        beatCount_[beat->ID]++;
        enabledCmd_.insert(beat->VldCommand);
        // If the earliest time is -0.4, all beats move 0.4 seconds later; a chart without negative
        // times stays as it is.
        first = std::min(first, rollList_.back().minTime);
    }
    // Shift the chart if an event would be before the start of the music.
    if (first < 0)
        for (BeatLineNode& node : rollList_) node.ShiftTime(-first);
    // Read after the shift, so that the countdown matches the moved beats.
    if (!rollList_.empty()) totalTime_ = rollList_.back().time;
}

void BeatMode::OnRoomLoaded(Room*, bool) {
    if (tree_) tree_->actor->DestroySelf();
    const Ref<Actor> actor = Make<Actor>();
    tree_ = actor->AddComponent<GuideBehaviorTree>().Get();
    tree_->LoadBehavior(std::string(define_.BehaviorTree), false);
}

void BeatMode::StartBeatLine() {
    if (started_ && rollList_.empty()) return; // the tree begins again after the end
    started_ = true;
    Shows::GameShows()->ComplexShows()->PlayBgMusic(define_.BGM, false);
    Log("StartBeatLine");
}

// The timer and the pending beats keep their values; OnTick does nothing while started_ is false.
void BeatMode::StopBeatLine() {
    started_ = false;
    if (tree_) tree_->SetEnabled(false);
}

void BeatMode::HandleCommand(BeatCommand cmd) {
    // A short tap begins and ends in the same frame: its end doesn't replace what has yet to be judged.
    if (!hasCmd_ || cmdTime_ != timer_ || enabledCmd_.contains(cmd)) {
        hasCmd_ = true;
        currentCmd_ = cmd;
        // The time of the command decides the window, not the time of the tick that judges it.
        cmdTime_ = timer_;
    }
    // The tree hears of each command, even of one that wasn't stored.
    BehaviorTreeManager::Instance().AddReceivedBeatCommandEvent(cmd);
    Log("HandleCommand {0}", cmd);
}

std::string BeatMode::Bgm() const {
    return std::string(define_.BGM);
}

bool BeatMode::IsMatch(std::string_view text) {
    // After leading blanks, the end of the digits must be the end of the text without its trailing
    // blanks. For " 3" both are 2; for "3 4" they are 1 and 3, so it fails. A sign fails as well.
    const auto isNumber = [](std::string_view part) {
        constexpr std::string_view blanks = " \t\r\n";
        const size_t first = part.find_first_not_of(blanks);
        return first != part.npos &&
               std::min(part.size(), part.find_first_not_of("0123456789", first)) == part.find_last_not_of(blanks) + 1;
    };
    const size_t comma = text.find(',');
    return comma != text.npos && isNumber(text.substr(0, comma)) && isNumber(text.substr(comma + 1));
}

BeatResult BeatMode::GetResult() const {
    return {&define_, Score(), totalScore_, hitCount_, beatCount_};
}

// SetScore gives the same value to the players, so the first one can stand for all.
int32_t BeatMode::Score() const {
    return RGDataManager::Instance().RGData->Players.front()->Inventory.GetToken(Token::ScoreBeat);
}

void BeatMode::SetScore(int32_t score) {
    for (const Ref<RGPlayer>& player : RGDataManager::Instance().RGData->Players)
        if (player) player->Inventory.SetToken(Token::ScoreBeat, score);
    GameRisingEvent::RiseBeatModeScoreChanged(score);
}

void BeatMode::OnTick(FP deltaTime) {
    if (!tree_ || !started_ || rollList_.empty()) return;
    timer_ += deltaTime;
    // If two beats overlap, the later one gets the command.
    for (size_t i = rollList_.size(); i-- > 0;) {
        BeatLineNode& node = rollList_[i];
        if (node.minTime > timer_) continue;
        if (!node.allActorCreated) CreateActors(node);
        if (!node.showedUI && timer_ >= node.uiTime) {
            node.showedUI = true;
            GameRisingEvent::RiseBeatUIEvent(node.beatDef->UIEffect);
        }
        if (timer_ >= node.delayTime) {
            // Erasing moves only the later beats, which this backward loop has already visited, so
            // the smaller indexes stay right.
            rollList_.erase(rollList_.begin() + static_cast<ptrdiff_t>(i));
            continue;
        }
        if (!node.enteredEarly && timer_ >= node.earlyTime) {
            Log("node {0} entered.", node);
            node.enteredEarly = true;
            BehaviorTreeManager::Instance().AddReceivedBeatEvent(node.beatDef->ID);
        }
        // JudgeCommand clears hasCmd_ when the command falls into a window, so the earlier beats
        // in the list don't see it. A command that fits no window stays stored until a later one
        // replaces it.
        if (hasCmd_ && !node.checkScoreDone) JudgeCommand(node);
    }
    // Passed once per chart, since the next tick returns at the top when the list is empty.
    // Without a logger, the summary isn't built.
    if (!rollList_.empty() || !Logger::Inst) return;
    std::string hits;
    for (const auto& [beat, count] : hitCount_) hits += Format("[beatID:{0} hit:{1}] ", beat, count);
    Log("EndBeatLine score:{0} {1}", Score(), hits);
}

void BeatMode::CreateActors(BeatLineNode& node) const {
    const BeatLineDefine& line = *node.beatlineDef;
    const auto count = static_cast<int32_t>(node.aheadTime.size());
    // A beat without actors returns here on each tick; count - 1 below needs at least one actor.
    if (count == 0) return;
    const Ref<Room> room = ModeUtility::Level().room;
    for (int32_t i = 0; i < count; i++) {
        if (node.actorCreatingFlags.Get(i) == Bit::One || timer_ <= node.aheadTime[static_cast<size_t>(i)]) continue;
        const int32_t role = line.RoleID.Get(i);
        const FPVector3 position =
            BehaviourTreeUtil::ExtendedCoordToWorld({line.RoleX.Get(i), line.RoleY.Get(i)}, *room->map);
        const auto actor = ModeUtility::Creatures().CreateActor(std::to_string(role), role, 0, 1, position,
                                                                FPQuaternion::Euler(0, 180, 0), ActorGroup::Oppsites);
        if (actor) BehaviourTreeUtil::InitActorAttributes(actor.Get(), position, true);
        // Set even if no actor came back, so a failed creation isn't repeated on every tick.
        node.actorCreatingFlags.Set(i, Bit::One);
        Log("node {0} create the {1}'th actor of {2} at {3}", line.ID, i, role, position);
    }
    node.allActorCreated = node.actorCreatingFlags.IsAllOne(count - 1);
    if (node.allActorCreated) Log("node {0} created all actors.", line.ID);
}

void BeatMode::JudgeCommand(BeatLineNode& node) {
    const BeatDefine& beat = *node.beatDef;
    const bool isValid = currentCmd_ == beat.VldCommand;
    const bool isWrong = beat.BadCommand.Contains(currentCmd_);
    if (cmdTime_ >= node.perfectTimeMin && cmdTime_ <= node.perfectTimeMax) {
        hasCmd_ = false;
        RiseJudgement(node, BeatOccasion::Perfect);
        node.checkScoreDone = isValid || isWrong;
        if (isValid) {
            AddScore(beat.TargetScore);
            hitCount_[beat.ID]++;
            Log("node {0} hit perfect section by correct cmd {1} and get score of {2}.", node, currentCmd_,
                beat.TargetScore);
        } else {
            Log(isWrong ? "node {0} hit perfect section by wrong cmd {1}."
                        : "node {0} hit perfect section by invalid cmd {1}.",
                node, currentCmd_);
        }
    } else if (cmdTime_ >= node.earlyTime && cmdTime_ < node.perfectTimeMin) {
        hasCmd_ = false;
        RiseJudgement(node, BeatOccasion::Early);
        // A valid command that comes too early closes the beat too, so it can't score afterwards.
        node.checkScoreDone = isValid || isWrong;
        if (node.checkScoreDone) Log("node {0} hit early section by cmd {1}.", node, currentCmd_);
    } else if (cmdTime_ > node.perfectTimeMax && cmdTime_ <= node.delayTime) {
        hasCmd_ = false;
        RiseJudgement(node, BeatOccasion::Delay);
        Log("node {0} hit delay section by cmd {1}.", node, currentCmd_);
    }
}

// Called before the score changes, so listeners hear of the judgement first. The feedback type
// looks at the whole chart: a command that belongs to another beat still counts as valid without a
// score.
void BeatMode::RiseJudgement(const BeatLineNode& node, BeatOccasion occasion) const {
    const BeatDefine& beat = *node.beatDef;
    const bool scores = occasion == BeatOccasion::Perfect && currentCmd_ == beat.VldCommand && beat.TargetScore > 0;
    const BeatFeedbackType type = scores                              ? BeatFeedbackType::GetScore
                                  : enabledCmd_.contains(currentCmd_) ? BeatFeedbackType::ValidCmdButNoScore
                                                                      : BeatFeedbackType::None;
    BehaviorTreeManager::Instance().AddReceivedBeatFeedbackEvent(beat.ID, currentCmd_, occasion);
    GameRisingEvent::RiseFeedbackEvent(occasion, beat.BadCommand.Contains(currentCmd_), type);
}

} // namespace battle
