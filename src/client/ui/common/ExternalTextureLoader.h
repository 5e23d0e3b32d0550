// The loader of all packages: it also shows pictures from the web, and moves what the screen's cut-out would cover as
// the custom data of what it shows tells ("notch=a|b").
#pragma once

#include "client/Names.h"
#include "platform/ui/Loader.h"

namespace client {

class ExternalTextureLoader : public ui::Loader {
public:
    // From the call on, all loaders are made as these.
    static void Use();

private:
    void LoadExternal() override;
    void OnContentMade() override;
    void OnLoadSuccess(const std::string& url, Ref<platform::Picture> texture);
};

} // namespace client
