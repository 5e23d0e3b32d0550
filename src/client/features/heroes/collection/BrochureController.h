// The collection brochure: which weapons, skins and relic cards the player has collected, and which of them are new.
#pragma once

#include "base/OrderedMap.h"
#include "client/services/Requests.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Shiny.h"
#include "config/enums/WeaponType.h"
#include "framework/mvc/BaseController.h"

#include <functional>
#include <set>
#include <vector>

namespace client {

enum class OwnType : int32_t { NotOwn, Own };

class BrochureController final : public BaseController<BrochureController> {
public:
    using Collection = protocol::GetGoodsCollectInfoS2C;

    // A weapon is collected if it has an entry; the value tells whether it is new.
    OrderedMap<int32_t, bool> CollectedWeaponID2NewDic;
    // The choices of the weapon brochure, kept between its openings.
    std::set<config::Shiny> WeaponQualityFilter;
    std::set<config::WeaponType> WeaponTypeFilter;
    std::set<OwnType> WeaponOwnTypeFilter;

    // The handler runs on success only.
    void RequestGoodsCollectionInfo(config::GoodsType goodsType, std::function<void(const Collection&)> handler);
    // Each of these ends with UICMD::BrochureUpdate.
    void RequestRefreshHeroSkinBrochureInfo();
    void RequestRefreshCardRelicBrochureInfo();
    void RequestRefreshWeaponBrochureInfo();

    // Tells the server only.
    static void RequestCleanCollectionNewState(config::GoodsType goodsType, const std::vector<int32_t>& ids);
    static void RequestCleanHeroSkinNewState(int32_t id) {
        RequestCleanCollectionNewState(config::GoodsType::HeroSkin, {id});
    }
    // Sends nothing unless one of the weapons is new.
    void RequestCleanWeaponBrochureNewState(const std::vector<int32_t>& idList);

    bool GetWeaponCollectState(int32_t weaponID) const { return CollectedWeaponID2NewDic.Contains(weaponID); }
    bool GetWeaponNewState(int32_t weaponID) const { return CollectedWeaponID2NewDic.GetOr(weaponID); }
    void ClearWeaponAllFilters();

private:
    void OnModuleUninitialize() override;
    void HandleHeroSkinBrochureInfo(const Collection& collection);
    void HandleCardRelicBrochureInfo(const Collection& collection);
    void HandleWeaponBrochureInfo(const Collection& collection);

    Requests requests_;
};

} // namespace client
