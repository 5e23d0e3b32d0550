// The contents of the boot windows as typed components. Null if the window isn't open.
#pragma once

#include "client/support/TestGame.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"
#include "ui/PreLoad.h"

namespace client {

template <class T>
T* Pane(NamedView view) {
    const FGUIBase* found = UIManager::Instance().GetUI<FGUIBase>(view);
    return found && found->ContentPanel() ? dynamic_cast<T*>(found->ContentPanel().Get()) : nullptr;
}
inline ui::PreLoad::UI_PreMessageBox* Box() {
    return Pane<ui::PreLoad::UI_PreMessageBox>("PreMessageBoxView");
}
inline ui::PreLoad::UI_PreLoadingMain* Loading() {
    return Pane<ui::PreLoad::UI_PreLoadingMain>("PreLoadingView");
}

} // namespace client
