#pragma once

#include "io/Resource.h"

namespace Orvan {

// Keeps an asset loaded while its callback works with it.
class HeldResource {
public:
    explicit HeldResource(Resource& resource) : mResource(resource) { mResource.Retain(); }

    ~HeldResource() { mResource.Release(); }

    HeldResource(const HeldResource&) = delete;
    HeldResource& operator=(const HeldResource&) = delete;

private:
    Resource& mResource;
};

} // namespace Orvan
