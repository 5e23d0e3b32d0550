// The pieces that a hero could put into one slot. It leaves the hero page's slots in sight, so that the player can go
// from one to the next. EquipmentTab and the piece's card drive it through commands.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/ListMarker.h"
#include "framework/event/Event.h"

namespace platform::ui::General {
class UI_EquipmentPopupItem;
}
namespace platform::ui::Hero {
class UI_EquipmentBag;
}

namespace client {

class EquipmentBagView final : public FGUIBase {
public:
    // Raised when it closes.
    static constexpr Event<> Closed{"UICMD.OnCloseEquipmentBagView"};

    static void Show(int32_t heroID, config::EquipType type);
    // Null unless it is open.
    static Maybe<EquipmentBagView> Showing();

    bool EquipmentPopupShowing() const;
    bool EquipmentCompareShowing() const;
    // The pieces on the two cards, as the player owns them now; null once they are gone.
    Maybe<EquipData> EquipmentPopupCurEquip() const;
    Maybe<EquipData> EquipmentPopupCompareEquip() const;
    bool ContainsEquip(int64_t uid) const;

    bool OnEscapeButtonDown() override;

private:
    using Card = ui::General::UI_EquipmentPopupItem;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void RefreshBag();
    void DrawCell(ui::General::UI_CultivateCom& cell, EquipData* piece);
    void OnClickEquipmentCallback(ui::General::UI_CultivateCom& cell, EquipData* piece);
    void ApplySift();
    void OpenSift(bool isSuit);

    void ShowEquipmentPopup(EquipData* piece);
    void RefreshEquipmentPopupView(EquipData* piece, bool isDetached);
    void ShowOnCards(const EquipData* current, const EquipData* compared);
    void RefreshCards();
    void RefreshStrengthenRedPoint();
    void CloseEquipmentPopup();
    void OnClickBack();
    void OnGuideSuitBagChanged();

    Maybe<ui::Hero::UI_EquipmentBag> main_;
    Maybe<Card> curEquipmentPopup_;
    Maybe<Card> compareEquipmentPopup_;
    BagGrid<ui::General::UI_CultivateCom, EquipData> grid_;
    ListMarker guideMarker_;
    int32_t heroID_ = 0;
    config::EquipType equipType_{};
    int64_t curUID_ = 0;     // on the first card; 0: none
    int64_t compareUID_ = 0; // on the second
    int64_t lastViewEquipUID_ = 0;
};

} // namespace client
