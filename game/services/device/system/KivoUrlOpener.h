#pragma once
#include <string>

namespace kivo {

// The ways out of the game. None is taken while the automatic tester runs.
struct KivoUrlOpener {
    // Addresses also come from servers and adverts: only the web, mail, messages, stores and a few apps are opened.
    static void Open(const std::string& url);
};

class INativeAppStoreUrlOpener {
public:
    virtual ~INativeAppStoreUrlOpener() = default;
    virtual void OpenStorePage() = 0; // of this game
};

class AndroidAppStoreUrlOpener : public INativeAppStoreUrlOpener {
public:
    static constexpr const char* ANDROID_STORE_URL_PREFIX = "market://details?id=";
    void OpenStorePage() override;
    static void Open(const std::string& package) { KivoUrlOpener::Open(ANDROID_STORE_URL_PREFIX + package); }
};

class AppleAppStoreUrlOpener : public INativeAppStoreUrlOpener {
public:
    void OpenStorePage() override;
};

struct iOSReviewRequest {
    static void Request(); // nothing on other systems
};

class IEmailAppOpener {
public:
    virtual ~IEmailAppOpener() = default;
    virtual void OpenGmail() = 0;
    virtual void OpenDefault() = 0;
    virtual bool CanOpenGmail_CanFalsePositive_CantFalseNegative() = 0;
};

class EmailAppOpener_Android : public IEmailAppOpener {
public:
    void OpenGmail() override;
    void OpenDefault() override;
    bool CanOpenGmail_CanFalsePositive_CantFalseNegative() override;
};

class EmailAppOpener_iOS : public IEmailAppOpener {
public:
    void OpenGmail() override { KivoUrlOpener::Open("googlegmail://"); }
    void OpenDefault() override;
    bool CanOpenGmail_CanFalsePositive_CantFalseNegative() override { return true; }
};

class EmailAppOpener_Dummy : public IEmailAppOpener {
public:
    void OpenGmail() override;
    void OpenDefault() override { OpenGmail(); }
    bool CanOpenGmail_CanFalsePositive_CantFalseNegative() override { return false; }
};

}
