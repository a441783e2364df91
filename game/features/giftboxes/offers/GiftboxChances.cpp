/*
 * Fetches the drop chances of the box types from the main server and turns them into rows of coins
 * and percentages. The data comes by two ways: a cache that keeps a filled answer and announces it
 * by an event, and a dialog that sends a request of its own when it starts. Both end in the same
 * item view, which fills whichever labels it has been given. Users of the cache subscribe first,
 * then ask, then read the table, because no event follows when the table is already filled.
 */
#include "game/features/giftboxes/offers/GiftboxChances.h"

#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/GiftboxesService.h"

namespace kivo {

KIVO_COMPONENT(GiftboxChancesItem)
KIVO_COMPONENT(GiftboxChancesDialog)

using DataMainServer::Giftboxes::GetGiftboxTypeInfoReq;
using DataMainServer::Giftboxes::GetGiftboxTypeInfoRes;

void GiftboxChancesCache::Inject(Container& c) {
    c(mainServer);
}

void GiftboxChancesCache::TryDownloadInfo() {
    // A filled table ends the call before the flag is touched. Otherwise the exchange sets the
    // flag and tells whether a request was already under way. A failure clears it without an
    // event, so a new attempt needs another call.
    if (!table.empty() || std::exchange(_callInProgress, true))
        return;
    mainServer->GiftboxesService->GetGiftboxTypeInfo(GetGiftboxTypeInfoReq())
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this](const GetGiftboxTypeInfoRes& answer) {
                        // The flag and the table are set before the event is raised, because
                        // listeners read CachedResponse from inside it.
                        _callInProgress = false;
                        table = answer.BoxTypeInfo;
                        OnDownloaded.RaiseGuarded("the chances of giftboxes");
                    })
        .OnFailed(this, [this] { _callInProgress = false; });
}

void GiftboxChancesItem::Describe(Fields& f) {
    f("giftboxImage", giftboxImage)("giftboxName", giftboxName)("coinsRangeText", coinsRangeText);
    f("tier1CardChanceText", tier1CardChanceText)("tier2CardChanceText", tier2CardChanceText)("tier3CardChanceText",
                                                                                              tier3CardChanceText);
    f("coinsTier1", coinsTier1)("coinsTier2", coinsTier2)("coinsTier3", coinsTier3);
    f("_addChanceWordWhereApplicable", _addChanceWordWhereApplicable);
}

void GiftboxChancesItem::SetItem(const DataMainServer::Giftboxes::GiftboxTypeInfo& info, const Giftbox& giftbox,
                                 bool useShortNames) {
    const auto write = [](const Ref<Text>& label, const std::string& text) {
        if (label)
            label->SetText(text);
    };
    if (giftboxImage)
        giftboxImage->SetSprite(giftbox.Icon);
    write(giftboxName, useShortNames ? giftbox.LocalizedNameWithoutGiftbox() : giftbox.LocalizedName());
    write(coinsRangeText,
          GameUtil::FormatChips(info.CoinDropRangeStart) + " - " + GameUtil::FormatChips(info.CoinDropRangeEnd));
    write(tier1CardChanceText, GetChancesText(info.Tier1CardChance, _addChanceWordWhereApplicable));
    write(tier2CardChanceText, GetChancesText(info.Tier2CardChance, _addChanceWordWhereApplicable));
    write(tier3CardChanceText, GetChancesText(info.Tier3CardChance, _addChanceWordWhereApplicable));
    // The position in the list is compared with the number of the box's type, so the count goes on
    // even where a heap is missing.
    for (int type = 0; const Ref<SceneObject>& heap : {coinsTier1, coinsTier2, coinsTier3}) {
        if (heap)
            heap->SetActive(type == static_cast<int>(giftbox.Type()));
        ++type;
    }
}

std::string GiftboxChancesItem::GetChancesText(double chances, bool addChanceWord) {
    if (chances >= 1)
        return Format("{0:0}X", chances);
    // As a double, 0.07 * 100 is 7.000000000000001; the tolerance of 0.01 still lets it through as
    // "7%". 0.125 gives 12.5 against a whole 12, and that difference of 0.5 leads to the form with
    // decimals.
    const double percent = chances * 100, whole = std::nearbyint(static_cast<float>(percent));
    if (percent - whole >= static_cast<double>(0.01f))
        return Format("{0:P}", chances);
    const std::string text = Format("{0:0}%", whole);
    // The word joins whole percentages alone, since the other two forms have returned by now.
    return addChanceWord ? Translator::T("X_CHANCE_GIFTBOX_SHARD_INFO", text) : text;
}

void GiftboxChancesDialog::Describe(Fields& f) {
    f("loadingPanel", loadingPanel).Required()("giftboxItemTemplate", giftboxItemTemplate).Required();
}

void GiftboxChancesDialog::Start() {
    container->Get<MainServerConnection>()
        ->GiftboxesService->GetGiftboxTypeInfo(GetGiftboxTypeInfoReq())
        .SetTarget(this)
        .OnComplete(this, &GiftboxChancesDialog::Show)
        .OnFailed([this] {
            Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON"));
            GetComponent<IDialog>()->CloseDialog();
        });
}

void GiftboxChancesDialog::Show(const GetGiftboxTypeInfoRes& answer) {
    // A type that GiftboxList doesn't know gets no row.
    for (const auto& [type, info] : answer.BoxTypeInfo)
        if (const auto giftbox = container->Get<GiftboxList>()->GetByType(type)) {
            const Ref<SceneObject> row =
                container->Instantiate(&giftboxItemTemplate->Owner(), giftboxItemTemplate->GetTransform().Parent());
            row->SetActive(true);
            row->GetComponent<GiftboxChancesItem>()->SetItem(*info, *giftbox, true);
        }
    // The rows are in place before the panel begins to fade, and it is switched off once it is
    // invisible.
    Tween::Fade(loadingPanel, 0, 0.3f).OnComplete(this, [this] { loadingPanel->SetActive(false); });
}

}
