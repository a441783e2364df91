#pragma once
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// For a sequence: opens a dialog when its turn has come, and tells the part that fills it what to show.
//
//   sequence->AddDialog(LaterDialog<GiftRepayDialog>(*scene, [sender](auto& repay) { repay.Set(sender); }));
template <class T>
std::function<Ref<IDialog>()> LaterDialog(Container& scene, std::function<void(T&)> tell,
                                          std::string resource = T::resource) {
    return [dialogs = scene.Get<DialogManager>(), tell = std::move(tell), resource = std::move(resource)] {
        const Ref<IDialog> dialog = dialogs->CreateDialog(resource);
        tell(*dialog->GetComponentInChildren<T>(true));
        return dialog;
    };
}

}
