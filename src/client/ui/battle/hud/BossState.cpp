/*
 * Shows one boss at a time on a bar and lays out its affixes and buffs below. SetBoss fills
 * everything from the creature and registers for affix changes, which run UpdateAffixe and then
 * the layout again. Health arrives from outside as a ratio: SetRatio only redraws, while
 * ShowDamage also drops a piece as wide as the lost health. The width of m_imgHP is the only
 * record of the health shown before, so the loss is measured against it.
 */
#include "client/ui/battle/hud/BossState.h"

#include "base/Text.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/ICreatureInfo.h"
#include "config/records/AffixesDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_BossState)

namespace {

// A boss without its properties counts as full, and a maximum of 0 gives 0 instead of a division
// by zero.
float HealthRatioOf(const battle::ICreatureInfo& boss) {
    const auto basic = boss.BasicProperty();
    const auto variety = boss.VarietyProperty();
    if (!basic || !variety) return 1;
    const base::FP maxHP = variety->GetExtra(battle::ExtraAttribute::RealMaxHP);
    return maxHP > 0 ? (basic->GetExtra(battle::ExtraAttribute::CurHP) / maxHP).ToFloat() : 0;
}

} // namespace

void UI_BossState::OnConstruct() {
    UI_BossStateBase::OnConstruct();
    buffBar_.Init({m_buffbar, m_buffbar2, m_buffbar3});
}

// The pooled icons and pieces are given back before the base class disposes of the component they
// hang on.
void UI_BossState::Dispose() {
    ClearPooled();
    affixeListener_.Cancel();
    UI_BossStateBase::Dispose();
}

void UI_BossState::ClearPooled() {
    buffBar_.Clear();
    pieces_.clear();
}

void UI_BossState::SetBoss(battle::ICreatureInfo& boss) {
    SetVisible(true);
    buffBar_.Clear();
    // The old subscription is replaced before the new listener is set. Cancelling it empties the
    // listener of its boss, which would wipe out the new one if the same boss were assigned again.
    // The weak reference lets the cancel do nothing once the boss is gone.
    affixeListener_ = base::Subscription([shown = WeakRef<battle::ICreatureInfo>(&boss)] {
        if (shown) shown->SetAffixeChangedListener({});
    });
    boss.SetAffixeChangedListener(Bind<&UI_BossState::UpdateAffixe>(this));
    m_txtTitle->SetText(boss.ExternalCfg() ? framework::LocalizedStr(boss.ExternalCfg()->NameText) : "");
    if (const auto basic = boss.BasicProperty())
        m_txtLevel->SetText(base::TextOf(basic->GetExtra(battle::ExtraAttribute::Level)));
    SetRatio(HealthRatioOf(boss));
    UpdateAffixe(&boss);
}

void UI_BossState::ReleaseBoss() {
    SetVisible(false);
    affixeListener_.Cancel();
}

float UI_BossState::FullWidth() const {
    constexpr float Margins = 14;
    return m_bg->Width() - Margins;
}

void UI_BossState::SetRatio(float ratio) {
    ratio = std::clamp(ratio, 0.0f, 1.0f);
    m_imgHP->SetWidth(FullWidth() * ratio);
    m_txtProgress->SetText(base::Format("{0:f0}%", ratio * 100));
}

void UI_BossState::ShowDamage(float ratio, bool isDead) {
    // This must be read before SetRatio changes the width. With a full width of 500 and a bar at
    // 250, a ratio of 0.3 loses 250 - 150 = 100. Healing gives a negative value and drops no
    // piece.
    const float lost = m_imgHP->Width() - ratio * FullWidth();
    SetRatio(isDead ? ratio : std::max(ratio, 0.01f));
    if (lost > 0) CreateDamageAnimation(lost);
}

void UI_BossState::UpdateAffixe(battle::ICreatureInfo* boss) {
    std::vector<int32_t> ids;
    boss->GetAffixeListSorted(ids);
    size_t index = 0;
    // The five labels take the affixes in sorted order; further affixes are not shown, and spare
    // labels are hidden.
    for (TextField* label : {m_TxtAffixes1, m_TxtAffixes2, m_TxtAffixes3, m_TxtAffixes4, m_TxtAffixes5}) {
        label->SetVisible(index < ids.size());
        if (index >= ids.size()) continue;
        const auto affixe = battle::ConfigData().GetAffixesByID(ids[index++]);
        // Each text is first measured on a single line, which also undoes the wrapping of an
        // earlier affix. Only a text wider than the component is then wrapped at that width.
        label->SetSingleLine(true);
        label->SetAutoSize(TextAutoSize::Both);
        label->SetText(affixe ? framework::LocalizedStr(affixe->DecText) : "");
        if (label->Width() <= Width()) continue;
        label->SetSingleLine(false);
        label->SetAutoSize(TextAutoSize::Height);
        label->SetWidth(Width());
    }
    // The layout needs the final label sizes, so it comes last.
    ArrangeBelowBar();
}

// The affixes, in rows as wide as the bar, and then the buffs. Most bosses have no affixes.
void UI_BossState::ArrangeBelowBar() {
    constexpr float Gap = 12;
    constexpr float AffixHeight = 34;
    Vector2 place{0, m_bg->Y() + m_bg->Height() + 2};
    float nextRow = place.y;
    const auto add = [&](Element& one, float height) {
        // An element that is too wide for the rest of the row starts the next one. With a width of
        // 400, labels of 150 go to x = 0 and 162; the third would end at 474 and wraps. An element
        // at x = 0 stays there however wide it is, which avoids an empty row.
        if (place.x > 0 && place.x + one.Width() > Width()) place = {0, nextRow};
        one.SetPosition(place);
        place.x += one.Width() + Gap;
        nextRow = std::max(nextRow, place.y + height);
    };
    for (TextField* label : {m_TxtAffixes1, m_TxtAffixes2, m_TxtAffixes3, m_TxtAffixes4, m_TxtAffixes5})
        if (label->IsVisible()) add(*label, std::max(AffixHeight, label->Height()));
    place = {0, nextRow};
    for (Component* buffs : {m_buffbar, m_buffbar2, m_buffbar3}) add(*buffs, buffs->Height());
}

// The piece starts where the remaining health ends.
void UI_BossState::CreateDamageAnimation(float length) {
    auto piece = client::PooledComponent<UI_BossBarAnimation>::Take(framework::PoolType::FGUI_BOSSBAR_ANIMATION,
                                                                    "UI_BossBarAnimation");
    if (!piece) return;
    piece->m_dropHP->SetWidth(length);
    if (Element* face = piece->GetChild("face")) face->SetWidth(length);
    // SetRatio has already shortened the health, so this is its new end.
    m_bloodFlowAni->SetX(m_imgHP->X() + m_imgHP->Width());
    AddChildAt(Ref<Element>(piece.Get()), GetChildIndex(m_imgHP) + 1); // below the numbers
    piece->SetPosition(m_bloodFlowAni->Position());
    // The pointer is only compared, to find the entry whose animation has ended.
    piece->m_hitAni->Play(Bind(this, [this, fallen = piece.Get()] {
        std::erase_if(pieces_, [&](const auto& one) { return one.Get() == fallen; });
    }));
    pieces_.push_back(std::move(piece));
}

} // namespace platform::ui::BattleInside
