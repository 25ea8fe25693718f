// Objects as JSON: their class under "JSON_KLASSENNAME", and their properties by name.
//
//     struct cTransferLog : iQJTransferJSON {
//         QString msgText, status;
//         const Properties &properties() const override
//         {
//             static const Properties all{property<&cTransferLog::msgText>("msgText"),
//                                         property<&cTransferLog::status>("status")};
//             return all;
//         }
//     };
#pragma once

#include "core/dictionary.h"
#include "core/liveobject.h"

#include <memory>
#include <vector>

class iQJTransferJSON;
using TransferObject = std::shared_ptr<iQJTransferJSON>;
using TransferObjects = QList<TransferObject>;

struct Property {
    const char *name;
    QVariant (*get)(const iQJTransferJSON &object);
    void (*set)(iQJTransferJSON &object, const QVariant &value); // of the kind that get() answers
};
using Properties = std::vector<Property>;

// Truth values, numbers and texts travel in every form. The receivers of each rely on the rest.
struct TransferForm {
    struct Class {
        QString name;
        TransferObject (*create)();
    };

    QString name;                // in the diagnostic log
    std::vector<Class> classes;  // of which objects within objects are made anew
    bool valueLists = false;     // lists of texts and numbers travel; else as an empty object
    QVariant noObjects;          // stands for an empty list of objects; nothing leaves it out
    bool takesOtherKinds = true; // a property of any kind takes what can be converted, a list a packed text
    bool keepsSameText = true;   // a text stays when only its letter case would change
};

class iQJTransferJSON : public LiveObject {
public:
    QString className() const;
    virtual const Properties &properties() const = 0;
    virtual const TransferForm &transferForm() const; // that of the accounting suite

    virtual Dictionary Serialize2JSON() const;
    // False, and the object unchanged, unless the JSON is of its class. Members that are missing keep their
    // values.
    bool LoadFromJSON(const Dictionary &json);
};

template <typename Object, typename T>
Object ownerOf(T Object::*);

template <auto Member>
Property property(const char *name)
{
    using Object = decltype(ownerOf(Member));
    using T = std::remove_cvref_t<decltype(std::declval<Object &>().*Member)>;
    return {
        name,
        [](const iQJTransferJSON &object) {
            return QVariant::fromValue(static_cast<const Object &>(object).*Member);
        },
        [](iQJTransferJSON &object, const QVariant &value) {
            static_cast<Object &>(object).*Member = value.value<T>();
        },
    };
}

// Makes the objects that JSON names. What the form doesn't know is left out, and noted in the diagnostic log.
namespace cJSONObjectFactory {
TransferObject CreateObjectFrom(const Dictionary &json, const TransferForm &form); // still empty
TransferObjects CreateArrayFrom(const QVariantList &json, const TransferForm &form);
} // namespace cJSONObjectFactory
