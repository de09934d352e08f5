/*
 * Sorts the files of a folder into bundles by the names under which they will be asked for, and
 * writes those bundles with a dependency list and a manifest. A first pass notes load paths and
 * file names and parses just the kinds that can refer to other assets. A second pass reads the
 * contents again, bundle by bundle in parallel, and collects one manifest entry for each. The
 * dependency list is then written as a bundle of its own, and the manifest comes last, as it
 * describes all of them. A release also gets plain copies of what lies in "Scene/".
 */
#include "io/assets/BundlePacker.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "base/Json.h"
#include "base/Text.h"
#include "core/Parallel.h"
#include "core/content/ManifestModel.h"
#include "core/log/Logger.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilPath.h"
#include "engine/assets/AssetBundle.h"
#include "io/assets/ContentFolder.h"

namespace Orvan {
namespace {

namespace fs = std::filesystem;

struct Bundle {
    std::vector<BundleItem> items;
    std::vector<std::string> files; // read when it is written: all contents at once can be gigabytes
    // Names of bundles, found through "$asset" references. The bundle's own name may be among
    // them; WriteList leaves it out.
    std::set<std::string> needs;
};

class Packer {
public:
    Packer(const std::string& source, const std::string& target)
        : mSource(source),
          mTarget(target),
          mContent(source) {}

    // Gives the number of asset bundles. The list of bundles has an entry in the manifest but
    // isn't counted, since it never enters mBundles.
    int Pack() {
        for (const std::string& link : mContent.LinksOut())
            Logger::LogWarning(link + " leads out of the folder and is left out");
        for (const std::string& file : mContent.Files())
            if (!file.starts_with("Scene/")) Add(file);
        // The order matters: WriteBundles sizes mManifest for its own entries, WriteList appends
        // one more, and only then is the text joined.
        WriteBundles();
        WriteList();
        ManifestModel::WriteManifestByStr(Join(mManifest, ","), mTarget + "/NewManifest.txt");
        return static_cast<int>(mBundles.size());
    }

private:
    void Add(const std::string& file) {
        const std::string_view kind = AssetSource::KindOf(file);
        const bool isSpriteList = file.ends_with(".sprites");
        if (kind.empty() && !isSpriteList) {
            Logger::LogWarning(file + " is no asset and is left out");
            return;
        }
        Bundle& bundle = mBundles[BundleOf(file)];
        // A sprite list has no load path of its own. Its file still goes into the bundle, beside
        // the texture it belongs to.
        if (!isSpriteList) {
            BundleItem item;
            item.file = file;
            item.kind = kind;
            item.paths = LoadPaths(file);
            for (const std::string& path : item.paths) {
                // The set spans all bundles, so a clash is found wherever the two files end up.
                // "a.lua" and "a.txt" clash, for example, because both are loaded as "a.txt".
                if (!mPaths.insert(path).second) throw Error("two assets are loaded as " + path);
            }
            bundle.items.push_back(std::move(item));
            if (kind == "Template" || kind == "Scene" || kind == "Data") {
                AddReferences(file, ReadJson(file, mContent.Read(file)), bundle);
            }
        }
        bundle.files.push_back(file);
    }

    // The first path decides the bundle, the others are further names for the same item. "b.txt"
    // gives "b.txt" and "btxt.txt"; "a.lua" gives just "a.txt".
    static std::vector<std::string> LoadPaths(const std::string& file) {
        const std::string stem = file.substr(0, file.rfind('.'));
        if (file.ends_with(".lua")) return {stem + ".txt"};
        if (file.ends_with(".txt")) return {file, stem + "txt.txt"};
        return {file};
    }

    // An atlas is asked for by its material: its texture and sprites lie in the same bundle.
    std::string BundleOf(const std::string& file) const {
        // With "UI/IconsMat.mat" in the folder, "UI/Icons.sprites" is placed by the path of that
        // material instead of its own.
        const std::string stem = file.substr(0, file.rfind('.'));
        const std::string material = stem + "Mat.mat";
        std::string path = LoadPaths(file).front();
        if ((file.ends_with(".sprites") || AssetSource::KindOf(file) == "Texture") &&
            fs::exists(mSource + "/" + material)) {
            path = material;
        }
        std::string bundle = ManifestModel::GetAssetBundleFile(path);
        // The name becomes a path below the target and one field of the comma-separated manifest,
        // where a comma inside it would shift every field behind it.
        if (!AssetSource::IsSafePath(bundle) || Contains(bundle, ",")) {
            throw Error("the name of " + file + " makes no bundle name");
        }
        return bundle;
    }

