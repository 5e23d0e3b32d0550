// The tab of the morph screen that turns morph materials into another one. It borrows the list of the morph bag.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/ui/common/BagGrid.h"

namespace platform::ui::Morph {
class UI_MorphMain;
}

namespace client {

class TransformTab {
public:
    void Bind(ui::Morph::UI_MorphMain& main);
    // Back to the first kind of material.
    void ScrollToStart();
    void RefreshByTransform();
    void ClearInputs();

private:
    using Cell = ui::General::UI_CultivateCom;

    void BindCarousel();
    int32_t CurrentPosition() const;
    void OnCarouselTapped(ui::EventContext& context);
    void RefreshSlots();
    void ShowMaterials();
    int32_t UseCount(int32_t fodderID) const;
    bool IsFull() const;
    void DrawMaterial(Cell& cell, Fodder* stock);
    void OnMaterialTapped(Cell& cell, Fodder* stock);
    void TakeOut(int32_t fodderID);
    void OpenSelection();

    Maybe<ui::Morph::UI_MorphMain> main_;
    std::vector<MorphGoodsType> kinds_;    // those that have materials
    int32_t position_ = -1;                // of the kind in the middle of the carousel
    std::vector<Ref<Fodder>> inputFodder_; // one unit each; null: an empty slot
    BagGrid<Cell, Fodder> materials_;
};

} // namespace client
