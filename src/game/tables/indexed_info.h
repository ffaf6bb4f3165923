#pragma once
#include "engine/reflect/ref.h"

#include <vector>

// A record of a static table.
class IIndexedInfo {
public:
    virtual ~IIndexedInfo() = default;
    virtual int InfoId() const = 0;
};

// A table in which the record with id `FirstInfoId` + n is at position n; ids without a record leave an empty place.
class IIndexedInfoRes {
public:
    virtual ~IIndexedInfoRes() = default;
    virtual int FirstInfoId() = 0;
    virtual void setFirstInfoId(int id) = 0;
    virtual std::vector<IIndexedInfo*> InfoArray() = 0;
    virtual void setInfoArray(const std::vector<IIndexedInfo*>& records) = 0;
    // None if there is no record with this id.
    virtual IIndexedInfo* getInfo(int infoId) = 0;
};

// Moves every record to the position of its id. Does nothing if two records have the same id.
void sortInfoArray(IIndexedInfoRes& infoRes);

// Base of such tables; the table itself has the two fields. Files hold no empty places, so the records are moved to
// their positions at the first look-up.
template<class T>
class DenseInfoRes : public IIndexedInfoRes {
public:
    int FirstInfoId() override { return first(); }
    void setFirstInfoId(int id) override { first() = id; }
    std::vector<IIndexedInfo*> InfoArray() override
    {
        std::vector<IIndexedInfo*> infos;
        for (const Ref<T>& record : records()) infos.push_back(record.get());
        return infos;
    }
    void setInfoArray(const std::vector<IIndexedInfo*>& infos) override
    {
        records().clear();
        for (IIndexedInfo* info : infos) records().push_back(dynamic_cast<T*>(info));
    }
    IIndexedInfo* getInfo(int infoId) override { return find(infoId); }

protected:
    virtual int& first() = 0;
    virtual std::vector<Ref<T>>& records() = 0;

    T* find(int infoId)
    {
        if (!m_InPlace) {
            m_InPlace = true;
            sortInfoArray(*this);
        }
        const int64_t place = int64_t(infoId) - first();
        return place >= 0 && size_t(place) < records().size() ? records()[size_t(place)].get() : nullptr;
    }

private:
    bool m_InPlace = false;
};
