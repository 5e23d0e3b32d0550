// Lets the player choose what the given morph materials turn into.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Morph {
class UI_ComMatTransformSelector;
}

namespace client {

class MatTransformView final : public FGUIBase {
public:
    static void Show(const std::vector<Ref<Fodder>>& inputMat, MorphGoodsType targetType);

private:
    using Cell = ui::General::UI_CultivateCom;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    // Null clears the choice.
    void Select(Fodder* fodder);
    void OnConfirm();
    Task<> Convert();

    Maybe<ui::Morph::UI_ComMatTransformSelector> main_;
    // The first two are shown, left and right; the request spends the whole list.
    std::vector<Ref<Fodder>> inputMat_;
    // One of the listed candidates, or null while nothing is chosen. The cells compare it by
    // pointer, so it must be the listed object and not an equal one.
    Ref<Fodder> selectFodder_;
    BagGrid<Cell, Fodder> targets_;
};

} // namespace client
