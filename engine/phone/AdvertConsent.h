#pragma once
#include "engine/phone/PhonePanel.h"

namespace kivo {

// The service that knows whether adverts may be shown to this player, and asks where the law wants it.
class AdvertConsent : public AskingService {
public:
    enum class Status { Unknown = 0, NotRequired = 1, Required = 2, Obtained = 3 };

    // Problems are told as texts; an empty one means that all went well.
    void RequestUpdate(Callback<const std::string&> onDone = {});
    Status GetStatus() const { return status; }
    bool CanRequestAdverts() const { return status == Status::NotRequired || status == Status::Obtained; }
    bool IsFormPending() const { return status == Status::Required; }
    void ShowForm(Callback<const std::string&> onDismissed = {});
    void Reset() { status = Status::Unknown; }
    bool IsFormDismissed() const { return isDismissed; } // the latest form was shown and is gone

    // Steering. Both answers of the form, "Agree" and "Refuse", let adverts run; they only differ in kind.
    bool needsForm = false;
    std::string problem;
    bool hasAgreed = false;

private:
    Status status = Status::Unknown;
    bool isDismissed = false;
};

}
