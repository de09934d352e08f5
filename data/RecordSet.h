#pragma once

#include "core/log/Logger.h"
#include "engine/assets/Assets.h"

namespace Orvan {

// A data asset that lists records with an `Id` each, and finds them by it.
template <class Record> class RecordSet : public DataAsset {
public:
    std::vector<std::shared_ptr<Record>> list; // as in the asset
    SlotMap<int, std::shared_ptr<Record>> Dict;

    // Fills `Dict` from the list; of records with one id the first is taken.
    void InitDict() {
        Dict.Clear();
        for (const std::shared_ptr<Record>& record : list) {
            if (IsExist(record->Id)) {
                Logger::LogError("重复ID" + std::to_string(record->Id));
            } else {
                Dict.Add(record->Id, record);
            }
        }
    }

    bool IsExist(int id) const { return Dict.Contains(id); }

    void RemoveItem(std::shared_ptr<Record> record) {
        std::erase(list, record);
        Dict.Remove(record->Id);
    }

protected:
    void Append(std::shared_ptr<Record> record) {
        list.push_back(record);
        Dict.Add(record->Id, record);
    }

    void RemoveAll() {
        list.clear();
        Dict.Clear();
    }
};

} // namespace Orvan
