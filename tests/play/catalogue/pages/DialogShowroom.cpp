/*
 * Opens one dialog or tooltip by name and fills it with sample texts, so that it can be looked at
 * without playing. Start takes the name from the command line or the scene's default and passes it
 * to Open. Open sends three names to their own displays, and the rest to the dialog manager.
 */
#include "tests/play/catalogue/pages/DialogShowroom.h"
#include "engine/app/Arguments.h"
#include "engine/draw/Screen.h"
#include "game/localization/Translator.h"
#include "game/ui/dialogs/NotificationContainer.h"
#include "game/ui/effects/SpawnedEffects.h"
#include "game/ui/tooltips/TooltipManager.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"

namespace kivo {

KIVO_COMPONENT(DialogShowroom)

void DialogShowroom::Describe(Fields& f) {
    f("first", first)("shortTexts", shortTexts)("flyTo", flyTo)("Open", &DialogShowroom::Open);
}

void DialogShowroom::Inject(Container& c) {
    c(arguments, dialogManager, tooltips, optionTooltips);
}

void DialogShowroom::Start() {
    // An empty name opens nothing, which leaves the page free for its buttons.
    if (const std::string name = arguments->Get("dialog", first); !name.empty())
        Open(name);
}

void DialogShowroom::Open(std::string name) {
    // The corner opposite the origin; positions are fractions of it, so they suit any size. At
    // 1440x1080, 0.6 of it is (864, 648).
    const Vec2 corner(static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()));
    if (name == "TooltipCanvas")
        return tooltips->DisplayTooltip(corner * 0.6f, Translator::T("ACCOUNT_IS_LINKED_WITH_EMAIL_TOOLTIP"), true);
    if (name == "BrieflyShownText")
        return shortTexts->ShowScreenPos("+1", corner * 0.5f);
    if (name == "TooltipWithOptionsCanvas") {
        using Color = OptionButtonItem::ButtonColor;
        const auto option = [](Color color, const char* key) {
            return OptionButtonItem::OptionData{color, {}, Translator::T(key)};
        };
        return optionTooltips->DisplayTooltip(corner * 0.7f,
                                              {option(Color::Green, "ACCEPT_BUTTON"),
                                               option(Color::Red, "DECLINE_BUTTON"),
                                               option(Color::Blue, "CONTINUE_BUTTON")},
                                              Translator::T("R_U_SURE_YOU_WANT_TO_LOG_OUT"), true);
    }
    const Ref<IDialog> dialog = dialogManager->CreateDialog(name);
    // A name that yields no dialog ends here, before the samples and the closing timer need one.
    if (!dialog)
        return;
    FillWithSamples(*dialog);
    // Only dialogs of this kind have a target to fly to, and it must be set before the timer below
    // can close them.
    if (auto* flying = dynamic_cast<DialogFadeTo*>(dialog.Get()))
        flying->SetFadeOutTransform(flyTo);
    // The value must begin with a number, since stof throws otherwise.
    if (arguments->Has("close"))
        RunAfter(std::stof(arguments->Get("close")), Callback<>(dialog.Get(), &IDialog::CloseDialog));
}

// A confirmation gets its full set of texts. Other dialogs get a title only if their frame has
// none, so a title of their own survives. The loading text is checked apart from these, as such a
// dialog may have a frame to be titled too.
void DialogShowroom::FillWithSamples(const IDialog& dialog) {
    const auto t = [](const char* key) { return Translator::T(key); };
    if (const auto question = dialog.GetComponentInChildren<ConfirmationDialog>(true))
        question->Set(t("LOG_OUT"), t("FACEBOOK_LOG_OUT_WARNING") + "\n" + t("R_U_SURE_YOU_WANT_TO_LOG_OUT"), nullptr,
                      t("CANCEL_BUTTON"), nullptr, t("LOG_OUT"));
    else if (const auto frame = dialog.GetComponentInChildren<NotificationContainer>(true);
             frame && frame->Title().empty())
        frame->SetTitle(t("SETTINGS_TITLE"));
    if (const auto loading = dialog.GetComponentInChildren<LoadingProgressDialog>(true))
        loading->Set(t("DOWNLOADING_BOARD"));
}

}
