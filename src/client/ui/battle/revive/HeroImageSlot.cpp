/*
 * Draws one hero in a carousel slot: an icon, darkened for the dead, and a state page chosen by
 * status, with an HP bar for substitutes and a level for heroes who have not appeared. Without a
 * hero it switches to the empty page and touches nothing else.
 */
#include "client/ui/battle/revive/HeroImageSlot.h"

#include "base/Logger.h"
#include "battle/rundata/HeroProto.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_HeroImageSlot)

namespace {

// The order must match the pages of m_CtrlState, since the values are passed on as page indices.
enum SlotPage { NotAppearedPage, SubstitutePage, DeadPage, EmptyPage };
constexpr double HPBAR_MAX = 100;

} // namespace

void UI_HeroImageSlot::Refresh(const battle::HeroProto* hero) {
    if (!hero) return m_CtrlState->SetSelectedIndex(EmptyPage);
    const auto data = client::HeroController::Instance().GetHeroData(hero->HeroID);
    m_Loader->SetUrl(data ? data->Icon(client::IconType::MiniIcon) : std::string());
    const uint8_t shade = hero->Status == battle::HeroStatus::Dead ? 128 : 255;
    // Set for the living too, because a reused slot would otherwise keep the dark shade of a dead
    // hero.
    m_Loader->SetColor({shade, shade, shade, 255});

    switch (hero->Status) {
    case battle::HeroStatus::Dead:
        GAME_LOG_T("RelayUI", "当前格子为死亡UI");
        m_CtrlState->SetSelectedIndex(DeadPage);
        break;
    case battle::HeroStatus::Substitution: {
        GAME_LOG_T("RelayUI", "当前格子为替补UI");
        m_CtrlState->SetSelectedIndex(SubstitutePage);
        const auto maxHP = static_cast<double>(hero->BattleData.MaxHP);
        // 450 of 1800 HP gives 25; a maximum of 0 gives an empty bar instead of a division by
        // zero.
        m_BarHP->SetValue(maxHP > 0 ? static_cast<double>(hero->BattleData.CurHP) / maxHP * HPBAR_MAX : 0);
        break;
    }
    case battle::HeroStatus::NotAppeared:
        GAME_LOG_T("RelayUI", "当前格子为未出场UI");
        m_CtrlState->SetSelectedIndex(NotAppearedPage);
        client::UiToolkitExtension::RefreshValue(m_TxtATK, "lv", hero->Level);
        break;
    // The page stays as it was; the relay pop-up filters out heroes with this status before it
    // fills the carousel.
    case battle::HeroStatus::Battle: break;
    }
}

} // namespace platform::ui::BattleInside
