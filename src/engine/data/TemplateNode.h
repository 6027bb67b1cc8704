#pragma once

#include "engine/data/Template.h"
#include "engine/data/Value.h"

#include <unordered_map>
#include <vector>

struct ClassEntry;

// What a template knows of one of its objects.
struct TemplateNode
{
    struct Part
    {
        const ClassEntry* Class;
        Value Fields;
    };

    // With all below. Throws Value::Broken where the tree makes no sense; `source` is for messages.
    static std::unique_ptr<TemplateNode> Read(const Value& tree, const std::string& source);

    // The names from below the template's root: "Design/Node#1" is the second "Node" there. Empty for the root.
    std::string Place() const;
    using Places = std::unordered_map<std::string, const TemplateNode*>;
    void AddPlaces(Places& places) const;
    // With all below.
    int Count() const { return End - Index; }

    std::string Name;
    bool IsRect = false;
    bool IsActive = true;
    int Layer = 0;
    int32_t Number = 0; // of a copied object
    Value Transform;
    std::vector<Part> Parts;
    std::vector<TemplateNode> Children;

    const TemplateNode* Parent = nullptr;
    int Ordinal = 0; // among the siblings of its name
    int Index = 0;   // when the whole tree is counted from the top
    int End = 0;     // the index after all below

private:
    void Read(const Value& tree, const std::string& source, bool isParentRect);
    void Settle(int& index);
};

// One making of a template, known to all that was made then. A save tells by it what is of one piece.
struct TemplateCopy : Object
{
    Ref<Template> Of;
    const TemplateNode* Root = nullptr;
    int32_t FirstId = 0;                   // copies are made again in the order in which they were made
    std::vector<const TemplateNode*> Gone; // what was destroyed since
};
