// A shop screen: the labels of one type of shops, and the store hall of the selected label. The hall's shop page, the
// shop window and the canteen each put one into their own frame.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/shop/store/views/StoreHall.h"
#include "client/services/FrameBatch.h"
#include "ui/ShopView.h"

namespace framework {
struct ViewCmd;
}

namespace platform::ui::ShopView {

// A tab for the shops of one type that have the same label.
template <class Base>
class CatalogueLabel : public Base {
public:
    void Init(config::ShopType shopType, int32_t label);
    void SetChosen(bool isChosen);
    void SetRedPoint(bool isOn) { this->m_CtrlRedPoint->SetSelectedIndex(isOn); }
    int32_t Label() const { return label_; }

private:
    int32_t label_ = 0;
};

class UI_CatalogueLabel : public CatalogueLabel<UI_CatalogueLabelBase> {};
class UI_CatalogueLabel2 : public CatalogueLabel<UI_CatalogueLabel2Base> {};

} // namespace platform::ui::ShopView

namespace client {

class StoreScreen {
public:
    static constexpr int32_t None = -1;

    struct Frame {
        ui::List* labels;
        ui::Controller* hideLabels; // page 1: there is only one
        ui::Loader* hall;
    };
    // `onChanged` runs whenever the store hall was filled.
    StoreScreen(const Frame& frame, config::ShopType type, Action onChanged = {});

    // The first label and the top of its hall, unless others are named.
    void Show(int32_t label = None, int32_t shopID = None);
    void Hide();
    bool IsShown() const { return isShown_; }
    // Refreshes once at the end of the frame, however often it is called.
    void RequestRefresh() { refresh_.Request(); }
    void OnCmd(const framework::ViewCmd& cmd);
    // Whether the command says that the goods or their prices have changed.
    static bool IsRefresh(const framework::ViewCmd& cmd);

    // Remembers the way back if the type changes.
    void JumpInto(config::ShopType type, int32_t label, int32_t shopID);
    // Returns false without a way back.
    bool GoBack();

    config::ShopType Type() const { return type_; }
    Maybe<StoreHallDecorator> StoreHall() const { return storeHall_.Get(); }

private:
    using Label = ui::ShopView::UI_CatalogueLabel;
    struct Place {
        config::ShopType type;
        int32_t label;
        int32_t shopID;
    };

    void Refresh();
    void RefreshLabels();
    void RefreshStore();
    void Select(int32_t label);
    void ScrollTo(int32_t shopID);

    const Frame frame_;
    const Action onChanged_;
    config::ShopType type_;
    int32_t label_ = None;
    int32_t jumpShopID_ = None; // the argument of the last Show
    Ref<StoreHallDecorator> storeHall_;
    std::optional<Place> backToPreStore_;
    FrameBatch refresh_{[this] { Refresh(); }};
    bool isShown_ = false;
    OwnerScope listeners_;
};

} // namespace client
