// What the cells of side ways and of heroes' stories share: a level that can be opened or is locked, and a region with
// up to four rows of levels in two groups.
#pragma once

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/List.h"
#include "config/records/I18n.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/TextField.h"

#include <array>

namespace client {

struct SideLevelRow {
    config::List<int32_t> Levels;
    config::List<config::I18n> Titles;
};

// `region` is a RegionDefine or a RegionPlotDefine.
template <class Define>
std::array<SideLevelRow, 4> SideLevelRows(const Define& region) {
    return {{{region.BranchLevelID1, region.BranchLevelTitle1},
             {region.BranchLevelID1_1, region.BranchLevelTitle1_1},
             {region.BranchLevelID2, region.BranchLevelTitle2},
             {region.BranchLevelID2_1, region.BranchLevelTitle2_1}}};
}

// The first level decides whether the region is open.
template <class Define>
LockGate GateOfSideRegion(const Define& region) {
    return LockGate::Of(AdventureController::Instance().GetLevelData(region.BranchLevelID1.Get(0))->LevelDefine());
}

template <class Base>
class SideLevelItem : public Base {
public:
    Ref<client::LevelData> LevelData;

protected:
    // A tap runs `open`, or shows what is missing.
    void RefreshLevel(Ref<client::LevelData> level, bool isBig, const std::string& title, Action open) {
        enum { Open, Passed, Locked };
        LevelData = std::move(level);
        const LockGate gate = LockGate::Of(LevelData->LevelDefine());
        const bool isOpen = LevelData->IsPassed || gate.IsOpen();
        this->m_CtrlSize->SetSelectedPage(isBig ? "Big" : "Small");
        this->m_CtrlState->SetSelectedIndex(LevelData->IsPassed ? Passed : isOpen ? Open : Locked);
        this->m_LevelTitle->SetText(title);
        this->m_icon->SetUrl(LevelData->IconUrl());
        this->m_TxtUnlockCondition->SetText(isOpen ? std::string() : gate.LockedText());
        if (isOpen)
            this->OnClick().Set(std::move(open));
        else
            this->OnClick().Set([gate] { gate.ShowLockedText(); });
    }
};

// `Item` is the level's cell, with Refresh(level, isBig, title).
template <class Base, class Item>
class SideRegionItem : public Base {
public:
    // Null if the region doesn't have the level.
    Maybe<ui::Element> FindLevel(int32_t levelID) const {
        for (const ui::List* list : {this->m_ListGroup1.Get(), this->m_ListGroup2.Get()})
            for (const auto& child : list->Children())
                if (const auto item = child->template As<Item>(); item && item->LevelData->ID() == levelID)
                    return child;
        return nullptr;
    }

protected:
    template <class Define>
    void FillRows(const std::string& name, const Define& region) {
        const std::array<SideLevelRow, 4> rows = SideLevelRows(region);
        this->m_TxtName1->m_TxtName->SetText(name);
        this->m_CtrlShowGroup2->SetSelectedIndex(!rows[2].Levels.empty() || !rows[3].Levels.empty());
        FillGroup(*this->m_ListGroup1, rows[0], rows[1], 0);
        FillGroup(*this->m_ListGroup2, rows[2], rows[3], 1);
    }

private:
    static void FillGroup(ui::List& list, const SideLevelRow& first, const SideLevelRow& second, int group) {
        list.RemoveChildrenToPool();
        AddRow(list, first, group);
        AddRow(list, second, group);
        list.ResizeToFit();
    }

    // The cells of a row share the list's width.
    static void AddRow(ui::List& list, const SideLevelRow& row, int group) {
        const int32_t count = row.Levels.Count();
        for (int32_t i = 0; i < count; i++) {
            const auto item = list.AddItemFromPool()->template As<Item>();
            item->SetWidth((list.Width() - list.ColumnGap() * static_cast<float>(count - 1)) /
                           static_cast<float>(count));
            item->Refresh(AdventureController::Instance().GetLevelData(row.Levels[i]), count == 1,
                          i < row.Titles.Count() ? LocalizedStr(row.Titles[i]) : std::string());
            item->m_CtrlShowLevel->SetSelectedIndex(group);
            if constexpr (requires { item->m_CtrlLast; }) {
                item->m_CtrlDifficulty->TrySetSelectedIndex(i);
                item->m_CtrlLast->SetSelectedIndex(i == count - 1);
            }
        }
    }
};

} // namespace client
