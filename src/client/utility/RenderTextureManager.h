// Takes pictures of a single model, with a camera of its own, for images of the UI.
//
//   auto& studio = RenderTextureManager::Instance();
//   studio.PlaceModel(hero.GetTransform(), {}, {}, Vector3::One());
//   studio.TakeAPicture({.position = {0, 1, 4}, .lookAt = true}, BufferType::Main);
//   Sprite picture(studio.MainTexture());
#pragma once

#include "client/Names.h"
#include "framework/common/MonoSingleton.h"
#include "platform/draw/Picture.h"

namespace platform {
class Camera;
}

namespace client {

struct CameraSetting {
    Vector3 position; // in the world
    Quaternion rotation;
    float fov = 60;
    bool lookAt = false; // at the model, instead of `rotation`
};

enum class BufferType : int32_t { Main, Back };

class RenderTextureManager final : public MonoSingleton<RenderTextureManager> {
public:
    static constexpr int RD_WIDTH = 1024;
    static constexpr int RD_HEIGHT = 1024;

    const Ref<Picture>& MainTexture() const { return mainTexture_; }
    const Ref<Picture>& BackTexture() const { return backTexture_; }
    const Ref<Picture>& GetTexture(BufferType buffer) const {
        return buffer == BufferType::Back ? backTexture_ : mainTexture_;
    }

    void PlaceModel(Transform& model, Vector3 localPosition, Quaternion localRotation, Vector3 localScale);
    void TakeAPicture(const CameraSetting& setting, BufferType buffer);
    // In every frame, until Quit or TakeAPicture.
    void Videotape(const CameraSetting& setting, BufferType buffer);
    // The model stays on the hidden stand until its owner takes it back.
    void Quit();
    void ApplyCameraSettting(const CameraSetting& setting);

private:
    void OnInitialize() override;
    // False, after a log line, without a model.
    bool SwitchOn(const CameraSetting& setting, BufferType buffer);

    Camera* camera_ = nullptr;         // of a child
    SceneObject* modelRoot_ = nullptr; // a child
    Ref<Picture> mainTexture_;
    Ref<Picture> backTexture_;
    WeakRef<SceneObject> model_;
};

namespace CameraUtility {
// Renders the camera at the rectangle's size, and returns the rectangle of that picture; its y counts upwards. Null,
// after an error line, without a camera.
Ref<Picture> CaptureByCamera(const Camera* camera, const Rect& rect);
} // namespace CameraUtility

} // namespace client
