/*
 * Turns moments of a run into analytics events. Each builder of RunReports reads the tracker at
 * once and returns a RunReport with the event's name, its properties and the text for the log;
 * nothing is sent until the caller runs Send on it. Reports of closed windows all pass through
 * WindowReport, and the type of the close data picks the overload of RoomEventClosed. Event names
 * and log headers are kept as views of string literals, so one built at run time would have to
 * outlive its report.
 */
#include "client/run/tracking/RunReports.h"

#include "base/Logger.h"
#include "battle/rundata/RGDataManager.h"
#include "client/analytics/SDKManager.h"
#include "client/analytics/UserEventCommon.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/tracking/RoomTrackController.h"
#include "config/enums/AdventureQuitType.h"

#include <algorithm>

namespace client {

namespace {

// The life that a hero was left with when it handed off.
float RemainingLifeOf(int32_t heroID) {
    // Searches the player's heroes by id, as the tracker's own ratio is that of player_ and can't
    // be asked about another hero. A missing player, an unknown id or a MaxHP of 0 gives 0; the
    // MaxHP check also prevents a division by zero. Both numbers become floats before the
    // division, so 30 of 120 gives 0.25.
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!player) return 0;
    for (const Ref<battle::HeroProto>& hero : player->Heros)
        if (hero->HeroID == heroID && hero->BattleData.MaxHP > 0)
            return static_cast<float>(hero->BattleData.CurHP) / static_cast<float>(hero->BattleData.MaxHP);
    return 0;
}

} // namespace

void RunReport::Send() const {
    // GetParams reads the tracker again at this moment, while the properties date from when the
    // report was built. Sending right after building keeps the log and the event in step.
    GAME_LOG(Tag::EventTrackInside, "{0}\n{1}{2}", logHeader, RoomTrackController::Instance().GetParams(logCoinNum),
             logExtra);
    const UserEventCommon common;
    EventRecord record = EventRecord::CreateFromCommon(event, &common);
    for (const auto& [name, value] : properties) record.Set(name, value);
    SDKManager::Instance().TrackEvent(record);
}

std::vector<RunReport::Property> RunReports::WithPlace(std::initializer_list<RunReport::Property> properties) const {
    std::vector<RunReport::Property> all{{"now_region_id", tracker_.now_region_id()},
                                         {"now_level_id", tracker_.now_level_id()},
                                         {"now_floor_no", tracker_.now_stage_no()},
                                         {"now_pp", tracker_.now_pp()}};
    // The place comes first and the caller's properties follow in their given order. They are
    // copied, as the elements of an initializer_list are const.
    all.insert(all.end(), properties);
    return all;
}

RunReport RunReports::OpenPause() const {
    return {"event_c_open_pause_ui",
            {{"remain_hp_ratio", tracker_.remain_hp_ratio()}},
            "局内打点-打点-打开暂停UI",
            tracker_.coin_num()};
}

RunReport RunReports::ClosePause() const {
    return {"event_c_close_pause_ui", {}, "局内打点-打点-关闭暂停UI", tracker_.coin_num()};
}

RunReport RunReports::ClearMonster(int32_t fightSeconds) const {
    // The event's names differ from the tracker's: use_smash_count goes out as
    // use_magic_weapon_count and use_special_count as use_science_weapon_count. The fight time
    // comes from the caller, not from the timer, and goes to the event and the log alike.
    return {"event_c_clear_monster",
            WithPlace({{"now_room_id", tracker_.now_room_id()},
                       {"remain_hp_ratio", tracker_.remain_hp_ratio()},
                       {"floor_fighting_seconds", fightSeconds},
                       {"use_magic_weapon_count", tracker_.use_smash_count},
                       {"use_science_weapon_count", tracker_.use_special_count},
                       {"dodge_count", tracker_.dodge_count},
                       {"now_score", tracker_.now_score()},
                       {"new_hero_id", tracker_.new_hero_id()}}),
            "局内打点-打点-清空怪物", tracker_.coin_num(), Format("fightTime: {0}\n", fightSeconds)};
}

RunReport RunReports::HandOff(int32_t oldHeroID, int32_t newHeroID) const {
    // This ratio belongs to the hero that leaves. The logged dump has the tracker's
    // remain_hp_ratio for player_, so the extra log line below states the value that the event
    // carries.
    const float life = RemainingLifeOf(oldHeroID);
    return {"event_c_hand_off",
            {{"old_hero_id", oldHeroID},
             {"new_hero_id", newHeroID},
             {"remain_hp_ratio", life},
             {"coin_num", tracker_.coin_num()}},
            "局内打点-打点-换手",
            tracker_.coin_num(),
            Format("oldHeroID: {0}\nnewHeroID: {1}\n", oldHeroID, newHeroID) +
                Format("营地换手特殊：remain_hp_ratio: {0}\t 剩余血量百分比为旧英雄的剩余百分比血量\n", life)};
}

