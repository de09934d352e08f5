/*
 * Exercises the object heap and what is built around it: references that notice the end of an
 * object, type lookup by name, an ordered map, events and the variant value. An object passes from
 * New through Destroy to Collect; Destroy empties its references at once, while its fields stay
 * readable through Peek until Collect. Small local classes serve as the objects, and they share
 * one count of destructor runs.
 */
#include "base/Object.h"

#include <gtest/gtest.h>
#include <sanitizer/asan_interface.h>

#include "base/Event.h"
#include "base/InterfaceRef.h"
#include "base/Value.h"

namespace Orvan {
namespace {

class Animal : public Object {
    ORVAN_LOCAL_TYPE(Animal, Object, "Test.Animal")

    static void Describe(TypeInfo& type) { type.Field("legs", &Animal::legs).Method("Grow", &Animal::Grow); }

public:
    int legs = 4;

    void Grow(int more) { legs += more; }

    ~Animal() override { ++ended; }

    // Shared with the derived classes, since their destructors run this one too; a test has to
    // reset it before counting.
    static inline int ended = 0;
};

// Adds no members, so whatever a lookup finds for it must come from Animal.
class Cat : public Animal {
    ORVAN_LOCAL_TYPE(Cat, Animal, "Test.Cat")
};

TEST(Ref, IsEmptyOnceTheObjectIsDestroyedEvenWhenItsPlaceServesAnother) {
    Ref<Animal> old = New<Animal>();
    // The raw pointer is kept to reach the place after the reference has become empty.
    Animal* place = old.get();
    place->legs = 3;
    ObjectHeap::Destroy(*place);
    EXPECT_FALSE(old);
    EXPECT_THROW(old->Grow(1), NullReference);
    ASSERT_EQ(old.Peek(), place); // plain fields stay readable
    EXPECT_EQ(old.Peek()->legs, 3);
    EXPECT_FALSE(Ref<Animal>(place)) << "a reference made to a dead object is empty";

    ObjectHeap::Collect();
    EXPECT_EQ(old.Peek(), nullptr);
#ifdef __SANITIZE_ADDRESS__
    EXPECT_TRUE(__asan_address_is_poisoned(&place->legs)) << "a raw pointer kept too long is reported";
#endif
    // The old reference now holds the address of a living object, yet has to stay empty: an
    // address alone can't tell two lives apart.
    Ref<Animal> next = New<Animal>();
    EXPECT_EQ(next.get(), place) << "the place is used again for the same class";
    EXPECT_FALSE(old);
    EXPECT_EQ(old.Peek(), nullptr);
}

TEST(Ref, OfAPooledObjectReadsItsRestingState) {
    Ref<Animal> first = New<Animal>();
    Animal* object = first.get();
    object->legs = 0;
    ObjectHeap::Rest(*object);
    EXPECT_FALSE(first);
    // Unlike a destroyed object, a resting one can still be read through the arrow, although the
    // reference tests as empty.
    EXPECT_EQ(first->legs, 0);
    ObjectHeap::Revive(*object);
    // Reviving starts a new life: earlier references stay empty, and one made afterwards works.
    EXPECT_FALSE(first);
    EXPECT_TRUE(Ref<Animal>(object));
}

struct Swimmer {
    virtual ~Swimmer() = default;
    int lengths = 3;
};

// Swimmer is the second base, so a pointer to it differs from the object's own address, and the
// reference must still follow the whole object.
class Otter : public Animal, public Swimmer {
    ORVAN_LOCAL_TYPE(Otter, Animal, "Test.Otter")
};

TEST(InterfaceRef, EndsWithTheObjectBehindTheInterface) {
    Otter* otter = New<Otter>();
    const InterfaceRef<Swimmer> swimmer = otter;
    EXPECT_EQ(swimmer->lengths, 3);
    EXPECT_EQ(swimmer, InterfaceRef<Swimmer>(otter));
    ObjectHeap::Destroy(*otter);
    EXPECT_FALSE(swimmer);
    EXPECT_THROW(static_cast<void>(swimmer->lengths), NullReference);
}

TEST(ObjectHeap, CountsAndEndsEveryObject) {
    // Collecting comes before the counter is reset, so that leftovers of other tests can't add to
    // it.
    ObjectHeap::Collect();
    const std::size_t before = ObjectHeap::AliveCount(Cat::StaticType());
    Animal::ended = 0;
    std::vector<Ref<Cat>> cats;
    for (int i = 0; i < 1000; ++i)
        cats.push_back(New<Cat>());
    EXPECT_EQ(ObjectHeap::AliveCount(Cat::StaticType()), before + 1000);
    for (const Ref<Cat>& cat : cats)
        ObjectHeap::Destroy(*cat);
    ObjectHeap::Collect();
    EXPECT_EQ(ObjectHeap::AliveCount(Cat::StaticType()), before);
    EXPECT_EQ(Animal::ended, 1000);
}

TEST(TypeInfo, FindsTypesFieldsAndMethodsThroughTheBases) {
    const TypeInfo* type = TypeInfo::Find("Test.Cat");
    ASSERT_EQ(type, &Cat::StaticType());
    EXPECT_EQ(TypeInfo::Find("Cat"), type);
    EXPECT_TRUE(type->IsA(Animal::StaticType()));
    EXPECT_FALSE(Animal::StaticType().IsA(*type));
    Ref<Object> cat = ObjectHeap::Create(*type);
    // The field is an int and the value 64 bits wide; the setter converts. Growing by 2 then makes
    // 7.
    type->FindField("legs")->set(*cat, Value(std::int64_t{5}));
    type->FindMethod("Grow")->call(*cat, Value(2));
    EXPECT_EQ(type->FindField("legs")->get(*cat), Value(7));
    EXPECT_EQ(As<Animal>(cat)->legs, 7);
    // The detour through Object& leaves the check to run time.
    EXPECT_THROW(Cast<Cat>(static_cast<Object&>(*New<Animal>())), InvalidCast);
}

TEST(SlotMap, KeepsTheOrderAndReusesThePlaceFreedLast) {
    SlotMap<std::string, int> map;
    const auto keys = [&] {
        std::string text;
        for (const auto& [key, value] : map)
            text += key;
        return text;
    };
    for (const char* key : {"a", "b", "c", "d"})
        map.Add(key, 1);
    map.Remove("b");
    map.Remove("c");
    map.Set("a", 5);
    EXPECT_EQ(keys(), "ad");
    // Places 0 to 3 held a, b, c and d. The place of c was freed last, so x goes there, y takes
    // that of b, and z, with no gap left, goes to the end.
    map.Set("x", 1);
    map.Set("y", 1);
    map.Set("z", 1);
    EXPECT_EQ(keys(), "ayxdz");
    EXPECT_THROW(map.Add("x", 2), DuplicateKey);
    EXPECT_THROW(map.Get("q"), KeyNotFound);

    for (const auto& [key, value] : map) { // changes on the way are safe
        if (key == "a") map.Remove("y");
        if (key == "x") map.Clear();
    }
    EXPECT_TRUE(map.empty());
    map.Add("n", 1);
    map.Add("m", 1);
    EXPECT_EQ(keys(), "nm");
    EXPECT_FALSE(map.Contains("a"));
}

struct Listener {
    std::vector<int>* log;
    Event<int>* event;

