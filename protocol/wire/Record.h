#pragma once
#include "protocol/wire/Schema.h"

#include <atomic>
#include <stdexcept>
#include <utility>

namespace kivo::wire {

// Thrown where a record that isn't there is used as if it were.
class NoRecord : public std::runtime_error {
public:
    explicit NoRecord(const char* type)
        : std::runtime_error(std::string("No ") + type + " here") {}
};

// Base of everything that travels on the wire. Build one as a plain value, or hold it by Shared.
class Record {
public:
    virtual ~Record();
    virtual const RecordInfo& GetSchema() const = 0;

    // For the log: the fields that would be written, credentials masked, lists and maps only named.
    std::string ToString() const;

    void Retain() const { references.fetch_add(1, std::memory_order_relaxed); }
    void Release() const {
        if (references.load(std::memory_order_acquire) == 1 || references.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete this;
    }

protected:
    Record() = default;
    Record(const Record&) {}
    Record& operator=(const Record& other); // value by value, flags included; both are of one type

private:
    mutable std::atomic<std::uint32_t> references{0};
};

class SharedRecord {
public:
    SharedRecord() = default;
    SharedRecord(const SharedRecord& other)
        : record(other.record) {
        if (record)
            record->Retain();
    }
    SharedRecord(SharedRecord&& other) noexcept
        : record(std::exchange(other.record, nullptr)) {}
    ~SharedRecord() {
        if (record)
            record->Release();
    }
    SharedRecord& operator=(SharedRecord other) noexcept {
        std::swap(record, other.record);
        return *this;
    }
    // Takes a new record.
    explicit SharedRecord(Record* created)
        : record(created) {
        if (record)
            record->Retain();
    }

    explicit operator bool() const { return record; }
    Record* Raw() const { return record; }
    friend bool operator==(const SharedRecord& a, const SharedRecord& b) { return a.record == b.record; }
    friend bool operator==(const SharedRecord& a, std::nullptr_t) { return !a.record; }

private:
    Record* record = nullptr;
};

}

namespace kivo {

// A reference to a record that all its holders share, or to none. A plain record converts into a new shared one.
template <class T> class Shared : public wire::SharedRecord {
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    Shared(const T& value)
        : SharedRecord(new T(value)) {}
    explicit Shared(SharedRecord record)
        : SharedRecord(std::move(record)) {}
    static Shared New() { return Shared(SharedRecord(new T())); }

    T* get() const { return static_cast<T*>(Raw()); }
    T* operator->() const {
        if (!Raw())
            throw wire::NoRecord(T::Schema.name);
        return get();
    }
    T& operator*() const { return *operator->(); }
};

}
