// Item cells and the reward windows.
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/progress/quests/views/RewardWnd.h"
#include "client/support/SampleItems.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "tour/Tour.h"

namespace client {

TOUR(Cells, Rewards, Advanced) {
    const StuffData::Stuffs all = SampleItems::OfEveryKind();
    // The three sizes show a single reward, a small group and a long list. Only the seven rewards
    // use the EnergyReturn window; 1 and 40 use HeroAscend.
    for (const size_t count : {1, 7, 40}) {
        StuffData::Stuffs rewards;
        // The remainder starts over at the first sample when the samples run out: with 30 samples,
        // reward 30 is all[0] again. The sample list must not be empty.
        for (size_t i = 0; i < count; i++) rewards.push_back(all[i % all.size()]);
        const auto type = count == 7 ? config::GeneralRewardWnd::EnergyReturn : config::GeneralRewardWnd::HeroAscend;
        GeneralRewardView::ShowWithoutOverlay(type, rewards);
        tour.Visit("GeneralRewardView", std::to_string(count));
        game.Run(8); // until the rewards have landed
    }
    RewardWnd::Show({all[0], all[1], all[2]}, {});
    tour.Visit("RewardWnd");
}

TOUR(Cells, Slots, Advanced) {
    int index = 0;
    for (const Ref<StuffData>& stuff : SampleItems::OfEveryKind()) {
        const auto slot = ui::Package::Create<ui::General::UI_CultivateCom>();
        slot->Refresh(
            stuff, stuff->Type == config::GoodsType::Equip ? CultivateType::EquipmentBag : CultivateType::BaseComInfo,
            true);
        // Five slots to a row, 196 apart: index 7 is in column 2 and row 1, at (452, 596). The row
        // is divided as integers before the cast, or the slots would drift downwards within a row.
        slot->SetXY(60.0f + 196.0f * static_cast<float>(index % 5), 400.0f + 196.0f * static_cast<float>(index / 5));
        ui::Root::Inst().AddChild(slot);
        index++;
    }
    // Returns a plain pointer while the local reference ends with the call, so the component has
    // to be a child of the root before it is handed out.
    const auto place = [](const char* item, float x, float y) {
        const Ref<ui::Component> made = ui::Package::Create("General", item);
        ui::Root::Inst().AddChild(made)->SetXY(x, y);
        return made.Get();
    };
    const StuffData::Stuffs all = SampleItems::OfEveryKind();
    // The fixed indices rely on the order of the samples. Entry 19 must exist and be equipment, as
    // the cast to EquipData& throws for anything else.
    GeneralStuffShow::RefreshAsGeneral(place("ExpCom", 256, 1184), all[3]);
    GeneralStuffShow::RefreshAsReward1(place("ComPackRewardPreview", 452, 1184), all[1]);
    place("EquipmentPreviewPopup", 60, 1380)
        ->As<ui::General::UI_EquipmentPreviewPopup>()
        ->Refresh(dynamic_cast<EquipData&>(*all[19]));
    game.Run(0.1);
    tour.Scene("slots");
}

} // namespace client
