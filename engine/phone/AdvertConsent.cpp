/*
 * Answers consent requests from the fields needsForm and problem, and lets the choice made in a
 * form settle the status.
 */
#include "engine/phone/AdvertConsent.h"
#include "engine/core/MainThread.h"

namespace kivo {

void AdvertConsent::RequestUpdate(Callback<const std::string&> onDone) {
    MainThread::Post(Callback<>(this, [this, onDone] {
        // A choice already made stays until Reset, and a problem leaves the status as it was.
        if (problem.empty() && status != Status::Obtained)
            status = needsForm ? Status::Required : Status::NotRequired;
        onDone(problem);
    }));
}

void AdvertConsent::ShowForm(Callback<const std::string&> onDismissed) {
    isDismissed = false;
    Ask({"Privacy", "May adverts be chosen by what you like?", {"Agree", "Refuse"}}, [this, onDismissed](int choice) {
        hasAgreed = choice == 0;
        status = Status::Obtained;
        isDismissed = true;
        onDismissed(problem);
    });
}

}
