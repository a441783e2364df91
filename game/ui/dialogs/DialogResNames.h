#pragma once
#include <string_view>

namespace kivo {

// Where the templates of dialogs stand that several features open. Testers can open each of them.
class DialogResNames {
public:
    static constexpr std::string_view CONFIRMATION = "UI/ConfirmationDialog",
                                      LOADING_PROGRESS = "UI/LoadingProgressDialog",
                                      LANGUAGE_SELECT = "UI/LanguageSelectDialog";
    static constexpr std::string_view All[] = {CONFIRMATION, LOADING_PROGRESS, LANGUAGE_SELECT};
};

}
