/*
 * Creates and edits clubs through forms that may cost charges. Both forms check with CanPay, build
 * a request and give it to Send, which allows one change at a time, takes the charges only after
 * an accepted answer and reports a problem as a banner. Each form supplies its own judge of the
 * answer, where an empty text means success, and a test on the store that tells whether the change
 * has already taken effect. Creating has a fixed price, while editing costs something only when
 * the emblem differs from the initial one.
 */
#include "game/features/clubs/editing/ClubEditing.h"

#include "engine/core/Utf.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubCreatePage)
KIVO_COMPONENT(ClubEditDialog)

template <class Status> static std::string_view Unexpected(Status status) {
    // Puts the status in the log and gives the player the general error text, for use in the
    // default branch of a judge.
    LogUtil::LogError("Got unexpected result - {0}", status);
    return LocKey::UNKNOWN_ERROR;
}

void PaidClubForm::Describe(Fields& f) {
    f("_form", _form)("_chargesText", _chargesText)("_loadingPanel", _loadingPanel);
}

void PaidClubForm::Inject(Container& c) {
    c(mainServer, charges, chargesOffer);
}

// Only compares and takes nothing; the charges are consumed in Send. A price of 0 passes with an
// empty purse, and having exactly the price is enough. If there are too few, the offer opens along
// with the banner.
bool PaidClubForm::CanPay(int price, InGameNotificationType bannerType) {
    if (charges->TotalCharges() >= price)
        return true;
    Banners::DisplayNotification(LocText::DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT(), bannerType);
    chargesOffer->Show();
    return false;
}

template <class Ask, class Judge>
void PaidClubForm::Send(Ask ask, int price, Judge refusal, std::function<bool()> isDone, Callback<> onSuccess) {
    if (isSending)
        return;
    if (sent && sent->IsOpen()) // its answer is late, and it may have been paid for
        return Banners::DisplayNotification(Translator::T(LocKey::UNKNOWN_ERROR));
    isSending = true;
    _loadingPanel->FadeIn(0.25f);
    // The one way out for success and failure alike, so that the form is always released and the
    // loading panel fades. An empty problem means success.
    const Callback<std::string_view> finish(this, [this, onSuccess](std::string_view problem) {
        isSending = false;
        _loadingPanel->FadeOut(0.25f);
        problem.empty() ? onSuccess() : Banners::DisplayNotification(Translator::T(problem));
    });
    // Called here and now, before Send returns, which is why the callers may pass lambdas that
    // capture their local request by reference.
    const auto call = ask();
    using Answer = typename decltype(call)::Answer;
    // Works on copies and on the purse, not on the form, so taking the charges doesn't depend on
    // the form still being there. Charges are consumed before finish runs the caller's code.
    const auto take = [=, purse = charges](const Answer& answer) {
        const std::string_view problem = refusal(answer);
        if (price > 0 && problem.empty())
            purse->ConsumeCharges(price);
        finish.Run("answer to a club's form", problem); // what breaks there makes no failure of what was paid for
    };
    // Once the store shows the change as done, this supplies a fresh Answer in place of the one
    // that hasn't come; until then it gives null.
    const auto recall = [isDone] { return isDone() ? Shared<Answer>::New() : nullptr; };
    const auto failed = [finish] { finish(LocKey::UNKNOWN_ERROR); };
    sent = mainServer->SendChange(call, {.take = take, .recall = recall, .onFail = failed});
}

void ClubCreatePage::Describe(Fields& f) {
    PaidClubForm::Describe(f);
    f("_nameInput", _nameInput)("CreateClub", &ClubCreatePage::CreateClub);
}

void ClubCreatePage::Inject(Container& c) {
    PaidClubForm::Inject(c);
    c(user, emblems, clubInfo);
}

void ClubCreatePage::Start() {
    // Read once and kept, so that the price displayed is also the one checked and charged, even if
    // the configuration changes while the page is open.
    price = FirebaseRemote::Int("CreateClubCostCharges", 100);
    _chargesText->SetText(std::to_string(price));
    ClubWire::BasicClubInfo suggestion;
    suggestion.EmblemData = emblems->GetRandomData(user->UserId());
    suggestion.CountryCode = user->UserRepData()->CountryCode;
    _form->Set(suggestion, ClubWire::ClubMemberRank::Officer_InvitesExpels);
}

