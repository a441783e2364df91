#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Texture.h"
#include "protocol/records/DataUploadService.h"

namespace kivo {

class MainServerConnection;

// Puts a photograph or a recording where others can fetch it. Exactly one of the callbacks runs, in a later frame.
class IUploadDataHelper {
public:
    using OnUploadSuccess = Callback<const std::string&>; // takes the address

    virtual ~IUploadDataHelper() = default;
    virtual void UploadImage(const PixelImage& picture, OnUploadSuccess onDone, Callback<> onFailed) = 0;
    virtual void UploadVoicePrivateChat(std::string body, OnUploadSuccess onDone, Callback<> onFailed) = 0;
};

class UploadDataHelper : public IUploadDataHelper, public Mortal {
public:
    static constexpr int MAX_IMAGE_WITH_OR_HEIGHT_PIXELS = 900, JPG_COMPRESSIONS_QUALITY = 60;

    void Inject(Container& c);
    void UploadImage(const PixelImage& picture, OnUploadSuccess onDone, Callback<> onFailed) override;
    void UploadVoicePrivateChat(std::string body, OnUploadSuccess onDone, Callback<> onFailed) override;
    static std::string Folder(); // where all of them lie, whoever has sent them
    static PixelImage Shrink(const PixelImage& picture);

private:
    using DataType = DataMainServer::DataUploadService::DataType;
    void Upload(DataType type, std::string bytes, OnUploadSuccess onDone, Callback<> onFailed);
    void Finalize(DataType type, const std::string& objectId, OnUploadSuccess onDone, Callback<> onFailed);

    MainServerConnection* _mainServer = nullptr;
};

}
