/*
 * Runs one resource bar: binds a helper to the buttons and events, draws the amount, and counts up
 * when a gain lands. Init binds and RefreshView draws, in that order. From then on events lead
 * back to RefreshView, RfsAdd or OnFlyEffectOver. num_ is the amount the bar stands for or is
 * counting towards, while shownNum_ follows the figure on screen. UnInit ends the binding, and
 * Reset also drops the helper and the count-up.
 */
#include "client/features/items/topbar/views/FodderBar.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyEvents.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/topbar/views/FodderTips.h"
#include "client/features/progress/privileges/PrivilegeEvents.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::General {

COMPONENT(UI_FodderBar)

using framework::EventDispatcher;

UI_FodderBar::UI_FodderBar() = default;

UI_FodderBar::~UI_FodderBar() = default;

void UI_FodderBar::Init(Ref<client::GeneralBarHelper> helper) {
    // Ends an earlier binding first, so that a bar given a new helper doesn't hear each event
    // twice.
    UnInit();
    helper_ = std::move(helper);
    isBound_ = true;
    m_tips->Init(helper_);
    m_tips->SetVisible(false);
    SetEventCallback();
    RegisterEvents();
}

void UI_FodderBar::SetEventCallback() {
    if (helper_->Recovers())
        bound_.Add(client::SwitchManager::Instance().Add(m_descBtn, Bind<&UI_FodderBar::OnTipSwitched>(this)));
    else
        m_descBtn->OnClick().Set(Bind<&UI_FodderBar::OnBarClicked>(this));
    // The click is bound to this helper, not to the bar. UnInit has to clear it before helper_
    // changes, or clicks would still reach the old one.
    m_btnAdd->OnClick().Set(Bind<&client::GeneralBarHelper::OnAddBtnClicked>(helper_.Get()));
}

void UI_FodderBar::RegisterEvents() {
    using namespace framework;
    const client::StuffData& stuff = helper_->Stuff();
    bound_.Add(EventDispatcher::Listen(ViewEventDef::FlyEffect, Bind<&UI_FodderBar::OnFlyEffectOver>(this)));
    // Items other than tokens redraw by event only when their fly effect lands.
    if (stuff.Type != config::GoodsType::Token) return;
    bound_.Add(EventDispatcher::Listen(EventDef::OnTokenSetup, Bind<&UI_FodderBar::RefreshView>(this)));
    if (stuff.ID == static_cast<int32_t>(config::Token::VorlaCoin))
        bound_.Add(
            EventDispatcher::Listen(EventDef::CostStuff, Bind(this, [this](client::StuffData*) { RefreshView(); })));
    if (stuff.ID != static_cast<int32_t>(config::Token::Energy)) return;
    for (const auto& event : {EventDef::AddPrivilege, EventDef::EnergyAdBonusCountChanged,
                              EventDef::EnergyAdBonusCDTimeOut, EventDef::EnergyAdBonusHintDaily})
        bound_.Add(EventDispatcher::Listen(event, Bind<&UI_FodderBar::RfsAdd>(this)));
}

void UI_FodderBar::UnInit() {
    // The flag makes a repeated call do nothing, so Init, Reset and Dispose can reach this in any
    // state.
    if (!std::exchange(isBound_, false)) return;
    bound_.End();
    tipTick_.Cancel();
    m_showTips->Stop();
    m_tips->SetVisible(false);
    m_descBtn->OnClick().Clear();
    m_btnAdd->OnClick().Clear();
}

void UI_FodderBar::Reset() {
    UnInit();
    // UnInit lets a count-up run on. It must stop before helper_ is cleared, because each step
    // reads the helper to format the number.
    StopCountUp();
    helper_ = nullptr;
    num_ = 0;
}

void UI_FodderBar::Dispose() {
    Reset();
    Button::Dispose();
}

Maybe<client::StuffData> UI_FodderBar::Stuff() const {
    return helper_ ? &helper_->Stuff() : nullptr;
}

void UI_FodderBar::RefreshView() {
    if (!helper_) return;
    SetNum(helper_->Num());
    RfsAdd();
    m_loaderIcon->SetUrl(helper_->Icon());
}

void UI_FodderBar::RfsAdd() {
    m_ctrlAdd->SetSelectedPage(helper_->ShowAdd() ? "Show" : "Hide");
    m_btnAdd->m_CtrlRedDot->SetSelectedIndex(helper_->ShowAddRedDot());
}