void ClubCreatePage::CreateClub() {
    if (!CanPay(price, InGameNotificationType::NORMAL))
        return;
    // The length counts UTF-16 units and must be at least 3: "ab" is refused, "abc" passes.
    if (Utf16Length(_nameInput->GetText()) <= 2)
        return Banners::DisplayNotification(LocText::CREATE_CLUB_ERROR_NAME_TOO_SHORT());
    ClubWire::CreateClubReq request;
    request.BasicClubInfo = _form->Settings();
    request.BasicClubInfo->ClubName = _nameInput->GetText();
    request.OfficerPowers = _form->OfficerPowers();
    Send([&] { return mainServer->ClubService->CreateClub(request); }, price,
         [](const ClubWire::CreateClubRes& answer) -> std::string_view {
             using enum ClubWire::ClubCreateStatus;
             switch (const ClubWire::ClubCreateStatus status = answer.ClubCreateStatus) {
             case SUCCESS:
                 return {};
             case FAIL_CLUB_NAME_TAKEN:
                 return LocKey::CLUB_NAME_ALREADY_TAKEN;
             case FAIL_INVALID_NAME:
                 return LocKey::INVALID_CLUB_NAME;
             case FAIL_INVALID_DESCRIPTION:
                 return LocKey::INVALID_CLUB_DESCRIPTION;
             default:
                 return Unexpected(status);
             }
         },
         [clubInfo = clubInfo, name = _nameInput->GetText()] {
             const auto& club = clubInfo->SelfClubInfo();
             return club && club->BasicClubInfo && club->BasicClubInfo->ClubName == name;
         },
         nullptr);
}

void ClubEditDialog::Describe(Fields& f) {
    PaidClubForm::Describe(f);
    f("_chargesRoot", _chargesRoot)("EditClubClick", &ClubEditDialog::EditClubClick);
}

void ClubEditDialog::Inject(Container& c) {
    PaidClubForm::Inject(c);
    c(dialog, clubInfo);
}

void ClubEditDialog::Set(Callback<> onSuccess) {
    const auto& club = clubInfo->SelfClubInfo();
    if (!club || !club->BasicClubInfo) {
        LogUtil::LogError("We should never show club edit dialog if user is not in club.");
        return dialog->CloseDialog();
    }
    _onSuccess = std::move(onSuccess);
    // The emblem to compare with: as long as the form holds this one, the edit is free.
    initialEmblem = club->BasicClubInfo->EmblemData;
    _form->Set(*club->BasicClubInfo, club->OfficerPowers);
    _form->EmblemPrice = club->EmblemChangeCostCharges;
    _form->OnEmblemChosen.Subscribe(this, [this] {
        // The price appears and disappears with the choice, so going back to the initial emblem
        // hides it again.
        _chargesRoot->SetActive(GetChangeCostCharges() > 0);
        _chargesText->SetText(GameUtil::FormatChips(GetChangeCostCharges()));
    });
}

// Works out the price anew from the form on each call. At a cost of 50, another emblem gives 50
// and the initial one 0, whatever else has been edited.
int ClubEditDialog::GetChangeCostCharges() const {
    const auto& club = clubInfo->SelfClubInfo();
    if (!club || _form->Settings().EmblemData == initialEmblem)
        return 0;
    // Clamped before the cast: a negative cost counts as 0, and one of 3000000000 as 2147483647,
    // where a bare cast could turn negative.
    return static_cast<int>(std::clamp<std::int64_t>(club->EmblemChangeCostCharges, 0, INT32_MAX));
}

void ClubEditDialog::EditClubClick() {
    // Taken once, so that the check, the charge and the test on the store all use the same price.
    const int price = GetChangeCostCharges();
    if (!CanPay(price, InGameNotificationType::NEGATIVE))
        return;
    const ClubWire::BasicClubInfo settings = _form->Settings();
    ClubWire::EditClubBasicInfoReq request;
    request.MemberAquireMethod = settings.MemberAquireMethod;
    request.CountryCode = settings.CountryCode;
    request.Description = settings.Description;
    request.EmblemData = settings.EmblemData;
    request.MinRequiredLevelToJoinOrRequestInv = settings.MinRequiredLevelToJoinOrRequestInv;
    request.OfficerPowers = _form->OfficerPowers();
    const auto refusal = [](const ClubWire::EditClubBasicInfoRes& answer) -> std::string_view {
        using enum ClubWire::EditClubBasicInfoStatus;
        switch (const ClubWire::EditClubBasicInfoStatus status = answer.Status) {
        case SUCCESS:
            return {};
        case FAIL_INVALID_DESCRIPTION:
            return LocKey::INVALID_CLUB_DESCRIPTION;
        case FAIL_NO_PERMISSION:
            return LocKey::NO_PERMISSIONS;
        default:
            return Unexpected(status);
        }
    };
    const auto edit = [&] { return mainServer->ClubService->EditClubBasicInfo(request); };
    // What costs nothing may be sent again; what costs something has changed the emblem.
    const auto isEdited = [clubInfo = clubInfo, price, emblem = +request.EmblemData] {
        const auto& club = clubInfo->SelfClubInfo();
        return price > 0 && club && club->BasicClubInfo && club->BasicClubInfo->EmblemData == emblem;
    };
    // Keeps the emblem that was sent, as the form may hold another by the time of the answer. With
    // it as the initial one, GetChangeCostCharges no longer asks a price for it.
    Send(edit, price, refusal, isEdited, [this, emblem = +request.EmblemData] {
        initialEmblem = emblem; // paid for
        dialog->CloseDialog();
        _onSuccess();
    });
}

}
