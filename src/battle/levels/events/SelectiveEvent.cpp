/*
 * Offers a list of options, each with a condition to pay and a set of possible results. OnSelected
 * first charges the player through Cost; HandleOption then draws the results, collects the gains
 * in the context, reports them through the output table and finally hands them over in
 * ApplyAllResults. Fields named result... belong to the current round and are cleared by
 * OnRegenerateCommodity, while the allResult... lists grow over the rounds. Hired followers are
 * summoned only after the whole event has finished.
 */
#include "battle/levels/events/SelectiveEvent.h"

#include "base/Logger.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/TableLimit.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/RandomWeightPool.h"
#include "config/enums/EffectiveCondition.h"
#include "config/enums/EffectiveResult.h"
#include "config/records/RelicDefine.h"
#include "config/records/RoomChoiceDefine.h"
#include "config/records/RoomChoiceEventDefine.h"
#include "engine/core/Table.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace battle {

namespace {

// Works with the player index and the hired NPCs alone, so it doesn't need the event or its
// contexts. The player is looked up again because the creature may be gone when the delayed call
// runs.
void SummonHired(int32_t playerIndex, const std::vector<Ref<NPCProto>>& npcs) {
    const auto player = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(playerIndex);
    if (!player || !player->attendant) return;
    const FPVector3 place = player->transform->Position() + FPVector3(2, 0, 0);
    for (const Ref<NPCProto>& npc : npcs) {
        const auto hired =
            player->attendant->CreateFriendToken(npc, SpawnReason::Hire, place, FPQuaternion::Identity, true);
        // Fetched for each follower; there may be no handler, and creating the follower may fail,
        // so both are checked.
        auto* tasks = GameRisingEvent::TaskEvent();
        if (hired && tasks) tasks->OnPlayerSummoned(hired.Get());
    }
}

} // namespace

RogueEventBase::Keeper SelectiveEvent::OnInitEvent() {
    roomChoiceDefine_ = ConfigData().GetRoomChoiceByID(eventID).Get();
    error = !roomChoiceDefine_;
    if (error) return {};
    // Runs once the record is known to exist, since it reads the conditions. It can set `error`
    // although a complete Keeper is returned below; the base class then creates no keeper
    // creature.
    CheckQuests();
    const RoomChoiceDefine& define = *roomChoiceDefine_;
    return {.npcID = define.NPCID,
            .talks = Texts({&define.NPCTalk1, &define.NPCTalk2, &define.NPCTalk3}),
            .boughtDialog = define.NPCTalk3.ID,
            .leftDialog = define.NPCTalk3.ID,
            .buySound = std::string(define.BuySound),
            .leaveSound = std::string(define.LeaveSound),
            .showEffect = std::string(define.ShowEffect)};
}

// Quests refer to the following fight and are only available in rifts.
void SelectiveEvent::CheckQuests() {
    if (!roomChoiceDefine_->EffectiveCondition.Contains(EffectiveCondition::AcceptQuest)) return;
    const GameStatus status = GameEnvironment::Status();
    const bool isStart = status == GameStatus::StartEvent;
    if (isStart && !room->location.IsInMainPath()) return;
    // Set before the check for a logger, so that the event is disabled even when nothing can be
    // logged.
    error = true;
    if (!Logger::Inst) return;
    if (isStart)
        GAME_ERROR("Can't accept quest in main path.");
    else
        GAME_ERROR("Can't accept quest in {0}.", status);
}

// Starts a new round. HandleOption adds to these fields and ApplyAllResults hands over everything
// in them, so without this reset a second choice would grant the gains of the first one again. The
// allResult... lists are kept for OnFinished and for the report to the client.
void SelectiveEvent::SelectiveEventContext::ResetSingleResults() {
    investSilver = resultSilver = resultDice = 0;
    investRelics.clear();
    resultRelics.clear();
    resultNpcs.clear();
    resultAffixes.clear();
}

void SelectiveEvent::OnRegenerateCommodity(int32_t playerIndex, int32_t) {
    Of<SelectiveEventContext>(playerIndex).ResetSingleResults();
}

