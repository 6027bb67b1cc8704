/*
 * Writes a tree of scene objects as data and builds it again. Writer gathers the pieces the tree
 * consists of, numbers them, and then notes the tree and whatever else it refers to. Reader makes
 * the pieces first, moves their objects to where the tree has them, reads the fields, connects
 * references and finally destroys what is left over. SavedTree holds the finished root until Enter
 * wakes it, and destroys it if that does not happen. Both sides have to agree on piece numbers,
 * places and part names.
 */
#include "engine/scene/SavedTree.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/SceneBuilder.h"

#include <boost/core/demangle.hpp>
#include <boost/unordered/unordered_flat_set.hpp>

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

// {
//   "Pieces": [{"Template": "Room", "Gone": ["Design/Node#1"]}, {"Name": "Hero"}],
//   "Root": {"$n": 1, "Piece": 0, "Active": true, "Layer": 0, "Transform": {...},
//            "Parts": [{"$type": "BattleArtRoom", "$n": 3, ...}],
//            "Children": [{"$n": 4, "Piece": 0, "Place": "Design", ...}]},
//   "Others": [{"$n": 9, "Piece": 0, "Place": "Camera", "Part": "Camera"}]
// }
//
// Pieces are made at once: copies of templates, and single objects that code made. They stand in the order in which they
// were made, for hooks run in it. The tree then says which parts of them are where. Others are not kept themselves, but
// something refers to them.

namespace {

// The budget of one reading. Objects of templates, single objects and added components draw on it
// together.
constexpr int MaxObjects = 200'000;

// A component by its class; the second Lamp of an object is "Lamp#1". Empty for those that no file can name.
std::string PartName(const SceneObject& object, const Component& part)
{
    if (&part == object.Trans().Raw())
        return "Transform";
    auto* entry = Classes::Of(part);
    // Counts earlier components of the same class, so the name depends on their order on the
    // object. ReadParts counts the same way.
    int ordinal = 0;
    for (auto& component : object.Components()) {
        if (component.Raw() == &part)
            break;
        if (Classes::Of(*component.Raw()) == entry)
            ++ordinal;
    }
    return entry ? entry->Name + (ordinal ? "#" + ToText(ordinal) : "") : "";
}

Ref<Component> FindPart(const SceneObject& object, const std::string& name)
{
    // Compares the names PartName gives, so that writing and finding cannot drift apart.
    for (auto& component : object.Components())
        if (PartName(object, *component.Raw()) == name)
            return component;
    return nullptr;
}

} // namespace

class SavedTree::Writer
{
public:
    Tape Write(const Ref<SceneObject>& root)
    {
        // The pieces have to be known before they can be sorted and numbered, and numbered before
        // an object can name its own.
        Collect(*root);
        _notes.Enter("Pieces");
        WritePieces();
        _notes.Leave();
        _notes.Enter("Root");
        WriteObject(root);
        _notes.Leave();
        // Comes last, because writing the tree is what fills the list of numbered references.
        _notes.Enter("Others");
        WriteOthers();
        _notes.Leave();
        return std::move(_notes);
    }

private:
    struct Piece
    {
        int32_t FirstId;
        // What identifies the piece: the template copy, or the object itself when it stands alone.
        // Object is one member of the piece through which its data is reached.
        const Object* Made;
        const SceneObject* Object;
    };

    // The copy of a template that the object belongs to, or the object itself.
    static const Object* PieceOf(const SceneObject& object)
    {
        auto* copy = object._copy.Raw();
        // A copy whose template has no path could not be loaded again, so each of its objects
        // counts as a piece of its own.
        return copy && !copy->Of->Path().empty() ? static_cast<const Object*>(copy) : &object;
    }

