/*
 * Gathers small helpers for layers, texts, images, roles, object copies and saved number lists;
 * they keep no state between calls. Some lean on others: AdjustStringWidth asks RemoveColor which
 * characters show and GetStringWidth how wide each is, and SetNativeSizeMax leaves the shrinking
 * to AdjustImage. ToSaveString writes what ToList reads. GetValue may add to the table it is
 * given.
 */
#include "core/helpers/GameHelper.h"

#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "services/UILocalization.h"

#include <cmath>

void GameHelper::SetLayer(const Ref<Transform>& transform, std::string_view layer)
{
    const int number = Layers::Number(layer);
    for (auto& each : transform->Owner()->AllInChildren<Transform>())
        each->Owner()->SetLayer(number);
}

void GameHelper::SetLocalization(const Ref<Text>& text, const std::string& key, std::vector<std::string> values)
{
    // A second call reuses the binding and changes its key, so bindings don't pile up on one text.
    auto binding = text->Owner()->GetOrAdd<UILocalization>();
    binding->FreshKey(key);
    if (!values.empty())
        binding->FreshValue(std::move(values));
}

float GameHelper::GetStringWidth(const Ref<Text>& text, std::string_view string)
{
    auto style = text->Style();
    // The style is a copy, so the label itself keeps its markup setting.
    style.HasMarkup = false;
    TextLayout layout;
    layout.SetStyle(style);
    layout.SetText(string);
    return layout.PreferredWidth();
}

std::string GameHelper::AdjustStringWidth(const std::string& text, const Ref<Text>& label, float width)
{
    const std::string shown = RemoveColor(text);
    std::string result;
    float used = 0;
    for (std::string_view rest = text; !rest.empty();) {
        // The character is what TakeCharacter removed from the front of rest, so one of several
        // bytes stays whole.
        auto character = rest;
        TakeCharacter(rest);
        character.remove_suffix(rest.size());
        // The sum grows only for characters found in the text without colours. The break goes
        // before the one that reaches the width: at width 100 and 30 each, the fourth makes 120
        // and starts the new line.
        if (shown.find(character) != shown.npos && (used += GetStringWidth(label, character)) >= width) {
            result += '\n';
            used = 0;
        }
        result += character;
    }
    return result;
}

void GameHelper::AdjustImage(const Ref<Image>& image, Vec2 limit)
{
    image->SetNativeSize();
    auto size = image->Rect()->Size();
    // Only the longer side is compared, and equal sides go by the height. 800x400 with a limit of
    // 400x400 is halved to 400x200.
    if (size.X > size.Y && size.X > limit.X)
        size = size * (limit.X / size.X);
    else if (size.Y >= size.X && size.Y > limit.Y)
        size = size * (limit.Y / size.Y);
    image->Rect()->SetSize(size);
}

void GameHelper::SetNativeSizeMax(const Ref<Image>& image, Vec2 limit)
{
    constexpr float large = 390;
    image->SetNativeSize();
    if (image->Rect()->Width() > large || image->Rect()->Height() > large)
        AdjustImage(image, limit);
}

Ref<RoleData> GameHelper::GetRoleData(int32_t id)
{
    auto tables = SheetManager::Instance()->MainSheet;
    if (!tables || !tables->RoleSetSheet.Find(id))
        return nullptr;
    auto role = Make<RoleData>();
    role->LoadConfigData(id);
    return role;
}

Ref<Object> GameHelper::CloneObject(const Ref<Object>& object)
{
    if (!object)
        return nullptr;
    // The object is written to a value and a new one is read from it. Connect needs the writer's
    // numbers, so the writer has to live until then.
    FieldWriter writer(Copied);
    auto value = writer.WriteWhole(object);
    FieldReader reader(Copied, "copy");
    auto copy = reader.ReadWhole(value);
    // What belongs to others stays theirs.
    reader.Connect(writer.Numbered());
    return copy;
}

std::vector<int32_t> GameHelper::ToList(std::string_view text)
{
    std::vector<int32_t> list;
    // A leading bar gives an empty piece, which fails to parse and drops out: "|1|2" and "1|2"
    // both give 1 and 2.
    for (auto& piece : Split(text, "|"))
        if (int32_t value; TryParse(piece, value))
            list.push_back(value);
    return list;
}

std::string GameHelper::ToSaveString(const std::vector<int32_t>& list)
{
    std::string text;
    for (auto value : list)
        text += "|" + ToText(value);
    return text;
}

std::string GameHelper::GetSKillNameEffect(int32_t id) { return "{$SKILL:" + ToText(id) + "}"; }

std::string GameHelper::GetAttrNameEffect(int32_t id) { return "{$ATTR:" + ToText(id) + "}"; }

std::string GameHelper::GetTitleStr(const std::string& typeName, int32_t change, const std::string& dice)
{
    auto key = change > 0 ? "ui_changepanel_dec_01" : "ui_changepanel_dec_02";
    auto title = Format(Localized(key), typeName) + " ";
    if (dice.find_first_of("Dd") == dice.npos)
        return title + dice;
    // The substr skips one character if there is a minus: "-1D3" with a change of -3 ends in
    // "[1D3]=3". The wider type lets abs take the lowest int32_t as well.
    return title + "[" + dice.substr(dice.starts_with('-')) + "]=" + ToText(std::abs(int64_t{change}));
}

// 2.5 becomes 3, -2.5 becomes -2 and -2.6 becomes -3.
int32_t GameHelper::GetRoundInt(float value) { return WholePart(std::floor(value + 0.5f)); }

std::string GameHelper::RemoveColor(std::string text)
{
    // Each pass cuts the first mark of whatever kind, until no closing colour is left. That
    // closing mark guarantees a '>' behind the first '<', so each erase finds its end.
    while (text.find("</color>") != text.npos || text.find("</Color>") != text.npos) {
        auto start = text.find('<');
        text.erase(start, text.find('>', start) - start + 1);
    }
    return text;
}

const std::string& GameHelper::GetValue(OrderedMap<std::string, std::string>& table, const std::string& key,
                                        const std::string& otherwise)
{
    // The first default stays in the table, so a later call with another one still gets the first.
    if (!table.Contains(key))
        table[key] = otherwise;
    return table.At(key);
}

void GameHelper::MyDebug(const std::string& text, int mode)
{
    constexpr const char* colors[] = {"#00ffffff", "#17FF00", "#F2FF00", "#00F1E5", "#FF64E3", "#FF0000"};
    Log::Info("<color=" + std::string(colors[mode >= 1 && mode <= 5 ? mode : 0]) + ">" + text + "</color>");
}
