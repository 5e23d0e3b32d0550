/*
 * Runs the part of a room event that is the same for all kinds of events. Init builds a context
 * for each player and asks the derived class for the keeper; the interaction then detects arriving
 * players and calls TriggerShop, after which Select and SetParam pass the player's choices to the
 * virtual hooks. A player leaves through PlayerFinish, or through MakeDefaultDecision while still
 * trading, and both go through FinishInteraction. FinishEvent closes the event for everyone. The
 * steps are recorded before the matching hook runs, so whatever a hook records comes after the
 * step that caused it.
 */
#include "battle/levels/events/RogueEventBase.h"

#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/levels/events/RogueEventInteraction.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/SubSystems.h"
#include "config/enums/RoomClearEvent.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/I18n.h"
#include "config/records/RoomEvent.h"
#include "engine/core/Table.h"

namespace battle {

RogueEventBase::RogueEventBase(const Place& place)
    : eventIndex(place.eventIndex),
      room(place.room),
      roomEvent(place.roomEvent),
      clearEvent(place.clearEvent),
      eventID(place.eventID) {}

RogueEventBase::~RogueEventBase() = default;

std::vector<int32_t> RogueEventBase::Texts(std::initializer_list<const I18n*> texts) {
    std::vector<int32_t> ids;
    for (const I18n* text : texts) ids.push_back(text->ID);
    return ids;
}

void RogueEventBase::Init() {
    for (const Ref<RGPlayer>& player : RGDataManager::Instance().RGData->Players) {
        // A missing player still gets a null entry, so that the position in contexts_ stays equal
        // to the player index.
        Ref<RogueEventContextBase> context;
        if (player) {
            context = CreateContext();
            context->Init(*room, player);
        }
        contexts_.push_back(std::move(context));
    }
    Record(RogueEventStep::Init, -1);
    // The contexts exist by now, so the hooks of derived classes may use Of and ForEachContext.
    keeper_ = OnInitEvent();
    if (keeper_.npcID != 0) interaction_ = std::make_unique<RogueEventInteraction>(*this);
    if (!error) OnCreatedCommodities();
}

void RogueEventBase::CreateNPC() {
    // Both tests are needed: an event can return a valid keeper and still set `error`, as
    // SelectiveEvent does for a quest that can't be accepted here.
    if (error || keeper_.npcID == 0) return;
    FPVector2 place = room->map->CellToWorldSpacePos(roomEvent->ClearEventPosX, roomEvent->ClearEventPosY);
    // A column of 0 stands for the middle of the room's width: with 20 columns, x becomes 10. The
    // row is taken from the record in any case.
    if (roomEvent->ClearEventPosX == 0) place.x = room->mapData.ColCount * FP(0.5);
    shopKeeper =
        Ref<ShopKeeperCreature>(Creatures().CreateShopKeeper(keeper_.npcID, {place.x, 0, place.y}, true).Get());
    Record(RogueEventStep::CreateNpc, -1, keeper_.npcID);
}

void RogueEventBase::Record(RogueEventStep step, int32_t playerIndex, int32_t param) const {
    GameCoreProcessRecorder::RecordAction(LogRecordType::RogueEvent, playerIndex,
                                          {static_cast<int32_t>(step), eventID, eventIndex}, {param, 0, 0});
}

void RogueEventBase::OnTick(FP) {
    if (interaction_) interaction_->OnTick();
}

void RogueEventBase::TriggerOnShopKeeperCreated() {
    const Ref<Table> args = Make<Table>();
    args->Set("inRange", true).Set("eventCount", GameSystemManager::Get<RogueEventSubSystem>()->GetEventCount());
    RiseRogueEvent(-1, RogueEventStage::KeeperAppear, args.Get());
}

// Player actions.

void RogueEventBase::TriggerShop(PlayerCreature* player) {
    shopKeeper->humanBody->EnableRigidbody(true);
    const int32_t playerIndex = player->PlayerIndex();
    // Stores the player's silver before the derived class can change it in OnTriggerShop.
    Of<RogueEventContextBase>(playerIndex).OnTrigger();
    Record(RogueEventStep::TriggerShop, playerIndex);
    OnTriggerShop(playerIndex);
}

void RogueEventBase::Select(int32_t playerIndex, int32_t index, Table* outParams) {
    // Counted before the derived class looks at the choice, so a refused choice counts too.
    // SelectiveEvent::OnDefaultDecision relies on this number to see whether the player has chosen
    // anything.
    Of<RogueEventContextBase>(playerIndex).selectCount++;
    Record(RogueEventStep::Selected, playerIndex, index);
    OnSelected(playerIndex, index, outParams);
}

void RogueEventBase::SetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args) {
    Record(RogueEventStep::SetParam, playerIndex, static_cast<int32_t>(paramType));
    OnSetParam(playerIndex, paramType, args);
}

// Finishing the event.

void RogueEventBase::PlayerFinish(int32_t playerIndex) {
    // The flag keeps a repeated call for the same player from flying the goods and reporting the
    // purchases again.
    if (finishFlags_.Get(playerIndex) == Bit::Zero) {
        finishFlags_.Set(playerIndex, Bit::One);
        FinishInteraction(playerIndex, false);
    }
    if (!AreAllPlayersFinished()) return;
    FinishEvent();
    // Walks over a copy of the list, so that a trigger which adds or removes players can't
    // invalidate the loop.
    const std::vector<Ref<PlayerCreature>> players = Creatures().playerManager->players;
    for (const Ref<PlayerCreature>& player : players) {
        if (!player || !player->HasTrigger(TriggerOccasion::AfterRoomEvent)) continue;
        const TriggerInput input;
        input->SetValue(TriggerInputParam::RoomEventType, clearEvent);
        player->Trigger(TriggerOccasion::AfterRoomEvent, input);
    }
}

