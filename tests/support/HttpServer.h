#pragma once

#include "io/devtools/HttpServer.h"
