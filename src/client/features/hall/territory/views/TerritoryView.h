// The way to four features of the hall: canteen, handbook, achievements and rankings.
#pragma once

#include "base/Subscription.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "ui/Territory.h"

namespace client {

class TerritoryView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;

    Maybe<ui::Territory::UI_TerritoryMain> main_;
};

} // namespace client

namespace platform::ui::Territory {

// The four slots look alike, but each is an item of its own.
template <class Base>
class TerritorySlot : public Base {
public:
    // Unlocked slots glow.
    void SetUnlocked(bool isUnlocked, std::string_view effect) {
        this->m_CtrlUnlock->SetSelectedIndex(isUnlocked);
        if (isUnlocked)
            effect_.Loop(this->m_fx, effect);
        else
            effect_.Clear();
    }
    void UnloadModel() { effect_.Clear(); }

private:
    client::HostedEffect effect_;
};

class UI_AchievementSlot : public TerritorySlot<UI_AchievementSlotBase> {};
class UI_CanteenSlot : public TerritorySlot<UI_CanteenSlotBase> {};
class UI_HandbookSlot : public TerritorySlot<UI_HandbookSlotBase> {};
class UI_RankSlot : public TerritorySlot<UI_RankSlotBase> {};

class UI_TerritoryMain : public UI_TerritoryMainBase {
public:
    void Init();
    void OnShow();
    void UnInit();

private:
    void RefreshAchievement();

    std::vector<base::Subscription> dots_;
};

} // namespace platform::ui::Territory
