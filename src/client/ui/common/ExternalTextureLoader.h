// The loader class of all packages. It also shows pictures from the web, and moves the children named by its content's
// custom data ("notch=a|b") below the screen's cut-out.
#pragma once

#include "client/Names.h"
#include "platform/ui/Loader.h"

namespace client {

class ExternalTextureLoader : public ui::Loader {
public:
    // Makes all loaders created from now on use this class.
    static void Use();

private:
    void LoadExternal() override;
    void OnContentMade() override;
    void OnLoadSuccess(const std::string& url, Ref<platform::Picture> texture);
};

} // namespace client
