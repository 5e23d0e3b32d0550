// The windows that list items which the player could get.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class GiftPack;

// The contents of a gift pack.
class GeneralChoicePackPopupView final : public FGUIBase {
public:
    // `isChoice`: the items to pick from instead of the fixed ones. An open window is refilled.
    static void Show(GiftPack& pack, bool isChoice);

private:
    void OnShow() override;
    void Refresh(GiftPack& pack, bool isChoice);
};

class GeneralPreviewRewardWnd final : public FGUIBase {
public:
    static void Show(StuffData::Stuffs items, std::string text);

private:
    void OnShow() override;
};

} // namespace client
