#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// What a file says before any class reads it: JSON with its members in order. Looking into something that is not there,
// or is of another kind, gives an empty value instead of an error.
class Value
{
public:
    enum class EKind { None, Bool, Int, Real, Text, List, Map };
    using List = std::vector<Value>;
    using Member = std::pair<std::string, Value>;
    using Map = std::vector<Member>;

    // The text is no JSON, or nests or counts beyond all reason. Tells line and column.
    struct Broken : std::runtime_error
    {
        using runtime_error::runtime_error;
    };

    Value() = default;
    Value(bool value) : _content(value) {}
    Value(int32_t value) : _content(int64_t{value}) {}
    Value(uint32_t value) : _content(int64_t{value}) {}
    Value(int64_t value) : _content(value) {}
    Value(float value) : _content(double{value}) {}
    Value(double value) : _content(value) {}
    Value(std::string value) : _content(std::move(value)) {}
    Value(std::string_view value) : _content(std::string(value)) {}
    Value(const char* value) : _content(std::string(value)) {}
    Value(List value) : _content(std::move(value)) {}
    Value(Map value) : _content(std::move(value)) {}

    static Value Parse(std::string_view text);
    // Numbers that came from floats are written as the shortest text that reads back the same. Throws Broken for what
    // Parse would refuse.
    std::string Print(bool indented = false) const;

    EKind Kind() const { return static_cast<EKind>(_content.index()); }
    bool IsNone() const { return Kind() == EKind::None; }
    bool IsNumber() const { return Kind() == EKind::Int || Kind() == EKind::Real; }

    bool AsBool(bool otherwise = false) const;
    // Beyond the range of the type it stays at the end of it.
    int64_t AsInt(int64_t otherwise = 0) const;
    double AsReal(double otherwise = 0) const;
    // Empty for anything but a text.
    const std::string& AsText() const;
    const List& AsList() const;
    const Map& AsMap() const;

    const Value& operator[](std::string_view member) const;
    const Value& operator[](size_t item) const;
    const Value& operator[](const char* member) const { return (*this)[std::string_view(member)]; }
    const Value& operator[](int item) const { return (*this)[static_cast<size_t>(item)]; }

    // These make a list or a map of it.
    List& ToList();
    Map& ToMap();
    Value& Set(std::string_view member, Value value);
    Value& Add(Value item) { return ToList().emplace_back(std::move(item)); }

    friend bool operator==(const Value&, const Value&) = default;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> _content;
};
