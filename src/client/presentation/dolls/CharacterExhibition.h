// The panel of cards that floats over the hero who has gained something. The core calls SetShowData, ShowItems,
// ShowEffect, ShowNonWeaponEffect and CloseItems in turn; or SetShowData, ShowEffect and FlyItems at once.
#pragma once

#include "base/Value.h"
#include "client/presentation/dolls/ExhibitItem.h"
#include "framework/resource/EffectResource.h"

#include <deque>

namespace battle {
class IPlayerCreatureInfo;
}

namespace client {

class CharacterExhibition final : public Object {
public:
    explicit CharacterExhibition(battle::IPlayerCreatureInfo* player);
    ~CharacterExhibition() override;

    // `data` is a list of goods or relics, one relic, one skill or an ExhibitionCustomData. It is ignored unless the
    // hero is fighting.
    void SetShowData(const Value& data, std::string_view effectName);
    void ShowItems();
    void ShowEffect();
    void ShowNonWeaponEffect();
    void FlyItems();
    void CloseItems();

private:
    std::vector<Value> Entries() const;
    ExhibitItem& GetItem();
    void ReturnShowingItems();
    bool IsLocalPlayer() const;
    Vector3 PlayerPosition() const;

    WeakRef<battle::IPlayerCreatureInfo> player_;
    Ref<EffectResource> panel_;
    Ref<EffectResource> subEffect_;
    WeakRef<SceneObject> itemTemplate_;
    Value data_;
    bool isFlying_ = false;
    std::deque<ExhibitItem> pool_;
    std::vector<ExhibitItem> items_;
};

} // namespace client
