#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Knows whether the law lets adverts run for this player, and shows the form where it wants him asked.
class IKivoGoogleUMP {
public:
    virtual ~IKivoGoogleUMP() = default;
    virtual void RequestConsentInfoUpdate() = 0;
    virtual bool ShouldInitializeAds() const = 0;
    virtual bool ShouldShowConsentForm() const = 0;
    virtual void ShowConsentForm(Callback<> onDone) = 0;

    bool HasConsent() const; // he agreed, or needn't be asked
};

// Android's plug-in calls nobody back: it has to be watched.
class KivoGoogleUMPAndroid : public IKivoGoogleUMP, public Tickable {
public:
    void RequestConsentInfoUpdate() override;
    bool ShouldInitializeAds() const override;
    bool ShouldShowConsentForm() const override; // in the program's first minute only
    void ShowConsentForm(Callback<> onDone) override;
    void Tick() override;

private:
    Callback<> _consentFormOnDone;
};

// Whatever goes wrong with the service lets adverts start.
class KivoGoogleUMPDefault : public IKivoGoogleUMP, public Mortal {
public:
    void RequestConsentInfoUpdate() override;
    bool ShouldInitializeAds() const override { return _shouldInitializeAds; }
    bool ShouldShowConsentForm() const override { return hasForm; }
    void ShowConsentForm(Callback<> onDone) override;

private:
    bool _shouldInitializeAds = false, hasForm = false;
};

}
