// The bag, with a page each for materials, tokens and gift packs.
#pragma once

#include "client/features/hall/bag/views/BagGeneral.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/FGUIBase.h"

#include <string>
#include <vector>

namespace client {

class KnapsackView final : public FGUIBase {
public:
    static void Show();
    static void Close();

private:
    struct Page {
        std::string name; // of the page of the tab controller
        config::BagType bagType;
        Maybe<ui::Knapsack::UI_BagGeneral> bag;
        Maybe<ui::Knapsack::UI_InfoGeneral> info;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void ChangePage(const Page& page);
    void Activate(const Page& page);
    void Rebuild();

    Maybe<ui::Knapsack::UI_KnapsackMain> main_;
    std::vector<Page> bagPages_;
    const Page* currentPage_ = nullptr;
    FrameBatch rebuild_{Bind<&KnapsackView::Rebuild>(this)}; // a reward changes many stocks at once
};

} // namespace client