// Replaces the relics that the player wants to invest and adds up their gold prices: two relics
// worth 30 and 50 give an investSilver of 80, which GetSilver results multiply later. The relics
// aren't taken away here; that happens in GiveUpInvestedRelics once the option is paid. An empty
// list leaves the earlier selection untouched.
void SelectiveEvent::OnSetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args) {
    if (paramType != RogueEventInputParamType::SetInvestRelic || args.ArrayLength() == 0) return;
    auto& context = Of<SelectiveEventContext>(playerIndex);
    context.investSilver = 0;
    context.investRelics.clear();
    for (int32_t i = 0; i < args.ArrayLength(); i++) {
        const int32_t id = args.Get(i);
        const auto& carried = context.client->Relics;
        const auto found = std::ranges::find_if(carried, [&](const Ref<RelicProto>& relic) {
            // A relic that is already selected is skipped, so an ID that is sent twice needs two
            // carried relics with that ID. Otherwise the second one is recorded as not found.
            return relic->UniqueID() == id &&
                   std::ranges::find(context.investRelics, relic) == context.investRelics.end();
        });
        if (found == carried.end()) {
            GameCoreProcessRecorder::RecordAction(LogRecordType::SelectEventFindRelicFailed, playerIndex, {id, 0, 0});
            continue;
        }
        const RelicDefine& relic = *(*found)->Cfg();
        GameCoreProcessRecorder::RecordAction(LogRecordType::SelectEventFindRelic, playerIndex, {id, relic.ID, 0});
        context.investRelics.push_back(*found);
        context.investSilver += relic.GoldPrice;
    }
}

// Results are only drawn after a successful payment. A refused option is reported as repeatable,
// which leaves the choice open.
void SelectiveEvent::OnSelected(int32_t playerIndex, int32_t index, Table* outParams) {
    auto& context = Of<SelectiveEventContext>(playerIndex);
    if (Cost(context, index))
        HandleOption(context, index, outParams);
    else if (outParams) // the player may choose another option
        outParams->Set("optionIndex", index).Set("allSuccess", false).Set("isRepeated", true);
}

// Checks the condition of an option and charges for it in one step, so it must be called once per
// choice. It returns false for an unknown option, a missing player creature, too few invested
// relics, an unknown quest or a condition that isn't handled here.
bool SelectiveEvent::Cost(SelectiveEventContext& context, int32_t index) const {
    // Cleared first, so that HandleOption doesn't report the health paid for an earlier option.
    context.costedHPRatio = 0;
    if (index < 0 || index >= roomChoiceDefine_->EffectiveCondition.Count()) return false;
    const float value = roomChoiceDefine_->EffectiveConditionValue.Get(index);
    const auto player = context.Player();
    if (!player) return false;
    switch (roomChoiceDefine_->EffectiveCondition[index]) {
    case EffectiveCondition::None: return true;
    case EffectiveCondition::PaySilver:
        // The price is also the investment, so a GetSilver result with a multiple pays back a
        // share of what was just spent.
        context.costedSilver = context.investSilver = CalculationUtility::ComputePrice(*player, value);
        context.Pay(context.costedSilver);
        return true;
    // Only compares the number of selected relics with the required one. The relics are removed
    // later, by GiveUpInvestedRelics.
    case EffectiveCondition::PayRelic: return FP(static_cast<int32_t>(context.investRelics.size())) >= FP(value);
    case EffectiveCondition::PayDice:
        context.client->Inventory.AddToken(Token::Dice, -base::Floor(FP(value)), true);
        return true;
    case EffectiveCondition::PayHP: {
        const GeneralProperty& life = *player->BaseProperty();
        // The value is a share of the maximum, not of the current health: with 60 of 100 left and
        // a value of 0.25, 35 remain.
        player->SetCurHP(life.CurHP() - life.RealMaxHP() * FP(value), false);
        context.costedHPRatio = value;
        return true;
    }
    case EffectiveCondition::AcceptQuest: {
        // The condition values are floats, so the quest ID has to be turned back into an integer.
        const int32_t quest = base::Floor(FP(value)).ToInt();
        if (!ConfigData().GetQuestByID(quest)) return false;
        room->AcceptNPCQuest(quest);
        return true;
    }
    }
    return false;
}

