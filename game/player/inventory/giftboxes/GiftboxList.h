#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"
#include "protocol/records/shared/Giftbox.h"

namespace kivo {

// What a tier of giftbox is called and looks like; the files stand in content/giftbox.
class Giftbox : public Asset {
public:
    void Describe(Fields& f) override;
    DataMainServer::Giftboxes::GiftboxType Type() const { return DataMainServer::Giftboxes::GiftboxType(tier - 1); }
    std::string LocalizedName() const;
    std::string LocalizedNameWithoutGiftbox() const;

    std::string NameKey, NameKeyWithoutGiftbox;
    std::shared_ptr<Sprite> Icon;

private:
    int tier = 1;
};

class GiftboxList {
public:
    GiftboxList();
    std::shared_ptr<const Giftbox>
    GetByType(DataMainServer::Giftboxes::GiftboxType type) const; // none for unknown ones

private:
    std::vector<std::shared_ptr<Giftbox>> giftboxes;
};

}
