#pragma once

#include <array>
#include <bitset>

#include "battle/shared/BattleEntity.h"
#include "battle/types/Attribute.h"

namespace Orvan {

// Values by attribute key. The usual keys stand in an array, so that reading one costs a bit test.
template <class T> class AttributeBag {
public:
    T GetValue(int key, T defaultValue) const {
        if (IsUsual(key))
            return mHas[static_cast<std::size_t>(key)] ? mValues[static_cast<std::size_t>(key)]
                                                       : defaultValue;
        for (const auto& [rare, value] : mRare) {
            if (rare == key) return value;
        }
        return defaultValue;
    }

    void SetValue(int key, T value) {
        if (IsUsual(key)) {
            mHas.set(static_cast<std::size_t>(key));
            mValues[static_cast<std::size_t>(key)] = value;
            return;
        }
        for (auto& [rare, old] : mRare) {
            if (rare == key) {
                old = value;
                return;
            }
        }
        mRare.emplace_back(key, value);
    }

    int Count() const { return static_cast<int>(mHas.count() + mRare.size()); }

    void Clear() {
        mHas.reset();
        mRare.clear();
    }

    // Calls `visit(key, value)` for all, in order of the keys.
    template <class F> void ForEach(F&& visit) const {
        for (std::size_t key = 0; key < kUsual; ++key) {
            if (mHas[key]) visit(static_cast<int>(key), mValues[key]);
        }
        for (const auto& [key, value] : mRare)
            visit(key, value);
    }

private:
    static constexpr std::size_t kUsual = 233;

    static bool IsUsual(int key) { return static_cast<unsigned>(key) < kUsual; }

    std::bitset<kUsual> mHas;
    std::array<T, kUsual> mValues; // read only where `mHas` is set
    std::vector<std::pair<int, T>> mRare;
};

// Fighting values: stored as double, read as float.
class FloatBag : public AttributeBag<double> {
public:
    float GetData(int type, float defaultVal) const { return static_cast<float>(GetValue(type, defaultVal)); }

    double GetDoubleData(int type, double defaultVal) const { return GetValue(type, defaultVal); }
    void SetData(int type, double data) { SetValue(type, data); }
    void Add(int type, float data) { SetValue(type, GetValue(type, 0) + data); }
    void Del(int type, float data) { Add(type, -data); }
};

// An entity's own fighting values.
class ComBasicData : public ICom, public FloatBag {
    ORVAN_TYPE(ComBasicData, ICom)
};

template <class T> class DigitBag : public AttributeBag<T> {
public:
    T GetData(int type, T defaultValue) const { return this->GetValue(type, defaultValue); }
    void SetData(int type, T data) { this->SetValue(type, data); }
};

// An entity's ids and counters.
class ComIntData : public ICom, public DigitBag<int> {
    ORVAN_TYPE(ComIntData, ICom)
};

// An entity's states.
class ComBoolData : public ICom, public DigitBag<bool> {
    ORVAN_TYPE(ComBoolData, ICom)
};

template <class T> using ComDigitData = std::conditional_t<std::is_same_v<T, bool>, ComBoolData, ComIntData>;

// Remembers which of the watched values have changed since somebody asked.
class ComAttributeState : public ComUpdateBase {
    ORVAN_TYPE(ComAttributeState, ComUpdateBase)

public:
    void RecordChangedState(int type) { mChanged |= Bit(type); }
    bool IsChanged(int type); // and forgets it
    void Clear() { mChanged = 0; }
    // Tells the skills of a new PVP attack speed.
    void Update(AttributeBase& data, int now, IBattleData& datas) override;

private:
    static unsigned Bit(int type); // 0 for a value that is not watched

    unsigned mChanged = 0;
};

} // namespace Orvan
