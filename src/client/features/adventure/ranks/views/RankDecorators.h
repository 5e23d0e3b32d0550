// A player's place and points, in any component that has the elements for them.
//
//   ComponentDecorator::Create<PublicRankPositionDecorator>(panel)->RfsRankPos(rank, rankPercent);
//   PublicRankTypeInfoDecorator(*row.m_ComPoints).RfsPublicRankTypeInfo(rankType, member.Score);
#pragma once

#include "client/ui/common/ComponentDecorator.h"
#include "config/enums/PublicRankType.h"
#include "ui/Ranking.h"

#include <array>

namespace client {

class PublicRankPositionDecorator : public ComponentDecorator {
public:
    // The rank from 1, else the share of all players in thousandths, else nothing.
    void RfsRankPos(int32_t rank, int32_t rankPercent);

private:
    void OnInitializeComponent() override;

    Maybe<ui::Controller> m_CtrlRankPos;
    Maybe<ui::TextField> m_TxtRank;
    Maybe<ui::TextField> m_TxtRankPercent;
};

// Looks its elements up each time: a component can keep only one decorator, and rows have a place, too.
class PublicRankTypeInfoDecorator {
public:
    explicit PublicRankTypeInfoDecorator(const ui::Component& component);

    void RfsPublicRankTypeInfo(config::PublicRankType rankType, int64_t score);
    void RfsAsNone();

private:
    Maybe<ui::Controller> m_CtrlRankType;
    std::array<Maybe<ui::TextField>, 5> texts_; // TxtPoints1 to TxtPoints5
};

} // namespace client

namespace platform::ui::Ranking {

class UI_PlayerIcon : public UI_PlayerIconBase {
public:
    void Rfs(int32_t headID, int32_t frameID);
};

} // namespace platform::ui::Ranking