void UI_FodderBar::SetNum(int32_t num, bool playEffect) {
    if (!helper_) return;
    // num_ takes the new amount before the effect starts, and the old one becomes the starting
    // point. The maximum isn't redrawn on this path.
    if (playEffect) return PlayNumChangeEffect(std::exchange(num_, num));
    RefreshNumText(num);
    const std::optional<int32_t> max = helper_->MaxNum();
    m_ctrlExtraText->SetSelectedPage(max ? "Show" : "Hide");
    if (max) client::UiToolkitExtension::RefreshValue(m_txtNum, "max", *max);
}

void UI_FodderBar::AddNum(int32_t addition, bool playEffect) {
    SetNum(static_cast<int32_t>(std::clamp<int64_t>(int64_t{num_} + addition, INT32_MIN, INT32_MAX)), playEffect);
}

// A count-up that already ends at this amount goes on.
void UI_FodderBar::RefreshNumText(int32_t num) {
    // During a count-up to 150, a refresh with 150 lets it finish, while one with 140 stops it and
    // shows 140 at once.
    if (countUp_ && num == num_) return;
    StopCountUp();
    num_ = num;
    ShowAmount(num);
}

void UI_FodderBar::ShowAmount(int32_t num) {
    shownNum_ = num;
    const std::string text = helper_->ToAbbr() ? client::UiFormatExtension::ToAbbr(num) : std::to_string(num);
    client::UiToolkitExtension::RefreshValue(m_txtNum, "now", text);
}

void UI_FodderBar::PlayNumChangeEffect(int32_t from) {
    // A new gain during a count-up starts from the figure on screen. If 100 to 150 has reached 120
    // and the target becomes 170, it runs from 120 to 170 without a jump.
    if (countUp_) from = shownNum_;
    StopCountUp();
    const auto step = [this](double value) { ShowAmount(static_cast<int32_t>(value)); };
    countUp_ = &Tween::Value<double>(from, num_, 1, step).SetUnscaled().BindTo(this).OnDone([this] {
        // Steps cut off fractions, so the exact target is written at the end.
        ShowAmount(num_);
        StopCountUp();
    });
    m_shock->PlayLoop();
}

void UI_FodderBar::StopCountUp() {
    // countUp_ is emptied before Kill, so a nested call finds nothing to stop. The local reference
    // keeps the tween alive meanwhile, also when its own OnDone leads here.
    const Ref<Tween> running = std::exchange(countUp_, nullptr);
    if (!running) return;
    running->Kill();
    m_shock->Stop();
}

// The count never passes what the player owns, which it would if the bar already showed a part of the gain.
void UI_FodderBar::OnFlyEffectOver(client::StuffData* stuff) {
    if (!stuff || !helper_ || !stuff->IsSimilar(helper_->Stuff())) return;
    const int32_t owned = helper_->Num();
    // Showing 100 with 130 owned, a landing gain of 50 counts to 130, not 150. With 180 owned it
    // counts to 150 and leaves the rest for later gains.
    if (owned != num_) SetNum(static_cast<int32_t>(std::min<int64_t>(owned, int64_t{num_} + stuff->Num)), true);
}

bool UI_FodderBar::IsTokenFlying(config::GoodsType type, int32_t id) {
    return client::FlyEffect::Instance().IsFlying(type, id) ||
           client::FlyTokenDataManager::Instance().Merge(type, id).Number > 0;
}

void UI_FodderBar::OnBarClicked() {
    client::GeneralStuffShow::GeneralClickCallBack(&helper_->Stuff());
}

void UI_FodderBar::OnTipSwitched(bool isOn) {
    m_showTips->Stop();
    if (!isOn) {
        // The tip stays visible and keeps ticking until the closing animation has finished.
        m_showTips->PlayReverse(Bind(this, [this] {
            tipTick_.Cancel();
            m_tips->SetVisible(false);
        }));
        return;
    }
    m_tips->SetVisible(true);
    m_tips->RefreshView();
    m_tips->ResetPosition();
    // A tip reopened while it was closing still has its tick, so a second one isn't started.
    if (!tipTick_) tipTick_ = framework::TimeEventController::Every(1, Bind<&UI_FodderTips::RefreshView>(m_tips.Get()));
    m_showTips->Play(Bind<&UI_FodderTips::ResetPosition>(m_tips.Get()));
}

} // namespace platform::ui::General
