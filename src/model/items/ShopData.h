#pragma once

#include "model/Kinds.h"
#include "services/Kinds.h"

#include <vector>

class BaseBranchCheck;
class BaseOption;
class TagsConfig;

// One line of a shop's stock.
class BuyItemData final : public Object
{
public:
    int32_t itemId = 0;
    int32_t itemNum = 0; // left to sell
    float Price = 0;

    void Describe(Fields& f) override;
};

// The goods of a shop, in the order in which they lie there. While it is open its record, the panel and its copy of the
// authored shop all hold this one list: what is sold is gone for all of them.
class ShopStock final : public Object
{
public:
    std::vector<Ref<BuyItemData>> Lines;

    void Describe(Fields& f) override;
};

// Steps that run when something happens in the shop, if all the checks hold.
class BaseShopOptionData final : public Object
{
public:
    EShopTriggerType ETriType = EShopTriggerType::None;
    std::vector<Ref<BaseBranchCheck>> Chenck;
    std::vector<Ref<BaseOption>> Options;

    void Describe(Fields& f) override;
};

// A shop as it was authored. Whoever opens it works on a copy.
class ShopData final : public Object
{
public:
    ShopData();

    std::string ShopKey;
    Ref<ShopStock> ShopItemData = Make<ShopStock>();
    std::string ShopName; // text key
    std::string RoleSpr;  // picture of whoever stands behind the counter
    ESpeakerRole ShopSpeakRole = ESpeakerRole::None;
    std::string ShopBgm;
    Ref<TagsConfig> TagFunc;
    std::vector<Ref<BaseShopOptionData>> OptionDatas;

    void Describe(Fields& f) override;
};

// A price that the story set.
struct SetPriceItem
{
    int32_t itemId = 0;
    float Price = 0;

    void Describe(Fields& f);
};

// What a save knows of a shop that the investigator has been to.
class ShopViewRecord final : public Object
{
public:
    std::string ShopKey;
    Ref<ShopStock> ItemData;
    // What has happened there, in the words of its scripts.
    std::vector<std::string> ShopRecord;
    std::string RoleSprPath;
    std::vector<SetPriceItem> DiscountItems; // all that there were; each line has its own newest one

    // The record of this shop in the running world, made on the first visit. Afterwards the shop, which is the caller's
    // copy, sells what the record has left.
    static Ref<ShopViewRecord> Visit(const Ref<ShopData>& shop);

    void SetPrice(const Ref<BuyItemData>& line, float price);
    // To the nearest whole price.
    void Discount(const Ref<BuyItemData>& line, float factor);

    void Describe(Fields& f) override;
};
