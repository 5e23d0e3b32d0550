/*
 * Stages one model under a root object and lets a dedicated camera, whose mask holds just one
 * layer, draw it into one of two pictures. PlaceModel has to come first, since SwitchOn refuses
 * without a model. TakeAPicture then renders once and turns the camera off, while Videotape leaves
 * it on. Quit forgets the model and hides camera and root, so the next picture needs PlaceModel
 * again. CaptureByCamera shares none of this state.
 */
#include "client/utility/RenderTextureManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "platform/scene/Camera.h"

namespace client {

namespace {

// Goes through all descendants, because the camera's mask would leave out a child that kept its
// old layer. The old layers aren't recorded.
void MoveToTextureLayer(SceneObject& object) {
    object.SetLayer(Layers::RenderTextureScene);
    for (SceneObject* child : object.Children()) MoveToTextureLayer(*child);
}

} // namespace

void RenderTextureManager::OnInitialize() {
    camera_ = &SceneObject::Create("RDCamera", &Owner()).Add<Camera>();
    camera_->settings.LayerMask = Layers::Mask(Layers::RenderTextureScene);
    camera_->settings.HasPostProcessing = false;
    modelRoot_ = &SceneObject::Create("Root", &Owner());
    mainTexture_ = Make<Picture>(RD_WIDTH, RD_HEIGHT);
    backTexture_ = Make<Picture>(RD_WIDTH, RD_HEIGHT);
    // Comes last because Quit uses both the camera and the root.
    Quit();
}

void RenderTextureManager::PlaceModel(Transform& model, Vector3 localPosition, Quaternion localRotation,
                                      Vector3 localScale) {
    model_ = &model.Object();
    model_->SetParent(modelRoot_, false);
    model.SetLocalPosition(localPosition);
    model.SetLocalRotation(localRotation);
    model.SetLocalScale(localScale);
    MoveToTextureLayer(model.Object());
}

bool RenderTextureManager::SwitchOn(const CameraSetting& setting, BufferType buffer) {
    // The reference is weak, so this also covers a model that was destroyed after PlaceModel.
    if (!model_) {
        EngineLog::Log("didn't place any model");
        return false;
    }
    modelRoot_->SetActive(true);
    camera_->Owner().SetActive(true);
    ApplyCameraSettting(setting);
    camera_->SetTarget(GetTexture(buffer));
    return true;
}

void RenderTextureManager::TakeAPicture(const CameraSetting& setting, BufferType buffer) {
    if (!SwitchOn(setting, buffer)) return;
    camera_->Render();
    // The model and the root stay as they are, so another picture can follow without PlaceModel.
    camera_->Owner().SetActive(false);
}

void RenderTextureManager::Videotape(const CameraSetting& setting, BufferType buffer) {
    SwitchOn(setting, buffer);
}

void RenderTextureManager::Quit() {
    model_ = nullptr;
    camera_->Owner().SetActive(false);
    modelRoot_->SetActive(false);
}

void RenderTextureManager::ApplyCameraSettting(const CameraSetting& setting) {
    camera_->settings.FieldOfView = setting.fov;
    Transform& eye = camera_->GetTransform();
    eye.SetPosition(setting.position);
    // The position is already set here, as LookAt turns the eye from where it stands.
    if (setting.lookAt && model_)
        eye.LookAt(model_->GetTransform().Position());
    else
        eye.SetRotation(setting.rotation);
}

Ref<Picture> CameraUtility::CaptureByCamera(const Camera* camera, const Rect& rect) {
    if (!camera) {
        GAME_ERROR("找不到Camera");
        return nullptr;
    }
    // Fractions are cut off and the least size is one pixel: 0.6 by 20.9 gives 1 by 20.
    const int width = std::max(1, static_cast<int>(rect.width));
    const int height = std::max(1, static_cast<int>(rect.height));
    return camera->Capture(width, height)->Cut(static_cast<int>(rect.x), -static_cast<int>(rect.y), width, height);
}

} // namespace client