    void Collect(const SceneObject& object)
    {
        _kept.insert(&object);
        auto* made = PieceOf(object);
        // The 0 only holds the place; WritePieces puts in the real number. Further objects of the
        // same copy find the entry and add no second piece.
        if (_pieceNumbers.emplace(made, 0).second)
            _pieces.push_back({made == &object ? object.InstanceId() : object._copy->FirstId, made, &object});
        for (auto& child : object.Children())
            if (child->IsSaved())
                Collect(*child);
    }

    void WritePieces()
    {
        // The walk met the pieces in the order of the tree. Pieces with first ids 40 and 12 get
        // the numbers 1 and 0.
        std::sort(_pieces.begin(), _pieces.end(), [](auto& a, auto& b) { return a.FirstId < b.FirstId; });
        _notes.PutList();
        int32_t number = 0;
        for (auto& [firstId, made, object] : _pieces) {
            _pieceNumbers[made] = number++;
            _notes.Item();
            if (made == object) {
                _notes.Member("Name", object->Name());
                _notes.Member("IsRect", object->Rect() != nullptr);
            } else {
                auto& copy = *object->_copy;
                _notes.Member("Template", copy.Of->Path());
                // A copy may have been made from a part of a template, so the node it began at is
                // noted too.
                _notes.Member("Part", copy.Root->Place());
                _notes.Enter("Gone");
                _notes.PutList();
                for (auto* node : copy.Gone) {
                    _notes.Item();
                    _notes.Put(node->Place());
                    _notes.Leave();
                }
                _notes.Leave();
            }
            _notes.Leave();
        }
    }

    void WritePlace(const SceneObject& object)
    {
        auto* piece = PieceOf(object);
        // Throws for a piece that was not collected. Collect has seen those of the tree, and
        // WriteOthers checks before it calls this.
        _notes.Member("Piece", _pieceNumbers.at(piece));
        if (piece != &object)
            _notes.Member("Place", object.PlaceInTemplate());
    }

    void WritePart(const Ref<Component>& component, const std::string* className)
    {
        // The transform is written without a class, since the reader takes it from the object.
        if (className)
            _notes.Member("$type", *className);
        _notes.Member("$n", _writer.NumberOf(component));
        _writer.Note(*component);
    }

    void WriteObject(const Ref<SceneObject>& object)
    {
        _notes.Member("$n", _writer.NumberOf(object));
        WritePlace(*object);
        _notes.Member("Active", object->IsActive());
        _notes.Member("Layer", object->Layer());
        _notes.Enter("Transform");
        // An untouched transform is noted by its number alone: references to it still work, and
        // the reader leaves it as the piece was made.
        if (object->IsWhereItWasMade())
            _notes.Member("$n", _writer.NumberOf(object->Trans()));
        else
            WritePart(object->Trans(), nullptr);
        _notes.Leave();
        _notes.Enter("Parts");
        _notes.PutList();
        for (auto& component : object->Components())
            if (auto* entry = Classes::Of(*component)) {
                _notes.Item();
                WritePart(component, &entry->Name);
                _notes.Leave();
            } else if (component != object->Trans()) {
                const Component& part = *component;
                Log::Error("not saved, for its class is not registered: " + boost::core::demangle(typeid(part).name()) +
                           " of " + object->Path());
            }
        _notes.Leave();
        _notes.Enter("Children");
        _notes.PutList();
        for (auto& child : object->Children())
            if (child->IsSaved()) {
                _notes.Item();
                WriteObject(child);
                _notes.Leave();
            }
        _notes.Leave();
    }

    void WriteOthers()
    {
        _notes.PutList();
        auto& numbered = _writer.Numbered();
        for (size_t i = 0; i < numbered.size(); ++i) {
            auto component = Cast<Component>(numbered[i]);
            // A reference may lead to a component or to an object; either way the object decides
            // whether it can be found again.
            auto object = component ? component->Owner() : Cast<SceneObject>(numbered[i]);
            // Kept objects have their numbers in the tree already. An object whose piece is not
            // saved will not exist after reading, so nothing is noted for it.
            if (!object || _kept.contains(object.Raw()) || !_pieceNumbers.contains(PieceOf(*object)))
                continue;
            _notes.Item();
            // Numbers count from 1 in the order of this list.
            _notes.Member("$n", static_cast<int32_t>(i + 1));
            WritePlace(*object);
            if (component)
                _notes.Member("Part", PartName(*object, *component));
            _notes.Leave();
        }
    }

