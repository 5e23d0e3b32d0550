/*
 * Draws one flying icon with a component borrowed from a pool. A constructor gets the component
 * through Build and fills its loader; after that the launcher calls SetStartPos, PlayShow and
 * FlyToEnd in this order, and landing ends in Clear. A null handle_ means that there was no
 * component or that it has been given back, and the movement methods test it before they touch
 * com_. The tweens are bound to the item, so they can be stopped together.
 */
#include "client/features/items/fly/FlyEffectItem.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/FlyEffectDefine.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/PoolType.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Package.h"
#include "ui/General.h"

namespace client {

using ui::General::UI_FlyEffectCom;

FlyEffectItem::FlyEffectItem(StuffData& stuff, const config::FlyEffectDefine& define, ui::Component* parent,
                             int32_t scaleType)
    : define_(define), endScale_(define.ScaleValue) {
    Build(parent, scaleType);
    if (!handle_) return;
    com_->m_loader->SetUrl(GeneralStuffShow::GetRewardComponentURL());
    ui::Component* content = com_->m_loader->Component();
    if (!content) return;
    GeneralStuffShow::RefreshAsReward(content, &stuff, {.clickable = false});
    constexpr int NeitherCountNorStars = 2;
    if (ui::Controller* showNum = content->GetController("CtrlShowNum"))
        showNum->SetSelectedIndex(NeitherCountNorStars);
}

FlyEffectItem::FlyEffectItem(config::GoodsType type, int32_t id, const config::FlyEffectDefine& define,
                             ui::Component* parent, int32_t scaleType)
    : define_(define), endScale_(0.5f) {
    Build(parent, scaleType);
    if (!handle_) return;
    const std::string_view name = define.Icon;
    // The row's icon comes first, then the small icon of an item generated for this type and ID.
    // If neither exists, the loader gets an empty URL.
    std::string icon = name.empty() ? "" : UiFormatExtension::IconUrl(name);
    if (icon.empty())
        if (const Ref<StuffData> stuff = StuffFactory::Generate(type, id, 1)) icon = stuff->Icon(IconType::MiniIcon);
    com_->m_loader->SetUrl(icon);
}

FlyEffectItem::~FlyEffectItem() {
    Clear();
}

void FlyEffectItem::Build(ui::Component* parent, int32_t scaleType) {
    if (!parent) return;
    handle_ = PoolManager::Instance().Get(PoolType::FGUI_FLY_EFFECT, "UI_FlyEffectCom", []() -> Ref<Object> {
        return Cast<UI_FlyEffectCom>(ui::Package::Create("General", "FlyEffectCom"));
    });
    if (!handle_) return;
    com_ = handle_->As<UI_FlyEffectCom>();
    com_->m_ctrlScaleType->TrySetSelectedIndex(scaleType);
    // A pooled component can still have the shrunken scale and full alpha of its last flight.
    // Alpha 0 hides the icon until PlayShow fades it in.
    com_->m_loader->SetScale(1, 1);
    com_->SetAlpha(0);
    parent->AddChild(com_.Get());
}

void FlyEffectItem::SetStartPos(Vector2 position) {
    // Callers pass root coordinates, but the component is placed within its parent, so it needs
    // one to convert them.
    if (handle_ && com_->Parent()) com_->SetPosition(com_->Parent()->RootToLocal(position));
}

void FlyEffectItem::PlayShow(Vector2 offset, float showTime) {
    if (!handle_) return;
    if (const std::string_view sound = define_.AudioName; !sound.empty()) AudioManager::Instance().PlaySound(sound);
    // The drift is relative to the current position, so SetStartPos has to come first: from (100,
    // 200), an offset of (10, -5) leads to (110, 195).
    MoveTo(com_->Position() + offset, showTime, {});
    Tween::Run(showTime, [this](float share) { com_->SetAlpha(share); }).SetUnscaled().BindTo(this);
}

void FlyEffectItem::FlyToEnd(Vector2 end, float moveTime, Action onReach) {
    const Action arrive = [this, onReach] {
        // The callback may release the last other reference to this item, and Clear still has to
        // run on it afterwards.
        const Ref<FlyEffectItem> keep(this);
        if (onReach) onReach();
        Clear();
    };
    // Without a component or a parent there is nothing to move, but the callback must still run,
    // because the flight's show may end in it.
    if (!handle_ || !com_->Parent()) return arrive();
    Tween::KillAllOf(this, true); // it may still be popping out
    // Only a loader that holds a component, such as a reward cell, shrinks on the way. A plain
    // picture keeps its scale of 1.
    if (ui::Loader* loader = com_->m_loader; loader->Component())
        Tween::Value(1.0f, endScale_, moveTime, [loader](float scale) { loader->SetScale(scale, scale); })
            .SetUnscaled()
            .BindTo(this);
    MoveTo(com_->Parent()->RootToLocal(end), moveTime, arrive);
}

void FlyEffectItem::MoveTo(Vector2 local, float seconds, Action onDone) {
    Tween::Value(com_->Position(), local, seconds, [this](Vector2 position) { com_->SetPosition(position); })
        .SetUnscaled()
        .BindTo(this)
        .OnDone(std::move(onDone));
}

void FlyEffectItem::Clear() {
    // Emptying the handle first makes a second call harmless: after a landing the destructor calls
    // Clear again, and the component must go back only once.
    const Ref<Recyclable> handle = std::exchange(handle_, nullptr);
    if (!handle) return;
    // Tweens have to stop before the component is returned, or they would go on moving it after
    // another icon has borrowed it.
    Tween::KillAllOf(this);
    // The pool may already be gone when the last icons are destroyed.
    if (PoolManager::HasInstance()) PoolManager::Instance().Return(handle.Get());
}

} // namespace client