// Carries out an option that has been paid. The order matters: invested relics are removed before
// new ones are collected, so that the lists reported to the client hold only what the player
// keeps, and the inventory is told about token changes only after ApplyAllResults has added them.
void SelectiveEvent::HandleOption(SelectiveEventContext& context, int32_t index, Table* outParams) const {
    const std::vector<const RoomChoiceEventDefine*> results = DrawResults(context, index);
    GiveUpInvestedRelics(context);
    bool allSuccess = true, anySuccess = false, allRepeat = true;
    for (const RoomChoiceEventDefine* result : results) {
        const bool success = HandleResult(context, *result);
        allSuccess = allSuccess && success;
        anySuccess = anySuccess || success;
        // Failed results don't prevent a repetition; only a successful one without IsRepeat does.
        // If one result succeeds with IsRepeat and another fails, allSuccess is false but
        // isRepeated is true. If nothing succeeds, anySuccess keeps isRepeated false.
        allRepeat = allRepeat && (!success || result->IsRepeat);
    }
    for (const Ref<RelicProto>& relic : context.resultRelics) {
        const Ref<GoodsProto> goods = Make<GoodsProto>();
        goods->RelicProto = relic;
        // Won relics are listed like bought ones, so that FinishInteraction flies them to the
        // player and reports them.
        context.purchasedGoodsList.push_back(goods);
    }
    if (outParams) {
        outParams->Set("optionIndex", index).Set("allSuccess", allSuccess);
        if (!context.resultRelics.empty()) outParams->Set("resultRelics", context.resultRelics);
        if (!context.allResultRelics.empty()) outParams->Set("allResultRelics", context.allResultRelics);
        outParams->Set("resultSilver", context.resultSilver)
            .Set("resultDice", context.resultDice)
            .Set("costedSilver", context.costedSilver)
            .Set("costedHPRatio", context.costedHPRatio)
            .Set("resultNpcs", context.resultNpcs)
            .Set("resultAffixes", context.resultAffixes)
            .Set("isRepeated", anySuccess && allRepeat);
    }
    ApplyAllResults(context);
    Inventory& inventory = context.client->Inventory;
    // The balance is read after the gain has been added, so the notice carries the change together
    // with the new total.
    if (context.resultSilver != 0)
        inventory.NoticeTokenChange(Token::Silver, context.resultSilver, inventory.GetToken(Token::Silver));
    if (context.resultDice != 0)
        inventory.NoticeTokenChange(Token::Dice, context.resultDice, inventory.GetToken(Token::Dice));
}

// Returns all results with a negative weight, and a random one of the others.
std::vector<const RoomChoiceEventDefine*> SelectiveEvent::DrawResults(SelectiveEventContext& context,
                                                                      int32_t index) const {
    const config::List<int32_t>* const lists[] = {
        &roomChoiceDefine_->EffectiveResultID_0, &roomChoiceDefine_->EffectiveResultID_1,
        &roomChoiceDefine_->EffectiveResultID_2, &roomChoiceDefine_->EffectiveResultID_3};
    std::vector<const RoomChoiceEventDefine*> results;
    // There are result lists for four options only. A later option can be paid but yields no
    // results.
    if (index >= static_cast<int32_t>(std::size(lists))) return results;
    RandomWeightPool<const RoomChoiceEventDefine*> pool(context.random);
    for (const int32_t id : *lists[index]) {
        const auto result = ConfigData().GetRoomChoiceEventByID(id);
        if (!result) continue;
        // With weights of -1, 30 and 70, the first result is certain and one of the other two
        // joins it. The pool draws from the player's own generator.
        if (result->Weight < 0)
            results.push_back(result.Get());
        else
            pool.Add(result->Weight, result.Get());
    }
    if (const RoomChoiceEventDefine* drawn = nullptr; pool.SelectOne(drawn)) results.push_back(drawn);
    return results;
}

// Takes the invested relics from the player. A relic won in an earlier round can be invested in a
// later one, so it also has to leave allResultRelics and the purchased goods, or it would still be
// shown as a gain.
void SelectiveEvent::GiveUpInvestedRelics(SelectiveEventContext& context) const {
    for (const Ref<RelicProto>& relic : context.investRelics) {
        GameCoreFacade::DetachRelic(context.Player().Get(), relic);
        std::erase(context.allResultRelics, relic);
        auto& goods = context.purchasedGoodsList;
        const auto bought =
            std::ranges::find_if(goods, [&](const Ref<GoodsProto>& one) { return one->RelicProto == relic; });
        if (bought != goods.end()) goods.erase(bought);
    }
}

// Returns true if all attempts succeed. Successful attempts are applied in any case.
bool SelectiveEvent::HandleResult(SelectiveEventContext& context, const RoomChoiceEventDefine& result) const {
    // A result with no attempts counts as failed. With three attempts of which one fails, two
    // gains are collected but the result is still a failure for HandleOption.
    bool success = result.EffectiveNum > 0;
    // Limits the number of attempts, so that a huge value in the record can't run the loop without
    // bound.
    for (int32_t i = 0; i < Limited(result.EffectiveNum, MostInARoom); i++) {
        if (RandomExtensions::NormalizedRandom(
                result.Odds, context.random,
                {context.client->PlayerIndex, RandomSourceType::SelectiveEventHandleResult}))
            ApplyResult(context, result);
        else
            success = false;
    }
    return success;
}

