// One card of the hero's exhibition: an icon on a background. Its object has the sprites "wIcon" (wide), "mIcon"
// (square) and "bg".
#pragma once

#include "base/Value.h"
#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace battle {
class RGPlayer;
}

namespace client {

class ExhibitItem {
public:
    explicit ExhibitItem(SceneObject& object) : object_(&object) {}

    // A skill, a relic or an ExhibitionCustomData.
    static bool CanShow(const Value& entry);
    // An attack is shown as the weapon that the player carries.
    void SetData(const Value& entry, const battle::RGPlayer* player);
    void SetPosition(Vector3 localPosition);
    void SetActive(bool isActive);
    // Pops in after the delay.
    void PlayAnim(float delay);
    void Destroy();

private:
    void ShowSprite(std::string_view child, std::string_view url, Vector3 scale);

    WeakRef<SceneObject> object_;
};

} // namespace client
