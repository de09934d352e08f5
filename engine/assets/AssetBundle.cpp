/*
 * Opens ZIP archives of asset files, finds the assets in them and writes such archives. Opening
 * reads the index into items and two tables, by full path and by file name, and then lists the
 * bundle in sOpen. Loading looks up an item and leaves the rest to the base class, which calls
 * back into ReadFile for the bytes. References between assets are looked up in the bundle itself
 * and then in the other open ones, so a bundle must be open before assets that refer to it are
 * loaded.
 */
#include "engine/assets/AssetBundle.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <zip.h>

#include "base/Json.h"
#include "base/Text.h"
#include "engine/device/Console.h"

namespace Orvan {

ORVAN_DEFINE(BundleItem)
ORVAN_DEFINE(AssetBundle)
ORVAN_DEFINE(BundleDependencies)
ORVAN_DEFINE(AssetBundleManifest)

namespace {

// 256 MiB, the limit for one unpacked entry.
constexpr std::size_t kMaxFileSize = 256u << 20;

// In the order of opening, which is also the order of searching.
std::vector<Ref<AssetBundle>> sOpen;
// Openings under way, by file. They are held weakly, so an entry can outlast its load and lock()
// has to be tested.
SlotMap<std::string, std::weak_ptr<Loading>> sOpening;

// Null on failure. The library's first call sets up what all threads share, without a lock of its own.
Archive OpenArchive(const std::string& file, int flags, int* code = nullptr) {
    static std::mutex sLock;
    const std::lock_guard guard(sLock);
    return Archive(zip_open(file.c_str(), flags, code));
}

} // namespace

// Also ends the archive when WriteBundle throws halfway, without writing anything to the file.
void ArchiveEnd::operator()(zip* archive) const {
    zip_discard(archive);
}

AssetBundle* AssetBundle::Open(const std::string& file) {
    if (const std::weak_ptr<Loading>* running = sOpening.Find(file)) {
        const std::shared_ptr<Loading> loading = running->lock();
        // Removed before Finish, so that an Open of the same file from within it does not find the
        // entry and wait for itself.
        sOpening.Remove(file);
        if (loading) loading->Finish();
    }
    for (const Ref<AssetBundle>& bundle : sOpen) {
        if (bundle->mFile == file) return bundle.get();
    }
    auto* bundle = New<AssetBundle>();
    bundle->name = FileNameOf(file);
    bundle->mFile = file;
    // The bundle joins sOpen only after its index has been read. A failure in here therefore
    // leaves no half-open bundle to be found, only one to destroy.
    try {
        int code = 0;
        bundle->mArchive = OpenArchive(file, ZIP_RDONLY, &code);
        if (!bundle->mArchive)
            throw Error(code == ZIP_ER_NOENT ? "there is no such file" : "not a readable archive");
        bundle->ReadIndex();
    } catch (const std::exception& failure) {
        Console::Exception("bundle " + file, failure);
        DestroyNow(bundle);
        return nullptr;
    }
    sOpen.push_back(bundle);
    return bundle;
}

std::shared_ptr<Loading> AssetBundle::OpenAsync(const std::string& file) {
    if (const std::weak_ptr<Loading>* running = sOpening.Find(file)) {
        if (std::shared_ptr<Loading> loading = running->lock()) return loading;
    }
    std::shared_ptr<Loading> loading = Loading::Start(file, [file] {
        sOpening.Remove(file);
        return Open(file);
    });
    // A load that is already done has run its callback, which removed the entry; setting it now
    // would leave one that nothing clears.
    if (!loading->IsDone()) sOpening.Set(file, loading);
    return loading;
}

void AssetBundle::ReadIndex() {
    const std::optional<Bytes> content = ReadFile(IndexName);
    if (!content) throw FormatError("the index is missing or damaged");
    const Value index = Json::Deserialize(AsText(*content));
    for (const auto& entry : FromValue<std::vector<std::shared_ptr<BundleItem>>>(index)) {
        // Each item has its own allocation, so the plain pointers in the tables stay valid while
        // mItems grows.
        auto item = std::make_shared<Item>();
        item->file = entry->file;
        item->kind = entry->kind;
        if (entry->paths.empty()) entry->paths.push_back(entry->file);
        for (const std::string& path : entry->paths) {
            // An entry that is there already is kept, so for a repeated path or file name the
            // first in the index wins.
            mByPath.emplace(path, item.get());
            mByName.emplace(FileNameOf(path), item.get());
        }
        mItems.push_back(std::move(item));
    }
}

std::optional<Bytes> AssetBundle::ReadFile(const std::string& file) {
    zip* archive = mArchive.get();
    const std::unique_ptr<zip_file, int (*)(zip_file*)> entry(
        archive ? zip_fopen(archive, file.c_str(), 0) : nullptr, zip_fclose);
    if (!entry) {
        // A file that the archive does not list is merely absent, as a texture's sprite list may
        // be. Only one that is listed and still does not open counts as damage.
        mIsDamaged |= archive && zip_name_locate(archive, file.c_str(), 0) >= 0;
        return std::nullopt;
    }
    // The size that the archive states is only a first guess: take what comes, up to the limit. The
    // checksum is tested when the end is reached.
    zip_stat_t info;
    zip_stat_init(&info);
    zip_stat(archive, file.c_str(), 0, &info);
    // One byte more than stated, so that the first read can take the whole file and the next finds
    // the end. 1000 stated bytes give parts of 1001; the bounds are 64 bytes and 256 KiB.
    const std::size_t part = std::clamp<std::size_t>(info.size + 1, 64, 256u << 10);
    Bytes content;
    for (;;) {
        const std::size_t size = content.size();
        content.resize(size + part);
        const zip_int64_t read = zip_fread(entry.get(), content.data() + size, part);
        if (read < 0 || content.size() > kMaxFileSize) {
            mIsDamaged = true;
            return std::nullopt;
        }
        // Cuts off the room that was not filled, so that the next part follows directly. A short
        // read is not the end; only 0 is.
        content.resize(size + static_cast<std::size_t>(read));
        if (read == 0) break;
    }
    content.shrink_to_fit();
    return content;
}

AssetSource::Item* AssetBundle::Find(const std::string& path) const {
    if (const auto found = mByPath.find(path); found != mByPath.end()) return found->second;
    const auto found = mByName.find(std::string(FileNameOf(path)));
    if (found == mByName.end()) return nullptr;
    // With a folder in the path, a match by name alone may be a different file, so it is logged. A
    // bare name is expected to be found this way.
    if (path.find('/') != path.npos)
        Console::Warning(name + " has no " + path + ": " + found->second->file + " is taken for it");
    return found->second;
}

EngineObject* AssetBundle::LoadAsset(const std::string& path) {
    if (Item* item = Find(path)) return Load(*item);
    Console::Error("the bundle " + mFile + " has no asset " + path);
    return nullptr;
}

std::shared_ptr<Loading> AssetBundle::LoadAssetAsync(const std::string& path) {
    // The bundle can be gone by the time this runs; the result is then null.
    return Loading::Start(path, [bundle = Ref<AssetBundle>(this), path]() -> EngineObject* {
        return bundle ? bundle->LoadAsset(path) : nullptr;
    });
}

std::vector<Ref<Sprite>> AssetBundle::LoadAllSprites() {
    std::vector<Ref<Sprite>> result;
    // Items that are no textures give an empty list, so their kind needs no test here.
    for (const std::shared_ptr<Item>& item : mItems) {
        const std::vector<Ref<Sprite>>& sprites = LoadSprites(*item);
        result.insert(result.end(), sprites.begin(), sprites.end());
    }
    return result;
}

// Goes by full paths only, without the fallback to file names that Find has. This bundle comes
// first, so its own asset wins over one with the same path elsewhere.
AssetBundle* AssetBundle::HolderOf(const std::string& path) {
    if (mByPath.contains(path)) return this;
    const auto found = std::find_if(sOpen.begin(), sOpen.end(),
                                    [&](const auto& bundle) { return bundle->mByPath.contains(path); });
    return found == sOpen.end() ? nullptr : found->get();
}

EngineObject* AssetBundle::FindAsset(const std::string& path) {
    AssetBundle* holder = HolderOf(path);
    return holder ? holder->Load(*holder->mByPath.at(path)) : nullptr;
}

Sprite* AssetBundle::FindSprite(const std::string& texture, std::string_view name) {
    AssetBundle* holder = HolderOf(texture);
    return holder ? holder->LoadSprite(*holder->mByPath.at(texture), name) : nullptr;
}

EngineObject* AssetBundle::FindLoaded(const std::string& path) {
    // Any open bundle will do as the start, since FindAsset goes on to the others.
    return sOpen.empty() ? nullptr : sOpen.front()->FindAsset(path);
}

SceneAsset* AssetBundle::FindScene(std::string_view name) {
    for (std::size_t i = 0; i < sOpen.size(); ++i) {
        AssetBundle& bundle = *sOpen[i];
        for (const std::shared_ptr<Item>& item : bundle.mItems) {
            // The first match ends the search, even when it then fails to load.
            if (item->kind == "Scene" && StemOf(item->file) == name)
                return As<SceneAsset>(bundle.Load(*item));
        }
    }
    return nullptr;
}

void AssetBundle::Unload(bool withAssets) {
    // With the items gone, FinishDestroy finds no assets to destroy, and they live on.
    if (!withAssets) mItems.clear();
    DestroyNow(this);
}

void AssetBundle::FinishDestroy() {
    std::erase_if(sOpen, [](const Ref<AssetBundle>& bundle) { return !bundle; });
    // The list is emptied before the first asset ends; the loop runs over what was taken out.
    for (const std::shared_ptr<Item>& item : std::exchange(mItems, {}))
        AssetSource::Unload(*item);
    // The tables hold plain pointers to the items and must not outlast them.
    mByPath.clear();
    mByName.clear();
    mArchive.reset();
    EngineObject::FinishDestroy();
}

void AssetBundle::Reset() {
    sOpening.Clear();
    // Each Unload has to take its bundle out of sOpen, which FinishDestroy does; otherwise this
    // would not end.
    while (!sOpen.empty())
        sOpen.back()->Unload(true);
}

std::vector<std::string> AssetBundleManifest::GetAllDependencies(const std::string& bundle) const {
    // The result is also the queue of the search and grows while it is walked. If A needs B and C,
    // and B needs D, it becomes A, B, C, D and loses A at the end.
    std::vector<std::string> result{bundle};
    for (std::size_t i = 0; i < result.size(); ++i) {
        for (const std::shared_ptr<BundleDependencies>& entry : bundles) {
            if (entry->name != result[i]) continue;
            for (const std::string& needed : entry->needs) {
                // Skipping what is listed also ends the search when bundles need each other, and
                // keeps the first one from being added again.
                if (std::find(result.begin(), result.end(), needed) == result.end()) result.push_back(needed);
            }
            break;
        }
    }
    result.erase(result.begin());
    return result;
}

void WriteBundle(const std::string& file, const std::vector<BundleItem>& items,
                 const std::vector<std::pair<std::string, Bytes>>& contents) {
    ValueList index;
    for (const BundleItem& item : items) {
        auto entry = std::make_shared<TextMap>();
        // Goes by the fields that BundleItem::Describe lists, so a field added there gets into the
        // index without a change here.
        for (const FieldInfo& field : BundleItem::StaticType().OwnFields())
            entry->Set(std::string(field.name), field.get(item));
        index.push_back(entry);
    }
    const std::string text = Json::Serialize(Value::NewList(std::move(index)));
    if (const auto folder = std::filesystem::path(file).parent_path(); !folder.empty()) {
        std::filesystem::create_directories(folder);
    }
    Archive held = OpenArchive(file, ZIP_CREATE | ZIP_TRUNCATE);
    zip* archive = held.get();
    if (!archive) throw Error("cannot write " + file);
    // The first time that an archive can have: the same content gives the same one, whenever it is packed.
    // Only once, since that reads the time zone, and threads that pack would wait for each other.
    std::tm first{.tm_mday = 1, .tm_year = 80, .tm_isdst = -1};
    static const std::time_t time = std::mktime(&first);
    const auto add = [&](const std::string& name, const void* data, std::size_t size) {
        // The library keeps only the pointer and reads the data in zip_close, so the text and the
        // contents have to live until then. The 0 leaves freeing to their owners.
        zip_source* source = zip_source_buffer(archive, data, size, 0);
        const zip_int64_t at = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (at < 0) {
            // The archive takes over the source only when adding succeeds.
            zip_source_free(source);
            throw Error("cannot add " + name + " to " + file + ": " + zip_strerror(archive));
        }
        zip_file_set_mtime(archive, static_cast<zip_uint64_t>(at), time, 0);
    };
    add(AssetBundle::IndexName, text.data(), text.size());
    for (const auto& [name, content] : contents)
        add(name, content.data(), content.size());
    // The file is written only here. When that fails the archive is still open, and `held`
    // discards it.
    if (zip_close(archive) != 0) throw Error("cannot write " + file + ": " + zip_strerror(archive));
    static_cast<void>(held.release()); // closing has ended it
}

} // namespace Orvan