    FieldWriter _writer{Saved};
    // Refers into the writer above, so it has to be declared after it.
    Tape& _notes = _writer.Notes();
    std::vector<Piece> _pieces;
    std::unordered_map<const Object*, int32_t> _pieceNumbers;
    boost::unordered_flat_set<const SceneObject*> _kept;
};

class SavedTree::Reader
{
public:
    ~Reader()
    {
        // If reading broke off with an exception, the objects made so far belong to nobody and are
        // destroyed here.
        if (!_isDone)
            for (auto& piece : _pieces)
                for (auto& object : piece.Objects)
                    object.Raw()->Destroy();
    }

    Ref<SceneObject> Read(const Value& value, const Templates& moved)
    {
        for (auto& piece : value["Pieces"].AsList()) {
            // The count of pieces so far is the number of the next one. The caller can name
            // another template for that number in place of the saved one.
            auto now = moved.find(static_cast<int64_t>(_pieces.size()));
            _pieces.push_back(MakePiece(piece, now == moved.end() ? piece["Template"].AsText() : now->second));
        }
        auto root = ReadObject(value["Root"], nullptr);
        for (auto& other : value["Others"].AsList())
            ReadOther(other);
        // Waits until the tree and the others have given out their numbers, so that a field can
        // refer to something read after it.
        _fields.Connect();
        // Has to follow the tree: by now the kept objects have moved out of those that are
        // destroyed.
        RemoveGone(value["Pieces"].AsList());
        _isDone = true;
        return root;
    }

private:
    struct Piece
    {
        std::vector<Ref<SceneObject>> Objects; // in the order of the template's nodes
        const TemplateNode* Root = nullptr;
        const TemplateNode::Places* Places = nullptr;
        // One flag for each object, set once the tree has claimed it.
        std::vector<bool> IsKept;
    };

    void Spend(int objects)
    {
        // Called before the objects are made, so a broken save with absurd counts stops before it
        // fills the memory.
        _left -= objects;
        if (_left < 0)
            throw Value::Broken("more objects than any world has");
    }

    Piece MakePiece(const Value& value, const std::string& path)
    {
        Piece piece;
        if (path.empty()) {
            Spend(1);
            piece.Objects.push_back(SceneBuilder::MakeBare(value["Name"].AsText(), value["IsRect"].AsBool()));
            piece.IsKept.resize(1);
            return piece;
        }
        auto element = Template::Load(path);
        if (!element) {
            _fields.Complain("there is no template \"" + path + "\" any more");
            // An empty piece is still added to the list, so that the numbers of later ones stay
            // right.
            return piece;
        }
        // Gathered once for each template and shared by its pieces. Entries of an unordered_map
        // stay where they are when it grows, so a piece can keep a pointer to one.
        auto& places = _places[element.Raw()];
        if (places.empty())
            element->_root->AddPlaces(places);
        auto node = places.find(value["Part"].AsText());
        if (node == places.end())
            return piece;
        Spend(node->second->Count());
        auto root = element->Build(*node->second);
        if (!root)
            return piece;
        piece.Root = node->second;
        piece.Places = &places;
        // Parents come before their children here, and IndexOf counts on this being the order of
        // the template's node numbers.
        AddAll(root, piece.Objects);
        piece.IsKept.resize(piece.Objects.size());
        return piece;
    }

    static void AddAll(const Ref<SceneObject>& object, std::vector<Ref<SceneObject>>& all)
    {
        all.push_back(object);
        for (auto& child : object->Children())
            AddAll(child, all);
    }

