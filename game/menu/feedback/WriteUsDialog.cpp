/*
 * Collects a topic and a message and opens them as a mailto link, so the sending itself is left to
 * the player's mail app. Awake fills the dropdown, SelectTopic can preset it, and UI_Send checks
 * the input, opens the link and closes the dialog.
 */
#include "game/menu/feedback/WriteUsDialog.h"

#include "engine/core/Utf.h"
#include "engine/phone/Device.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "game/foundation/helpers/UrlEscape.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/system/DeviceSettings.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

KIVO_COMPONENT(WriteUsDialog)

static constexpr std::string_view topicKeys[] = {LocKey::WRITEUS_DROPDOWN_LABEL,
                                                 LocKey::WRITEUS_MESSAGE_SUBJECT_POSITIVE,
                                                 LocKey::WRITEUS_MESSAGE_SUBJECT_SUGGESTION,
                                                 LocKey::WRITEUS_MESSAGE_SUBJECT_ISSUE,
                                                 LocKey::WRITEUS_MESSAGE_SUBJECT_PURCHASE_ISSUE,
                                                 LocKey::WRITEUS_MESSAGE_SUBJECT_OTHER};

void WriteUsDialog::Describe(Fields& f) {
    f("message", message).Required()("subjectDropdown", subjectDropdown).Required();
    f("UI_Send", &WriteUsDialog::UI_Send);
}

void WriteUsDialog::Inject(Container& c) {
    c(dialogBase, _userRepStorage);
}

void WriteUsDialog::Awake() {
    std::vector<std::string> topics;
    // The options must keep the order of topicKeys, since UI_Send uses the dropdown's value as an
    // index into it.
    for (const std::string_view key : topicKeys)
        topics.push_back(Translator::T(key));
    subjectDropdown->SetOptions(std::move(topics));
}

// Compares with the translated options, so the caller has to pass the translated text and not the
// key. An unknown topic leaves the choice as it was.
void WriteUsDialog::SelectTopic(const std::string& topic) {
    const std::vector<std::string>& topics = subjectDropdown->Options();
    if (const auto found = std::ranges::find(topics, topic); found != topics.end())
        subjectDropdown->SetValue(static_cast<int>(found - topics.begin()));
}

void WriteUsDialog::UI_Send() {
    const std::string& text = message->GetText();
    // Entry 0 is the dropdown's label and does not count as a topic.
    const bool hasTopic = subjectDropdown->Value() >= 1;
    // The length is in UTF-16 units, so most emoji count as two. When both conditions fail, the
    // notice is about the topic.
    if (!hasTopic || Utf16Length(text) < MIN_MESSAGE_LENGTH) {
        Banners::HideAllNotifications();
        return Banners::DisplayNotification(hasTopic ? LocText::NOTIFICATION_WRITEUS_LIMIT()
                                                     : LocText::NOTIFICATION_WRITEUS_NOSUBJECT());
    }

    const std::string subject = "Pelrando - " + Translator::Plain(topicKeys[subjectDropdown->Value()]) + " - " +
        Device::Current().applicationVersion;
    const std::string body = text + "\n\nuserId: " + _userRepStorage->UserId();
    // Both parts are escaped, as a bare & or # in the player's text would cut the body short.
    KivoUrlOpener::Open("mailto:" + DeviceSettings::Current().SUPPORT_EMAIL + "?subject=" + EscapeAsUriData(subject) +
                        "&body=" + EscapeAsUriData(body));
    dialogBase->CloseDialog();
}

}
