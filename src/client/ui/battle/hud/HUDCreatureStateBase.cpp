/*
 * Keeps a bar's fills, buffs and visibility in step with the values passed in. SetHP moves the
 * front layers at once, and OnLateUpdate lets the delayed layer follow them. Hide reasons and
 * width are stored separately, so the bar appears only when both allow it, whichever changes last.
 */
#include "client/ui/battle/hud/HUDCreatureStateBase.h"

#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/ICreatureInfo.h"
#include "client/services/Prefs.h"
#include "platform/time/Time.h"
#include "ui/BattleInside.h"

namespace client {

void HUDCreatureStateBase::OnUninit() {
    buffBar_.Clear();
}

void HUDCreatureStateBase::SetCreature(const battle::ICreatureInfo& creature) {
    isOwnByMonster_ = creature.Group() == battle::CharacterGroup::OppsiteSide;
    ApplyHidePreference();
}

void HUDCreatureStateBase::ApplyHidePreference() {
    if (isOwnByMonster_) SetEnable(!Prefs::Data().HideStateBar, HideReason::Preference);
}

void HUDCreatureStateBase::SetWidth(float width) {
    if (IsEnded()) return;
    hasWidth_ = width > 0;
    if (hasWidth_) ApplyWidth(width);
    OnVisiabilityChanged(enabled_);
}

void HUDCreatureStateBase::OnVisiabilityChanged(bool visible) {
    // The wish is stored even while the width is 0, so that SetWidth can apply it again later.
    enabled_ = visible;
    Comp().SetVisible(visible && hasWidth_);
}

void HUDCreatureStateBase::SetHP(float curHP, float maxHP) {
    if (IsEnded()) return;
    // Needs the previous health, so it comes before curHp_ is updated. Healing and a knocked-down
    // creature cause no shake.
    if (curHP < curHp_ && !IsKnockedDown()) hpShake_->Play();
    curHp_ = curHP;
    const float ratio = ShareOf(curHP, maxHP);
    hpImg_->SetFillAmount(ratio);
    hpHighLightImg_->SetFillAmount(ratio);
    // The hook runs after the fills are set, so an override can read the new share from
    // CurHpRatio.
    OnHpChanged(curHP);
}

float HUDCreatureStateBase::CurHpRatio() const {
    return hpImg_->FillAmount();
}

// The delayed layer catches up at one full bar a second.
void HUDCreatureStateBase::OnLateUpdate() {
    const float target = CurHpRatio();
    const float current = hpDelayImg_->FillAmount();
    // The clamp limits the step and still lands exactly on the target: from 1.0 towards 0.4, a
    // frame of 0.02 seconds gives 0.98.
    if (current != target)
        hpDelayImg_->SetFillAmount(std::clamp(target, current - Time::Delta(), current + Time::Delta()));
}

void HUDCreatureStateBase::CreateBuff(const battle::IBuffInfo* buff) {
    if (!IsEnded()) buffBar_.CreateBuff(buff);
}

void HUDCreatureStateBase::DestroyBuff(const battle::IBuffInfo* buff) {
    if (!IsEnded()) buffBar_.DestroyBuff(buff);
}

void HUDCreatureStateBase::UpdateBuffProgShield(bool add, int32_t style) {
    if (IsEnded() || !shieldNum_) return;
    shieldBuffCount_ += add ? 1 : -1;
    shieldNum_->SetVisible(shieldBuffCount_ > 0);
    if (shieldBuffCount_ < 1) return;
    shieldNum_->m_txt->SetText(std::to_string(shieldBuffCount_));
    // The style of the latest call wins, also when that call took a buff away.
    shieldNum_->m_ctrlStyle->SetSelectedIndex(style);
}

void HUDCreatureStateBase::SetStyle(Style style) {
    style_ = style;
    if (!IsEnded()) OnStyleChanged();
}

} // namespace client