    // Walks the whole tree, through lists and maps, and notes the bundle of each asset named under
    // "$asset". These are direct needs only; what those bundles need in turn is noted with them.
    void AddReferences(const std::string& file, const Value& tree, Bundle& bundle) const {
        if (const ValueList* list = tree.AsList()) {
            for (const Value& item : *list)
                AddReferences(file, item, bundle);
        }
        const TextMap* map = tree.AsTextMap();
        if (!map) return;
        if (const Value* path = map->Find("$asset")) {
            const std::string& asset = path->Get<std::string>();
            // Checked here because BundleOf works on the name alone and would give a bundle for a
            // missing file too.
            if (!fs::exists(mSource + "/" + asset))
                throw Error(file + " refers to " + asset + ", which is missing");
            bundle.needs.insert(BundleOf(asset));
        }
        for (const auto& [key, value] : *map)
            AddReferences(file, value, bundle);
    }

    void WriteBundles() {
        std::vector<std::string> names;
        for (const auto& [name, bundle] : mBundles)
            names.push_back(name);
        // Sized before the tasks start: each writes to its own slot, so they need no lock, and the
        // entries stay in the order of the names whichever task ends first.
        mManifest.resize(names.size());
        RunParallel(names.size(), [&](std::size_t i) {
            const Bundle& bundle = mBundles.at(names[i]);
            // Lives only as long as this task, so memory holds no more than the bundles being
            // written at the moment.
            std::vector<std::pair<std::string, Bytes>> contents;
            for (const std::string& file : bundle.files)
                contents.emplace_back(file, mContent.Read(file));
            mManifest[i] = Write(names[i], bundle.items, contents);
        });
    }

    // Gives the bundle's entry in the manifest.
    std::string Write(const std::string& name, const std::vector<BundleItem>& items,
                      const std::vector<std::pair<std::string, Bytes>>& contents) const {
        const std::string file = mTarget + "/" + name;
        WriteBundle(file, items, contents);
        // The size in KiB, rounded up: 1024 bytes give 1, 1025 bytes give 2. Like the hash, it is
        // taken from the finished file, so the bundle must be written first.
        const std::uintmax_t size = (fs::file_size(file) + 1023) / 1024;
        return name + "," + MD5Util::GetFileMD5(file).value() + "," + std::to_string(size);
    }

    void WriteList() {
        ValueList bundles;
        for (const auto& [name, bundle] : mBundles) {
            ValueList needs;
            for (const std::string& needed : bundle.needs) {
                if (needed != name) needs.push_back(needed);
            }
            auto entry = std::make_shared<TextMap>();
            entry->Set("name", name);
            entry->Set("needs", Value::NewList(std::move(needs)));
            bundles.push_back(entry);
        }
        auto list = std::make_shared<TextMap>();
        list->Set("type", AssetBundleManifest::StaticType().FullName());
        list->Set("bundles", Value::NewList(std::move(bundles)));
        const std::string text = Json::Serialize(list);
        BundleItem item;
        item.file = "AssetBundleManifest.asset";
        item.kind = "Data";
        // Must be the name that AssetManifest::ReadList asks the bundle for.
        item.paths = {"AssetBundleManifest"};
        mManifest.push_back(
            Write(UtilPath::GetVexelManifestName(), {item}, {{item.file, Bytes(text.begin(), text.end())}}));
    }

    const std::string mSource, mTarget;
    const ContentFolder mContent;
    std::map<std::string, Bundle> mBundles; // by file name
    // Load paths taken so far, over all bundles.
    std::set<std::string> mPaths;
    std::vector<std::string> mManifest; // its entries
};

// Unlike `ReplaceFile`, doesn't wait for the disk: a release may have thousands of files.
void WriteNew(const fs::path& path, const Bytes& content) {
    fs::create_directories(path.parent_path());
    fs::remove(path); // a link would lead elsewhere
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(content.data()), static_cast<std::streamsize>(content.size()));
    // Closed before the check, because buffered data may reach the file only now, and a failure
    // then shows in the stream's state.
    file.close();
    if (!file) throw Error("cannot write " + path.string());
}

} // namespace

int PackBundles(const std::string& source, const std::string& target) {
    return Packer(source, target).Pack();
}

int PackRelease(const std::string& source, const std::string& target) {
    constexpr std::string_view kStreamed = "Scene/StreamingAssets/";
    const int bundles = PackBundles(source, target + "/Compress");
    if (!fs::is_directory(source + "/Scene")) throw Error("there is no folder " + source + "/Scene");
    const ContentFolder content(source);
    for (const std::string& file : content.Files()) {
        if (!file.starts_with("Scene/")) continue;
        const Bytes bytes = content.Read(file);
        WriteNew(target + "/" + file, bytes);
        // "Scene/StreamingAssets/a.bin" is written twice: under its full path and as "a.bin"
        // directly in the target.
        if (file.starts_with(kStreamed)) WriteNew(target + "/" + file.substr(kStreamed.size()), bytes);
    }
    return bundles;
}

} // namespace Orvan
