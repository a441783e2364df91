#pragma once
#include "protocol/wire/Map.h"
#include "protocol/wire/Record.h"

// The fields of records. A field reads like its value; writing it also marks it set, and only set fields travel.
//
//     request.RoomId = room.RoomId;            // set, whatever room.RoomId was
//     if (user.Club) Show(user.Club->Name);    // nested records are shared; using none throws
//     request.Info.Edit().Name = "Aces";       // makes the nested record when there is none
//     for (const auto& [tier, count] : reward.Tickets) …
//
// Texts, lists, maps and binaries read as empty when there is none: IsNone() tells the two apart, and assigning
// nullptr makes a field none. `Isset` is the flag itself.

namespace kivo::wire {

template <class T> class Field {
public:
    using Value = T;
    Field() = default;
    Field(const Field&) = default;
    Field& operator=(const Field& other) { return *this = other.value; }
    Field& operator=(T newValue) {
        value = newValue;
        Isset = true;
        return *this;
    }
    operator T() const { return value; }

    Field& operator+=(T amount) { return *this = static_cast<T>(value + amount); }
    Field& operator-=(T amount) { return *this = static_cast<T>(value - amount); }
    Field& operator++() { return *this += 1; }
    Field& operator--() { return *this -= 1; }

private:
    T value{};

public:
    bool Isset = false;

    static constexpr std::size_t FlagOffset() { return sizeof(T); }
};

template <class T> class Field<Shared<T>> : public Shared<T> {
public:
    using Value = Shared<T>;
    Field() = default;
    Field(const Field&) = default;
    Field& operator=(const Field& other) { return *this = static_cast<const Shared<T>&>(other); }
    Field& operator=(Shared<T> newValue) {
        Shared<T>::operator=(std::move(newValue));
        Isset = true;
        return *this;
    }

    // The record, made and marked set when there is none.
    T& Edit() {
        if (!*this)
            *this = Shared<T>::New();
        return *this->get();
    }
    bool IsNone() const { return !*this; }

    bool Isset = false;

    static constexpr std::size_t FlagOffset() { return sizeof(Shared<T>); }
};

// Texts, binaries, lists and maps.
template <class C> class HeldField : public C {
public:
    using Value = C;
    HeldField() = default;
    HeldField(const HeldField&) = default;

    bool IsNone() const { return !present; }

    // The value to change; the field is set and there from now on.
    C& Edit() {
        Isset = present = true;
        return *this;
    }

    bool Isset = false;

    static constexpr std::size_t FlagOffset() { return sizeof(C); }

protected:
    void Assign(C newValue, bool isThere = true) {
        C::operator=(std::move(newValue));
        Isset = true;
        present = isThere;
    }

private:
    bool present = false;
};

template <> class Field<std::string> : public HeldField<std::string> {
public:
    Field() = default;
    Field(const Field&) = default;
    Field& operator=(const Field& other) { return Assign(other, !other.IsNone()), *this; }
    Field& operator=(std::string text) { return Assign(std::move(text)), *this; }
    Field& operator=(std::string_view text) { return Assign(std::string(text)), *this; }
    Field& operator=(const char* text) { return Assign(text), *this; }
    Field& operator=(std::nullptr_t) { return Assign({}, false), *this; }
    Field& operator+=(std::string_view more) { return Edit().append(more), *this; }
};

template <class T> class Field<std::vector<T>> : public HeldField<std::vector<T>> {
public:
    using List = std::vector<T>;
    Field() = default;
    Field(const Field&) = default;
    Field& operator=(const Field& other) { return this->Assign(other, !other.IsNone()), *this; }
    Field& operator=(List list) { return this->Assign(std::move(list)), *this; }
    Field& operator=(std::nullptr_t) { return this->Assign({}, false), *this; }

    void push_back(T item) { this->Edit().push_back(std::move(item)); }
    template <class... Args> T& emplace_back(Args&&... args) {
        return this->Edit().emplace_back(std::forward<Args>(args)...);
    }
    void resize(std::size_t count) { this->Edit().resize(count); }
};

template <class K, class V> class Field<Map<K, V>> : public HeldField<Map<K, V>> {
public:
    Field() = default;
    Field(const Field&) = default;
    Field& operator=(const Field& other) { return this->Assign(other, !other.IsNone()), *this; }
    Field& operator=(Map<K, V> map) { return this->Assign(std::move(map)), *this; }
    Field& operator=(std::nullptr_t) { return this->Assign({}, false), *this; }

    V& operator[](const K& key) { return this->Edit()[key]; }
};

// A bool that lies in a list (a vector of plain bools has no addresses).
struct Flag {
    bool value = false;
    Flag() = default;
    Flag(bool value)
        : value(value) {}
    operator bool() const { return value; }
};

}

// The part that all records have in common; a constructor gives the defaults and marks them set.
#define KIVO_RECORD(RecordType)                                                                                        \
    RecordType();                                                                                                      \
    RecordType(const RecordType&);                                                                                     \
    ~RecordType() override;                                                                                            \
    RecordType& operator=(const RecordType& other) {                                                                   \
        Record::operator=(other);                                                                                      \
        return *this;                                                                                                  \
    }                                                                                                                  \
    static const ::kivo::wire::RecordInfo Schema;                                                                      \
    const ::kivo::wire::RecordInfo& GetSchema() const override;
