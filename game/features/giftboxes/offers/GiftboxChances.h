#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/GiftboxesService.h"

namespace kivo {

class Giftbox;
class MainServerConnection;

// What each tier of box may hold, asked of the server once in a run.
class GiftboxChancesCache : public Mortal {
public:
    using Table = wire::Map<DataMainServer::Giftboxes::GiftboxType, Shared<DataMainServer::Giftboxes::GiftboxTypeInfo>>;
    void Inject(Container& c);
    void TryDownloadInfo();
    const Table& CachedResponse() const { return table; } // empty until it has come

    Event<> OnDownloaded;

private:
    MainServerConnection* mainServer = nullptr;
    Table table;
    bool _callInProgress = false;
};

// The coins and the chances of one tier; every part is optional.
class GiftboxChancesItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void SetItem(const DataMainServer::Giftboxes::GiftboxTypeInfo& info, const Giftbox& giftbox, bool useShortNames);
    static std::string GetChancesText(double chances,
                                      bool addChanceWord = false); // "25%", "12.50%", and from 1 on "2X"

private:
    Ref<Image> giftboxImage;
    Ref<Text> giftboxName, coinsRangeText, tier1CardChanceText, tier2CardChanceText, tier3CardChanceText;
    Ref<SceneObject> coinsTier1, coinsTier2, coinsTier3;
    bool _addChanceWordWhereApplicable = false;
};

class GiftboxChancesDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;

private:
    void Show(const DataMainServer::Giftboxes::GetGiftboxTypeInfoRes& answer);

    Container* container = nullptr;
    Ref<CanvasGroup> loadingPanel;
    Ref<GiftboxChancesItem> giftboxItemTemplate;
};

}