RunReport RunReports::EnterPortal() const {
    return {"event_c_enter_portal",
            WithPlace({{"new_hero_id", tracker_.new_hero_id()}, {"coin_num", tracker_.coin_num()}}),
            "局内打点-打点-进入传送门", tracker_.coin_num()};
}

RunReport RunReports::QuitAdventure(QuitReason reason) const {
    const RogueLikeGame& game = RogueLikeGame::Instance();
    const int32_t levelID = tracker_.now_level_id();
    // Counts Complete and whatever follows it in QuestState, so a new state for an unfinished
    // quest must be placed before Complete.
    const auto isDone = [](const Ref<QuestData>& quest) { return quest->State() >= config::QuestState::Complete; };
    const auto doneQuests = static_cast<int32_t>(std::ranges::count_if(game.GetDpQuestOfLevel(levelID), isDone));
    const int32_t hurtTimes = game.GetHeroHurtTimes();
    const bool isPassed = AdventureController::Instance().IsLevelPassed(levelID);
    const config::AdventureQuitType kind = RoomTrackController::GetQuitType(reason);
    // now_score carries final_score() here, whereas ClearMonster sends now_score(). The quit kind
    // goes out as a number, which is 0 for a reason that GetQuitType doesn't know.
    return {"event_c_quit_adventure",
            WithPlace({{"remain_hp_ratio", tracker_.remain_hp_ratio()},
                       {"coin_num", tracker_.coin_num()},
                       {"level_fighting_seconds", tracker_.level_fighting_seconds()},
                       {"level_idle_seconds", tracker_.level_idle_seconds()},
                       {"level_events_seconds", tracker_.level_events_seconds()},
                       {"adventure_quit_kind", static_cast<int32_t>(kind)},
                       {"now_score", tracker_.final_score()},
                       {"complete_dpquest_count", doneQuests},
                       {"life_decrease_collected_count", hurtTimes},
                       {"is_level_passed", isPassed}}),
            "局内打点-打点-退出关卡", tracker_.coin_num(),
            Format("adventureQuitKind: {0}\ncomplete_dp_quest_count：{1}\nlife_decrease_collected_count：{2}\n"
                   "is_level_passed：{3}\n",
                   kind, doneQuests, hurtTimes, isPassed)};
}

// --- the windows of room events

struct RunReports::Window {
    // A value that only some windows have, under two names: property for the event and logName for
    // the log.
    struct Detail {
        std::string_view property;
        std::string_view logName;
        int32_t value;
    };

    // The overloads fill these fields by position. initSilver, costSilver and seconds are all
    // int32_t, so the compiler won't notice if two of them are swapped, here or in an overload.
    std::string_view event;
    std::string_view logHeader;
    int32_t initSilver;
    int32_t costSilver;
    int32_t seconds;
    std::string_view logFormat; // {0}: seconds, {1}: costSilver, {2}: initSilver
    std::vector<Detail> details = {};
};

RunReport RunReports::WindowReport(const Window& window) const {
    // All three numbers are passed whatever the format asks for, and each overload picks and
    // orders them by index: with 90 seconds and 50 spent, the relic shop's format prints the 50
    // first and then the 90. The opening silver also serves as the coin_num of the logged dump.
    RunReport report{window.event,
                     {{"remain_hp_ratio", tracker_.remain_hp_ratio()},
                      {"coin_num", window.initSilver},
                      {"cost_coin_num", window.costSilver},
                      {"floor_shop_stay_seconds", window.seconds}},
                     window.logHeader,
                     window.initSilver,
                     Format(window.logFormat, window.seconds, window.costSilver, window.initSilver)};
    // Details follow the four shared properties in list order. Their log lines are appended
    // directly to the formatted text, so logFormat has to end with a line break.
    for (const Window::Detail& detail : window.details) {
        report.properties.emplace_back(detail.property, detail.value);
        report.logExtra += Format("{0}: {1}\n", detail.logName, detail.value);
    }
    return report;
}

RunReport RunReports::RoomEventClosed(const CloseDoctorData& data, int32_t seconds) const {
    // Without details the list keeps its empty default, and the loop in WindowReport adds nothing.
    return WindowReport({"event_c_close_doctor_shop", "局内打点-打点-关闭医生商店", data.initSilverNum,
                         data.costSilverNum, seconds, "shoppingTime: {0}\ncost_coin_num: {1}\n"});
}

