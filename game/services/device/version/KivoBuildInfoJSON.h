#pragma once
#include <string>

namespace kivo {

// What the build says of itself, in content/build_info.json.
struct KivoBuildInfoJSON {
    enum class Platform {
        UNKNOWN,
        IOS,
        ANDROID_GOOGLEPLAY,
        ANDROID_GENERIC,
        WEBGL_WEBSITE,
        WEBGL_FACEBOOKCANVAS,
        ANDROID_HUAWEI
    };

    std::string BuildNo = "?", BuildDate = "?";
    Platform TargetPlatform = Platform::UNKNOWN;
    std::string SvnRevisionNo = "?", LastCommitAuthor = "?", SvnBranchPath = "?";

    static KivoBuildInfoJSON Get(); // question marks where it can't be read
};

}
