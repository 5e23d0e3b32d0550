/*
 * Turns the counters of a run into lists of names and texts. GetBasicRecord supplies the fields
 * shared by all five moments, and the other getters append their own through Extended, so a
 * snapshot starts with the same four names in the same order. Counters come from the record
 * itself, while hero level, health, silver and control style are read from the running game at the
 * time of the call. The getters change no counter, so resetting one is up to the owner.
 */
#include "client/analytics/BattleInsideRecord.h"

#include "base/Text.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "config/enums/Token.h"
#include "engine/shell/Settings.h"

namespace client {

namespace {

using Snapshot = BattleInsideRecord::Snapshot;

// Formats its number on construction, so int and float fields can stand together in one
// initializer list.
struct SnapshotField {
    template <class Number>
    SnapshotField(std::string_view name, Number value) : name(name), text(Format("{0}", value)) {}
    // Only a view, and the snapshot copies the view, not the characters. Names must therefore
    // outlive the snapshot, as string literals do.
    std::string_view name;
    std::string text;
};

// Takes the snapshot by value, so the result of GetBasicRecord is extended without being copied.
// Names aren't compared: one that is already present would appear twice.
Snapshot Extended(Snapshot snapshot, std::initializer_list<SnapshotField> fields) {
    for (const SnapshotField& field : fields) snapshot.emplace_back(field.name, field.text);
    return snapshot;
}

} // namespace

Snapshot BattleInsideRecord::GetBasicRecord() const {
    const auto hero = HeroController::Instance().GetFightHeroData();
    // Without a fight hero the level is reported as 1, not 0.
    return Extended({}, {{"player_level", hero ? hero->Level : 1},
                         {"times_for_create_level", TimesForCreateLevel},
                         {"current_stage", CurrentStage},
                         {"current_room_id", CurrentRoomID}});
}

Snapshot BattleInsideRecord::GetRecordOnRoomLoaded() const {
    const auto creature = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    // A missing creature or player gives 0 instead of dropping the field, so this snapshot has 13
    // fields in any case: 4 basic ones and these 9.
    return Extended(GetBasicRecord(),
                    {{"left_hp_rate", creature ? creature->LifeRate().ToFloat() : 0.0f},
                     {"silver_number", player ? player->Inventory.GetToken(config::Token::Silver) : 0},
                     {"control_style", static_cast<int32_t>(engine::Settings::Instance().ControlMode())},
                     {"main_weapon_id", MainWeaponID},
                     {"main_weapon_source", MainWeaponSource},
                     {"magic_weapon_id", MagicWeaponID},
                     {"magic_weapon_source", MagicWeaponSource},
                     {"tech_weapon_id", TechWeaponID},
                     {"tech_weapon_source", TechWeaponSource}});
}

Snapshot BattleInsideRecord::GetRecordOnQuit() const {
    return Extended(GetBasicRecord(), {{"give_up_way", GiveUpWay}});
}

Snapshot BattleInsideRecord::GetRecordOnRoomCleaned() const {
    return Extended(GetBasicRecord(), {{"room_fight_time", RoomFightTime},
                                       {"times_for_use_magic", TimesForUseMagic},
                                       {"times_for_use_tech", TimesForUseTech},
                                       {"times_for_avoid", TimesForAvoid}});
}

Snapshot BattleInsideRecord::GetRecordOnTriggerShop() const {
    return Extended(GetBasicRecord(), {{"hangout_shop_time", HangOutShopTime}});
}

Snapshot BattleInsideRecord::GetRecordOnShoppingFinished() const {
    return Extended(GetBasicRecord(), {{"shopping_time", ShoppingTime},
                                       {"buy_relic_id", BuyRelicID},
                                       {"abandon_1_relic_id", Abandon1RelicID},
                                       {"abandon_2_relic_id", Abandon2RelicID},
                                       {"times_for_heal", TimesForHeal},
                                       {"times_for_pause", TimesForPause}});
}

} // namespace client
