#pragma once
#include "game/net/rpc/RpcCall.h"

namespace kivo {

// A call that a store makes for a screen. The store's own bookkeeping runs whatever becomes of the screen.
template <class Res>
void CallForScreen(const RpcCall<Res>& call, std::type_identity_t<Callback<const Res&>> bookkeeping,
                   std::type_identity_t<Callback<const Res&>> onComplete, Callback<> onFail) {
    call.NotSettingTargetOnPurpose()
        .OnComplete([bookkeeping, onComplete](const Res& answer) {
            bookkeeping(answer);
            onComplete(answer);
        })
        .OnFailed([onFail] { onFail(); });
}

}