    void Hear(int what) { log->push_back(what); }

    // Takes itself off the event while that is still calling its handlers. The negative number
    // tells its entries from those of Hear.
    void HearOnce(int what) {
        log->push_back(-what);
        *event -= {this, &Listener::HearOnce};
    }
};

TEST(Event, KeepsItsListDuringADispatchAndRemovesTheLastEqualHandler) {
    std::vector<int> log;
    Event<int> event;
    Listener one{&log, &event};
    event += {&one, &Listener::HearOnce};
    event += {&one, &Listener::Hear};
    // HearOnce logs -1 and leaves, yet Hear still gets its turn in the same dispatch.
    event(1);
    event(2);
    EXPECT_EQ(log, (std::vector<int>{-1, 1, 2}));

    // Kept in a variable because removal needs an equal handler, and a second lambda with the same
    // text wouldn't be one.
    Handler<void(int)> lambda = [&](int) { log.clear(); };
    event += lambda;
    event += {&one, &Listener::Hear};
    event -= {&one, &Listener::Hear};
    event -= lambda;
    event(3);
    EXPECT_EQ(log.back(), 3);
    EXPECT_EQ(event.Count(), 1u);

    Ref<Animal> animal = New<Animal>();
    event.Clear();
    event += {animal.get(), &Animal::Grow};
    event(1);
    EXPECT_EQ(animal->legs, 5);
    ObjectHeap::Destroy(*animal);
    // The handler is still listed, but its object has ended, so the call is skipped and legs stays
    // at 4 + 1.
    event(1);
    EXPECT_EQ(animal.Peek()->legs, 5);
}

TEST(Value, IsExactAboutKinds) {
    static_assert(!std::is_constructible_v<Value, std::string*> && !std::is_constructible_v<Value, void*>,
                  "a pointer must not become a bool");
    EXPECT_TRUE(Value(true).Get<bool>());
    EXPECT_FALSE(Value(1) == Value(std::int64_t{1}));
    EXPECT_THROW(Value(1).Get<std::int64_t>(), InvalidCast);
    // FromValue converts between number kinds, where Get insists on the exact one.
    EXPECT_EQ(FromValue<float>(Value(std::int64_t{3})), 3.0f);
    EXPECT_TRUE(Value(Ref<Animal>()).IsNone());
    Animal* animal = New<Animal>();
    EXPECT_EQ(Value(animal).AsObject<Animal>(), animal);
    EXPECT_THROW(Value(animal).AsObject<Cat>(), InvalidCast);
    const Value boxed = Value::Box(std::pair(1, 2));
    // Asking for the wrong boxed type gives null instead of an exception.
    EXPECT_EQ(boxed.Unbox<int>(), nullptr);
    EXPECT_EQ((boxed.Unbox<std::pair<int, int>>()->second), 2);
    EXPECT_EQ(FromValue<std::vector<int>>(ToValue(std::vector{1, 2})), (std::vector{1, 2}));
}

} // namespace
} // namespace Orvan