    // Where an object stands in its piece, or -1.
    static int IndexOf(const Piece& piece, const std::string& place)
    {
        // A single object has no places, so whatever place is asked for means the object itself.
        if (!piece.Places)
            return piece.Objects.empty() ? -1 : 0;
        auto node = piece.Places->find(place);
        // Node numbers count from the template's root, objects from the root of the part: with the
        // part at 5, node 8 is object 3. A node before the part gives a negative number, which
        // callers take as missing.
        int index = node == piece.Places->end() ? -1 : node->second->Index - piece.Root->Index;
        return index < static_cast<int>(piece.Objects.size()) ? index : -1;
    }

    Ref<SceneObject> Find(const Value& value, bool keep)
    {
        // A missing number is read as -1, which becomes a huge unsigned value and fails the
        // comparison with the size.
        auto number = static_cast<size_t>(value["Piece"].AsInt(-1));
        int index = number < _pieces.size() ? IndexOf(_pieces[number], value["Place"].AsText()) : -1;
        // A place can be claimed by the tree once. A second claim would move an object that
        // already has its position, and is refused.
        if (index < 0 || (keep && _pieces[number].IsKept[index])) {
            _fields.Complain("there is no place \"" + value["Place"].AsText() + "\" any more");
            return nullptr;
        }
        if (keep)
            _pieces[number].IsKept[index] = true;
        return _pieces[number].Objects[index];
    }

    // Tells a place that has vanished from its template apart from a piece that could not be made
    // at all; in the latter case the saved children are not moved up to the parent.
    bool HasPiece(const Value& value) const
    {
        auto number = static_cast<size_t>(value["Piece"].AsInt(-1));
        return number < _pieces.size() && !_pieces[number].Objects.empty();
    }

    Ref<SceneObject> ReadObject(const Value& value, const Ref<SceneObject>& parent)
    {
        auto object = Find(value, true);
        if (!object) {
            // Whoever had come there from elsewhere, like a guest on a chair, is still in the room.
            if (parent && HasPiece(value))
                for (auto& child : value["Children"].AsList())
                    ReadObject(child, parent);
            return nullptr;
        }
        // Done before the children are read, so they are hung below an object that has its final
        // parent.
        Move(object, parent);
        object->_active = value["Active"].AsBool(object->_active);
        // Queries shift a mask of 32 bits by the layer, so a broken number must not get beyond 31.
        object->_layer = std::clamp(static_cast<int>(value["Layer"].AsInt(object->_layer)), 0, 31);
        object->_isSaved = true;
        _fields.SetNumber(static_cast<int32_t>(value["$n"].AsInt()), object);
        ReadPart(value["Transform"], object->Trans(), object);
        ReadParts(value["Parts"].AsList(), object);
        std::vector<Ref<SceneObject>> children;
        for (auto& child : value["Children"].AsList())
            if (auto made = ReadObject(child, object))
                children.push_back(made);
        // Follows the loop, because children that came from elsewhere were appended at the end.
        Order(*object, children);
        return object;
    }

    // The tree is read from its root down, and nothing is moved twice: so nothing can come to stand below itself.
    static void Move(const Ref<SceneObject>& object, const Ref<SceneObject>& parent)
    {
        // An object that is already below the right parent keeps its place in the list.
        if (object->_parent == parent.Raw())
            return;
        // The piece still holds the object, so taking it out of the old parent's list does not end
        // it.
        if (object->_parent)
            std::erase_if(object->_parent->_children, [&](auto& child) { return child.Raw() == object.Raw(); });
        object->_parent = parent.Raw();
        if (parent)
            parent->_children.push_back(object);
    }

