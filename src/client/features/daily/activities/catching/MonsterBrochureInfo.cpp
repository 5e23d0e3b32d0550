/*
 * Shows one entry of the monster manual: its name, text and icon, and the power of the best
 * matching monster the player has caught. Show passes the manual's ID as parameter 0, and OnShow
 * reads it back, walks the item table once and fills the panel from what it found.
 */
#include "client/features/daily/activities/catching/MonsterBrochureInfo.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CatchMonsterManualDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"
#include "ui/CatchMonster.h"

namespace client {

using UiToolkitExtension::Set;

VIEW(MonsterBrochureInfo)

void MonsterBrochureInfo::Show(int32_t manualID) {
    UIManager::Instance().Show<MonsterBrochureInfo>(manualID);
}

void MonsterBrochureInfo::OnShow() {
    // An ID that the table doesn't know closes the window before any of the panel is touched.
    const auto manual = battle::ConfigData().GetCatchMonsterManualByID(Param<int32_t>(0));
    if (!manual) return CloseSelf();
    const auto& hunts = CatchMonsterActivityController::Instance();
    const config::CatchMonsterItemDefine* best = nullptr;
    const config::CatchMonsterItemDefine* bestCaught = nullptr;
    for (const config::CatchMonsterItemDefine& item : battle::ConfigData().CatchMonsterItem) {
        if (item.CatchMonsterManualID != manual->ID) continue;
        // With >= the later of two equal items wins: for scales 1, 3 and 3, best is the third.
        // Items are taken by reference, since best and bestCaught are compared by address below.
        if (!best || item.PointScale >= best->PointScale) best = &item;
        if (hunts.GetMonsterCollectState(item.ID) && (!bestCaught || item.PointScale >= bestCaught->PointScale))
            bestCaught = &item;
    }

    const auto main = ContentPanel()->As<ui::CatchMonster::UI_MonsterBrochureInfo>();
    const auto role = battle::ConfigData().GetRoleByID(manual->RoleID);
    Set(main->m_TxtName, role ? LocalizedStr(role->NameText) : std::string());
    Set(main->m_TxtDesc, LocalizedStr(manual->Desc));
    // bestCaught is still null here if nothing of this manual was caught.
    Set(main->m_TxtPoint, CatchMonsterItemDefineExtension::GetPower(bestCaught));
    main->m_CtrlBest->SetSelectedIndex(bestCaught && bestCaught == best);
    // The URL has to be set first, as Content below is the component that it loads.
    main->m_LoaderMonsterIcon->SetUrl(ui::Package::ItemUrl("CatchMonster", "MonsterHandCom"));
    const auto head = main->m_LoaderMonsterIcon->Content<ui::CatchMonster::UI_MonsterHandCom>();
    head->m_CtrlQuality->SetSelectedIndex(static_cast<int>(manual->Quality));
    head->m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(manual->Icon));
}

} // namespace client
