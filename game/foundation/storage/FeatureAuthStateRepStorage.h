#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/AuthFeatureStructs.h"

namespace kivo {

using DataMainServer::Auth::AuthFeatureStructs;

// Takes its part of the log-in answer.
class ISettableFromAuthRes {
public:
    virtual ~ISettableFromAuthRes() = default;
    virtual void Set(const Shared<AuthFeatureStructs>& featureStructs) = 0;
    virtual void SetIfIsset(const Shared<AuthFeatureStructs>& featureStructs) = 0; // a part that is left out stays
};

// The newest value of one feature's log-in data, of record type T.
template <class T> class FeatureAuthStateRepStorage : public ISettableFromAuthRes {
public:
    using Member = wire::Field<Shared<T>> AuthFeatureStructs::*;
    explicit FeatureAuthStateRepStorage(Member member)
        : member(member) {}

    void Set(const Shared<AuthFeatureStructs>& featureStructs) override {
        if (featureStructs)
            Data = (*featureStructs).*member;
        OnChanged.Raise();
    }
    void SetIfIsset(const Shared<AuthFeatureStructs>& featureStructs) override {
        if (featureStructs && ((*featureStructs).*member).IsNone())
            return;
        Set(featureStructs);
    }
    void Set(const Shared<T>& data) {
        Data = data;
        OnChanged.Raise();
    }

    Shared<T> Data; // none until first set; writing it tells nobody
    Event<> OnChanged;

private:
    Member member;
};

namespace ContainerExtensions {
// None where the program has no such store.
template <class T> FeatureAuthStateRepStorage<T>* GetFeatureAuthState(Container& container) {
    return container.TryGet<FeatureAuthStateRepStorage<T>>();
}
}

// One store for each member of AuthFeatureStructs; a new member gets its line here.
inline void BindFeatureAuthStates(Container& project) {
    using Mode = DataMainServer::NonStandardGameMode::NonStandardGameModeAuthInfo;
    using Store = FeatureAuthStateRepStorage<Mode>;
    project.Bind<Store>().With(&AuthFeatureStructs::NonStandardGameModeAuthInfo).As<ISettableFromAuthRes>().Eager();
}

}
