/*
 * Opens the company's and the game's pages, shows which build is running, and folds the answers of
 * a list of questions. Describe registers fields and methods under string names, and a template's
 * buttons reach them by those names. A page button takes its address from the current Deployment
 * and hands it to KivoUrlOpener. CreditsDialog inherits these buttons and fills two labels in
 * Start, while FaqQuestion stands apart and keeps its own open or closed state.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/configuration/Constants.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/services/device/version/KivoBuildInfoJSON.h"

namespace kivo {

// Our pages, for the buttons of a template. Those of a social network open in its app where the phone has one.
class MakersPages : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("UI_KivoWebsite", &MakersPages::UI_KivoWebsite)("UI_KivoFacebookPage", &MakersPages::UI_KivoFacebookPage);
        f("UI_KivoTwitterPage", &MakersPages::UI_KivoTwitterPage)("UI_TwitterWebPage", &MakersPages::UI_TwitterWebPage);
        f("UI_GameFacebookPage", &MakersPages::UI_GameFacebookPage)("UI_Faq", &MakersPages::UI_Faq);
        f("UI_PrivacyPolicy", &MakersPages::UI_PrivacyPolicy)("UI_TermsOfService", &MakersPages::UI_TermsOfService);
    }

    void UI_KivoWebsite() { KivoUrlOpener::Open(Ours().URL_COMPANY_WEBSITE); }
    void UI_Faq() { KivoUrlOpener::Open(Ours().URL_FAQ); }
    void UI_PrivacyPolicy() { KivoUrlOpener::Open(Ours().URL_PRIVACY_POLICY); }
    void UI_TermsOfService() { KivoUrlOpener::Open(Ours().URL_TERMS_OF_SERVICE); }
    void UI_TwitterWebPage() { KivoUrlOpener::Open(Ours().URL_COMPANY_TWITTER); }
    void UI_KivoTwitterPage() {
        OpenOneOf(Ours().URL_COMPANY_TWITTER_ANDROID, Ours().URL_COMPANY_TWITTER_IOS, Ours().URL_COMPANY_TWITTER);
    }
    void UI_KivoFacebookPage() {
        OpenOneOf(Ours().URL_COMPANY_FACEBOOK_ANDROID, Ours().URL_COMPANY_FACEBOOK_IOS, Ours().URL_COMPANY_FACEBOOK);
    }
    void UI_GameFacebookPage() {
        OpenOneOf(Ours().URL_PELRANDO_FACEBOOK_ANDROID, Ours().URL_PELRANDO_FACEBOOK_IOS, Ours().URL_PELRANDO_FACEBOOK);
    }

private:
    static const Deployment& Ours() { return Deployment::Current(); }
    // The platform is asked at the time of the press: Android gets the first address, iOS the
    // second, and whatever else the web page.
    static void OpenOneOf(const std::string& android, const std::string& ios, const std::string& web) {
        const Platform platform = Device::Current().platform;
        KivoUrlOpener::Open(platform == Platform::Android ? android : platform == Platform::iOS ? ios : web);
    }
};
KIVO_COMPONENT(MakersPages)

class CreditsDialog : public MakersPages {
public:
    void Describe(Fields& f) override {
        // Without the base call the inherited UI_ names would not be registered for this dialog.
        MakersPages::Describe(f);
        f("buildNumber", buildNumber).Required()("buildDate", buildDate).Required();
    }
    void Start() override {
        const KivoBuildInfoJSON build = KivoBuildInfoJSON::Get();
        buildNumber->SetText(build.BuildNo);
        buildDate->SetText(build.BuildDate);
    }

private:
    Ref<Text> buildNumber, buildDate;
};
KIVO_COMPONENT(CreditsDialog)

// A question that unfolds its answer.
class FaqQuestion : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("arrow", arrow).Required()("answer", answer).Required();
        f("ToggleAnswerDisplay", &FaqQuestion::ToggleAnswerDisplay);
    }

    void ToggleAnswerDisplay() {
        isVisible = !isVisible;
        // A fade from the previous press may still be running. If the closing one lived on, its
        // callback could switch off an answer that has just been opened again.
        Tween::Kill(answer);
        if (isVisible) {
            // Active before the rebuild, so that the layout can make room for the answer.
            answer->SetActive(true);
            Layout::RebuildNow(GetRect());
            Tween::Fade(answer, 1, 1);
        } else
            Tween::Fade(answer, 0, 0.3f).OnComplete(this, [this] { answer->SetActive(false); });
        Tween::LocalRotate(arrow, Vec3(0, 0, isVisible ? -90 : 0), 0.5f);
    }

private:
    Ref<Transform> arrow;
    Ref<CanvasGroup> answer;
    // The first press opens, so the template should start with the answer hidden and the arrow at
    // 0 degrees.
    bool isVisible = false;
};
KIVO_COMPONENT(FaqQuestion)

}
