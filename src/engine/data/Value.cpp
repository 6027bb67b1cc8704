/*
 * Reads JSON into a Value, writes it back, and gives typed access to what a Value holds. Parse
 * lets the library's events drive a Builder, which keeps a stack of the open lists and maps; Print
 * walks a finished Value with a Printer. The As functions and both operators leave the value alone
 * and answer a wrong kind with a fallback or something empty. ToList, ToMap and Set, in contrast,
 * turn the value into the kind they need and drop what it held.
 */
#include "engine/data/Value.h"

#include "engine/base/Text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

// Builder and Printer share both limits, so that whatever is printed stays within what can be
// parsed.
constexpr size_t MaxDepth = 200;
constexpr size_t MaxCount = 4'000'000;

// Takes what the parser finds and puts it in its place.
class Builder : public nlohmann::json_sax<nlohmann::json>
{
public:
    Value Result;
    std::string Error;

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(number_integer_t value) override { return Put(int64_t{value}); }
    bool number_unsigned(number_unsigned_t value) override
    {
        // Whole numbers without a minus arrive here. One too large for int64_t becomes the largest
        // instead of turning negative.
        constexpr auto max = std::numeric_limits<int64_t>::max();
        return Put(static_cast<int64_t>(std::min<uint64_t>(value, max)));
    }
    bool number_float(number_float_t value, const string_t&) override { return Put(value); }
    bool string(string_t& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Value::Map{}); }
    bool key(string_t& name) override
    {
        // The member starts as none, and Place fills the last one. A repeated name is not merged:
        // both stay, and operator[] finds the first.
        _open.back()->ToMap().emplace_back(std::move(name), Value());
        return true;
    }
    bool end_object() override { return Close(); }
    bool start_array(size_t) override { return Open(Value::List{}); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override
    {
        Error = error.what();
        return false;
    }

private:
    // Returns where the value now lies, or null to stop the parse. For {"a": [1]} the map becomes
    // Result and is opened, the list goes into the member "a" and is opened, and 1 is added to the
    // list.
    Value* Place(Value value)
    {
        if (++_count > MaxCount) {
            Error = "too many values";
            return nullptr;
        }
        if (_open.empty()) {
            Result = std::move(value);
            return &Result;
        }
        auto& parent = *_open.back();
        if (parent.Kind() == Value::EKind::List)
            return &parent.Add(std::move(value));
        auto& member = parent.ToMap().back().second;
        member = std::move(value);
        return &member;
    }
    bool Put(Value value) { return Place(std::move(value)); }
    bool Open(Value value)
    {
        if (_open.size() == MaxDepth) {
            Error = "nested too deeply";
            return false;
        }
        // Placed first, then opened: the stack must point at the value in the tree, not at the
        // local one. The pointer stays good, since its parent grows again only after Close.
        auto* place = Place(std::move(value));
        if (place)
            _open.push_back(place);
        return place;
    }
    bool Close()
    {
        _open.pop_back();
        return true;
    }

    std::vector<Value*> _open;
    size_t _count = 0;
};

bool IsPlain(unsigned char c) { return c >= 0x20 && c < 0x80 && c != '"' && c != '\\'; }

// Whatever the game holds, what is written can be read again: so broken bytes and endless numbers are mended here.
void PrintText(const std::string& text, std::string& out)
{
    out += '"';
    for (size_t i = 0; i < text.size(); ++i) {
        // Plain characters are copied as one run, and only what stops the run is looked at singly.
        const size_t plain = i;
        while (i < text.size() && IsPlain(text[i]))
            ++i;
        out.append(text, plain, i - plain);
        if (i == text.size())
            break;
        const unsigned char c = text[i];
        if (c >= 0x80) {
            auto rest = std::string_view(text).substr(i);
            // What is left in `rest` shows where the next character starts. A genuine U+FFFD takes
            // the same branch and comes out unchanged.
            const bool isBroken = TakeCharacter(rest) == U'\uFFFD';
            const size_t next = text.size() - rest.size();
            isBroken ? out.append("\uFFFD") : out.append(text, i, next - i);
            // One less, as the loop adds it again.
            i = next - 1;
            continue;
        }
        switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\t': out += "\\t"; break;
        case '\r': out += "\\r"; break;
        default:
            constexpr char digits[] = "0123456789abcdef";
            out += "\\u00";
            out += digits[c >> 4];
            out += digits[c & 15];
        }
    }
    out += '"';
}

template <class T>
void PrintNumber(T value, std::string& out)
{
    // Room for any int64_t or the shortest form of a double. to_chars writes no ending zero, so
    // its end pointer sets the length.
    char text[40];
    out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
}

void PrintReal(double value, std::string& out)
{
    // JSON has no NaN. As null it comes back as none, for which AsReal gives the caller's
    // fallback.
    if (std::isnan(value)) {
        out += "null";
        return;
    }
    value = std::clamp(value, -std::numeric_limits<double>::max(), std::numeric_limits<double>::max());
    const size_t start = out.size();
    // A double that is exactly a float gets the float's shorter digits: 0.1f prints as 0.1, not as
    // 0.10000000149011612. The range is tested first because converting a larger double to float
    // is undefined.
    if (std::abs(value) <= std::numeric_limits<float>::max() && static_cast<float>(value) == value)
        PrintNumber(static_cast<float>(value), out);
    else
        PrintNumber(value, out);
    // So that it comes back as the same kind.
    if (out.find_first_of(".e", start) == out.npos)
        out += ".0";
}

