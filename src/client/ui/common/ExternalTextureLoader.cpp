#include "client/ui/common/ExternalTextureLoader.h"

#include "client/ui/common/FGUIBase.h"
#include "client/utility/TextureManager.h"
#include "platform/ui/Package.h"

namespace client {

void ExternalTextureLoader::Use() {
    ui::Package::Replace(ui::ElementKind::Loader, []() -> Ref<ui::Element> { return Make<ExternalTextureLoader>(); });
}

void ExternalTextureLoader::LoadExternal() {
    if (Url().starts_with("http://") || Url().starts_with("https://"))
        TextureManager::Instance().GetTexture(Url(), Bind<&ExternalTextureLoader::OnLoadSuccess>(this), {});
    else
        Loader::LoadExternal();
}

// The loader may show another address by now.
void ExternalTextureLoader::OnLoadSuccess(const std::string& url, Ref<platform::Picture> texture) {
    const auto release = [texture] {
        if (TextureManager::HasInstance()) TextureManager::Instance().Return(texture);
    };
    if (Url() == url && !IsDisposed())
        SetPicture(Sprite(texture), release);
    else
        release();
}

void ExternalTextureLoader::OnContentMade() {
    FGUIBase::ApplyNotchSettings(*Component());
}

} // namespace client
