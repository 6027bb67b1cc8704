#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

using Names = std::set<std::string>;

struct NamingField;

// Whoever writes a story names things by keys, numbers and paths. What is named is gathered from all tables and files, and
// looked up when everything is known.
class NameCheck
{
public:
    std::map<std::string, Names, std::less<>> Known; // by the kind of thing
    Names OwnKeys;                                   // of steps and tags: these keep records without being told to

    // Number 0 is nobody and nothing.
    void Add(std::string_view kind, const std::string& name, const std::string& place);
    // What a field says. Its way begins with the class that it belongs to: "ShowContentOption.Data.Name".
    void AddField(std::string_view way, const std::string& name, const std::string& place);
    bool IsNamed(std::string_view kind, const std::string& name) const;
    // Tells what nobody has.
    void Tell() const;

    // "; do you mean ...?", if something is called nearly so.
    static std::string Advise(const std::string& wrong, const Names& known);

private:
    struct Use
    {
        const NamingField* Field;
        std::string Name, Place;
    };
    bool IsThere(const Use& use, const Names& known) const;

    std::vector<Use> _uses;
};
