#include "client/features/items/fly/FlyTargets.h"

#include "base/Logger.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/fly/FlyEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Root.h"

namespace client {

namespace {

using config::GoodsType;
using config::Token;
using ui::General::UI_FodderBar;
using ui::General::UI_TopBar;

Ref<UI_TopBar> HallTopBar() {
    const HallView* hall = HallView::Current();
    return hall ? hall->GetTopBar().Get() : nullptr;
}

UI_FodderBar* BarOfHall(Token token) {
    const HallView* hall = HallView::Current();
    if (!hall) return nullptr;
    UI_FodderBar* bar = hall->GetFodderBar(GoodsType::Token, static_cast<int32_t>(token));
    if (const Ref<UI_TopBar> topBar = HallTopBar(); topBar && !bar && token == Token::VorlaCoin)
        topBar->InitBar({Token::Energy, Token::Gem, Token::Gold}, true);
    return bar;
}

UI_FodderBar* BarOfTopView(GoodsType type, int32_t id) {
    const auto* view = dynamic_cast<const FGUIBase*>(UIManager::Instance().PeekUI().Get());
    if (!view || !view->TopBar()) return nullptr;
    UI_FodderBar* bar = view->TopBar()->GetFodder(type, id);
    if (bar) GAME_LOG_T("顶部栏", "当前页面名称为:{0},有对应的TopBar", view->ComponentName());
    return bar;
}

bool IsPremiumCoin(GoodsType type, int32_t id) {
    return type == GoodsType::Token && static_cast<Token>(id) == Token::VorlaCoin;
}

Vector2 BarPosition(GoodsType type, int32_t id) {
    const UI_FodderBar* ofHall = type == GoodsType::Token ? BarOfHall(static_cast<Token>(id)) : nullptr;
    if (const UI_FodderBar* bar = BarOfTopView(type, id)) return bar->GetMiddlePos();
    const Ref<UI_TopBar> topBar = HallTopBar();
    if (topBar && !ofHall) ofHall = topBar->m_TopBarCom->GetFodder(type, id);
    if (ofHall) return ofHall->GetMiddlePos();
    return topBar && !IsPremiumCoin(type, id) ? topBar->LocalToRoot() : Vector2();
}

void TellBarOfLanding(GoodsType type, int32_t id, int32_t num) {
    if (IsPremiumCoin(type, id)) EventDispatcher::TriggerEvent(EventDef::TryShowVorlaCoinTopBar);
    const Ref<StuffData> landed = StuffFactory::Generate(type, id, num);
    EventDispatcher::TriggerEvent(ViewEventDef::FlyEffect, landed.Get());
}

void ShakeHallGemBar() {
    if (UI_FodderBar* gems = BarOfHall(Token::Gem)) gems->m_shock->PlayLoop();
}

} // namespace

bool FlyTargets::FliesToBar(Token token) {
    return token == Token::Gem || token == Token::Gold || token == Token::CompeteCoin || token == Token::BossRushCoin ||
           token == Token::Energy || token == Token::VorlaCoin;
}

std::optional<FlyHelper> FlyTargets::HelperOf(const FlyEffectShowData& data) {
    if (data.Type == GoodsType::HeroExp) return FlyHelper::HeroExpFlyHelper;
    if (data.Type != GoodsType::Token) return std::nullopt;
    switch (const auto token = static_cast<Token>(data.ID)) {
    case Token::Silver: return FlyHelper::SilverFlyHelper;
    case Token::Dice: return FlyHelper::DiceFlyHelper;
    case Token::Energy: return FlyHelper::EnergyFlyHelper;
    case Token::VorlaCoin: return FlyHelper::VorlaCoinFlyHelper;
    default: return FliesToBar(token) ? std::optional(FlyHelper::GeneralTokenFlyHelper) : std::nullopt;
    }
}

FlyTarget FlyTargets::Find(FlyHelper helper, const FlyEffectShowData& data) {
    using enum FlyHelper;
    const Vector2 start = data.StartPos == Vector2() ? ui::Root::Inst().Size() / 2 : data.StartPos;
    switch (helper) {
    case GeneralTokenFlyHelper:
    case EnergyFlyHelper:
    case VorlaCoinFlyHelper:
    case GeneralFodderFlyHelper:
        return {start, BarPosition(data.Type, data.ID), true,
                [type = data.Type, id = data.ID, num = data.Num] { TellBarOfLanding(type, id, num); }};
    case BossRushCoinFlyHelper:
    case CompeteCoinFlyHelper: return {start, data.EndPos, true};
    case BossRushEffectHelper: return {start, data.EndPos, true, ShakeHallGemBar};
    default: return {data.StartPos, data.EndPos};
    }
}

} // namespace client
