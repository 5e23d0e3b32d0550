/*
 * Ties up to four bosses to fixed bars and keeps those bars in step with the battle's events. Init
 * assigns the bosses by slot, then OnEnableBattleHUD lays out and fills the bars in use. Health,
 * damage and buff events look up their bar with BarOf and are dropped if the creature has none.
 * The slots hold weak references, so a boss that is gone simply empties its slot.
 */
#include "client/ui/battle/BossBars.h"

#include "battle/creatures/ICreatureInfo.h"
#include "client/presentation/BossEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/BossState.h"
#include "client/ui/battle/hud/HUDCreatureStateBase.h"
#include "framework/event/EventDispatcher.h"

namespace client {

using battle::ICreatureInfo;

BossBars::BossBars(ui::BattleInside::UI_GameMain& main)
    : main_(main),
      slots_{{{main.m_BossState->m_BossState1},
              {main.m_BossState->m_BossState2},
              {main.m_BossState->m_BossState3},
              {main.m_BossState->m_BossState4}}} {}

void BossBars::OnShow(OwnerScope& shown) {
    // Fills the bars at once for bosses that Init assigned before the view was shown.
    OnEnableBattleHUD(true);
    const auto setHealth = [this](ICreatureInfo* boss, float curHp, float maxHp) {
        if (auto* bar = BarOf(boss)) bar->SetRatio(ShareOf(curHp, maxHp));
    };
    shown.Add(EventDispatcher::Listen(EventDef::EnableBattleHUD, [this](bool enabled) { OnEnableBattleHUD(enabled); }));
    shown.Add(EventDispatcher::Listen(EventDef::OpenDoor, [this] { ForgetBosses(); }));
    shown.Add(EventDispatcher::Listen(EventDef::BossUpdateHPBar, setHealth));
    shown.Add(EventDispatcher::Listen(EventDef::BossGetHeal, setHealth));
    shown.Add(EventDispatcher::Listen(EventDef::BossGetDamage, [this](ICreatureInfo* boss, float curHp, float maxHp) {
        // `boss` can be used here: BarOf finds no bar for null.
        if (auto* bar = BarOf(boss)) bar->ShowDamage(ShareOf(curHp, maxHp), boss->IsDead());
    }));
    shown.Add(EventDispatcher::Listen(EventDef::BossGetBuff, [this](ICreatureInfo* boss, battle::IBuffInfo* buff) {
        if (auto* bar = BarOf(boss)) bar->CreateBuff(buff);
    }));
    shown.Add(EventDispatcher::Listen(EventDef::BossRemoveBuff, [this](ICreatureInfo* boss, battle::IBuffInfo* buff) {
        if (auto* bar = BarOf(boss)) bar->DestroyBuff(buff);
    }));
}

void BossBars::OnHide() {
    for (const Slot& slot : slots_) slot.bar->ClearPooled();
}

void BossBars::Init(const OrderedMap<int32_t, ICreatureInfo*>& bosses) {
    // Clears each slot first, so that one missing from `bosses` doesn't keep its former boss.
    ForgetBosses();
    for (const Slot& slot : slots_) slot.bar->ReleaseBoss();
    // A negative index turns into a huge size_t and fails the same range check as one above 3.
    for (const auto& [index, boss] : bosses)
        if (static_cast<size_t>(index) < slots_.size()) slots_[static_cast<size_t>(index)].boss = boss;
    OnEnableBattleHUD(true);
}

void BossBars::OnEnableBattleHUD(bool enabled) {
    main_.m_BossState->SetVisible(enabled);
    // One living boss is enough to keep the bars; a dead one whose reference still holds is then
    // shown too.
    if (!enabled || !HasLivingBoss()) {
        main_.m_ctrlBossNum->SetSelectedIndexSilently(0);
        return OnHide();
    }
    std::vector<const Slot*> shown;
    for (const Slot& slot : slots_) {
        if (slot.boss)
            shown.push_back(&slot);
        else
            slot.bar->ReleaseBoss(); // its boss has fallen, and another's bar may take the place
    }
    // The two controllers count differently: the outer has 0 for no bar, the inner starts at one
    // bar. Three bosses give 3 and 2.
    main_.m_ctrlBossNum->SetSelectedIndex(static_cast<int>(shown.size()));
    main_.m_BossState->m_ctrlBossNum->SetSelectedIndex(static_cast<int>(shown.size()) - 1);
    for (size_t i = 0; i < shown.size(); i++) {
        // Places go by order among the shown bars, not by slot: bosses in slots 0 and 2 stand side
        // by side at places 0 and 1.
        PlaceBar(*shown[i]->bar, i, shown.size());
        shown[i]->bar->SetBoss(*shown[i]->boss.Get());
    }
}

// Several bars stand two in a row: one below the other, they would cover the bosses' heads.
void BossBars::PlaceBar(ui::BattleInside::UI_BossState& bar, size_t index, size_t count) const {
    constexpr float Gap = 16;
    constexpr float RowHeight = 176;
    const float all = main_.m_BossState->Width();
    // With 656 units in all, each of several bars is 320 wide, and the one at index 3 stands at x
    // 336, y 176. A single bar takes the full width.
    const float width = count > 1 ? (all - Gap) / 2 : all;
    bar.SetWidth(width);
    bar.SetPosition({static_cast<float>(index % 2) * (width + Gap), static_cast<float>(index / 2) * RowHeight});
}

ui::BattleInside::UI_BossState* BossBars::BarOf(const ICreatureInfo* boss) const {
    // The null check matters because empty slots hold null and would match it.
    for (const Slot& slot : slots_)
        if (boss && slot.boss.Get() == boss) return slot.bar;
    return nullptr;
}

bool BossBars::HasLivingBoss() const {
    return std::ranges::any_of(slots_, [](const Slot& slot) { return slot.boss && !slot.boss->IsDead(); });
}

// The bars keep their look.
void BossBars::ForgetBosses() {
    for (Slot& slot : slots_) slot.boss = nullptr;
}

} // namespace client
