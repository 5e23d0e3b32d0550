// The parts of a share card. They show the last run and its hero.
#pragma once

#include "client/Names.h"
#include "ui/Share.h"

namespace battle {
struct RelicProto;
}

namespace platform::ui::Share {

class UI_ComClearTitle : public UI_ComClearTitleBase {
public:
    void Refresh(int32_t levelID);
};

class UI_ComWeapon : public UI_ComWeaponBase {
public:
    void Refresh();
};

class UI_PRelicItem : public UI_PRelicItemBase {
public:
    void UpdateRelic(const battle::RelicProto* relic);
};

class UI_ComRelic : public UI_ComRelicBase {
public:
    void Refresh();
};

class UI_ComPlayerInfo : public UI_ComPlayerInfoBase {
public:
    void Refresh();
};

} // namespace platform::ui::Share