    // Those that are kept change places among each other; the others stay where the template has them.
    static void Order(SceneObject& parent, const std::vector<Ref<SceneObject>>& children)
    {
        std::unordered_set<const SceneObject*> kept;
        for (auto& child : children)
            kept.insert(child.Raw());
        // Fills the slots of kept children in the saved order: from A, x, B with B, A saved comes
        // B, x, A. Each child in the list has to be below this parent, so that there are as many
        // slots as children.
        auto next = children.begin();
        for (auto& child : parent._children)
            if (kept.contains(child.Raw()))
                child = *next++;
    }

    void ReadParts(const Value::List& parts, const Ref<SceneObject>& object)
    {
        std::unordered_map<const ClassEntry*, int> counts;
        for (auto& part : parts) {
            auto* entry = Classes::Find(part["$type"].AsText());
            if (!entry || !entry->IsComponent) {
                _fields.Complain("unknown component \"" + part["$type"].AsText() + "\"");
                continue;
            }
            // The second Lamp in the save looks for "Lamp#1" on the object, matching the names
            // PartName gives.
            int ordinal = counts[entry]++;
            auto component = FindPart(*object, entry->Name + (ordinal ? "#" + ToText(ordinal) : ""));
            // The template does not have this component, for instance because code had added it,
            // so it is made and attached before its fields are read.
            if (!component) {
                Spend(1);
                component = Cast<Component>(entry->Create());
                SceneBuilder::Attach(object, component, entry->Hooks);
            }
            ReadPart(part, component, object);
        }
    }

    void ReadPart(const Value& value, const Ref<Component>& component, const Ref<SceneObject>& owner)
    {
        _fields.SetNumber(static_cast<int32_t>(value["$n"].AsInt()), component);
        _fields.Read(value, *component, owner);
    }

    void ReadOther(const Value& value)
    {
        // Looks the object up without claiming it, for the tree does not keep it and a reference
        // is no reason to.
        auto object = Find(value, false);
        if (!object)
            return;
        auto& part = value["Part"].AsText();
        auto number = static_cast<int32_t>(value["$n"].AsInt());
        if (part.empty())
            _fields.SetNumber(number, object);
        else
            _fields.SetNumber(number, FindPart(*object, part));
    }

    // What had been destroyed when the save was written, and pieces of which only parts are left.
    void RemoveGone(const Value::List& pieces)
    {
        for (size_t i = 0; i < _pieces.size(); ++i) {
            auto& piece = _pieces[i];
            auto remove = [&](int index) {
                // Spares whatever the tree has claimed, even if the list of gone places names it.
                if (index >= 0 && !piece.IsKept[index])
                    piece.Objects[index].Raw()->Destroy();
            };
            for (auto& place : pieces[i]["Gone"].AsList())
                remove(IndexOf(piece, place.AsText()));
            // If the first object was not claimed, what still hangs below it goes as well. A chair
            // carried from one room into the saved one stays, and the rest of its old room is
            // removed.
            remove(piece.Objects.empty() ? -1 : 0);
        }
    }

    FieldReader _fields{Saved, "a saved tree"};
    std::vector<Piece> _pieces;
    std::unordered_map<const Template*, TemplateNode::Places> _places;
    int _left = MaxObjects;
    bool _isDone = false;
};

Tape SavedTree::Note(const Ref<SceneObject>& root) { return Writer().Write(root); }

Value SavedTree::Write(const Ref<SceneObject>& root) { return Note(root).Play(); }

SavedTree::SavedTree(const Value& value, const Templates& moved)
{
    if (value.IsNone())
        return;
    try {
        // A failed reading leaves the root empty; the reader has cleaned up its objects by the
        // time the error is logged.
        _root = Reader().Read(value, moved);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "a saved tree");
    }
}

SavedTree::~SavedTree()
{
    if (_root)
        _root->Destroy();
}

Ref<SceneObject> SavedTree::Enter(const ParentOrRoot& parent)
{
    // Lets go of the root before waking it, so that the destructor no longer destroys what now
    // belongs to the scene.
    auto root = std::exchange(_root, nullptr);
    SceneBuilder::Wake(root, parent);
    return root;
}
