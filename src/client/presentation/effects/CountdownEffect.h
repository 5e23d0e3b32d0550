// Fills a sprite of its effect from empty to full.
//
//   { "Type": "CountdownEffect", "filledImage": "Clock" }        the path of the child with the SpriteRenderer
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace platform {
class SpriteRenderer;
}

namespace client {

class CountdownEffect final : public Behaviour {
public:
    struct Settings {
        std::string filledImage;
        BASE_RECORD(Settings, filledImage)
    } settings;

    // Does nothing without the image.
    void Play(float duration);

private:
    void OnUpdate() override;

    WeakRef<SpriteRenderer> filling_; // null unless it plays
    float timer_ = 0;
    float duration_ = 0;
};

} // namespace client
