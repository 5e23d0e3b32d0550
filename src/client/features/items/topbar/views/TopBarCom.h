// The row of resource bars at the top of a window. It follows the player's holdings by itself and redraws each bar at
// most once a frame. While gold, gems or premium coins fly in, it leaves the counting to the landing icons.
//
//   TopBar()->InitAsToken({Token::Gem, Token::Gold});        in a view with a child of this item
//   TopBar()->RefreshView();
#pragma once

#include "client/features/items/topbar/views/FodderBar.h"
#include "client/services/FrameBatch.h"

#include <vector>

namespace client {
class Commodity;
}

namespace platform::ui::General {

class UI_TopBarCom : public UI_TopBarComBase {
public:
    using Stuffs = client::StuffData::Stuffs;

    // These set the entries without drawing; call RefreshView afterwards. A repeated item gets one bar.
    void InitAsStuff(Stuffs stuffs);
    void InitAsFodder(const std::vector<int32_t>& fodderIDs);
    void InitAsToken(const std::vector<config::Token>& tokens);
    void InitWithCommodity(const client::Commodity& commodity);
    void UnInit();
    void Dispose() override;

    // Without entries the bars stay as they are.
    void RefreshView();
    void RefreshView(Stuffs stuffs);
    void RefreshView(config::GoodsType type);
    void RefreshAllBar();
    // Makes room at the end of the row for a bar beside this component. Null: for none.
    void SetLastBar(UI_FodderBar* bar);
    // Shows gold, gems, premium coins and energy without the gains that have yet to fly in.
    void RefreshToken();

    Maybe<UI_FodderBar> GetFodder(int32_t id) const;
    Maybe<UI_FodderBar> GetFodder(config::GoodsType type, int32_t id) const;
    bool Contains(int32_t id) const { return GetFodder(id) != nullptr; }

protected:
    void OnConstruct() override;
    void OnSizeSet(Vector2 before) override;

private:
    std::vector<Ref<UI_FodderBar>> Bars() const;
    void RegEvent();
    void AddBar2List();
    void FitBars();
    void TryRefreshTopBar();
    void RefreshBar(client::StuffData* stuff);
    void RedrawChanged();

    Stuffs stuffDatas_;
    Stuffs changed_; // entries whose bars are out of date
    WeakRef<UI_FodderBar> lastBar_;
    bool areAllChanged_ = false;
    bool hasRegEvent_ = false;
    client::FrameBatch redraw_{[this] { RedrawChanged(); }};
    base::OwnerScope events_;
};

} // namespace platform::ui::General