// Collects the gain of one successful attempt in the context without giving anything to the
// player; ApplyAllResults does that. It runs once per attempt, so the amounts add up and each
// relic, NPC or affix is a new object.
void SelectiveEvent::ApplyResult(SelectiveEventContext& context, const RoomChoiceEventDefine& result) const {
    const config::List<int32_t>& values = result.EffectiveResultValue;
    switch (result.EffectiveResult) {
    case EffectiveResult::GetSilver:
        // Only the multiplied part is rounded down: an investment of 45 with a multiple of 1.5 and
        // an additional gain of 10 gives 67 + 10 = 77.
        context.resultSilver += result.AdditionalGain + base::Floor(context.investSilver * FP(result.Multiple)).ToInt();
        break;
    case EffectiveResult::GetRelic:
        GAME_ASSERT(values.size() == result.RelicLevel.size(), "选择型房间有结果的参数长度不匹配.");
        for (int32_t i = 0; i < values.Count(); i++) {
            const Ref<RelicProto> relic =
                ItemGenerator::GenerateRelic(values[i], result.RelicLevel.Get(i, 1), context.random);
            // The generator may find no relic for an entry. The entry is then left out, and the
            // attempt still counts as successful.
            if (!relic) continue;
            context.resultRelics.push_back(relic);
            context.allResultRelics.push_back(relic);
        }
        break;
    case EffectiveResult::GetNpc:
        for (const int32_t id : values) {
            const Ref<NPCProto> npc = Make<NPCProto>(id);
            // A value of 0 keeps the room count that NPCProto starts with.
            if (result.LastRoom != 0) npc->RemainsRoomCount = result.LastRoom;
            npc->SpawnReason = SpawnReason::Hire;
            context.resultNpcs.push_back(npc);
            context.allResultNpcs.push_back(npc);
        }
        break;
    case EffectiveResult::GetAffixe:
        for (const int32_t id : values) {
            const Ref<CountedAffixeProto> affixe = Make<CountedAffixeProto>();
            affixe->AffixeID = id;
            affixe->RemainsRoomCount = result.LastRoom;
            affixe->SourceType = TriggerSourceType::Event;
            // The floor index serves as the source ID, the same value that ApplyAllResults passes
            // when it attaches the affix.
            affixe->SourceUniqueID = room->location.mainPathFloorIndex;
            context.resultAffixes.push_back(affixe);
        }
        break;
    // Uses the first value only, unlike the cases above that go through the whole list.
    case EffectiveResult::GetDice: context.resultDice += values.Get(0); break;
    default: break;
    }
}

// Hands the collected gains of the round to the player. The events for followers and affixes are
// raised once after all of them have been added, not once for each.
void SelectiveEvent::ApplyAllResults(SelectiveEventContext& context) const {
    RGPlayer& client = *context.client;
    const auto player = context.Player();
    if (context.resultSilver != 0) client.Inventory.AddToken(Token::Silver, context.resultSilver, false);
    if (context.resultDice != 0) client.Inventory.AddToken(Token::Dice, context.resultDice, false);
    for (const Ref<RelicProto>& relic : context.resultRelics) GameCoreFacade::AttachRelic(player.Get(), relic);
    for (const Ref<NPCProto>& npc : context.resultNpcs) client.AddNpc(npc, false);
    if (!context.resultNpcs.empty()) GameRisingEvent::RiseAttendantChanged();
    for (const Ref<CountedAffixeProto>& affixe : context.resultAffixes)
        GameCoreFacade::AttachCountedAffixe(player.Get(), TriggerSourceType::Event, room->location.mainPathFloorIndex,
                                            affixe, false);
    if (!context.resultAffixes.empty()) GameRisingEvent::RiseCountedAffixeChanged();
}

// Summons hired followers after the keeper has left. By then this event may have been destroyed with its room.
void SelectiveEvent::OnFinished() {
    ForEachContext<SelectiveEventContext>([](const SelectiveEventContext& context) {
        if (context.allResultNpcs.empty()) return;
        // Uses allResultNpcs, because resultNpcs holds the last round only. The index and the list
        // are captured by value, so the callback doesn't touch the context.
        GameSystemManager::Invoke(1.8, [playerIndex = context.client->PlayerIndex, npcs = context.allResultNpcs] {
            SummonHired(playerIndex, npcs);
        });
    });
}

Value SelectiveEvent::OnGetContextParam(int32_t, RogueContextParamType paramType) const {
    return paramType == RogueContextParamType::SelectiveRoomConfig
               ? Value(Maybe<const RoomChoiceDefine>(roomChoiceDefine_))
               : Value();
}

// Selects the free option.
void SelectiveEvent::OnDefaultDecision(int32_t playerIndex) {
    const int32_t free = roomChoiceDefine_->EffectiveCondition.IndexOf(EffectiveCondition::None);
    // A player who has tried any option, even a refused one, gets no default. The output table is
    // null here, which OnSelected and HandleOption allow for. MakeDefaultDecision calls this only
    // for players who have a context, so the result of GetContext can be used directly.
    if (GetContext(playerIndex)->selectCount == 0 && free >= 0) Select(playerIndex, free, nullptr);
}

} // namespace battle