// One Printer serves one Print: _depth sets the indentation and the nesting limit, _count runs
// over the whole tree.
class Printer
{
public:
    Printer(std::string& out, bool indented) : _out(out), _indented(indented) {}

    void Print(const Value& value)
    {
        if (++_count > MaxCount)
            throw Value::Broken("too many values");
        switch (value.Kind()) {
        case Value::EKind::None: _out += "null"; break;
        case Value::EKind::Bool: _out += value.AsBool() ? "true" : "false"; break;
        case Value::EKind::Int: PrintNumber(value.AsInt(), _out); break;
        case Value::EKind::Real: PrintReal(value.AsReal(), _out); break;
        case Value::EKind::Text: PrintText(value.AsText(), _out); break;
        case Value::EKind::List: PrintList(value.AsList()); break;
        case Value::EKind::Map: PrintMap(value.AsMap()); break;
        }
    }

private:
    void PrintList(const Value::List& list)
    {
        // Points and colours stay on one line.
        bool flat = std::all_of(list.begin(), list.end(), [](auto& item) { return item.IsNumber(); });
        Open('[');
        for (size_t i = 0; i < list.size(); ++i) {
            if (i)
                _out += flat && _indented ? ", " : ",";
            if (!flat)
                NewLine();
            Print(list[i]);
        }
        // Lowered before the new line, so that the closing bracket lines up with the line that
        // opened it.
        --_depth;
        if (!flat)
            NewLine();
        _out += ']';
    }
    void PrintMap(const Value::Map& map)
    {
        Open('{');
        for (size_t i = 0; i < map.size(); ++i) {
            if (i)
                _out += ',';
            NewLine();
            PrintText(map[i].first, _out);
            _out += _indented ? ": " : ":";
            Print(map[i].second);
        }
        --_depth;
        // An empty map stays "{}" on one line.
        if (!map.empty())
            NewLine();
        _out += '}';
    }
    void Open(char bracket)
    {
        // 200 levels pass, the bracket of the next one throws.
        if (_depth++ == MaxDepth)
            throw Value::Broken("nested too deeply");
        _out += bracket;
    }
    void NewLine()
    {
        if (_indented)
            _out.append(1, '\n').append(_depth * 2, ' ');
    }

    std::string& _out;
    bool _indented;
    size_t _depth = 0;
    size_t _count = 0;
};

// Shared by all lookups that find nothing, so that they can return a reference.
const Value none;

} // namespace

// Throws Broken with the builder's message, or "no JSON" if it left none. Anything but comments
// and blanks after the value is an error, too.
Value Value::Parse(std::string_view text)
{
    Builder builder;
    // Comments are welcome in authored files.
    if (!nlohmann::json::sax_parse(text.begin(), text.end(), &builder, nlohmann::json::input_format_t::json, true, true))
        throw Broken(builder.Error.empty() ? "no JSON" : builder.Error);
    return std::move(builder.Result);
}

std::string Value::Print(bool indented) const
{
    std::string out;
    Printer(out, indented).Print(*this);
    return out;
}

bool Value::AsBool(bool otherwise) const
{
    auto* value = std::get_if<bool>(&_content);
    return value ? *value : otherwise;
}

// Reals lose their fraction towards zero: 2.9 gives 2 and -2.9 gives -2.
int64_t Value::AsInt(int64_t otherwise) const
{
    if (auto* value = std::get_if<int64_t>(&_content))
        return *value;
    auto* real = std::get_if<double>(&_content);
    if (!real || std::isnan(*real))
        return otherwise;
    // Just inside the range of int64_t, about 9.22e18, beyond which the cast would be undefined.
    if (*real >= 9.2e18)
        return std::numeric_limits<int64_t>::max();
    return *real <= -9.2e18 ? std::numeric_limits<int64_t>::min() : static_cast<int64_t>(*real);
}

// Whole numbers beyond 2^53 may be rounded.
double Value::AsReal(double otherwise) const
{
    if (auto* value = std::get_if<double>(&_content))
        return *value;
    auto* whole = std::get_if<int64_t>(&_content);
    return whole ? static_cast<double>(*whole) : otherwise;
}

// The reference leads into this value and ends when its content is replaced.
const std::string& Value::AsText() const
{
    static const std::string empty;
    auto* value = std::get_if<std::string>(&_content);
    return value ? *value : empty;
}

const Value::List& Value::AsList() const
{
    static const List empty;
    auto* value = std::get_if<List>(&_content);
    return value ? *value : empty;
}

const Value::Map& Value::AsMap() const
{
    static const Map empty;
    auto* value = std::get_if<Map>(&_content);
    return value ? *value : empty;
}

// Searches from the front, so the cost grows with the number of members. On anything but a map it
// finds none.
const Value& Value::operator[](std::string_view member) const
{
    for (auto& [name, value] : AsMap())
        if (name == member)
            return value;
    return none;
}

const Value& Value::operator[](size_t item) const
{
    auto& list = AsList();
    return item < list.size() ? list[item] : none;
}

// References into the former content are dead if the kind changes here.
Value::List& Value::ToList()
{
    if (Kind() != EKind::List)
        _content = List{};
    return std::get<List>(_content);
}

Value::Map& Value::ToMap()
{
    if (Kind() != EKind::Map)
        _content = Map{};
    return std::get<Map>(_content);
}

// A known name keeps its position; a new one goes to the end, which may move the other members and
// so invalidate references to them.
Value& Value::Set(std::string_view member, Value value)
{
    auto& map = ToMap();
    for (auto& [name, old] : map)
        if (name == member)
            return old = std::move(value);
    return map.emplace_back(member, std::move(value)).second;
}
