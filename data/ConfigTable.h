#pragma once

#include <list>
#include <memory_resource>
#include <unordered_set>

#include "core/log/Logger.h"
#include "data/Columns.h"
#include "data/GameConfig.h"

namespace Orvan::Config {

// A table whose rows are filled by their declared columns. `Id` is int or std::string.
template <class Id> class TableOfRows : public IGameConfig {
public:
    SlotMap<Id, IConfigItem*> m_mapDic; // rows live until the process ends, replaced ones too

    using IGameConfig::IGameConfig;

    virtual const ColumnList& Columns() const = 0;

    // Reports what fails. Who needs a row first is in the middle of a hit, say: that goes on without the row,
    // as all later ones do.
    void Load() override;

    // Adds the text's rows to those that are there; a row of an id that is there takes its place. A row with
    // a bad value is logged, and has the columns that are declared before it.
    void LoadObject(std::string_view json) override;

    // The same, and waits when the worker is building the table.
    void LoadObjectByText(std::string_view json) {
        std::lock_guard guard(mLock);
        LoadObject(json);
        mIsReady.store(true, std::memory_order_release);
    }

    bool IsExist(const Id& id) const { return m_mapDic.Contains(id); }

protected:
    virtual IConfigItem* NewRow() = 0; // stays with the table

    void LogMissing(const Id& id) const; // once

private:
    mutable std::unordered_set<Id> mMissing;
};

extern template class TableOfRows<int>;
extern template class TableOfRows<std::string>;

// Adds the row's class. Look-ups give null when there is no such row.
template <class Row, class Id> class ConfigTable : public TableOfRows<Id> {
public:
    using TableOfRows<Id>::TableOfRows;

    const Row* GetItemNoCheck(const Id& id) const {
        IConfigItem* const* row = this->m_mapDic.Find(id);
        return row ? static_cast<const Row*>(*row) : nullptr;
    }

    // Logs the first time when there is none.
    const Row* GetItem(const Id& id) const {
        const Row* row = GetItemNoCheck(id);
        if (!row) this->LogMissing(id);
        return row;
    }

protected:
    IConfigItem* NewRow() override { return &mRows.emplace_back(); }

private:
    std::pmr::monotonic_buffer_resource mMemory; // for many rows at once: they are wide
    std::pmr::list<Row> mRows{&mMemory};
};

// A table in which a missing row is nothing to speak of.
template <class Row, class Id> class QuietConfigTable : public ConfigTable<Row, Id> {
public:
    using ConfigTable<Row, Id>::ConfigTable;
    const Row* GetItem(const Id& id) const { return this->GetItemNoCheck(id); }
};

} // namespace Orvan::Config