RunReport RunReports::RoomEventClosed(const CloseShopRecordData& data, int32_t seconds) const {
    // Selected relics go out as choose_relic_id and dropped ones as abandon_relic_id. All six are
    // sent whatever they hold; no unused slot is filtered out here.
    return WindowReport({"event_c_close_relic_shop",
                         "局内打点-打点-关闭圣物商店",
                         data.InitSilverNum,
                         data.Cost,
                         seconds,
                         "cost_coin_num: {1}\nshoppingTime: {0}\n",
                         {{"choose_relic_id_1", "selectedRelic1ID", data.Selected1ID},
                          {"choose_relic_id_2", "selectedRelic2ID", data.Selected2ID},
                          {"choose_relic_id_3", "selectedRelic3ID", data.Selected3ID},
                          {"abandon_relic_id_1", "droppedRelic1ID", data.Dropped1ID},
                          {"abandon_relic_id_2", "droppedRelic2ID", data.Dropped2ID},
                          {"abandon_relic_id_3", "droppedRelic3ID", data.Dropped3ID}}});
}

RunReport RunReports::RoomEventClosed(const RelicChangeCloseData& data, int32_t seconds) const {
    return WindowReport({"event_c_close_relic_altar",
                         "局内打点-打点-关闭圣物祭坛",
                         data.initSilverNum,
                         data.costSilverNum,
                         seconds,
                         "shoppingTime: {0}\ncostCoinNum: {1}\n",
                         {{"replace_relic_num", "replaceRelicNum", data.changeRelicNum}}});
}

RunReport RunReports::RoomEventClosed(const SkillEnhanceType1CloseData& data, int32_t seconds) const {
    // Enchant counts are sent as strengthen counts and reset counts as refine counts, slot by
    // slot.
    return WindowReport({"event_c_close_weapon_strengthen_shop_1",
                         "局内打点-打点-关闭技能强化1商店",
                         data.initSilverNum,
                         data.costSilverNum,
                         seconds,
                         "shoppingTime: {0}\ncostCoinNum: {1}\n",
                         {{"weapon_strengthen_count_slot_1", "enchantCountSlot1", data.enchantCountSlot1},
                          {"weapon_strengthen_count_slot_2", "enchantCountSlot2", data.enchantCountSlot2},
                          {"weapon_strengthen_count_slot_3", "enchantCountSlot3", data.enchantCountSlot3},
                          {"weapon_refine_count_slot_1", "resetCountSlot1", data.resetCountSlot1},
                          {"weapon_refine_count_slot_2", "resetCountSlot2", data.resetCountSlot2},
                          {"weapon_refine_count_slot_3", "resetCountSlot3", data.resetCountSlot3}}});
}

RunReport RunReports::RoomEventClosed(const SkillEnhanceType2CloseData& data, int32_t seconds) const {
    // The one window whose own log text also shows the opening silver, through {2}.
    return WindowReport({"event_c_close_weapon_strengthen_shop_2",
                         "局内打点-打点-关闭技能强化2商店",
                         data.initSilverNum,
                         data.costSilverNum,
                         seconds,
                         "shoppingTime: {0}\ninitSilverNum: {2}\ncostCoinNum: {1}\n",
                         {{"choose_skill_affix_1", "selectedAffixe1", data.selectedAffixe1},
                          {"choose_skill_affix_2", "selectedAffixe2", data.selectedAffixe2},
                          {"choose_skill_affix_3", "selectedAffixe3", data.selectedAffixe3},
                          {"abandon_skill_affix_1", "droppedAffixe1", data.droppedAffixe1},
                          {"abandon_skill_affix_2", "droppedAffixe2", data.droppedAffixe2},
                          {"abandon_skill_affix_3", "droppedAffixe3", data.droppedAffixe3}}});
}

RunReport RunReports::RoomEventClosed(const SelectiveRoomCloseData& data, int32_t seconds) const {
    // optionIndex is sent as it stands, without the + 1 that now_stage_no applies to its index.
    return WindowReport(
        {"event_c_close_choose_room_event",
         "局内打点-打点-关闭选择型房间事件",
         data.initSilverNum,
         data.costSilverNum,
         seconds,
         "shoppingTime: {0}\ncostCoinNum: {1}\n",
         {{"choose_room_event_id", "chooseRoomEventID", data.eventID}, {"choose_no", "chooseNo", data.optionIndex}}});
}

} // namespace client
