#pragma once

#include "core/helpers/OperationViewData.h"
#include "core/objects/GamePoolManager.h"
#include "engine/base/OrderedMap.h"

#include <string_view>

class Image;
class RoleData;
class Text;

// The small things that everybody needs now and then. Copies of templates are in GamePoolManager.h, buttons of the option
// menu in OperationViewData.h, files in Resources.h.
namespace GameHelper {

// Of the object and of everything below it that can be seen.
void SetLayer(const Ref<Transform>& transform, std::string_view layer);

// Binds a text to a key: it follows the player's language.
void SetLocalization(const Ref<Text>& text, const std::string& key, std::vector<std::string> values = {});
// As wide as it would be on one line, with its marks read as letters.
float GetStringWidth(const Ref<Text>& text, std::string_view string);
// Breaks a text where it passes the width. Letters that stand in marks only take no room.
std::string AdjustStringWidth(const std::string& text, const Ref<Text>& label, float width);

// Gives the image the size of its picture, made smaller where its longer side passes the limit.
void AdjustImage(const Ref<Image>& image, Vec2 limit);
// The same, but only pictures above 390 are held to the limit.
void SetNativeSizeMax(const Ref<Image>& image, Vec2 limit);

// A new role of this row; none for an unknown id.
Ref<RoleData> GetRoleData(int32_t id);

// A copy of its own, with all that belongs to it, so that authored things can be changed.
Ref<Object> CloneObject(const Ref<Object>& object);
template <class T>
Ref<T> Clone(const Ref<T>& object)
{
    return Cast<T>(CloneObject(object));
}

// "1|2|3", with or without a bar before it. What is no number is left out.
std::vector<int32_t> ToList(std::string_view text);
std::string ToSaveString(const std::vector<int32_t>& list);

// Places in a text for the coloured name of a skill or an attribute.
std::string GetSKillNameEffect(int32_t id);
std::string GetAttrNameEffect(int32_t id);
// What a change is called: "Luck decreased by [1D3]=3".
std::string GetTitleStr(const std::string& typeName, int32_t change, const std::string& dice);

// The nearest one; halves go up, also below zero.
int32_t GetRoundInt(float value);
// All colours end up gone; a text that closes none keeps its marks.
std::string RemoveColor(std::string text);

// Adds it to the table if the key is new.
const std::string& GetValue(OrderedMap<std::string, std::string>& table, const std::string& key,
                            const std::string& otherwise);

// What developers read along with; the mode chooses a colour from 1 to 5.
void MyDebug(const std::string& text, int mode);

} // namespace GameHelper
