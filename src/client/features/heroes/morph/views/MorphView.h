// The morphing screen, with a tab that morphs items and one that exchanges morph materials.
#pragma once

#include "client/features/heroes/morph/MorphController.h"
#include "client/features/heroes/morph/views/TransformTab.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class MorphView final : public FGUIBase {
public:
    enum class ViewType : int32_t { CoreTransform, Morph };

    static void Show(ViewType viewType, FilterPart initFilterPart);
    // What the player has chosen to morph.
    Maybe<IMorphable> TargetMorphStuff() const;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void SwitchTo(ViewType viewType);
    void RefreshView();
    void RefreshState();
    void OnTargetChanged();
    void RefreshCost();
    Task<> Morph();
    void FlyIn(Vector2 from);
    void ShowStuffInfo(StuffData* stuff);
    void CloseStuffInfo();

    Maybe<ui::Morph::UI_MorphMain> main_;
    TransformTab transformTab_;
    ViewType viewType_{};
    FilterPart initFilterPart_{}; // follows the player's choice
};

} // namespace client
