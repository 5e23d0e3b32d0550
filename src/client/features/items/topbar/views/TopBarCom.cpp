/*
 * Matches the bars in the list to the entries in stuffDatas_ and redraws them in batches. The
 * InitAs methods end in InitAsStuff, which stores the entries and subscribes to the events;
 * RefreshView then adds, removes and orders the bars and draws them. An event draws nothing
 * itself: it marks one entry in changed_ or everything in areAllChanged_ and requests redraw_,
 * which later runs RedrawChanged. FitBars scales the row whenever its bars, its size or the bar
 * beside it change.
 */
#include "client/features/items/topbar/views/TopBarCom.h"

#include "base/Logger.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "framework/event/EventDispatcher.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <array>

namespace platform::ui::General {

COMPONENT(UI_TopBarCom)

namespace {

using client::StuffData;
using config::GoodsType;
using config::Token;

// Type and ID decide, not the amount, so an item from an event matches the entry made for the same
// item. The list must hold no null; InitAsStuff sees to that for stuffDatas_.
Maybe<StuffData> FindSimilar(const StuffData::Stuffs& stuffs, const StuffData& wanted) {
    for (const Ref<StuffData>& stuff : stuffs)
        if (stuff->Type == wanted.Type && stuff->ID == wanted.ID) return stuff.Get();
    return nullptr;
}

// Energy is not among these tokens, so energy in flight doesn't hold back a full redraw.
bool IsMoneyFlying() {
    return std::ranges::any_of(std::array{Token::Gold, Token::Gem, Token::VorlaCoin}, [](Token token) {
        return client::FlyEffect::Instance().IsFlying(GoodsType::Token, static_cast<int32_t>(token));
    });
}

} // namespace

// The bars always fit. Beside them, a tap reaches the background that closes a pop-up.
void UI_TopBarCom::OnConstruct() {
    UI_TopBarComBase::OnConstruct();
    m_topBarListe->ScrollPane()->SetTouchEffect(false);
}

void UI_TopBarCom::InitAsStuff(Stuffs stuffs) {
    // Nulls are dropped and the first of equal items wins: Gem, Gold, Gem becomes Gem, Gold. Bars
    // of earlier entries stay in the list until the next RefreshView.
    stuffDatas_.clear();
    for (Ref<StuffData>& stuff : stuffs)
        if (stuff && !FindSimilar(stuffDatas_, *stuff)) stuffDatas_.push_back(std::move(stuff));
    RegEvent();
}

void UI_TopBarCom::InitAsFodder(const std::vector<int32_t>& fodderIDs) {
    Stuffs stuffs;
    for (const int32_t id : fodderIDs) stuffs.push_back(client::StuffFactory::Generate(GoodsType::Fodder, id, 0));
    InitAsStuff(std::move(stuffs));
}

void UI_TopBarCom::InitAsToken(const std::vector<Token>& tokens) {
    Stuffs stuffs;
    for (const Token token : tokens) stuffs.push_back(client::StuffFactory::GenerateToken(token, 0));
    InitAsStuff(std::move(stuffs));
}

void UI_TopBarCom::InitWithCommodity(const client::Commodity& commodity) {
    InitAsStuff(client::CommodityHelper::GetTopBarShowStuffs(commodity));
}

void UI_TopBarCom::RegEvent() {
    using namespace framework;
    // InitAsStuff comes here with each new set of entries, but the events must be registered once.
    // UnInit clears the flag, so a later InitAsStuff registers again.
    if (std::exchange(hasRegEvent_, true)) return;
    events_.Add(EventDispatcher::Listen(EventDef::RefreshTopBar, Bind<&UI_TopBarCom::TryRefreshTopBar>(this)));
    events_.Add(EventDispatcher::Listen(EventDef::CostStuff, Bind<&UI_TopBarCom::RefreshBar>(this)));
    events_.Add(EventDispatcher::Listen(EventDef::OnFodderChanged, Bind<&UI_TopBarCom::RefreshBar>(this)));
    events_.Add(EventDispatcher::Listen(EventDef::OnTokenChanged, Bind<&UI_TopBarCom::TryRefreshTopBar>(this)));
}

void UI_TopBarCom::UnInit() {
    // The pending redraw is cancelled along with the events, or it would still run after this. The
    // entries themselves stay in stuffDatas_.
    hasRegEvent_ = areAllChanged_ = false;
    events_.End();
    redraw_.Cancel();
    changed_.clear();
    for (const auto& bar : Bars()) bar->UnInit();
}

void UI_TopBarCom::Dispose() {
    UnInit();
    Component::Dispose();
}

// The bars that show an item.
std::vector<Ref<UI_FodderBar>> UI_TopBarCom::Bars() const {
    // The result is a copy that holds references, so a caller may take bars out of the list while
    // it loops. Without a list there are no bars, which lets UnInit and the lookups work then too.
    std::vector<Ref<UI_FodderBar>> bars;
    if (!m_topBarListe) return bars;
    for (const Ref<Element>& child : m_topBarListe->Children())
        if (UI_FodderBar* bar = child->As<UI_FodderBar>(); bar && bar->Stuff()) bars.emplace_back(bar);
    return bars;
}

// The type is ignored. If a token and a fodder share an ID, the first in the row is returned; the
// overload with a type tells them apart.
Maybe<UI_FodderBar> UI_TopBarCom::GetFodder(int32_t id) const {
    for (const auto& bar : Bars())
        if (bar->Stuff()->ID == id) return bar.Get();
    return nullptr;
}

Maybe<UI_FodderBar> UI_TopBarCom::GetFodder(GoodsType type, int32_t id) const {
    for (const auto& bar : Bars())
        if (bar->Stuff()->Type == type && bar->Stuff()->ID == id) return bar.Get();
    return nullptr;
}

void UI_TopBarCom::RefreshView() {
    AddBar2List();
    RefreshAllBar();
}

void UI_TopBarCom::RefreshView(Stuffs stuffs) {
    // The visibility depends on what InitAsStuff keeps, so a list of nothing but nulls hides the
    // row as an empty one does.
    InitAsStuff(std::move(stuffs));
    SetVisible(!stuffDatas_.empty()); // leaves no empty row in the page's header
    RefreshView();
}

void UI_TopBarCom::RefreshView(GoodsType type) {
    for (const auto& bar : Bars())
        if (bar->Stuff()->Type == type) bar->RefreshView();
}

void UI_TopBarCom::RefreshAllBar() {
    // Drawing every bar covers whatever was marked before. A redraw that is still requested then
    // finds nothing left to do.
    areAllChanged_ = false;
    changed_.clear();
    for (const auto& bar : Bars()) bar->RefreshView();
}

void UI_TopBarCom::AddBar2List() {
    if (stuffDatas_.empty()) return;
    for (const auto& bar : Bars()) {
        // A bar stays if it is bound and its item is still wanted. The others go back to the pool
        // before the loop below looks for bars to keep.
        if (bar->IsBound() && FindSimilar(stuffDatas_, *bar->Stuff())) continue;
        bar->Reset();
        m_topBarListe->RemoveChildToPool(bar);
    }
    int index = 0;
    for (const Ref<StuffData>& entry : stuffDatas_) {
        Maybe<UI_FodderBar> bar = GetFodder(entry->Type, entry->ID);
        if (!bar) {
            const Ref<client::GeneralBarHelper> helper = client::GeneralBarHelper::Create(*entry);
            // The index doesn't advance for an entry without a helper, so no gap arises: if B has
            // none, the entries A, B, C put A at 0 and C at 1.
            if (!helper) continue;
            bar = m_topBarListe->AddItemFromPool(UI_FodderBar::URL)->As<UI_FodderBar>();
            bar->Init(helper);
        }
        if (m_topBarListe->GetChildIndex(bar) != index) m_topBarListe->AddChildAt(bar.Get(), index);
        index++;
    }
    FitBars();
}

void UI_TopBarCom::SetLastBar(UI_FodderBar* bar) {
    if (lastBar_.Get() == bar) return;
    lastBar_ = bar;
    FitBars();
}

// More bars than fit are drawn smaller.
void UI_TopBarCom::FitBars() {
    // Without a child there is no bar to measure, and a width of 0 would make the scale 0, by
    // which the width is divided below.
    if (!m_topBarListe || m_topBarListe->NumChildren() == 0 || Width() <= 0) return;
    const float gap = m_topBarListe->ColumnGap();
    const float step = m_topBarListe->GetChildAt(0)->Width() + gap;
    UI_FodderBar* last = lastBar_.Get();
    // The first bar's width stands for all. Three bars of 180 with gaps of 20 and a last bar need
    // 4 * 200 - 20 = 780; in a row 585 wide the scale is 0.75.
    const float needed = static_cast<float>(m_topBarListe->NumChildren() + (last != nullptr)) * step - gap;
    const float scale = std::min(1.0f, Width() / needed);
    // This is the list's width before scaling, hence the division. In the example it is 585 / 0.75
    // - 200 = 580, just enough for three bars and two gaps.
    const float width = Width() / scale - (last ? step : 0);
    const float top = Height() * (1 - scale) / 2;
    m_topBarListe->SetWidth(width);
    m_topBarListe->SetScale(scale, scale);
    m_topBarListe->SetY(top);
    if (!last) return;
    last->SetScale(scale, scale);
    // The last bar is no child of the list, so this component's position is added. In the example
    // it starts at (580 + 20) * 0.75 = 450 and, 135 wide, ends at 585.
    last->SetPosition(Position() + Vector2{(width + gap) * scale, top});
}

void UI_TopBarCom::OnSizeSet(Vector2 before) {
    Component::OnSizeSet(before);
    FitBars();
}

void UI_TopBarCom::RefreshToken() {
    RedrawChanged(); // a redraw at the end of the frame would show the pending gains too
    for (const Token token : {Token::Gold, Token::Gem, Token::VorlaCoin, Token::Energy}) {
        const auto id = static_cast<int32_t>(token);
        UI_FodderBar* bar = GetFodder(GoodsType::Token, id);
        if (!bar) continue;
        const int32_t pending = client::FlyTokenDataManager::Instance().Merge(GoodsType::Token, id).Number;
        // A balance of 500 with 120 pending shows 380, and a balance below the pending gains shows
        // 0. With nothing pending but icons still in flight, the number is left to the landings.
        if (pending > 0 || !UI_FodderBar::IsTokenFlying(GoodsType::Token, id))
            bar->SetNum(std::max(0, client::TokenController::Instance().GetToken(token) - std::max(0, pending)));
    }
}

void UI_TopBarCom::TryRefreshTopBar() {
    // The flag stays set until RefreshAllBar clears it, so a burst of events writes one log line.
    if (!areAllChanged_)
        GAME_LOG_T("飞行特效",
                   IsMoneyFlying() ? "当前有正在飞的代币特效,不刷新" : "当前没有正在飞的代币特效,直接刷新UI");
    areAllChanged_ = true;
    redraw_.Request();
}

void UI_TopBarCom::RefreshBar(StuffData* stuff) {
    // A null item or one without an entry here is ignored. The row's own entry is marked, not the
    // event's object, and a second mark for it adds nothing.
    StuffData* entry = stuff ? FindSimilar(stuffDatas_, *stuff).Get() : nullptr;
    if (!entry || FindSimilar(changed_, *entry)) return;
    changed_.emplace_back(entry);
    redraw_.Request();
}

// A refresh that a flight holds back is made up for afterwards, since the flight only updates its own bar.
void UI_TopBarCom::RedrawChanged() {
    if (areAllChanged_ && !IsMoneyFlying()) return RefreshView();
    // The list is emptied before the bars are drawn, so an entry marked during the drawing is kept
    // for the next redraw.
    for (const Ref<StuffData>& entry : std::exchange(changed_, {}))
        if (UI_FodderBar* bar = GetFodder(entry->Type, entry->ID)) bar->RefreshView();
    // The flag is still set here only while money flies. Asking again repeats the check until the
    // flight is over and the full refresh can run.
    if (areAllChanged_) redraw_.Request();
}

} // namespace platform::ui::General
