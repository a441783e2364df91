#pragma once
#include "game/foundation/behaviours/Handlers.h"
#include "game/net/rpc/RpcCall.h"

namespace kivo {

// A call that a store makes for a screen. The store's own bookkeeping runs whatever becomes of the screen; the screen's
// callbacks run unless it named a target and that is gone.
template <class Res>
void CallForScreen(const RpcCall<Res>& call, std::type_identity_t<Callback<const Res&>> bookkeeping,
                   std::type_identity_t<Callback<const Res&>> onComplete, Callback<> onFail,
                   const Ref<Object>& target) {
    const auto screen = target ? CancellationTarget::Create(target) : CancellationTarget::CreateEmpty();
    call.NotSettingTargetOnPurpose()
        .OnComplete([bookkeeping, onComplete, screen](const Res& answer) {
            bookkeeping(answer);
            if (screen.IsValid())
                onComplete(answer);
        })
        .OnFailed([onFail, screen] {
            if (screen.IsValid())
                onFail();
        });
}

}