// Ends the trade of one player: marks the player as finished, stops the movement towards the
// keeper and reports the purchases. When the event decided for the player, the goods don't fly and
// no ready countdown is started.
void RogueEventBase::FinishInteraction(int32_t playerIndex, bool byDefaultDecides) {
    if (interaction_) interaction_->FinishInteracting(playerIndex);
    const RogueEventContextBase& context = Of<RogueEventContextBase>(playerIndex);
    if (const auto player = context.Player()) {
        player->StopNavigate();
        player->StopMove();
        if (!context.purchasedGoodsList.empty() && !byDefaultDecides)
            player->exhibition->Fly(context.purchasedGoodsList, {GetShowEffect()});
    }
    if (context.client->IsMe()) {
        const Ref<Table> args = Make<Table>();
        args->Set("playerIndex", playerIndex)
            .Set("purchasedGoodsList", context.purchasedGoodsList)
            .Set("costedSilver", context.totalSpendedSilver)
            .Set("shopKeeper", shopKeeper);
        RiseRogueEvent(playerIndex, RogueEventStage::PurchasingFinished, args.Get());
    }
    const auto racing = byDefaultDecides ? nullptr : GameSystemManager::Get<RacingSubSystem>();
    if (racing) racing->BeginReadyCountdown();
}

// Ghosts, partners and players who are knocked down don't hold up the others. With three players,
// one of them knocked down, two finish flags are enough. Without any players the result is true.
bool RogueEventBase::AreAllPlayersFinished() const {
    for (const Ref<PlayerCreature>& player : Creatures().playerManager->players)
        if (player && !player->IsGhost() && !player->IsState(CharacterState::Knockdown) && !player->IsPartner() &&
            finishFlags_.Get(player->PlayerIndex()) == Bit::Zero)
            return false;
    return true;
}

void RogueEventBase::FinishEvent() {
    // Set first, because the interaction's OnTick stops looking for arriving players once it is
    // set.
    isFinished = true;
    if (interaction_ && GameEnvironment::Status() != GameStatus::Story) interaction_->OnShopKeeperLeaving();
    Record(RogueEventStep::Finish, -1);
    OnFinished();
}

void RogueEventBase::MakeDefaultDecision() {
    for (int32_t i = 0; i < static_cast<int32_t>(contexts_.size()); i++) {
        if (!contexts_[static_cast<size_t>(i)] || !IsInteractingWithKeeper(i)) continue;
        // The decision comes before FinishInteraction, so that what it buys is already in the
        // context when the purchases are reported.
        OnDefaultDecision(i);
        FinishInteraction(i, true);
    }
    // An event without a keeper creature isn't finished here.
    if (shopKeeper && !isFinished) FinishEvent();
}

void RogueEventBase::DestroyShopKeeper() {
    // The member is cleared before the creature is destroyed. A second call then does nothing, and
    // the delayed Kill in RogueEventInteraction finds no keeper either.
    if (const Ref<ShopKeeperCreature> keeper = std::exchange(shopKeeper, nullptr))
        Creatures().DestroyCreature(keeper.Get(), true);
}

// Queries by the client, and notifications to it.

void RogueEventBase::OnGetPrice(int32_t, int32_t, int32_t& originalCost, int32_t& discountedCost) const {
    originalCost = discountedCost = 0;
}

void RogueEventBase::GetFinishDialog(bool purchased, int32_t& dialogID, std::string& soundName) const {
    dialogID = purchased ? keeper_.boughtDialog : keeper_.leftDialog;
    soundName = purchased ? keeper_.buySound : keeper_.leaveSound;
}

int32_t RogueEventBase::GetShopKeeperNPCTalk(int32_t stepID) const {
    // Steps count from 1 and the list from 0: with three talks, step 3 reads entry 2, while steps
    // 0 and 4 return 0.
    return stepID >= 1 && stepID <= static_cast<int32_t>(keeper_.talks.size())
               ? keeper_.talks[static_cast<size_t>(stepID - 1)]
               : 0;
}

int32_t RogueEventBase::GetFinishedPlayerCount() const {
    return finishFlags_.GetOneCount(RGDataManager::Instance().PlayerCount());
}

bool RogueEventBase::IsInteractingWithKeeper(int32_t playerIndex) const {
    // GetContext filters out indices without a player before the interaction uses the index
    // unchecked.
    return interaction_ && GetContext(playerIndex) && interaction_->IsInteractingWithKeeper(playerIndex);
}

bool RogueEventBase::IsAnyoneInteracting() const {
    return interaction_ && interaction_->IsAnyoneInteracting();
}

Maybe<RogueEventContextBase> RogueEventBase::GetContext(int32_t playerIndex) const {
    if (playerIndex < 0 || playerIndex >= static_cast<int32_t>(contexts_.size())) return nullptr;
    return contexts_[static_cast<size_t>(playerIndex)].Get();
}

// An index of -1 addresses everyone. For a single player the event is raised only if IsMe() holds
// for that player, and the index must have a context, because it is dereferenced. Events without a
// keeper have no interaction and raise nothing.
void RogueEventBase::RiseRogueEvent(int32_t playerIndex, RogueEventStage stage, const Table* args) const {
    if (interaction_ && (playerIndex == -1 || GetContext(playerIndex)->client->IsMe()))
        GameRisingEvent::RiseRogueEvent(eventIndex, stage, args);
}

} // namespace battle
