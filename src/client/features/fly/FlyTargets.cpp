/*
 * Works out where a flying icon starts and ends. Hero experience, Silver and Dice keep the
 * positions they were given, the currencies of FliesToBar head for a resource bar, and anything
 * else gets no flight. The bar of the top view is preferred to the hall's.
 */
#include "client/features/fly/FlyTargets.h"

#include "base/Logger.h"
#include "client/features/hall/views/HallView.h"
#include "client/features/topbar/views/TopBar.h"
#include "client/ui/common/FGUIBase.h"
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

UI_FodderBar* BarOfTopView(Token token) {
    const auto* view = dynamic_cast<const FGUIBase*>(UIManager::Instance().PeekUI().Get());
    if (!view || !view->TopBar()) return nullptr;
    UI_FodderBar* bar = view->TopBar()->GetFodder(GoodsType::Token, static_cast<int32_t>(token));
    if (bar) GAME_LOG_T("顶部栏", "当前页面名称为:{0},有对应的TopBar", view->ComponentName());
    return bar;
}

Vector2 BarPosition(Token token) {
    // The hall is asked first although the top view's bar wins, because BarOfHall may also set up
    // the hall's top bar. Asking later would skip that whenever the top view has a bar.
    const UI_FodderBar* ofHall = BarOfHall(token);
    if (const UI_FodderBar* bar = BarOfTopView(token)) return bar->GetMiddlePos();
    if (ofHall) return ofHall->GetMiddlePos();
    const Ref<UI_TopBar> topBar = HallTopBar();
    // With no bar found, the top bar's own position serves; without one, or for VorlaCoin, the
    // target is the zero vector.
    return topBar && token != Token::VorlaCoin ? topBar->LocalToRoot() : Vector2();
}

} // namespace

bool FlyTargets::FliesToBar(Token token) {
    return token == Token::Gem || token == Token::Gold || token == Token::CompeteCoin || token == Token::BossRushCoin ||
           token == Token::Energy || token == Token::VorlaCoin;
}

std::optional<FlyTarget> FlyTargets::Find(const FlyEffectShowData& data) {
    // Means something only when isToken holds, so each use below is guarded by it.
    const auto token = static_cast<Token>(data.ID);
    const bool isToken = data.Type == GoodsType::Token;
    if (data.Type == GoodsType::HeroExp || (isToken && (token == Token::Silver || token == Token::Dice)))
        return FlyTarget{data.StartPos, data.EndPos};
    if (!isToken || !FliesToBar(token)) return std::nullopt;
    // A zero start counts as not given and becomes the middle of the screen: 960, 540 on a root of
    // 1920 by 1080.
    const Vector2 start = data.StartPos == Vector2() ? ui::Root::Inst().Size() / 2 : data.StartPos;
    return FlyTarget{start, BarPosition(token), true};
}

} // namespace client
